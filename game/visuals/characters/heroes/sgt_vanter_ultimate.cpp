/*
 * Runs the ultimate along the frames of one sequence, whose events push monsters back, start the
 * leap and deal the slam. During the leap the sequence is halted and the way covered chooses the
 * frame; landing lets it play on to the slam. Both blows gather their targets anew around his
 * position at that moment and share DoDamage. At the end he jumps back to his place, and only then
 * is the attack complete.
 */
#include "game/visuals/characters/heroes/sgt_vanter_ultimate.h"

#include "base/number.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// The order matters: the frames from 34 to 40 are shown by the leap, and the slam at 47 is reached
// only once the sequence plays again.
constexpr std::int32_t pushFrame = 19, leapFrame = 34, landFrame = 40, slamFrame = 47;

// Fast at both ends, slow in the middle.
float PartOfLeapFrames(float part)
{
    // The path climbs to half, runs level and climbs again. Only its height is used, so the level
    // stretch holds the middle frames: halfway gives about 0.5, which is frame 34 + 3 = 37.
    static const Vector2 points[] = {{0, 0}, {0, 0.5f}, {1, 0.5f}, {1, 1}};
    static const std::vector<Vector2> curve = engine::Utils::GetSmoothPath(points, 5);
    return std::clamp(engine::Utils::GetPositionAlongPath(curve, part).y, 0.f, 1.f);
}

}

const Json& FormationCharacterAnimationSgtVanterUltimate::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

void FormationCharacterAnimationSgtVanterUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // An earlier run may have been broken off in mid-leap. Left set, the flag would make the jump
    // home show leap frames.
    leaps = false;
    const std::int32_t sequence = sequencesDef->Ultimate();
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequence, pushFrame, WhileRunning([this] { PushBack(); }));
    Graphic().SetFrameEvent(sequence, leapFrame, WhileRunning([this] { Leap(); }));
    Graphic().SetFrameEvent(sequence, slamFrame, WhileRunning([this] { Slam(); }));
    PlayWithManagedCallback(
        Graphic(), sequence, Bind(this, [this](bool) { JumpToDefault(WhileRunning([this] { Complete(); })); }));
}

void FormationCharacterAnimationSgtVanterUltimate::AimAround(float radius)
{
    // Targets of the push must not linger, or the slam would strike monsters that are no longer
    // near him.
    targetSource->ClearTargets();
    targetSource->GetAOETargets(character->Position(), radius, [this](MonsterTarget& found, float) {
        targetSource->AddSpecificTarget(found.GetMonster(), 1);
        return true;
    });
    targetSource->UpdateTargetList();
    targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
}

void FormationCharacterAnimationSgtVanterUltimate::PushBack()
{
    if (!targetSource || !attackInstance)
        return;
    const std::int32_t usual = attackDef->AOERadius;
    // Amount and radius both fall back to the attack's own radius. The last argument of PushBack
    // is random, up to half the way to either side: for 100 it lies between -50 and 50.
    const auto way = static_cast<float>(SafeRead::Int(Data(), "pushback_amount"_sym, usual));
    AimAround(static_cast<float>(SafeRead::Int(Data(), "pushback_radius"_sym, usual)));
    // The stun belongs to the push alone. It is set before the damage and put back to the usual
    // one afterwards, so that the slam doesn't inherit it.
    attackInstance->OverrideStun(static_cast<float>(SafeRead::Int(Data(), "pushback_stun"_sym)), 0);
    for (const Ref<TargetInfo>& pushed : targets)
        if (Monster* const monster = pushed->Target->GetMonster())
            monster->PushBack(way, true, way * (engine::Utils::RandomFloat() - 0.5f));
    DoDamage(targets);
    // The blow may have ended the attack, so the instance is asked for again.
    if (attackInstance)
        attackInstance->OverrideStun(attackDef->AnimationInfo()->StunOnHit, 0);
}

void FormationCharacterAnimationSgtVanterUltimate::Leap()
{
    const MonsterList found = character->GetArea()->GetRandomActiveMonsters(1);
    // With nobody to leap at, the sequence simply plays on and he slams where he stands.
    if (found.empty())
        return;
    const Vector2 to = found.front()->Position()
        + Vector2{static_cast<float>(SafeRead::Int(Data(), "target_offset_x"_sym)),
            static_cast<float>(SafeRead::Int(Data(), "target_offset_y"_sym))};
    const auto speed = static_cast<float>(SafeRead::Int(Data(), "jump_speed"_sym, 2000));
    const auto flatness = static_cast<float>(SafeRead::Int(Data(), "jump_distance_to_height_divisor"_sym, 5));
    // Only the horizontal way counts: 500 across with a divisor of 5 gives a jump 100 high. A
    // divisor of 0 gives a flat one instead of a division by zero.
    const float height = flatness != 0 ? std::abs(to.x - character->X()) / flatness : 0;
    // Halted here, the sequence goes on only through `landed`; without that, neither the slam nor
    // the end would come.
    Graphic().stop();
    leaps = true;
    const auto landed = [this] {
        leaps = false;
        Graphic().play();
    };
    JumpTo(to, speed, height, {.OnArrived = WhileRunning(landed)});
}

void FormationCharacterAnimationSgtVanterUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
    // The jump home also passes through here, but with `leaps` false it leaves the frames alone.
    if (leaps)
        Graphic().gotoAndStop(
            leapFrame + base::ToInt32(base::RoundEven((landFrame - leapFrame) * PartOfLeapFrames(percent))));
}

void FormationCharacterAnimationSgtVanterUltimate::Slam()
{
    if (!targetSource)
        return;
    AimAround(static_cast<float>(attackDef->AOERadius));
    DoDamage(targets);
}

void FormationCharacterAnimationSgtVanterUltimate::DoDamage(TargetList& struck)
{
    ShakeOnHit();
    OnMeleeHit(); // with both blows
    // The loop runs over a copy, since `struck` is the member `targets` for both blows and damage
    // may change it. The instance is tested for each target because a hit may end the attack
    // halfway.
    for (const Ref<TargetInfo>& one : TargetList(struck)) {
        const bool unique = one->Target && ShouldDoTargetUniqueHit(*one->Target);
        if (attackInstance)
            attackInstance->DamageMonsterTarget(one, dmg, unique ? attackDef->AnimationInfo()->UniqueHitMultiplier : 0);
    }
}

void FormationCharacterAnimationSgtVanterUltimate::Deactivate(bool finished)
{
    // Events left behind could fire when the graphic next plays this sequence.
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
