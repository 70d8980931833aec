/*
 * Plays the figure's throw and, at one frame of it, fires a projectile at the first target. Where
 * that lands, a MirrorCloud begins, which runs on by itself as an Aftermath and hurts the monsters
 * in its circle in regular strokes. The attack completes when both the animation and the flight
 * are over; the cloud isn't waited for. Damage depends on the cloud's clock alone, so a cloud
 * without mirrors strikes in the same way.
 */
#include "game/visuals/characters/heroes/zerevos_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

#include <numbers>

namespace game
{

using engine::LooksPart;

namespace
{

constexpr float turn = 2 * std::numbers::pi_v<float>;

}

FormationCharacterAnimationZerevosUltimate::FormationCharacterAnimationZerevosUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      figureAndFlight(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationZerevosUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    figureAndFlight.Init(Bind(this, [this] { Complete(); }));
    const Json& flight = attackDef->AnimationInfo()->AllData["projectile_data"_sym];
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(
        sequencesDef->Ultimate(), SafeRead::Int(flight, "shoot_frame"_sym, 12), WhileRunning([this] { Throw(); }));
    // The figure's share is taken before the animation starts, and Go comes last, so that a
    // callback that fires early can't complete the attack during the set-up.
    figureAndFlight.Wait();
    PlayWithManagedCallback(
        Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { figureAndFlight.WaitDone(); }));
    figureAndFlight.Go();
}

// Without an attack or a target nothing is thrown. The waiter then has the figure alone to wait
// for, and the attack still completes.
void FormationCharacterAnimationZerevosUltimate::Throw()
{
    if (!attackInstance || targets.empty() || !targets.front()->Target)
        return;
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Json& flight = data["projectile_data"_sym];
    // Count and duration are kept above 0 because the cloud divides by both. The damage is not
    // shared out: 10 strokes deal dmg 10 times.
    const std::int32_t count = std::max(1, SafeRead::Count(data, "num_damage_ticks"_sym, 10));
    const MirrorCloud::Strokes strokes{SafeRead::Float(data, "aoe_radius"_sym, 135),
        std::max(0.01f, SafeRead::Float(data, "duration"_sym, 10)), count, dmg};
    const Vector2 from = character->Position()
        + Vector2{static_cast<float>(SafeRead::Int(flight, "shoot_offset_x"_sym)),
            static_cast<float>(SafeRead::Int(flight, "shoot_offset_y"_sym))};
    // The projectile lands also when the figure has been interrupted.
    const Callback<void()> told = WhileRunning([this] { figureAndFlight.WaitDone(); });
    // The attack is held by the lambda, since the member may have changed by the time of the
    // landing. Without a target there is no cloud, but the flight is still reported as over, or
    // the attack would hang.
    const auto landed = [attack = HeldAttack(attackInstance), strokes, told](const Target* target) {
        if (target && attack.Get())
            New<MirrorCloud>(*attack, target->Position(), strokes)->Begin(strokes.Seconds);
        told();
    };
    // Must come before the shot, whose landing takes this share back.
    figureAndFlight.Wait();
    ProjectileManager::Instance().FireProjectile(character->GameController(),
        SafeRead::GetSymbol(flight, "projectile"_sym), from, character->GameController().GameScreen().CharacterLayer(),
        *targets.front()->Target,
        {.Source = attackInstance->Source(),
            .Details = flight["projectile_details"_sym],
            .OnComplete = Bind(this, landed)});
}

void FormationCharacterAnimationZerevosUltimate::Deactivate(bool finished)
{
    // The flight may still be under way here, so its share is dropped along with the figure's.
    figureAndFlight.Clear();
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The cloud

MirrorCloud::Mirror::Mirror(Vector2 offset)
    : Drawable(18551),
      offset(offset),
      scale(Vector2{LooksPart() < 0.5f ? -1.f : 1.f, 1} * (0.75f + 0.25f * LooksPart())),
      spin(2 * LooksPart() - 1)
{
    // Random scale, flip, spin and frame rate keep the mirrors from moving in step.
    SetMouseEnabled(false);
    SetFramerate(30 + 30 * LooksPart());
    gotoAndPlay(0);
}

// Turns the offset about the middle by 0.3 of a circle over the whole life: at part 0.5 that is 54
// degrees. As grown scales distance and size alike, the mirrors come out of the middle and shrink
// back into it.
void MirrorCloud::Mirror::Turn(Vector2 middle, float part, float grown)
{
    constexpr float height = 45, orbit = 0.3f; // turns
    const float angle = part * turn * orbit, cosine = std::cos(angle), sine = std::sin(angle);
    const Vector2 ground
        = middle + Vector2{offset.x * cosine - offset.y * sine, offset.x * sine + offset.y * cosine} * grown;
    SetXYUnrounded(ground.x, ground.y - height);
    // Sorted by the spot on the ground, not by the raised position at which the mirror is drawn.
    SetZ(ground.y);
    SetRotation(part * 360 * spin);
    SetScaleX(scale.x * grown);
    SetScaleY(scale.y * grown);
}

MirrorCloud::MirrorCloud(HeroAttackInstance& attack, Vector2 center, const Strokes& strokes)
    : Aftermath(attack),
      center(center),
      strokes(strokes)
{
    // The mirrors must exist before the Update below, which gives them their first place, at size
    // 0.
    if (IsDrawn())
        AddMirrors();
    Update(0); // the first stroke falls at once
}

// Lays a square grid and keeps the points within the circle. A radius of 135 gives 2 steps of
// 67.5, thus -135, -67.5, 0 and 67.5 on both axes, of which 11 points remain. Below 50 there would
// be 0 steps to divide by, so such a cloud gets no mirrors.
void MirrorCloud::AddMirrors()
{
    constexpr float apart = 50; // at least
    const float radius = strokes.Radius, steps = std::floor(radius / apart);
    if (steps < 1)
        return;
    for (float x = -radius; x < radius; x += radius / steps)
        for (float y = -radius; y < radius; y += radius / steps)
            if (const Vector2 offset{x, y}; offset.Length() <= radius) {
                mirrors.push_back(New<Mirror>(offset));
                Show(*mirrors.back(), Party().GameScreen().CharacterLayer());
            }
}

void MirrorCloud::Update(float elapsed)
{
    constexpr float growTime = 0.25f; // seconds, at both ends
    passed += elapsed;
    const float part = passed / strokes.Seconds;
    const float grown = std::clamp(std::min(passed, strokes.Seconds - passed) / growTime, 0.f, 1.f);
    for (const Ref<Mirror>& mirror : mirrors)
        mirror->Turn(center, part, grown);
    // Strokes fall at the start of their intervals. With 10 in 10 seconds, 3.2 seconds make 3 + 1
    // = 4 due, and the tenth falls at 9 seconds; the cap prevents an eleventh at the end.
    const std::int32_t due
        = std::min(static_cast<std::int32_t>(part * static_cast<float>(strokes.Count)) + 1, strokes.Count);
    // After a long frame several strokes may be due. They are passed on as one call, and struck is
    // already up to date when the damage is dealt.
    if (due > struck)
        Strike(due - std::exchange(struck, due));
}

void MirrorCloud::Strike(std::int32_t count)
{
    const float interval = strokes.Seconds / static_cast<float>(strokes.Count);
    for (Monster* const monster : Party().GetArea().GetActiveMonstersInArea(center, strokes.Radius, {1, 1})) {
        // The chance equals the interval: strokes 0.2 seconds apart show the effect with a chance
        // of 0.2, about once a second for a monster.
        if (interval < 1 && engine::Utils::RandomFloat() < interval) // not at each of many
            monster->DoFakeHitEffect(true, true);
        monster->DamageMonster(strokes.Damage * count, MonsterDamageCategory::Other, nullptr,
            {.NumUniqueHits = count, .PopDamage = true, .IgnoreDebuffs = true});
    }
}

}
