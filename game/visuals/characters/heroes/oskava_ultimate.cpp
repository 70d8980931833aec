/*
 * Chains three steps through callbacks: a leap to a place before the formation, the attack's first
 * frame sequence, which deals the damage, and a leap back, after which the run completes. Each
 * step begins only when the one before it has ended. The damage goes to all targets together, and
 * a shockwave is shown where the party is drawn.
 */
#include "game/visuals/characters/heroes/oskava_ultimate.h"

#include "engine/display/drawable_animator.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

void FormationCharacterAnimationOskavaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    if (targetSource)
        targetSource->ClearTargets();
    Leap(BeforeFormation(), WhileRunning([this] {
        // Takes for granted that the data holds at least one attack frame sequence.
        DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(), WhileRunning([this] {
            Leap(character->DefaultPosition, WhileRunning([this] {
                character->SetBaseScale(1, {});
                Complete();
            }));
        }),
            &targets);
    }));
}

void FormationCharacterAnimationOskavaUltimate::Leap(Vector2 to, Callback<void()> arrived)
{
    JumpTo(to, 2000, 200, {.OnArrived = std::move(arrived), .MatchDirection = true, .SpeedIn2D = true});
}

void FormationCharacterAnimationOskavaUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    DealDamageToAll(struck);
    // Asked only after the damage is dealt: with no attack there is neither a wave nor a finish to
    // report.
    if (!attackInstance)
        return;
    ShowWave();
    DoDamageFinished();
}

void FormationCharacterAnimationOskavaUltimate::ShowWave()
{
    if (character->GameController().GameInstance().IsHeadless())
        return;
    const auto wave = New<engine::DrawableAnimator>();
    wave->AppendActionLoadGraphic("ShockwaveAni");
    wave->AppendActionSetPosition(BeforeFormation() + Vector2{100, 0}, true);
    wave->AppendActionSetParent(character->CharacterLayer());
    wave->AppendActionDrawableCallback([](Drawable& node) {
        node.SetStopAtEnd(true);
        node.gotoAndPlay(0);
    });
    // Grows from 0.1 to 15.1 times in width and 7.1 in height while fading out: at part 0.5 the
    // scale is 7.6 by 3.6 and the alpha 0.5.
    wave->AppendActionTween(
        [](Drawable& node, float part) {
            node.SetScaleX(0.1f + 15 * part);
            node.SetScaleY(0.1f + 7 * part);
            node.SetAlpha(1 - part);
        },
        0.5f);
    wave->StartAnimation();
}

void FormationCharacterAnimationOskavaUltimate::Deactivate(bool finished)
{
    Graphic().AnimationCompleted = nullptr;
    // A run cut off before the leap back would leave the figure out in front, so it is put back
    // here if the data says so.
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
