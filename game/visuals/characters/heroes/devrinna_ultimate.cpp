/*
 * The figure plays its sequence and then stands or walks in special poses while an area of thorns
 * hurts the monsters in it. Start creates the thorns, ThornsRise brings them up and sets the
 * timers for sinking and for the end, and Deactivate ends them and removes the poses.
 * DevrinnaThorns does the rest in Update: it deals damage at fixed intervals to monsters inside an
 * ellipse, reports who enters and leaves, and moves spikes and smoke along with the scenery.
 * Spikes and smoke are made only when the aftermath is drawn, and the damage does not depend on
 * them.
 */
#include "game/visuals/characters/heroes/devrinna_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::LooksPart;

namespace
{

constexpr float margin = 50; // where spikes wait that the scenery will carry in

ActiveCampaignEventDispatcher& EventsOf(OstvarsGameController& party)
{
    return party.ActiveCampaign().EventDispatcher();
}

// An even spread: a part of 0.5 between 0.75 and 1.5 gives 1.125.
float LooksBetween(float least, float most)
{
    return std::lerp(least, most, LooksPart());
}

}

void FormationCharacterAnimationDevrinnaUltimate::Start(const AttackRun& run)
{
    constexpr std::int32_t idle = 9, walk = 10; // sequences of her figure
    using H = FormationCharacterAnimationDevrinnaUltimate;
    FormationCharacterAnimationAttack::Start(run);
    ActiveCampaignEventDispatcher& events = EventsOf(character->GameController());
    whileTheyStand(events.BackgroundPausedScrolling, Bind<&H::StandOrWalk>(this));
    whileTheyStand(events.BackgroundResumedScrolling, Bind<&H::StandOrWalk>(this));
    // Kept for the whole run, so that Deactivate can take the poses away from the same hero.
    hero = attackInstance->GetHero();
    SetPoses(idle, walk);
    thorns = New<DevrinnaThorns>(*attackInstance, dmg);
    thorns->Begin(0, AftermathLimit::Adventure); // as long as she stands in this pose
    // If the sequence did not play to its end, the run completes without raising the thorns.
    PlayWithManagedCallback(
        Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool played) { played ? ThornsRise() : Complete(); }));
    // The call above may already have completed the run, and then the use is not reported.
    if (Active())
        events.FireDevrinnaUltimateUsed();
}

void FormationCharacterAnimationDevrinnaUltimate::ThornsRise()
{
    constexpr float sinkTime = 1;
    thorns->Rise();
    ShakeScreen(10, 0.5f);
    // For 30 seconds the thorns sink at 29. When the duration is under a second, the maximum makes
    // them sink at once.
    StartTimer(std::max(0.f, thorns->Seconds() - sinkTime), Bind<&DevrinnaThorns::Sink>(thorns.Get()));
    StartTimer(untilEnd, thorns->Seconds(), Bind(this, [this] { Complete(); }));
    ReturnToNormalGraphicState();
}

void FormationCharacterAnimationDevrinnaUltimate::StandOrWalk()
{
    // The timer runs only after ThornsRise. Before that, a change in scrolling must not break off
    // the ultimate sequence.
    if (untilEnd.Active())
        ReturnToNormalGraphicState();
}

void FormationCharacterAnimationDevrinnaUltimate::SetPoses(
    std::optional<std::int32_t> idle, std::optional<std::int32_t> walk)
{
    // Empty values remove the overrides. Start can fail to find a hero, so the field is tested.
    if (hero) {
        hero->AnimationFrames().OverrideIdle = idle;
        hero->AnimationFrames().OverrideWalk = walk;
    }
}

void FormationCharacterAnimationDevrinnaUltimate::Deactivate(bool finished)
{
    whileTheyStand.Clear();
    // The overrides go before ReturnToNormalGraphicState below, which would otherwise choose the
    // special poses again.
    SetPoses({}, {});
    // The field is emptied before End, so the thorns are ended once.
    if (const Ref<DevrinnaThorns> ended = std::exchange(thorns, nullptr))
        ended->End();
    EventsOf(character->GameController()).FireDevrinnaUltimateEnded();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The thorns

struct DevrinnaThorns::Spike : engine::Drawable {
    Spike(std::int32_t graphicID, Vector2 place) : Drawable(graphicID)
    {
        constexpr std::int32_t poke = 1;
        SetMouseEnabled(false);
        SetXYUnrounded(place);
        SetSequence(poke);
        // Half of the spikes are mirrored, and the height varies, so that few graphics look like
        // many.
        SetScaleX(LooksPart() < 0.5f ? 1.f : -1.f);
        SetScaleY(LooksBetween(0.75f, 1.5f));
        SetVisible(false);
    }
    void Poke(float elapsed, bool isUp)
    {
        constexpr float speed = 3;
        time += speed * elapsed;
        // At speed 3 a spike needs a third of a second to come out or go in, well within the
        // second between Sink and the end.
        grown = std::clamp(grown + (isUp ? elapsed : -elapsed) * speed, 0.f, 1.f);
        SetVisible(grown > 0);
        SetZ(Y());
        // At the first frame it is out, at the last one hidden. Some never use the last ones.
        const float out = (0.75f + (std::cos(time * frequency) + 1) / 8) * grown;
        gotoAndStopByPercentOfSequence(
            1 - out, std::max(1, static_cast<std::int32_t>(static_cast<float>(TotalFrames()) * frames)));
    }

    // In radians per unit of time, and time runs at triple speed, so one sway takes between two
    // thirds of a second and one and a third.
    const float frequency = LooksBetween(std::numbers::pi_v<float> / 2, std::numbers::pi_v<float>);
    const float frames = LooksBetween(1 / 3.f, 1); // a part of all
    float time = 0;
    float grown = 0;
};

DevrinnaThorns::DevrinnaThorns(HeroAttackInstance& attack, Quad damage)
    : Aftermath(attack),
      source(attack.Source()),
      damage(damage)
{
    const Json& data = attack.GetAttackDef()->AnimationInfo()->AllData;
    seconds = SafeRead::Float(data, "duration"_sym, 30);
    interval = SafeRead::Float(data, "tickrate"_sym, 1);
    // Rounded down: 5 seconds at an interval of 2 give 2 hits. An interval of 0 or less gives
    // none, which also keeps the loop in Update from running forever.
    timesLeft = interval > 0 ? static_cast<std::int32_t>(seconds / interval) : 0;
    ground = Party().PlayAreaRect().PlayArea();
    const float left = std::clamp(SafeRead::Float(data, "area_min"_sym, 0.5f), 0.f, 1.f);
    // Clamped to at least left, so the width cannot turn negative when the data has the two in the
    // wrong order.
    const float right = std::clamp(SafeRead::Float(data, "area_max"_sym, 0.8333333f), left, 1.f);
    // The left edge is moved while the width is still that of the whole area. With 1200 and the
    // usual parts, x moves by 600 and the width becomes 400.
    ground.x += left * ground.width;
    ground.width *= right - left;
    if (IsDrawn())
        AddSpikes(SafeRead::Float(data, "mobile_spike_density_multiplier"_sym, 0.5f));
}

void DevrinnaThorns::Rise()
{
    areUp = true;
    if (IsDrawn())
        AddSmoke();
}

bool DevrinnaThorns::Contains(Vector2 point) const
{
    const Vector2 way = point - ground.Center();
    // Distances are divided by the full width and height, so the edge of the ellipse lies at 0.5,
    // and 0.25 is its square. In a ground 400 wide, a point 200 to the side of the centre is just
    // inside.
    return Vector2{way.x / ground.width, way.y / ground.height}.SquareLength() <= 0.25f;
}

void DevrinnaThorns::Update(float elapsed)
{
    // Makes up for long steps: with 0.2 left and 2.5 elapsed at an interval of 1, it hurts three
    // times and leaves 0.7. Running is tested each time because a hit can end the thorns.
    for (untilHurt -= elapsed; untilHurt <= 0 && timesLeft > 0 && Running(); untilHurt += interval)
        Hurt();
    const float way = Party().GetArea().ScrollSpeed() * elapsed;
    for (const Ref<Spike>& spike : spikes) {
        const float x = spike->X() - way;
        // A spike that leaves on the left comes back on the right. With a width of 400 it jumps
        // 500, the ground and both margins, so the spacing is kept.
        spike->SetX(x < ground.x - margin ? x + ground.width + 2 * margin : x);
        // The spikes fill a rectangle, but only those inside the ellipse rise, so what is seen
        // matches where it hurts.
        spike->Poke(elapsed, areUp && Contains(spike->Position()));
    }
    if (smoke) {
        smoke->InitialVelocity = {-Party().GetArea().ScrollSpeed(), 0};
        if (!areUp)
            smoke->Deactivate();
    }
}

void DevrinnaThorns::Hurt()
{
    // Counted even when nobody stands inside, so the thorns do not save up hits.
    --timesLeft;
    Set<Weak<Monster>> now;
    // The X factor squeezes the ellipse into a circle with half the height as its radius. For 400
    // by 200, 200 to the side counts as 100, the same edge as in Contains.
    for (Monster* const monster : Party().GetArea().GetActiveMonstersInArea(
             ground.Center(), ground.height / 2, {ground.height / ground.width, 1}))
        now.Add(monster);
    // Loops over a copy, because inside is changed on the way. A monster that no longer exists is
    // removed without an event.
    for (const Weak<Monster>& monster : Set(inside))
        if (!now.Contains(monster) && inside.Remove(monster) && monster)
            EventsOf(Party()).FireGroundAreaEffectRemovedFromMonster(source, *monster, nullptr);
    for (const Weak<Monster>& monster : now) {
        if (!Running())
            return; // a death has ended her run
        // Add succeeds only for a newcomer, so a monster that stays gets one event and not one for
        // each hit.
        if (monster && inside.Add(monster))
            EventsOf(Party()).FireGroundAreaEffectAddedToMonster(source, *monster, nullptr);
        // Tested again, since handlers of the event may have removed the monster. Each hit is the
        // interval's share of the whole: with 30 seconds and an interval of 1, a thirtieth.
        if (monster)
            monster->DamageMonster(damage * interval / seconds, MonsterDamageCategory::Other, source->AsHero(),
                {.PopDamage = true, .IgnoreDebuffs = true});
    }
}

void DevrinnaThorns::Ended()
{
    // Monsters still inside get their leaving event here, so each entry is matched while the
    // monster exists. The set is emptied first, so no event is sent twice.
    for (const Weak<Monster>& monster : std::exchange(inside, {}))
        if (monster)
            EventsOf(Party()).FireGroundAreaEffectRemovedFromMonster(source, *monster, nullptr);
    if (smoke)
        smoke->Deactivate();
}

// --- Appearance

void DevrinnaThorns::AddSpikes(float density)
{
    std::vector<std::int32_t> graphics;
    const Hero* const hero = Attack().GetHero();
    if (const HeroSkinDef* const skin = hero ? hero->SkinDef() : nullptr)
        graphics = SafeRead::ListInt(skin->Properties, "spike_override_graphic_ids"_sym);
    // The usual graphics serve when there is no hero, no skin, or a skin that names none.
    if (graphics.empty())
        graphics = {14509, 14511, 14512};
    // Rows are found by dividing by the width, so an empty ground gets no spikes.
    if (ground.width <= 0)
        return;
    const Vector2 size{ground.width + 2 * margin, ground.height};
    // The rows follow the shape of the ground: a density of 0.5 gives 10 columns, and 400 by 200
    // then gives 5 rows, 50 spikes in all.
    const float columns = std::nearbyint(20 * density), rows = std::nearbyint(columns * ground.height / ground.width);
    for (float column = 0; column < columns; ++column)
        for (float row = 0; row < rows; ++row) {
            // Each spike is shifted at random within its own cell, which hides the grid without
            // leaving large gaps.
            const Vector2 part{
                (column + LooksBetween(0.25f, 0.75f)) / columns, (row + LooksBetween(0.125f, 0.875f)) / rows};
            const Vector2 place{ground.x - margin + part.x * size.x, ground.y + part.y * size.y};
            // The fraction is cut off: 0.5 of three graphics is 1.5 and gives index 1. The index
            // stays in range as long as LooksPart stays below 1.
            const auto graphic = static_cast<std::size_t>(LooksPart() * static_cast<float>(graphics.size()));
            spikes.push_back(New<Spike>(graphics[graphic], place));
            Show(*spikes.back(), Party().GameScreen().CharacterLayer());
        }
}

void DevrinnaThorns::AddSmoke()
{
    engine::Drawable& layer = Party().GameScreen().CharacterLayer();
    smoke = New<ParticleSystem>();
    smoke->SetParticleGraphic("Effect_Firebolt_Smoke");
    smoke->DoneOnFinishAnimation = true;
    smoke->SpawnRate = 100;
    // The circle has half the height as its radius and is stretched by width over height, which
    // gives the ellipse that Hurt uses.
    smoke->SpawnShape = ParticleSystem::GetRadiusSpawnShape(ground.height / 2, ground.width / ground.height);
    smoke->LiveArea = ground;
    smoke->ParticleSpawned = Bind(smoke, [](Particle& puff) {
        puff.BaseScaleY = LooksBetween(0.5f, 1);
        puff.BaseScaleX = LooksPart() < 0.5f ? puff.BaseScaleY : -puff.BaseScaleY;
        // Sorted by Y like the spikes, so that puffs and spikes overlap by depth.
        puff.SetZ(puff.Y());
        puff.SetFramerate(15);
    });
    smoke->SetPosition({ground.x + ground.width / 2, ground.y + ground.height / 2});
    Show(*smoke, layer);
    Show(smoke->ParticleLayer(), layer);
    smoke->Activate(&Party().GameInstance());
}

}
