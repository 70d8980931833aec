/*
 * Gives derived ultimates a dash that hits monsters at the moment the figure passes them. Dash
 * lists the targets near the line with their distances, and JumpUpdate strikes those that the
 * distance travelled has reached. EndDash must come before the jump home, because JumpUpdate runs
 * for that jump as well and would strike on the way back.
 */
#include "game/visuals/characters/heroes/dash_through.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationDashThrough::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    EndDash();
    // Kept apart from the target source, which is cleared next, so that WayToTarget can still use
    // it.
    aim = targets.empty() ? nullptr : targets.front()->Target;
    targetSource->ClearTargets();
}

Vector2 FormationCharacterAnimationDashThrough::WayToTarget() const
{
    return aim ? aim->Position() + Vector2{0, 1} - character->Position() : Vector2{1, 0};
}

float FormationCharacterAnimationDashThrough::Dash(Vector2 end, float speed, Callback<void()> arrived)
{
    constexpr float reach = 120;
    const Vector2 from = character->Position();
    for (MonsterTarget* const near : targetSource->GetLineTargets(from, end, reach, false))
        ahead.push_back({(near->Position() - from).Length(), New<TargetInfo>(near)});
    // The nearest must be last, where it is cheap to remove. Reversing before the stable sort
    // keeps the order of GetLineTargets among equal distances once they are taken from the back.
    std::ranges::reverse(ahead);
    std::ranges::stable_sort(ahead, std::greater(), &Passed::Distance);
    dashes = true;
    const float seconds = JumpTo(
        end, speed, 0, {.ShowBlur = true, .OnArrived = std::move(arrived), .MatchDirection = true, .SpeedIn2D = true});
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(), {}, true);
    return seconds;
}

void FormationCharacterAnimationDashThrough::EndDash()
{
    dashes = false;
    ahead.clear();
}

void FormationCharacterAnimationDashThrough::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
    if (!dashes)
        return;
    const float travelled = (character->Position() - start).Length();
    const auto passed = New<TargetList>();
    // With targets at 100, 200 and 300 and 220 travelled, the first two are taken in one step and
    // the third waits. Targets whose monster has gone are dropped without a hit.
    for (; !ahead.empty() && ahead.back().Distance <= travelled; ahead.pop_back())
        if (ahead.back().Info->Target->GetMonster())
            passed->push_back(ahead.back().Info);
    DoDamage(*passed);
}

void FormationCharacterAnimationDashThrough::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    // attackInstance is tested before each hit, as a hit can end the run.
    for (std::size_t i = 0; i < struck.size() && attackInstance; ++i)
        DealDamage(*struck[i]);
}

void FormationCharacterAnimationDashThrough::Deactivate(bool finished)
{
    // Ended before the figure is put back, so that no target remains to be struck.
    EndDash();
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
