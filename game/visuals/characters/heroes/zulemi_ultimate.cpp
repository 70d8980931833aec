/*
 * Poses the figure and completes the attack when the ultimate sequence ends or after five seconds,
 * whichever comes first. When the run is deactivated, finished or not, it fires one event about a
 * transformed thing to the campaign's dispatcher.
 */
#include "game/visuals/characters/heroes/zulemi_ultimate.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float mostSeconds = 5;

}

void FormationCharacterAnimationZulemiUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // An upper limit, so that the attack still completes if the sequence runs longer than this.
    New<engine::SimpleTimer>(mostSeconds, WhileRunning([this] { Complete(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationZulemiUltimate::Deactivate(bool finished)
{
    character->GameController().ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
