/*
 * Builds the hint from the formation as it stands at the call, leaving both the count and the
 * wording to SkovvalTeamworkHandler.
 */
#include "game/effects/heroes/skovval/skovval_did_we_say_humans_spec_post_apply_info_handler.h"

#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"

namespace game
{

std::string SkovvalDidWeSayHumansSpecPostApplyInfoHandler::GetCustomSpecHintString() const
{
    const auto [race, count] = SkovvalTeamworkHandler::GetMostPopulousRace(*formation);
    return SkovvalTeamworkHandler::DescribeRace(race, count);
}

}
