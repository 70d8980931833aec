/*
 * Throws a monster's hook through the formation, lets it rest and pulls it back, and strikes the
 * caught heroes at the end. Go first fixes the landing point and the list of heroes, because the
 * flight time and the path are both worked out from landing. UpdateMove then splits one value from
 * 0 to 1 into toss, rest and pull. The monster's figure may be stopped at two frames on the way,
 * and Release lets it go on.
 */
#include "game/visuals/projectiles/throw_hook.h"

#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/segmented_line.h"
#include "game/visuals/projectiles/trail_look.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::int32_t columnsPastTarget = 2;
constexpr float reach = 250 / 3.f; // from its line to a slot
constexpr float beyond = 10; // the last column

Vector2 Rotated(Vector2 v, float degrees)
{
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {v.x * std::cos(angle) - v.y * std::sin(angle), v.x * std::sin(angle) + v.y * std::cos(angle)};
}

}

void ThrowHook::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    const auto place = [&](Symbol x, Symbol y) { return Vector2{SafeRead::Float(data, x), SafeRead::Float(data, y)}; };
    chainLook = {.Segments = GraphicNames(data, "chain_graphic_ids"_sym),
        .DistanceAdjustment = static_cast<float>(SafeRead::Int(data, "chain_graphic_distance_adjustment"_sym, -5))};
    SetGraphicID(SafeRead::Int(data, "projectile_graphic_id"_sym, 1));
    speed = static_cast<float>(SafeRead::Int(data, "projectile_speed"_sym, 800));
    tossTime = SafeRead::Float(data, "toss_time"_sym, 0.6f);
    pullTime = 1 - SafeRead::Float(data, "pull_time"_sym, 0.2f);
    hookChainOffset = place("hook_chain_offset_x"_sym, "hook_chain_offset_y"_sym);
    startPosChainOffset = place("start_pos_chain_offset_x"_sym, "start_pos_chain_offset_y"_sym);
    waitFrame = SafeRead::Int(data, "pull_wait_frame"_sym, -1);
    holdFrame = SafeRead::Int(data, "pull_hold_frame"_sym, -1);
    // The two stops belong together: if the details lack one of them, neither is used.
    if (waitFrame < 0 || holdFrame < 0)
        waitFrame = holdFrame = -1;
}

void ThrowHook::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    caught.clear();
    // This stands when the aim is no hero. For a hero FindTargets puts a point further along the
    // line in its place.
    landing = aim.Position() + targetOffset;
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source());
    thrower = monster ? &monster->TargetReference() : nullptr;
    if (monster) {
        engine::Drawable& figure = monster->MonsterGraphic();
        // A mirrored figure has a negative scale. The hook takes over its size, not its direction.
        const Vector2 size = {std::abs(figure.ScaleX()), std::abs(figure.ScaleY())};
        if (projectileGraphic) { // none if the details ask for graphic 0
            projectileGraphic->SetScaleX(size.x);
            projectileGraphic->SetScaleY(size.y);
        }
        hookChainOffset = hookChainOffset * size;
        throwSequence = figure.GetSequence();
        // Release needs the same sequence and frame to take these events off again, so both are
        // kept until then.
        for (const std::int32_t frame : {waitFrame, holdFrame})
            if (frame >= 0)
                figure.SetFrameEvent(throwSequence, frame, Bind<&ThrowHook::Freeze>(this), true);
        const auto* const hero = dynamic_cast<CharacterTarget*>(&aim);
        if (hero && hero->GetCharacter())
            FindTargets((landing - monster->Position()).Normalized(), *hero->GetCharacter()->ParentSlot());
    }
    Projectile::Go(party, aim, parent, std::move(done));
}

// Walks from the first hero's column to two columns further, or to the last one of the formation:
// from column 3 of 5 it ends at column 4. The distance left over from the last column decides
// where the hook lands.
void ThrowHook::FindTargets(Vector2 direction, const FormationSlot& first)
{
    const Formation& formation = first.ParentFormation();
    const Vector2 from = first.SlotBasePosition();
    const std::int32_t last = std::min(first.Column() + columnsPastTarget, formation.ColumnCount() - 1);
    float distance = 0;
    for (std::int32_t column = first.Column(); column <= last; ++column) {
        distance = 0;
        for (const FormationSlot* slot : formation.GetSlotsForColumn(column)) {
            const Vector2 place = slot->SlotBasePosition();
            distance = std::abs(place.x - from.x);
            // The line rises or falls with the distance: at direction.y 0.1 and 200 units it is 20
            // lower, and slots up to about 83 units above or below that count. The first slot has
            // distance 0, so it lies on the line.
            if (std::abs(from.y + direction.y * distance - place.y) <= reach && slot->ContainsTargetableHero())
                caught.push_back(New<CharacterTarget>(slot->HeroGraphic()));
        }
    }
    landing = from + direction * (distance + beyond);
}

float ThrowHook::ComputeTimeToTarget(Vector2 start, Vector2)
{
    return Projectile::ComputeTimeToTarget(start, landing);
}

void ThrowHook::Show()
{
    chain = New<StrikingRay>(chainLook, *parentClip, startPos + startPosChainOffset);
}

void ThrowHook::Hide()
{
    if (chain)
        chain->End();
    chain = nullptr;
}

void ThrowHook::UpdateMove(float val)
{
    // If the monster dies during the flight, MoveComplete is not reached from here and no caught
    // hero is struck.
    if (!thrower || !thrower->IsAlive())
        return Finished();
    if (val <= tossTime)
        Throw(tossTime > 0 ? val / tossTime : 1);
    // Between tossTime and pullTime neither branch runs and the hook rests. With a pullTime of
    // 0.8, a value of 0.9 puts it halfway back.
    if (val >= pullTime) {
        Release(waitFrame);
        SetXYUnrounded(Lerp(landing, startPos, pullTime < 1 ? (val - pullTime) / (1 - pullTime) : 1));
        SetRotation();
    }
    const float depth = target->Y() + 5;
    SetZ(depth + 1);
    if (chain) { // it begins at the hook: its links fly along
        chain->Line().SetXYUnrounded(Position() + Rotated(hookChainOffset, -Rotation()));
        chain->Reach(startPos + startPosChainOffset, depth);
    }
}

void ThrowHook::Throw(float part)
{
    const Vector2 before = Position();
    // The arc is a quarter as high as the throw is wide: 800 units give 200 in the middle.
    const float height = std::sin(std::numbers::pi_v<float> * part) * std::abs(startPos.x - landing.x) / 4;
    SetXYUnrounded(Lerp(startPos, landing, part) - Vector2{0, height});
    // The hook points along the step it has just made, so the old position must be read before the
    // move.
    const Vector2 way = Position() - before;
    Drawable::SetRotation(std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float> + 135);
}

// The monster's figure moves on.
void ThrowHook::Release(std::int32_t& frame)
{
    // The frame becomes -1 at once, so the calls in the later steps of the pull do nothing.
    const std::int32_t held = std::exchange(frame, -1);
    Monster* const monster = thrower ? thrower->GetMonster() : nullptr;
    if (held < 0 || !monster)
        return;
    engine::Drawable& figure = monster->MonsterGraphic();
    figure.RemoveFrameEvent(throwSequence, held, Bind<&ThrowHook::Freeze>(this));
    // If the figure has gone on to another sequence or frame meanwhile, it is left alone.
    if (figure.GetSequence() == throwSequence && figure.CurrentFrame() == held)
        figure.play();
}

void ThrowHook::MoveComplete()
{
    // ImpactComplete is empty in this class, so the flight stays open through all the hits and
    // ends with the one call below.
    for (const Ref<CharacterTarget>& hero : std::exchange(caught, {})) {
        if (!hero->IsAlive())
            continue;
        hero->UpdatePosition();
        const base::Scoped struck(target, Ref<Target>(hero));
        Impact();
    }
    Finished();
}

void ThrowHook::Finished()
{
    // Both releases come before thrower is cleared, since they reach the monster through it.
    Release(waitFrame);
    Release(holdFrame);
    thrower = nullptr;
    Projectile::Finished();
}

}
