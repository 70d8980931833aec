/*
 * Plays the hero's attack sequence and, when the spawn effect arrives, sends the slot's companion
 * dashing out past the right edge of the play area. The two run side by side, and the end of
 * either leads to CheckFinished, which completes once the sequence has played and no dash is under
 * way. If the animation is stopped before the effect came, StopInternal sends the panther instead.
 */
#include "game/visuals/characters/heroes/tselvanyth_spawn.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

void FormationCharacterAnimationTselvanythSpawn::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    played = sent = dashing = false;
    DoAnimationSequence(attackDef->AnimationInfo()->GetAttackFrameSequence(0, false), Bind(this, [this] { Played(); }));
}

void FormationCharacterAnimationTselvanythSpawn::Played()
{
    played = true;
    StandStill();
    CheckFinished();
}

void FormationCharacterAnimationTselvanythSpawn::CheckFinished()
{
    if (played && !dashing)
        Complete();
}

void FormationCharacterAnimationTselvanythSpawn::ApplyVisualEffectInternal(Symbol effect, const Json& details, Monster*)
{
    if (effect == "spawn_tselvanyth"_sym)
        SendPanther();
    else
        FormationCharacterAnimationAttack::ApplyVisualEffectInternal(effect, details, nullptr);
}

void FormationCharacterAnimationTselvanythSpawn::SendPanther()
{
    const FormationSlot* const slot = character->ParentSlot();
    FormationCharacter* const panther = slot ? slot->Companion() : nullptr;
    // Without a companion or its graphic, sent and dashing stay false, so the hero's sequence
    // alone decides the end.
    if (!panther || !panther->HasGraphic())
        return;
    sent = true;
    panther->StopAnimation(); // the last dash
    const Json& data = attackDef->AnimationInfo()->AllData;
    panther->SetHeroPos(slot->SlotBasePosition()
            + Vector2{SafeRead::Float(data, "offset_x"_sym), SafeRead::Float(data, "offset_y"_sym)},
        true);
    // Read before the next line forces true, or the callback below would leave a hidden panther
    // visible.
    const bool wasVisible = panther->ShouldBeVisible();
    panther->SetShouldBeVisible(true);
    dashing = true;
    const Callback<void()> arrived = WhileRunning([this] {
        dashing = false;
        CheckFinished();
    });
    auto* const leap = panther->GetAnimation<FormationCharacterAnimationLeap>();
    panther->SetAnimation(leap);
    // With a right edge at 1280 the dash ends at 1430. Y is read after SetHeroPos, so the way is
    // level.
    const float beyondEdge = character->GameController().PlayAreaRect().PlayArea().Right() + 150;
    leap->Start({beyondEdge, panther->Y()}, 3000, 0,
        Bind(panther,
            [panther, wasVisible, arrived](bool) {
                panther->SetShouldBeVisible(wasVisible);
                arrived();
            }),
        {.JumpSequence = 0, .FollowAnimation = 2, .ShowBlur = true, .ShowDust = true, .Delay = 0.5f});
}

// An interruption doesn't keep the panther back.
void FormationCharacterAnimationTselvanythSpawn::StopInternal()
{
    // sent keeps a panther that is already on its way from being started afresh.
    if (Active() && !sent)
        SendPanther();
    StandStill();
    FormationCharacterAnimationAttack::StopInternal();
}

}
