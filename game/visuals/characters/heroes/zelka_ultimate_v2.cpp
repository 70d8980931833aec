/*
 * Yields the bonus as a multiplier from the attack's data times the party's value of an effect
 * chain, so that a multiplier of 0.1 and a value of 5 add 0.5, half the damage again.
 */
#include "game/visuals/characters/heroes/zelka_ultimate_v2.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

Quad FormationCharacterAnimationZelkaUltimateV2::GetBonus() const
{
    const OstvarsGameController& party = character->GameController();
    return SafeRead::Double(Data(), "quessan_synergy_stacks_mult"_sym)
        * party.ActiveCampaign().EffectKeys().GetEffectChainValue(
            "quessan_synergy_stacks"_sym, 0, party.ControllerQueryParams());
}

}
