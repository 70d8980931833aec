/*
 * Plays the ultimate's clip and, at its summon frame, fires the event that announces the symbol
 * and how long it lasts. The figure only gives the signal: the run completes with the clip and
 * keeps no hold on the symbol.
 */
#include "game/visuals/characters/heroes/vorzak_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t summonFrame = 30;

}

void FormationCharacterAnimationVorzakUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), summonFrame, WhileRunning([this] { Summon(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationVorzakUltimate::Summon()
{
    // The duration comes from the attack's data, or is 30 if none is given there.
    character->GameController().ActiveCampaign().EventDispatcher().FireVorzakZhervakkothsSymbolSummoned(
        SafeRead::Float(attackDef->AnimationInfo()->AllData, "symbol_duration"_sym, 30));
}

void FormationCharacterAnimationVorzakUltimate::Deactivate(bool finished)
{
    // A run stopped before the summon frame thus summons nothing, and no event stays behind on the
    // graphic.
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
