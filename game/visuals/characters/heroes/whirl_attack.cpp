/*
 * Spins the hero to the target, strikes there and hops home. Start, Strike and HopHome follow one
 * another through the arrival of the jump and a timer. Both jumps pass through JumpUpdate, so
 * spins tells it which of them is under way.
 */
#include "game/visuals/characters/heroes/whirl_attack.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::int32_t standing = 0, waiting = 1, spinning = 2, striking = 3; // sequences of the figure

}

void FormationCharacterAnimationWhirlAttack::Start(const AttackRun& attack)
{
    constexpr float speed = 1200;
    FormationCharacterAnimationAttack::Start(attack);
    const Ref<TargetInfo> target = targets.empty() ? nullptr : targets.front();
    Vector2 there = character->Position();
    seconds = 1;
    if (target) {
        // A target may have no monster: the damage is announced and dealt all the same, after one
        // second of spinning on the spot.
        AnnounceDamage(*target);
        if (target->Target) {
            // A monster 600 away takes 0.5 seconds to reach; HopHome takes a third of that.
            seconds = std::abs(there.x - target->Target->X()) / speed;
            there = BesideTarget(*target->Target);
        }
    }
    Graphic().SetStopAtEnd(false);
    Graphic().SetSequence(spinning);
    Graphic().gotoAndPlay(0);
    spins = true;
    JumpTo(there, speed, 0,
        {.ShowBlur = true,
            .OnArrived = WhileRunning([this, target] { Strike(target); }),
            .ShowDust = false,
            .Seconds = seconds,
            .PlaySound = false});
}

void FormationCharacterAnimationWhirlAttack::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    constexpr float turns = 10;
    // Used as the scale, the sine goes ten times through 1, 0 and -1, where the flat figure is
    // mirrored, and so it seems to turn.
    if (spins)
        character->SetBaseScale(std::sin(percent * turns * 2 * std::numbers::pi_v<float>), {});
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
}

void FormationCharacterAnimationWhirlAttack::Strike(TargetInfo* target)
{
    spins = false;
    character->SetBaseScale(1, {});
    PlayWithManagedCallback(Graphic(), striking, Bind(this, [this](bool) {
        Graphic().SetStopAtEnd(false);
        Graphic().SetSequence(waiting);
        Graphic().gotoAndPlay(0);
    }));
    // The timer, not the end of the striking sequence, sends the hero home.
    StartTimer(0.6f, Bind<&FormationCharacterAnimationWhirlAttack::HopHome>(this));
    if (target)
        DealDamage(*target);
}

void FormationCharacterAnimationWhirlAttack::HopHome()
{
    JumpTo(character->DefaultPosition, 0, 100,
        {.OnArrived = WhileRunning([this] { Complete(); }),
            .ShowDust = false,
            .Seconds = seconds / 3,
            .PlaySound = false});
}

void FormationCharacterAnimationWhirlAttack::StopInternal()
{
    Graphic().SetSequence(standing);
    Graphic().gotoAndStop(0);
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationWhirlAttack::Deactivate(bool finished)
{
    // An attack stopped in mid-spin leaves some scale between -1 and 1.
    character->SetBaseScale(1, {});
    character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
