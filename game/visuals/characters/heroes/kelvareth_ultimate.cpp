/*
 * Runs the attack as a chain in which each step starts the next: Start picks the prey, a teleport
 * animation plays, a tween carries the figure through the pounce, a timer spans the bite, and a
 * second teleport leads to Complete. Damage is not part of that chain; it hangs on a frame event
 * of the melee sequence, set before the first teleport. Steps that outlive a call are wrapped in
 * WhileRunning or Bind, and Deactivate puts the figure back whichever step the run ended in.
 */
#include "game/visuals/characters/heroes/kelvareth_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

// The tween steps through frames 0 to 14 itself; Bite then plays on from frame 15.
constexpr std::int32_t pounceFrames = 15; // the bite follows
constexpr float pounceSeconds = 0.5f, biteSeconds = 43 / 30.f;

}

FormationCharacterAnimationKelvarethUltimate::FormationCharacterAnimationKelvarethUltimate(
    FormationCharacter& character)
    : FormationCharacterAnimationAttack(character)
{
    biteTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character.GameController());
}

void FormationCharacterAnimationKelvarethUltimate::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    // Only the first target is pounced on, but the frame event later hands the whole target list
    // to DoDamage.
    prey = targets.empty() ? nullptr : targets.front()->Target;
    Graphic().ClearFrameEvents();
    if (!prey)
        return Complete();
    // Fixed here, 100 to the right of the prey and 100 above it, while the end of the leap is read
    // from the prey at each step and so follows it.
    start = prey->Position() + Vector2{100, -100};
    Graphic().SetFrameEvent(SequenceOf("melee_sequence_name"_sym),
        SafeRead::Int(attackDef->AnimationInfo()->AllData, "damage_frame"_sym, 1),
        WhileRunning([this] { DoDamage(targets); }));
    Teleport(Bind(this, [this] { Pounce(); }));
}

void FormationCharacterAnimationKelvarethUltimate::Deactivate(bool finished)
{
    biteTimer.Stop();
    prey = nullptr;
    Graphic().ClearFrameEvents();
    character->RestoreDefaultPosition();
    character->SetBaseScale(1, {});
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

std::int32_t FormationCharacterAnimationKelvarethUltimate::SequenceOf(Symbol name) const
{
    return sequencesDef->GetAnimation(SafeRead::GetSymbol(attackDef->AnimationInfo()->AllData, name));
}

void FormationCharacterAnimationKelvarethUltimate::Teleport(Callback<void()> then)
{
    const std::int32_t sequence = SequenceOf("teleport_sequence_name"_sym);
    // A negative number means there is no such sequence; the next step then runs at once, within
    // this call.
    if (sequence < 0)
        then();
    else
        PlayWithManagedCallback(Graphic(), sequence, Bind(this, [then = std::move(then)](bool) { then(); }));
}

void FormationCharacterAnimationKelvarethUltimate::Pounce()
{
    character->SetZ(prey->Position().y + 5);
    character->SetBaseScale(-1, {});
    Graphic().SetSequence(SequenceOf("melee_sequence_name"_sym));
    // With a prey that stands still, part 0.5 puts the figure 65 to its right and 150 above it (50
    // from the Lerp, 100 from the arc) and shows frame 7.
    const auto leap = [this](float part) {
        constexpr float height = 100;
        const Vector2 arc{0, -height * std::sin(std::numbers::pi_v<float> * part)};
        character->SetHeroPos(Lerp(start, prey->Position() + Vector2{30, 0}, part) + arc, false);
        Graphic().gotoAndStop(static_cast<std::int32_t>(std::nearbyint((pounceFrames - 1) * part)));
    };
    // Places the figure before the tween's first step, so that it does not show at its old
    // position.
    leap(0);
    jumpTween.Init(Bind(this, leap), engine::SimpleTween::EaseLinear, 0, 1, pounceSeconds);
    jumpTween.OnFinish = WhileRunning([this] { Bite(); });
}

void FormationCharacterAnimationKelvarethUltimate::Bite()
{
    Graphic().SetStopAtEnd(true);
    Graphic().gotoAndPlay(pounceFrames);
    biteTimer.Start(biteSeconds, WhileRunning([this] { GoBack(); }));
}

void FormationCharacterAnimationKelvarethUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    // A hit may end the attack or change the list, hence the index, the copied Ref and the
    // repeated tests of attackInstance.
    for (std::size_t i = 0; i < struck.size() && attackInstance; ++i) {
        const Ref<TargetInfo> one = struck[i];
        DealDamage(*one);
        Hero* const hero = attackInstance ? attackInstance->GetHero() : nullptr;
        // Heals by full health once for each target struck, whatever the damage was.
        if (hero && hero->Slot())
            hero->Slot()->HealHero(hero->MaxHealth());
        if (one->Target)
            for (std::int32_t splash = 0; splash < 3; ++splash)
                CreateCarnage(character->GameController(), character->GameController().GameScreen().CharacterLayer(),
                    one->Target->Position() - Vector2{0, 100});
    }
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationKelvarethUltimate::GoBack()
{
    // Home position and direction come first, so the closing teleport plays where the figure
    // belongs.
    character->RestoreDefaultPosition();
    character->SetBaseScale(1, {});
    Teleport(Bind(this, [this] { Complete(); }));
}

}
