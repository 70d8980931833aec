/*
 * Turns the server's benefits into a list of loot: claimed ones are passed over, the rest are
 * looked up by id in the game data and their rewards collected.
 */
#include "game/user/account/twitch_benefits.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/features/twitch_benefit_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

ChestLootList ReadTwitchRewards(const Json& benefits)
{
    ChestLootList rewards;
    // Anything but a dictionary counts as no benefits.
    if (!benefits.AsDictionary())
        return rewards;
    for (const auto& [name, benefit] : *benefits.AsDictionary()) {
        if (SafeRead::Int(benefit, "claimed"_sym) != 0)
            continue;
        const TwitchBenefitDef* const def
            = OstvarsGameDataSet::Instance().GetTwitchBenefitByID(SafeRead::Int(benefit, "benefit_id"_sym));
        // An id that the game data does not know adds nothing.
        if (!def)
            continue;
        for (const Json& reward : def->Rewards)
            rewards.push_back(New<ChestLootDetails>(reward, true, LootSourceType::Promotion));
    }
    return rewards;
}

}
