/*
 * Plays the ultimate sequence and at its cast frame fires an event through the active campaign's
 * dispatcher, without dealing damage here. The end of the sequence completes the run.
 */
#include "game/visuals/characters/heroes/ossel_summon_meteors.h"

#include "engine/display/node/drawable.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationOsselSummonMeteors::Start(const AttackRun& run)
{
    constexpr std::int32_t castFrame = 18;
    FormationCharacterAnimationAttack::Start(run);
    // Cleared before the new event is set, so that none left on the graphic can fire along with
    // it. Deactivate clears again, which keeps this one from outlasting the run.
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), castFrame, WhileRunning([this] {
        character->GameController().ActiveCampaign().EventDispatcher().FireOsselMinuteMeteorCast();
    }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationOsselSummonMeteors::Deactivate(bool finished)
{
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
