/*
 * Runs an attack as a loop of callbacks: Next chooses a target and darts to it, Strike plays the
 * blows, and the end of that sequence calls Next again. The loop ends when the strikes are used up
 * or no target is found; then she darts home, plays a last sequence and completes. The front of
 * the target list is the monster being struck, and Target gives it to the steps that need it.
 */
#include "game/visuals/characters/heroes/tressal_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/tressal/tressal_attack_controller_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// The strike plays at twice the usual speed. Next and Deactivate set the usual one again, so it
// doesn't carry over into other sequences.
constexpr float usualFramerate = 30, strikeFramerate = 60;

}

const Json& FormationCharacterAnimationTressalUltimate::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

std::int32_t FormationCharacterAnimationTressalUltimate::Sequence(Symbol name, std::int32_t usual) const
{
    return SafeRead::Int(Data()["seqs"_sym], name, usual);
}

void FormationCharacterAnimationTressalUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    strikes = 0;
    sound = 0;
    hitFrames = SafeRead::ListInt(Data(), "hit_frames"_sym);
    sounds = SafeRead::ListInt(Data(), "attack_sounds"_sym);
    Graphic().ClearFrameEvents();
    PlayWithManagedCallback(Graphic(), Sequence("start"_sym, 8), WhileRunning([this] { Next(); }));
}

void FormationCharacterAnimationTressalUltimate::Next()
{
    Graphic().SetFramerate(usualFramerate);
    // With the default of 5 she strikes up to five times and the sixth call goes home. A try that
    // finds no target goes home at once.
    if (strikes < SafeRead::Int(Data(), "attack_count"_sym, 5)) {
        ++strikes;
        ChooseTarget();
        if (Target())
            return Dart(targets.front()->Target->Position() - Vector2{75, 0}, WhileRunning([this] { Strike(); }));
    }
    Dart(character->DefaultPosition, WhileRunning([this] {
        PlayWithManagedCallback(Graphic(), Sequence("finish"_sym, 9), WhileRunning([this] { Complete(); }));
    }));
}

void FormationCharacterAnimationTressalUltimate::ChooseTarget()
{
    // Takes back announced damage before the list is lost, also for targets she didn't strike.
    for (const Ref<TargetInfo>& former : targets)
        former->Unqueue();
    targets.clear();
    Hero* const hero = attackInstance ? attackInstance->GetHero() : nullptr;
    if (!hero || !targetSource)
        return;
    TressalAttackControllerHandler::RefreshTargetsInTargetSource(*hero, *targetSource);
    targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    for (const Ref<TargetInfo>& one : targets)
        AnnounceDamage(*one);
}

void FormationCharacterAnimationTressalUltimate::Dart(Vector2 to, Callback<void()> then)
{
    AddDustPuff(false); // also if she strikes the same monster again
    JumpTo(to, 0, 0,
        {.ShowBlur = true, .OnArrived = std::move(then), .ShowDust = false, .Seconds = 0.1f, .PlaySound = false});
}

void FormationCharacterAnimationTressalUltimate::Strike()
{
    const std::int32_t sequence = Sequence("attack"_sym, 5);
    Graphic().ClearFrameEvents();
    for (const std::int32_t frame : hitFrames)
        Graphic().SetFrameEvent(sequence, frame, WhileRunning([this] { Hit(); }));
    // Damage shares the last hit frame and is added after Hit. With hit frames 3, 6 and 9 it falls
    // on 9 and counts as three hits; with no hit frames there is none.
    if (!hitFrames.empty())
        Graphic().SetFrameEvent(sequence, hitFrames.back(), WhileRunning([this] { Damage(); }), true);
    Graphic().SetFramerate(strikeFramerate);
    PlayWithManagedCallback(Graphic(), sequence, WhileRunning([this] { Next(); }));
}

Monster* FormationCharacterAnimationTressalUltimate::Target() const
{
    // A result also means that attackInstance is set and the list isn't empty, and the callers
    // rely on that.
    return attackInstance && !targets.empty() && targets.front()->Target ? targets.front()->Target->GetMonster()
                                                                         : nullptr;
}

void FormationCharacterAnimationTressalUltimate::Hit()
{
    Monster* const monster = Target();
    if (!monster)
        return;
    if (Hero* const hero = attackInstance->GetHero())
        TressalAttackControllerHandler::HitTarget(*hero, *monster);
    OstvarsGameController& party = character->GameController();
    CreateCarnage(party, party.GameScreen().CharacterLayer(), monster->Position() - Vector2{0, 50});
    monster->DoFakeHitEffect(true, true);
    monster->FlashMonster();
    monster->Stun(0.25f, 437, true, attackInstance->Source(), true);
    if (sounds.empty())
        return;
    // Steps before it plays: of three sounds the order is the second, the third, the first.
    sound = (sound + 1) % sounds.size();
    PlaySound(sounds[sound]);
}

void FormationCharacterAnimationTressalUltimate::Damage()
{
    Monster* const monster = Target();
    if (!monster)
        return;
    // The announced damage is withdrawn before the real damage takes its place, so the two don't
    // stand together.
    targets.front()->Unqueue();
    monster->DamageMonster(dmg, MonsterDamageCategory::Other, attackInstance->Source(),
        {.NumUniqueHits = static_cast<std::int32_t>(hitFrames.size()), .PopDamage = true, .IgnoreDebuffs = true});
}

void FormationCharacterAnimationTressalUltimate::Deactivate(bool finished)
{
    // A stop during a strike or a dart would otherwise leave the fast framerate or the blur on.
    Graphic().SetFramerate(usualFramerate);
    Graphic().ClearFrameEvents();
    EndBlur();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
