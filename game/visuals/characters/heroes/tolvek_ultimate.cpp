/*
 * Makes the hero large and the monsters small for a while, hurts the monsters once they are small,
 * and then returns all to their size. The animation merely starts this at its shoot frame;
 * TolvekShrinking then runs by itself and can outlast the attack. Turn enters each of its three
 * phases, and Update decides by the time passed when to leave one. Events of the campaign and the
 * hero come in between and act on the same phase, scale and flashes.
 */
#include "game/visuals/characters/heroes/tolvek_ultimate.h"

#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/flash_effect.h"

namespace game
{

void FormationCharacterAnimationTolvekUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // The reference is kept across runs, so a new run finds the shrinking of an earlier one and
    // completes without starting a second.
    if (shrinking && shrinking->Running())
        return Complete();
    AttackFrameSequence& frames = *attackDef->AnimationInfo()->AttackFrameSequences.front();
    const auto shrink = [this] {
        if (!attackInstance)
            return;
        const auto begun = New<TolvekShrinking>(*attackInstance, dmg);
        begun->Begin(0, AftermathLimit::Adventure);
        shrinking = begun;
    };
    // The base attack is exchanged only after this run has been completed. The check is needed
    // because the shrinking may never have begun or may be over already.
    PlayAndShoot(frames, GetShootFrame(frames), Bind(this, shrink), Bind(this, [this] {
        Complete();
        if (shrinking)
            shrinking->ExchangeAttack();
    }));
}

void FormationCharacterAnimationTolvekUltimate::Deactivate(bool finished)
{
    // Only an interrupted attack takes the shrinking back early. After a finished one it lasts for
    // its own time.
    if (!finished && shrinking)
        shrinking->GrowBack();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Small monsters

namespace
{

const Symbol& scaleKey = "tolvek_ultimate"_sym;
constexpr float changeTime = 1; // seconds
constexpr float smallScale = 0.5f;

const Json& DataOf(const HeroAttackInstance& attack)
{
    return attack.GetAttackDef()->AnimationInfo()->AllData;
}

}

TolvekShrinking::TolvekShrinking(HeroAttackInstance& attack, Quad damage)
    : Aftermath(attack),
      hero(attack.GetHero()),
      damage(damage),
      seconds(SafeRead::Float(DataOf(attack), "duration"_sym))
{
    const Json& data = DataOf(attack);
    // Appends the amount from the data to the key, which is why the keys end in a comma.
    const auto onArea = [&](std::string_view key, Symbol amount) {
        return Apply(EffectDef::GetEffectDefFromString(base::Concat(key, SafeRead::Double(data, amount))),
            Party().GetArea(), {.Source = hero});
    };
    weakness = onArea("monster_damage_decrease,", "monster_damage_reduce"_sym);
    slowness = onArea("monster_speed_reduce,", "monster_speed_reduction"_sym);
    ActiveCampaignEventDispatcher& events = Party().ActiveCampaign().EventDispatcher();
    listen(events.HeroSlotChangedFromTo, Bind<&TolvekShrinking::HeroSlotChanged>(this));
    listen(events.MonsterSpawned, Bind<&TolvekShrinking::MonsterSpawned>(this));
    listen(events.AreaChangedTransitionStart, Bind<&TolvekShrinking::EndFlashes>(this));
    listen(hero->OnAttackEnded, Bind<&TolvekShrinking::EndIfGrown>(this)); // the next one may begin in this pass
    Turn(Phase::Shrinking);
}

void TolvekShrinking::Turn(Phase to)
{
    phase = to;
    passed = 0;
    // Each change starts from the scale reached so far. If growing begins early, with the monsters
    // at 0.8, they grow from 0.8 and don't jump to 0.5 first.
    scaleBefore = scale;
    EndFlashes();
    // No size changes in this phase, so it needs neither flashes nor an event. The strike comes
    // after the fields are set, so whatever it causes finds the new phase.
    if (phase == Phase::Small)
        return Strike();
    hero->SetScaleMod(scaleKey, phase == Phase::Shrinking ? 2 : 1, false, changeTime);
    FlashAll();
    const auto transformed = std::ranges::count_if(Party().GetArea().ActiveMonsters(),
        [](const Ref<Monster>& monster) { return monster->IsOnScreen() && !monster->IsStaticMonster(); });
    // The one added is the hero: 7 moving monsters on the screen make 8.
    Party().ActiveCampaign().EventDispatcher().FireThingsTransformed(static_cast<std::int32_t>(transformed) + 1);
}

void TolvekShrinking::Update(float elapsed)
{
    passed += elapsed;
    // This falls from 1 to 0 in the first second, and its square makes the change fast at first
    // and slow at the end. Halfway through shrinking it is 0.5, squared 0.25, which gives a scale
    // of 0.625 between 0.5 and 1. In the small phase both ends are 0.5, so the scale stays there.
    const float left = 1 - std::min(1.f, passed / changeTime);
    // Also while nothing changes: some have only come now.
    SetMonsterScale(std::lerp(phase == Phase::Growing ? 1 : smallScale, scaleBefore, left * left));
    // Turn sets the time back to 0, so the duration counts from when the monsters are small. With
    // 10 seconds, growing begins about 11 after the start.
    if (phase == Phase::Shrinking && left <= 0)
        Turn(Phase::Small);
    else if (phase == Phase::Small && passed >= seconds)
        GrowBack();
    else
        EndIfGrown();
}

void TolvekShrinking::EndIfGrown()
{
    // A hero in the middle of an attack delays the end; it is then tried again when that attack
    // ends and in each Update. A hero who is gone delays nothing.
    if (phase == Phase::Growing && passed >= changeTime && (!hero || !hero->Attacking()))
        End();
}

void TolvekShrinking::GrowBack()
{
    // The timer, an interrupted attack and a hero leaving can all lead here. The phase check lets
    // the first one through, so the effects are taken back once.
    if (!Running() || phase == Phase::Growing)
        return;
    for (const Ref<Effect>& ended : {weakness, slowness})
        if (ended)
            ended->UnApplyDestroy();
    Turn(Phase::Growing);
}

void TolvekShrinking::Ended()
{
    SetMonsterScale(1);
    EndFlashes();
    // In the growing phase Turn has already sent the hero back to normal. An end in an earlier
    // phase has to make up for that here.
    if (phase != Phase::Growing && hero)
        hero->SetScaleMod(scaleKey, 1, true);
}

void TolvekShrinking::ExchangeAttack()
{
    if (!Running() || !hero)
        return;
    // Passes the hero's present large graphic along with the exchanged attack.
    Json look;
    look.Set("change_ostvar_world_graphic_id"_sym, hero->GraphicLarge());
    Apply(EffectDef::GetEffectDefFromString(
              base::Concat("change_base_attack,", SafeRead::Int(DataOf(Attack()), "attack_id"_sym)), look),
        *hero, {.Source = hero});
}

void TolvekShrinking::Strike()
{
    const Ref<AttackSource> source = Attack().Source();
    for (Monster* const monster : Party().GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::Other))
        monster->DamageMonster(damage, MonsterDamageCategory::Other, source, {.PopDamage = true});
}

void TolvekShrinking::SetMonsterScale(float to)
{
    // Kept even when there is no monster to resize, since Turn takes it as the start of the next
    // change.
    scale = to;
    for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
        if (monster->IsAlive() && !monster->IsStaticMonster())
            monster->SetAdditionalMonsterScale(scale);
}

void TolvekShrinking::MonsterSpawned()
{
    // A newcomer counts as transformed too, but gets its size only in the next Update.
    Party().ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

void TolvekShrinking::HeroSlotChanged(ActiveCampaignData&, Hero& changed, FormationSlot* from, FormationSlot* to)
{
    if (&changed != hero)
        return;
    if (!to)
        return GrowBack();
    // The flash sits on the graphic of the slot and not on the hero, so a move during a change
    // takes it off the old slot and puts a new one on the other. A hero who wasn't flashing has
    // nothing to move.
    const Ref<FlashEffect> flash = from ? flashes.Get(&from->HeroGraphic()) : nullptr;
    if (!flash)
        return;
    from->HeroGraphic().RemoveLiveEffect(flash);
    flashes.Remove(&from->HeroGraphic());
    Flash(to->HeroGraphic());
}

// --- While the sizes change all of them are white, but not on the way to another area: no time passes there

void TolvekShrinking::FlashAll()
{
    if (!IsDrawn() || Party().Transitioning() || UserOptions::Instance().DisableFlashingEffects)
        return;
    for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
        if (monster->IsAlive() && !monster->IsStaticMonster())
            Flash(*monster);
    if (hero && hero->Slot())
        Flash(hero->Slot()->HeroGraphic());
}

void TolvekShrinking::Flash(engine::Drawable& node)
{
    // The lookup makes an empty entry for a new node, which is filled below. A node that has its
    // flash already keeps it and gets no second one.
    Ref<FlashEffect>& flash = flashes[&node];
    if (flash)
        return;
    flash = New<FlashEffect>();
    node.AddLiveEffect(flash);
}

void TolvekShrinking::EndFlashes()
{
    // The exchange leaves the dictionary empty, so calling this again does nothing.
    for (const auto& [node, flash] : std::exchange(flashes, {}))
        node->RemoveLiveEffect(flash);
}

}
