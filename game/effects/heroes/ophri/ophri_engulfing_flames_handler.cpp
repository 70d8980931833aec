/*
 * Keeps a list of burning patches that a surge or an ultimate's hit adds to through Begins. Update
 * moves each patch along with the ground, burns what stands in it once per interval and drops it
 * when its ticks are used up. Damage goes by the patch list alone; the flames are only its picture
 * and may be absent. Setting ticksLeft to 0 is how a patch is ended from anywhere, and
 * RemoveBurntOut then takes it out of the list.
 */
#include "game/effects/heroes/ophri/ophri_engulfing_flames_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/ophri/ophri_flames.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

constexpr std::size_t mostShown = 50; // each has up to twenty fires

}

void OphriEngulfingFlamesHandler::AddEffect()
{
    using H = OphriEngulfingFlamesHandler;
    // The base subscribes to the surge events; without this call surges would light nothing here.
    OphriWildMagic::AddEffect();
    radius = SafeRead::Float(Data(), "radius"_sym, 100);
    interval = SafeRead::Float(Data(), "tickrate"_sym, 1);
    // Update adds the interval until untilTick is above 0, and Begins divides by it, so zero or
    // less can't be kept.
    if (interval <= 0)
        interval = 1;
    listen(campaignEvents->AreaChanged, Bind<&H::PutOut>(this));
    listen(campaignEvents->HeroBenched, Bind<&H::HeroBenched>(this));
    listen(campaignEvents->AttemptedMonsterHit, Bind<&H::MonsterHit>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void OphriEngulfingFlamesHandler::RemoveEffect()
{
    PutOut();
    // PutOut leaves the scenery as it is, since Update normally releases it. Here the hold must be
    // given back at once.
    HoldScenery(false);
}

void OphriEngulfingFlamesHandler::Begins(Vector2 place, float seconds)
{
    const auto patch = New<Patch>();
    patch->place = place;
    // Part of an interval counts as a whole tick: 2.5 seconds at an interval of 1 give 3 ticks.
    // Zero or negative seconds still give one.
    patch->ticksLeft = std::max(1, static_cast<std::int32_t>(std::ceil(seconds / interval)));
    patch->untilTick = interval;
    // With 50 patches already lying there, a further one burns as usual but has no picture.
    if (!gameInstance->IsHeadless() && patches.size() < mostShown) {
        patch->flames = New<OphriFlames>(*controller);
        patch->flames->Light(place, radius, Data()["projectile_details"_sym]);
    }
    patches.push_back(patch);
}

void OphriEngulfingFlamesHandler::MonsterHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.IsUltimate())
        return;
    const Json& data = attack.GetAttackDef()->AnimationInfo()->AllData;
    // The chance is in percent, 10 if the attack's data has none. Chance and duration come from
    // the attack, while radius and interval are those of this effect.
    if (engine::Utils::RandomFloat() * 100 <= SafeRead::Float(data, "engulfing_flames_chance"_sym, 10))
        Begins(monster.Position(), SafeRead::Float(data, "duration"_sym, 20));
}

void OphriEngulfingFlamesHandler::HeroBenched(ActiveCampaignData&, Hero& benched)
{
    if (&benched == hero)
        PutOut();
}

void OphriEngulfingFlamesHandler::PutOut()
{
    // Update may be going through its copy of the list just now. It shares these patches, so the
    // zero also stops any burns it still had to do for them.
    for (const Ref<Patch>& patch : patches)
        patch->ticksLeft = 0;
    RemoveBurntOut();
}

void OphriEngulfingFlamesHandler::RemoveBurntOut()
{
    std::erase_if(patches, [](const Ref<Patch>& patch) {
        if (patch->ticksLeft == 0 && patch->flames)
            patch->flames->GoOut();
        return patch->ticksLeft == 0;
    });
}

void OphriEngulfingFlamesHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    const float scrolled = controller->GetArea().ScrollSpeed() * elapsed;
    // The copy holds references, so patches stay alive and the loop stays valid even if a burn
    // leads to PutOut, which erases from the member list.
    for (const Ref<Patch>& patch : std::vector(patches)) { // a death may put them out
        patch->place.x -= scrolled;
        // A long frame makes up for missed burns. With interval 0.5, untilTick 0.1 and elapsed
        // 0.7, untilTick goes from -0.6 to -0.1 to 0.4, which is two burns.
        for (patch->untilTick -= elapsed; patch->untilTick <= 0 && patch->ticksLeft > 0; patch->untilTick += interval) {
            --patch->ticksLeft;
            Burn(*patch);
        }
        // The time left is the wait for the next tick plus the full intervals after it: 3 ticks at
        // an interval of 1 with 0.4 to wait make 2.4 seconds.
        if (patch->flames)
            patch->flames->Update(scrolled, static_cast<float>(patch->ticksLeft - 1) * interval + patch->untilTick);
    }
    RemoveBurntOut();
    const float party = formation->FormationBounds().Right();
    // A patch counts once its left edge is at the party's right side or beyond: at x 250 with
    // radius 100 it reaches 150, which holds the scenery for a party ending at 160.
    HoldScenery(
        std::ranges::any_of(patches, [&](const Ref<Patch>& patch) { return patch->place.x - radius <= party; }));
}

void OphriEngulfingFlamesHandler::Burn(const Patch& patch)
{
    const Quad damage = effectKey->GetDefaultComputedAmount() * activeCampaign->UltimateDamageDPS();
    // The statistic goes up once for each monster that was really hit, so one burn can add
    // several.
    for (Monster* const monster : controller->GetArea().GetActiveMonstersInArea(patch.place, radius, {1, 1}))
        if (monster
                ->DamageMonster(
                    damage, MonsterDamageCategory::Other, EffectSource(), {.PopDamage = true, .IgnoreDebuffs = true})
                .Hit)
            StatHandler().IncrementStatValue("ophri_whatd_i_do"_sym, gameInstance);
}

void OphriEngulfingFlamesHandler::HoldScenery(bool on)
{
    // Update calls this every time it runs. Acting only on a change keeps one Resume for one
    // Pause.
    if (std::exchange(holdsScenery, on) == on)
        return;
    ParalaxBackground& scenery = controller->GetArea().GetParalaxBackground();
    if (on)
        scenery.Pause("ophri_engulfing_flames"_sym);
    else
        scenery.Resume("ophri_engulfing_flames"_sym);
}

}
