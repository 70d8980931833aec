/*
 * Plays an attack sequence and, when its damage falls due, strikes the monsters in a circle at the
 * first target, with an eruption drawn where that target stands. Start picks the target, DoDamage
 * works from it, and Deactivate drops it, so the three share that one reference for the length of
 * a run.
 */
#include "game/visuals/characters/heroes/tamsivale_ultimate.h"

#include "engine/display/node/drawable.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/ground/erupting_earth.h"

namespace game
{

void FormationCharacterAnimationTamsivaleUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Held apart from the list, because DoDamage may clear the list that it is given and fill it
    // anew.
    target = targets.empty() ? nullptr : targets.front()->Target;
    if (targetSource)
        targetSource->ClearTargets();
    DoAnimationSequence(
        attackDef->AnimationInfo()->GetAttackFrameSequence(0, false), WhileRunning([this] { Complete(); }), &targets);
}

void FormationCharacterAnimationTamsivaleUltimate::DoDamage(TargetList& struck)
{
    constexpr float belowTop = 0.15f; // of the field
    if (!target || !targetSource)
        return;
    OstvarsGameController& party = character->GameController();
    const Vector2 place = target->Position();
    const auto radius = static_cast<float>(attackDef->AOERadius);
    const auto top = static_cast<float>(party.PlayAreaRect().GetRandomSpawnY(belowTop, belowTop));
    if (place.y - radius < top) { // the circle is moved down to the ground, but not away from the target
        // With a radius of 100 and a top of 200, a target at y 220 gets its circle at min(250,
        // 319) = 250. One at y 120 gets min(250, 219) = 219, which is 99 away, so the target
        // itself stays within the radius.
        const float y = std::min(top + std::trunc(radius / 2), place.y + std::max(0.f, radius - 1));
        struck.clear();
        AddAOETargetInfo(struck, *targetSource, {place.x, y}, radius, 1);
    } else if (!struck.empty())
        UpdateAOETargets(struck, *Ref(struck.front()));
    FormationCharacterAnimationAttack::DoDamage(struck);
    // The copy holds its own references, so the loop stays valid if a hit changes the list.
    for (const Ref<TargetInfo>& one : std::vector(struck.begin(), struck.end()))
        if (Monster* const monster = one->Target ? one->Target->GetMonster() : nullptr)
            monster->DamageMonster(dmg, MonsterDamageCategory::Other, nullptr,
                {.NumUniqueHits = 1, .PopDamage = true, .IgnoreDebuffs = true});
    // Drawn at the target's position, read before the damage, and not at the centre of a circle
    // that was moved down.
    if (attackInstance)
        EruptingEarth::Create(party, attackInstance->GetSourcePostAttack(), place, 300, 30, 0.5f);
    ShakeOnHit();
}

void FormationCharacterAnimationTamsivaleUltimate::Deactivate(bool finished)
{
    // Without a target, a DoDamage that still comes after this returns at once.
    target = nullptr;
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
