/*
 * Decides whether a patron requirement is met and puts it into words. The constructor reads the
 * condition with its numbers, and each method then branches on the condition's symbol. A verdict
 * set from outside takes precedence; without one, patron influence and patron perks are worked out
 * from the account's data. Conditions without a text give an empty string, so a new condition
 * needs a branch in TotalString() and, if it can be checked here, one in Met().
 */
#include "game/defs/requirement.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

using base::Concat;
using base::Replace;

namespace
{

// Patrons that the account doesn't know have no text.
std::string PatronText(std::int32_t patronID, std::string_view text, std::string_view amount)
{
    const PatronDef* patron = UserData::Instance().PatronHandler().GetPatronByID(patronID);
    // The name goes in last, so a "$amount" inside a patron's name would stay as it is. Texts
    // without "$amount", such as the singular ones, pass through the inner call unchanged.
    return patron ? Replace(Replace(text, "$amount", amount), "$name", patron->Name) : std::string();
}

// Adds up the levels of the equipment that the account holds now, formatted for display.
std::string CurrentItemLevels()
{
    double total = 0;
    // An item's level is its enchant plus one, cut to a whole number: no enchant counts as 1, and
    // 2.7 counts as 3. Each item is cut before it is added, so fractions don't pile up in the
    // total.
    for (const Ref<LootDef>& item : UserData::Instance().LootHandler().CurrentLoot())
        total += std::trunc(item->Enchant.value_or(0) + 1);
    return engine::Utils::FormatBigNumber2(total, 0, 4);
}

}

// Reads all fields whatever the condition is; each condition uses just its own. The verdict stays
// empty until SetOverrideRequirement() is called.
Requirement::Requirement(const Json& data)
    : condition(SafeRead::GetSymbol(data, "condition"_sym)),
      campaignID(SafeRead::Int(data, "campaign_id"_sym)),
      adventureID(SafeRead::Int(data, "adventure_id"_sym)),
      patronID(SafeRead::Int(data, "patron_id"_sym)),
      count(SafeRead::Double(data, "count"_sym)),
      levels(SafeRead::Double(data, "levels"_sym)),
      influence(SafeRead::Double(data, "influence"_sym)),
      amount(SafeRead::Int(data, "amount"_sym))
{
}

bool Requirement::Met() const
{
    // Comes before the local checks, so an override of false also wins over an account that would
    // pass them.
    if (verdict)
        return *verdict;
    const UserPatronHandler& patrons = UserData::Instance().PatronHandler();
    if (condition == "patron_total_influence"_sym) {
        // An unknown patron counts as not met. Reaching the number exactly is enough: 5000 earned
        // meets 5000, 4999 doesn't.
        const PatronDef* patron = patrons.GetPatronByID(patronID);
        return patron && patron->InfluenceTotalEarned >= influence;
    }
    if (condition == "patron_perks_purchased"_sym)
        return patrons.GetPatronTotalPerkLevels(patronID) >= amount;
    // What can't be checked here counts as not met until a verdict arrives. The condition "is_qa"
    // is the exception and passes by itself.
    return IsQA();
}

std::string Requirement::TotalString(QuellaneGameInstance* party) const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (condition == "patron_total_influence"_sym)
        return PatronText(patronID,
            Text("must_have_influence_with_name"_sym, "Must have $amount influence with $name."),
            engine::Utils::FormatBigNumber(influence));
    // The singular text has no "$amount", so the number passed along matters just for the plural.
    if (condition == "patron_perks_purchased"_sym)
        return PatronText(patronID,
            TextIf(amount == 1, {"must_have_1_perk_for_name"_sym, "Must have 1 perk purchased for $name."},
                {"must_have_perks_for_name"_sym, "Must have $amount perks purchased for $name."}),
            Concat(amount));
    // An adventure that the definitions lack gives an empty text. With a party the name is the one
    // shown to that party; a null party is allowed and gives the plain name.
    if (condition == "adventure_complete"_sym) {
        AdventureDef* adventure = definitions.GetAdventureDefByID(adventureID);
        if (!adventure)
            return {};
        return Text("must_have_completed_adv_no_patron"_sym, "Must have completed $adventure with no Patron.",
            {{"$adventure", party ? adventure->DisplayName(*party) : adventure->Name}});
    }
    if (condition == "adventures_completed"_sym) {
        const CampaignDef* campaign = definitions.GetCampaignDefByID(campaignID);
        if (!campaign)
            return {};
        // The campaign's name is put in quotation marks, which sets it apart from the sentence
        // around it.
        return TextIf(count == 1,
            {"must_have_completed_1_adv_in_campaign"_sym,
                "Must have completed 1 adventure in $campaign with no Patron."},
            {"must_have_completed_x_advs_in_campaign"_sym,
                "Must have completed $count adventures in $campaign with no Patron."},
            {{"$count", count}, {"$campaign", Concat("\"", campaign->Name, "\"")}});
    }
    if (condition == "valdruns_unlocked"_sym)
        return TextIf(count == 1, {"must_have_1_valdrun_unlocked"_sym, "Must have 1 valdrun unlocked."},
            {"must_have_x_valdruns_unlocked"_sym, "Must have $count valdruns unlocked."},
            {{"$count", engine::Utils::FormatBigNumber(count)}});
    if (condition == "total_item_levels"_sym) {
        const std::string text = Text("must_have_loot_levels"_sym, "Must have $levels total equipment iLevels.",
            {{"$levels", engine::Utils::FormatBigNumber(levels)}});
        // The current total is added while the requirement isn't met. Met() has no local check for
        // this condition, so without a verdict the total is shown even if it is high enough.
        return Met() ? text
                     : Concat(text, " (", Text("current_loot_levels"_sym, "Current Total iLevels"), ": ",
                           CurrentItemLevels(), ")");
    }
    return {};
}

// Covers perks alone; the other conditions return an empty string, which callers must take as
// nothing to show.
std::string Requirement::NeedString() const
{
    if (condition != "patron_perks_purchased"_sym)
        return {};
    // The shortfall chooses the wording: 5 needed and 4 bought leaves 1 and the singular text,
    // while 2 bought leaves 3 and the plural.
    const double missing = amount - UserData::Instance().PatronHandler().GetPatronTotalPerkLevels(patronID);
    return PatronText(patronID,
        TextIf(missing == 1, {"requires_1_more_perk_purchased"_sym, "Requires 1 more perk purchased for $name."},
            {"requires_more_perks_purchased"_sym, "Requires $amount more perks purchased for $name."}),
        Concat(missing));
}

}
