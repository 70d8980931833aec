/*
 * Answers questions about the current adventure, its area, the game instance and the account. A
 * rule takes one AmountQuestion and returns a Quad: the If rules pass the asked amount through or
 * turn it into 0, the Check rules give 1 or 0 so that they can serve as a stack count, and the
 * rest read a number. Battle data is reached through the question's campaign or controller,
 * account data through the handlers of the UserData singleton. Nothing is stored between calls,
 * and a rule that lacks the campaign, controller or area it needs generally answers 0.
 */
#include "engine/core/util/tag_parser.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/generic/paid_up_front_handler.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

// Amounts and counts that depend on the adventure, its areas and the account.
namespace game::Amounts
{

namespace
{

// The result is null without a campaign, and callers test it before use because a campaign may
// also have no objective.
AdventureDef* Objective(const AmountQuestion& asked)
{
    return asked.Campaign ? asked.Campaign->CurrentObjective() : nullptr;
}

// Lets the key's data choose between the plain value and its order of magnitude, for the rules
// that read large totals.
Quad Magnitude(Quad value, const AmountQuestion& asked)
{
    return SafeRead::Bool(asked.Data(), "orders_of_magnitude"_sym) ? engine::Utils::OrdersOfMagnitude(value) : value;
}

}

// --- Conditions

Quad IfCorrectResetCurrency(const AmountQuestion& asked)
{
    // Without a currency in the data there is nothing to match, so the amount passes even when no
    // campaign is set. This test has to stay ahead of the adventure lookup.
    const auto currency = SafeRead::NullableInt(asked.Data(), "optional_currency"_sym);
    if (!currency)
        return asked.Amount;
    const AdventureDef* const adventure = Objective(asked);
    const CampaignDef* const campaign = adventure ? adventure->GetCampaignDef() : nullptr;
    // An adventure or campaign that can't be found counts as a mismatch and gives 0.
    return campaign && campaign->ResetCurrencyID == *currency ? asked.Amount : 0;
}

Quad IfEventCampaign(const AmountQuestion& asked)
{
    const AdventureDef* const adventure = Objective(asked);
    return adventure && adventure->IsEvent() ? asked.Amount : 0;
}

Quad IfFreeplay(const AmountQuestion& asked)
{
    const AdventureDef* const adventure = Objective(asked);
    return adventure && adventure->IsRepeatable() ? asked.Amount : 0;
}

// Gives 1 or 0. A key that names no tags accepts any area, but there must still be an area with a
// level.
Quad CheckArea(const AmountQuestion& asked)
{
    const AreaLevel* const level = asked.GetArea() ? asked.GetArea()->GetAreaLevel() : nullptr;
    if (!level)
        return 0;
    // "tags" wins when both spellings are present, and "tag" is then not read.
    const Symbol key = asked.Data().Has("tags"_sym) ? "tags"_sym : "tag"_sym;
    return !asked.Data().Has(key) || engine::TagParser::Parse(asked.Text(key), level->GetAreaDef().Tags(), false);
}

// A controller alone is enough unless "has_tikkor_core" is set; then the account must also hold
// core data for this very instance.
Quad CheckInstance(const AmountQuestion& asked)
{
    return asked.Controller()
        && (!SafeRead::Bool(asked.Data(), "has_tikkor_core"_sym)
            || UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(
                asked.Controller()->GameInstance().GameInstanceId()));
}

Quad CheckPatron(const AmountQuestion& asked)
{
    return asked.Controller() && asked.Controller()->GameInstance().PatronHandler().ActivePatron();
}

// The two halves look in different places: the patron comes from the controller, the adventure
// from the campaign. Either one can answer 1 while the other has nothing to read.
Quad CheckPatronOrFreeplay(const AmountQuestion& asked)
{
    const AdventureDef* const adventure = Objective(asked);
    return CheckPatron(asked) > 0 || (adventure && adventure->IsRepeatable());
}

// The filters in the data are joined by "and", and a filter that isn't given doesn't restrict. The
// adventure comes from the controller's active campaign, not from the question's own campaign as
// in Objective.
Quad CheckAdventure(const AmountQuestion& asked)
{
    const AdventureDef* const adventure
        = asked.Controller() ? asked.Controller()->ActiveCampaign().GetAdventureDef() : nullptr;
    if (!adventure)
        return 0;
    const Json& data = asked.Data();
    // These flags only narrow when true: "is_event" set to false doesn't shut out event
    // adventures.
    if ((SafeRead::Bool(data, "is_repeatable"_sym) && !adventure->IsRepeatable())
        || (SafeRead::Bool(data, "is_event"_sym) && !adventure->IsEvent()))
        return 0;
    // Ids below 1 mean that no campaign is asked for; the map filter below follows the same rule.
    if (const std::int32_t campaign = SafeRead::Int(data, "campaign_id"_sym);
        campaign >= 1 && campaign != adventure->CampaignID)
        return 0;
    if (const std::int32_t map = SafeRead::Int(data, "map_id"_sym); map >= 1) {
        // The adventure knows only its location, so the map has to be looked up through it. An
        // unknown location fails the filter.
        const LocationDef* const location = OstvarsGameDataSet::Instance().GetLocationDefByID(adventure->LocationID);
        if (!location || location->MapID != map)
            return 0;
    }
    // A missing list accepts any location, but an empty one matches none and gives 0.
    return !data.Has("location_ids"_sym)
        || std::ranges::any_of(data["location_ids"_sym].Items(),
            [adventure](const Json& id) { return id.As<std::int32_t>() == adventure->LocationID; });
}

// --- Counts

Quad CountPatronPerksPurchased(const AmountQuestion& asked)
{
    return UserData::Instance().PatronHandler().GetPatronTotalPerkLevels(SafeRead::Int(asked.Data(), "patron_id"_sym));
}

Quad CountPatronVariantComplete(const AmountQuestion& asked)
{
    return UserData::Instance().StatHandler().GetNumPatronVariantsCompleted(
        SafeRead::Int(asked.Data(), "patron_id"_sym));
}

Quad CountAreaCompleted(const AmountQuestion& asked)
{
    // The highest available area is still open, so it isn't counted: with area 51 available, 50
    // are completed.
    return asked.Campaign ? asked.Campaign->HighestAvailableAreaLevel() - 1 : 0;
}

Quad CountAdventuresCompleted(const AmountQuestion& asked)
{
    const auto& completed = UserData::Instance().StatHandler().CompletedAdventuresVariantsAndPatronVariantsByCampaignID;
    // The id is read from the stack data, not from Data() as in the other rules here. An id below
    // 1 asks for the sum over all campaigns, so counts of 3 and 4 give 7.
    const std::int32_t campaign = SafeRead::Int(asked.StackData(), "campaign_id"_sym);
    if (campaign >= 1)
        return completed.Get(campaign);
    std::int32_t sum = 0;
    for (const auto& [id, count] : completed)
        sum += count;
    return sum;
}

Quad CountActiveSeasonLevels(const AmountQuestion&)
{
    return UserData::Instance().SeasonsHandler().GetActiveSeasonLevel();
}

Quad CountFeats(const AmountQuestion&)
{
    return UserData::Instance().FeatHandler().GetUnlockedFeatCount();
}

Quad CountActiveBuffPotions(const AmountQuestion& asked)
{
    return asked.Campaign
        ? std::ranges::count_if(asked.Campaign->GameInstance().BuffHandler().ActiveBuffs(), &BuffDef::IsBuffPotion)
        : 0;
}

Quad CountAchievementGlobalDPS(const AmountQuestion& asked)
{
    return asked.Controller() ? UserData::Instance().AchievementHandler().GetCachedGlobalDPSAmountForGameInstance(
                                    asked.Controller()->GameInstance().GameInstanceId())
                              : 0;
}

Quad GetStat(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    // The running controller is required even for statistics of the account, and "stat" must be
    // present even for the branch below that doesn't read it.
    if (!asked.RunningController() || !data.Has("stat"_sym))
        return 0;
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    // Counts kept per campaign leave here as they are, without passing through Magnitude.
    if (asked.Text("ided_stat_handler"_sym) == "CompletedAdventuresVariantsAndPatronVariants")
        return stats.CompletedAdventuresVariantsAndPatronVariantsByCampaignID.Get(
            SafeRead::Int(data, "ided_stat_id"_sym));
    const Symbol stat = asked.Name("stat"_sym);
    return Magnitude(SafeRead::Bool(data, "instance_stat"_sym)
            ? asked.Controller()->GameInstance().StatHandler().GetStatValue(stat)
            : stats.GetStatValue(stat),
        asked);
}

Quad GetGoldGained(const AmountQuestion& asked)
{
    return asked.RunningController() ? Magnitude(asked.Controller()->GameInstance().StatHandler().GoldGained, asked)
                                     : 0;
}

Quad GetGoldOrderOfMagnitude(const AmountQuestion& asked)
{
    return asked.RunningController() ? engine::Utils::OrdersOfMagnitude(asked.Controller()->ActiveCampaign().Gold())
                                     : 0;
}

Quad PaidUpFrontBonusFromGold(const AmountQuestion& asked)
{
    // Without "increase_per_magnitude" the result is 0, not the unchanged amount.
    if (!asked.Campaign || !asked.Data().Has("increase_per_magnitude"_sym))
        return 0;
    // The buff is a percentage on top of the amount: 200 with a buff of 50 becomes 200 * (1 + 0.5)
    // = 300.
    return asked.Amount
        * (1
            + PaidUpFrontHandler::GetBuffFromCollectedGold(
                  *asked.Campaign, SafeRead::Double(asked.Data(), "increase_per_magnitude"_sym))
                / 100);
}

Quad UltimateDamageDPS(const AmountQuestion& asked)
{
    return asked.Campaign && asked.Campaign->GameController() ? asked.Campaign->UltimateDamageDPS() : 0;
}

Quad CompanionsBountyAmount(const AmountQuestion& asked)
{
    return asked.Campaign ? asked.Campaign->GetCompanionBountyAmount(asked.Query) : 0;
}

}
