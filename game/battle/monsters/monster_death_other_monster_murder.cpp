/*
 * Stages a death in which another active monster jumps at the dying one, attacks it and then dies
 * as well. The steps form a chain of a wait, the jump tween, the attack, the victim's death and
 * the murderer's, each one scheduling the next. The murderer is held weakly and tested again at
 * each step that uses it, so the chain still reaches its end if that monster disappears midway.
 * Without a suitable murderer the death finishes at once.
 */
#include "game/battle/monsters/monster_death_other_monster_murder.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

void MonsterDeathOtherMonsterMurder::GoInternal()
{
    // The handler is reused, so a murderer from an earlier death must not remain when the search
    // finds none.
    murderer = nullptr;
    const std::int32_t id = SafeRead::Int(details, "other_monster_id"_sym);
    // An id of zero or less matches nothing, and the dying monster can't be its own murderer even
    // if the ids agree.
    for (Monster* other : controller->GetArea().ActiveMonsters())
        if (id > 0 && other != monster && other->Def().ID == id) {
            murderer = other;
            break;
        }
    if (!murderer)
        return DoDeathFinishedActions(true);
    from = murderer->Position();
    to = monster->Position() + Vector2{125, 1};
    monster->SetAnimation("idle"_sym, true);
    After(0.4f, &MonsterDeathOtherMonsterMurder::StartJump);
}

void MonsterDeathOtherMonsterMurder::After(float seconds, void (MonsterDeathOtherMonsterMurder::*next)())
{
    waitTimer.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(controller);
    waitTimer.Start(seconds, Bind(this, [this, next] { (this->*next)(); }));
}

void MonsterDeathOtherMonsterMurder::StartJump()
{
    monster->SetAnimation("idle"_sym, true);
    if (murderer)
        murderer->SetManuallyMovingMonster("monstermurder"_sym, true);
    const auto jump = [this, height = SafeRead::Float(details, "jump_height"_sym, 100)](float part) {
        // Half a sine wave lifts the path: nothing at part 0 and 1, the full height at 0.5. With a
        // height of 100, part 0.25 gives about 71. The lift is subtracted because y grows
        // downwards.
        const float up = std::sin(std::numbers::pi_v<float> * part) * height;
        if (murderer)
            murderer->SetPosition(Lerp(from, to, part) - Vector2{0, up});
    };
    jumpTween.Init(
        Bind(this, jump), engine::SimpleTween::EaseLinear, 0, 1, SafeRead::Float(details, "jump_time"_sym, 0.6f));
    jumpTween.OnFinish = Bind<&MonsterDeathOtherMonsterMurder::StartAttack>(this);
}

void MonsterDeathOtherMonsterMurder::StartAttack()
{
    if (murderer) {
        murderer->SetPosition(to);
        murderer->SetAnimation("attack"_sym);
    }
    After(SafeRead::Float(details, "attack_die_delay"_sym, 0.2f), &MonsterDeathOtherMonsterMurder::PlayDeath);
}

void MonsterDeathOtherMonsterMurder::PlayDeath()
{
    monster->KillMonster();
    After(SafeRead::Float(details, "die_die_delay"_sym, 0.2f), &MonsterDeathOtherMonsterMurder::BothDie);
}

void MonsterDeathOtherMonsterMurder::BothDie()
{
    // The local pointer keeps all three calls on the same monster even if the member is cleared in
    // between.
    if (Monster* const other = murderer) {
        other->EndStaticForScipting();
        other->KillMonster();
        other->SetManuallyMovingMonster("monstermurder"_sym, false);
    }
    DoDeathFinishedActions(true);
}

void MonsterDeathOtherMonsterMurder::Deactivate()
{
    waitTimer.Stop();
    jumpTween.Stop();
    // Ends the manual movement that StartJump switched on, in case the chain is cut off before
    // BothDie.
    if (murderer)
        murderer->SetManuallyMovingMonster("monstermurder"_sym, false);
    murderer = nullptr;
}

}
