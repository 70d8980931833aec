/*
 * Groups the blessings that share a favor and a tier number, and tells whether the tier is open
 * and what it still lacks. ReadData has to come before AllDataLoaded, which picks the blessings by
 * the ids read there. RequirementsSatisfied and GetRequirementsString both measure with
 * MissingBlessings, so they agree on what counts as met. Copy yields a tier whose blessings can
 * progress apart from the original's.
 */
#include "game/defs/progress/reset_tier_def.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/field_reader.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"

namespace game
{

namespace
{

// How many levels of blessings a requirement asks for beyond those bought. Others than this kind are always met.
std::int32_t MissingBlessings(const Json& requirement, std::int32_t bought)
{
    if (SafeRead::GetString(requirement, "type"_sym) != "reset_upgrades_purchased")
        return 0;
    // With 10 asked for and 7 bought, 3 are missing. With 12 bought the difference is -2, which is
    // raised to 0 so that a surplus reads as met.
    return std::max(0, SafeRead::Int(requirement, "amount"_sym) - bought);
}

}

void ResetTierDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("reset_currency_id"_sym, ResetCurrencyId);
    read("tier_id"_sym, TierID);
    read("requirements"_sym, Requirements);
}

void ResetTierDef::AllDataLoaded()
{
    // Emptied first, so that running this again does not list a blessing twice.
    UpgradeDefs.clear();
    // Both ids have to match, since blessings of different favors can carry the same tier number.
    for (const Ref<ResetUpgradeDef>& upgrade : OstvarsGameDataSet::Instance().ResetUpgradeDefines())
        if (upgrade->Tier == TierID && upgrade->ResetCurrencyID == ResetCurrencyId)
            UpgradeDefs.push_back(upgrade);
}

bool ResetTierDef::RequirementsSatisfied() const
{
    const std::int32_t bought = UserData::Instance().ResetUpgradeHandler().ResetUpgradesPurchased(ResetCurrencyId);
    // A tier without requirements is open, because all_of is true for an empty list.
    return std::ranges::all_of(
        Requirements, [bought](const Json& requirement) { return MissingBlessings(requirement, bought) == 0; });
}

std::string ResetTierDef::GetRequirementsString() const
{
    UserData& user = UserData::Instance();
    const std::int32_t bought = user.ResetUpgradeHandler().ResetUpgradesPurchased(ResetCurrencyId);
    std::string all;
    for (const Json& requirement : Requirements) {
        const std::int32_t missing = MissingBlessings(requirement, bought);
        const ResetCurrencyDef* const currency
            = user.ResetCurrencyHandler().GetResetCurrencyByID(SafeRead::Int(requirement, "reset_currency_id"_sym));
        // A requirement whose favor is unknown is left out too, as there is no name to show. An
        // empty result is therefore no proof that the tier is open; ask RequirementsSatisfied for
        // that.
        if (missing == 0 || !currency)
            continue;
        const std::string text
            = TextIf(missing == 1, {"requires_1_more_blessing"_sym, "Requires 1 more Blessing from $name"},
                {"requires_amount_more_blessings"_sym, "Requires $amount more Blessings from $name"},
                {{"$amount", missing}, {"$name", currency->ShortName}});
        // Each requirement gets its own parentheses and nothing goes between them, so two of them
        // read "(...)(...)".
        all += base::Concat("(", text, ")");
    }
    return all;
}

std::int32_t ResetTierDef::GetAmountUpgradesPurchased() const
{
    // Adds levels, not blessings: three of them at 3, 0 and 2 give 5. Only this tier counts here,
    // while the requirements use the count for the whole favor.
    std::int32_t levels = 0;
    for (const ResetUpgradeDef* upgrade : UpgradeDefs)
        levels += upgrade->Progress;
    return levels;
}

Ref<ResetTierDef> ResetTierDef::Copy() const
{
    // The member-wise copy still shares its blessings with the original, so each one is then
    // replaced by its own copy. Those start at Progress 0, and so the new tier counts no levels.
    const auto copy = New<ResetTierDef>(*this);
    for (Ref<ResetUpgradeDef>& upgrade : copy->UpgradeDefs)
        upgrade = upgrade->Copy();
    return copy;
}

}
