/*
 * Sends the hero to a random target, then to a random monster of the area, and home again, with a
 * strike at each stop. The moves form a chain of callbacks: StrikeThere dashes and plays the
 * attack sequence, whose end calls the next step. Damage stands outside this chain. A frame event
 * set in Start calls Strike, and the field struck tells it whom to hit, so that has to be set
 * before the sequence plays.
 */
#include "game/visuals/characters/heroes/tovra_base_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationTovraBaseAttack::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const Json& data = attackDef->AnimationInfo()->AllData;
    // Set once for both strikes. The sequence and its default must be the same as in StrikeThere,
    // or the event would wait on a sequence that isn't played.
    Graphic().SetFrameEvent(SafeRead::Int(data, "seq_attack"_sym, 3), SafeRead::Int(data, "dmg_frame_attack"_sym, 10),
        WhileRunning([this] { Strike(); }));
    const Ref<TargetInfo> first = engine::Utils::GetRandomElement(targets);
    // Without a target the strike is played at the default position and hurts nobody.
    StrikeThere(first ? first->Target.Get() : nullptr, WhileRunning([this] { StrikeAnother(); }));
}

void FormationCharacterAnimationTovraBaseAttack::StrikeAnother()
{
    const Callback<void()> goHome = WhileRunning([this] {
        struck = nullptr;
        Dash(character->DefaultPosition, character->DefaultPosition.x, WhileRunning([this] { Complete(); }));
    });
    // Drawn from the whole area and not from the targets, so it may be the same monster again. If
    // there is none, the hero goes home at once.
    if (Monster* const other = character->GameController().GetArea().GetRandomActiveMonster())
        StrikeThere(&other->TargetReference(), goHome);
    else
        goHome();
}

void FormationCharacterAnimationTovraBaseAttack::StrikeThere(MonsterTarget* target, Callback<void()> then)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    struck = target;
    const Vector2 there = target ? target->Position() : character->DefaultPosition;
    const Vector2 offset = target ? SafeRead::Vector2(data, "target_offset"_sym) : Vector2();
    // The facing goes by the monster and not by the place beside it. From x 480 to a monster at
    // 500 with an offset of -60, the hero moves back to 440 but still looks right.
    Dash(there + offset, there.x,
        Bind(this, [this, then = std::move(then), sequence = SafeRead::Int(data, "seq_attack"_sym, 3)] {
            PlayWithManagedCallback(Graphic(), sequence, Bind(this, [then](bool) { then(); }));
        }));
}

void FormationCharacterAnimationTovraBaseAttack::Dash(Vector2 to, float facedX, Callback<void()> arrived)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const std::int32_t moving = SafeRead::Int(data, "seq_chargeloop"_sym, 2);
    const auto slide = [this, to, moving, arrived = std::move(arrived)](bool) {
        // Loops because the arrival, not the end of the sequence, finishes the slide.
        Graphic().SetStopAtEnd(false);
        Graphic().SetSequence(moving);
        Graphic().gotoAndPlay(0);
        JumpTo(to, 0, 0,
            {.ShowBlur = true, .OnArrived = arrived, .ShowDust = false, .Seconds = 0.15f, .PlaySound = false});
    };
    character->SetBaseScale(facedX < character->X() ? -1.f : 1.f, {});
    PlayWithManagedCallback(Graphic(), SafeRead::Int(data, "seq_chargestart"_sym, 2), Bind(this, slide));
}

void FormationCharacterAnimationTovraBaseAttack::Strike()
{
    // The monster may have died during the dash or the swing. The sequence then plays on without
    // sound or damage, and the chain continues.
    if (!struck || !struck->IsAlive() || !attackInstance)
        return;
    PlaySound(SafeRead::Int(attackDef->AnimationInfo()->AllData["attack_sounds"_sym], "melee"_sym));
    DealDamage(*New<TargetInfo>(struck));
}

void FormationCharacterAnimationTovraBaseAttack::Deactivate(bool finished)
{
    // A run can be stopped at any step, so the target, the frame event, the mirrored figure and
    // the blur are all reset here, before the base class ends the run.
    struck = nullptr;
    Graphic().ClearFrameEvents();
    character->SetBaseScale(1, {});
    EndBlur();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
