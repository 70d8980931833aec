/*
 * Plays the ultimate's clip and, at one frame of it, shows a flame, plays a sound and fires the
 * event for the soul coin. The run completes with the clip. If it stops before that frame,
 * Deactivate clears the frame event and the power-up doesn't come.
 */
#include "game/visuals/characters/heroes/vorrissa_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

namespace
{

constexpr std::int32_t powerUpFrame = 37, flameGraphic = 849;

}

void FormationCharacterAnimationVorrissaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), powerUpFrame, WhileRunning([this] { PowerUp(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationVorrissaUltimate::PowerUp()
{
    OstvarsGameController& party = character->GameController();
    // Only the flame depends on a screen; the event below must also fire in headless parties. The
    // depth puts the flame one step from the figure's own.
    if (!party.GameInstance().IsHeadless())
        PlayOneTimeClip(
            flameGraphic, character->Position(), *character->CharacterLayer(), {.Depth = character->Z() + 1});
    PlaySound(SafeRead::Int(attackDef->AnimationInfo()->AllData, "sound_id"_sym, 71));
    party.ActiveCampaign().EventDispatcher().FireVorrissaSoulCoinPowerup();
}

void FormationCharacterAnimationVorrissaUltimate::Deactivate(bool finished)
{
    // The graphic outlives the run, so its frame event is taken off here.
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
