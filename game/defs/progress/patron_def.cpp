/*
 * Reads a patron's definition and the account's state for it, and judges whether the patron and
 * its perks can be bought. ReadData keeps the whole record in data, from which Copy, Renew, the
 * tier's game changes and the restriction text are drawn later. ReadUserData belongs after it,
 * since it matches tiers by ID and writes into the unlock requirements. Perk tiers and shop items
 * come from the shared OstvarsGameDataSet, which has to be filled before the account's data is
 * read.
 */
#include "game/defs/progress/patron_def.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_perk_tier_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/defs/requirement.h"
#include "game/defs/stat.h"

namespace game
{

namespace
{

// To the end of the server's week, which a faster party or a catch-up doesn't shorten. The next week's length comes
// with the next answer.
void StartWeek(engine::SimpleTimer& timer, std::int32_t seconds)
{
    // A negative number of seconds is raised to 0 before the timer gets it.
    timer.Start(float(std::max(0, seconds)), {}, engine::Repeat::Once, engine::FrameTime::Real);
}

}

void PatronDef::ReadData(const Json& record)
{
    data = record;
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    MaxLevel = SafeRead::Int(record, "max_level"_sym);
    InfluenceGraphicID = SafeRead::Int(record, "influence_graphic_id"_sym);
    CurrencyName = SafeRead::GetString(record, "currency_name"_sym);
    // The fallback builds on CurrencyName, so that has to be read first: "Coin" without a plural
    // of its own gives "Coins".
    CurrencyNamePlural = SafeRead::GetString(record, "currency_name_plural"_sym, CurrencyName + "s");
    CurrencyGraphicID = SafeRead::Int(record, "currency_graphic_id"_sym);
    PortraitGraphicID = SafeRead::Int(record, "portrait_graphic_id"_sym);
    SmallPortraitGraphicID = SafeRead::Int(record, "small_portrait_graphic_id"_sym);
    UnlockRequirements.clear();
    for (const Json* requirement : SafeRead::ListDictStrObj(record, "unlock_requirements"_sym))
        UnlockRequirements.push_back(New<Requirement>(*requirement));
    UnlockCosts.clear();
    for (const Json* cost : SafeRead::ListDictStrObj(record, "unlock_costs"_sym))
        UnlockCosts.emplace_back(*cost);
    ChallengeSetID = SafeRead::Int(record, "challenge_set_id"_sym);
    WeeklyFreeplayCap = SafeRead::Int(record, "weekly_free_play_cap"_sym);
    // Falls back to Name, which is already read at this point.
    ShortName = SafeRead::GetString(record["properties"_sym], "short_name"_sym, Name);
}

// --- The account's copy

void PatronDef::ReadUserData(const Json& record)
{
    unlocked = SafeRead::Int(record, "unlocked"_sym) == 1;
    // For a locked patron ReadProgress is skipped, so tier, amounts, stats and shop items keep the
    // values they had.
    if (unlocked)
        ReadProgress(record);
    else {
        // While it is locked, the server judges the requirements.
        const std::vector<bool> met = SafeRead::ListBool(record, "meets_requirements"_sym);
        // Verdicts and requirements are paired by position. With two verdicts for three
        // requirements, the third gets no override.
        for (std::size_t i = 0; i < std::min(met.size(), UnlockRequirements.size()); ++i)
            UnlockRequirements[i]->SetOverrideRequirement(met[i]);
    }
    // Gathered anew on each read, for locked patrons too, because the definitions belong to the
    // data set and not to this copy.
    TierDefs.Clear();
    for (const Ref<PatronPerkTierDef>& tier : OstvarsGameDataSet::Instance().PatronPerkTierDefines())
        if (tier->PatronID == ID)
            TierDefs[tier->TierID] = tier;
}

void PatronDef::ReadProgress(const Json& record)
{
    Tier = SafeRead::Int(record, "tier"_sym);
    InfluenceCurrentAmount = SafeRead::Double(record, "influence_current_amount"_sym);
    InfluenceTotalEarned = SafeRead::Double(record, "influence_total_earned"_sym);
    InfluenceTotalSpent = SafeRead::Double(record, "influence_total_spent"_sym);
    CurrencyCurrentAmount = SafeRead::Double(record, "currency_current_amount"_sym);
    CurrencyTotalEarned = SafeRead::Double(record, "currency_total_earned"_sym);
    CurrencyTotalSpent = SafeRead::Double(record, "currency_total_spent"_sym);
    Stats.clear();
    for (const Json* stat : SafeRead::ListDictStrObj(record, "stats"_sym))
        Stats.push_back(New<Stat>(*stat));
    progress.clear();
    for (const Json* bar : SafeRead::ListDictStrObj(record, "progress_bars"_sym))
        progress.push_back(New<Progress>(*bar));
    ReadShopItems(record);
    StartWeek(NextShopReset, SafeRead::Int(record, "next_shop_reset"_sym));
    StartWeek(NextFreeplayReset, SafeRead::Int(record, "next_free_play_reset"_sym));
}

void PatronDef::ReadShopItems(const Json& record)
{
    // Cleared before the test below, so an answer without shop items leaves an empty list and not
    // the previous one.
    ShopItems.clear();
    if (!record.Has("shop_items"_sym))
        return;
    // An id that the data set doesn't know is skipped.
    for (const auto& [id, state] : SafeRead::DictIntObj(record, "shop_items"_sym))
        if (const PatronShopItemDef* const item = OstvarsGameDataSet::Instance().GetPatronShopItemDefByID(id)) {
            // A copy takes the account's state, so that the shared definition stays free of it.
            ShopItems.push_back(item->Copy());
            ShopItems.back()->ReadUserData(*state);
        }
    // Stable, so items with the same Order stay in the order in which they were read.
    std::ranges::stable_sort(ShopItems, {}, &PatronShopItemDef::Order);
}

const Json::List& PatronDef::ActiveTierGameChange() const
{
    // The changes are keyed by the tier's number as text: tier 2 looks up "2".
    return SafeRead::ListObject(data["game_changes"_sym], Symbol(std::to_string(Tier)));
}

std::string PatronDef::GetRestrictionsString(std::string_view prefix) const
{
    // Looks up MaxLevel and not the account's Tier. If there is no text for it, the result is the
    // prefix alone.
    const auto text = data["restrictions_text"_sym][std::to_string(MaxLevel)].AsText();
    return base::Concat(prefix, text.value_or(""));
}

bool PatronDef::CanPurchasePerkTier(std::int32_t tier) const
{
    const PatronPerkTierDef* const def = TierDefs.Get(tier);
    // A tier number without a definition counts as one that can't be bought.
    return def && def->RequirementsMet();
}

bool PatronDef::CanPurchasePerk(PatronPerkDef& perk) const
{
    // Influence equal to the price is enough: 50 buys a level that costs 50.
    return CanPurchasePerkTier(perk.TierID) && InfluenceCurrentAmount >= perk.PurchaseCost() && !perk.IsMaxLevel();
}

bool PatronDef::UnlockRequirementsMet() const
{
    // An empty list counts as met, here and for the costs below.
    return std::ranges::all_of(UnlockRequirements, &Requirement::Met);
}

bool PatronDef::UnlockCostsMet(QuellaneGameInstance* party) const
{
    return std::ranges::all_of(UnlockCosts, [party](const Cost& cost) { return cost.Met(party); });
}

bool PatronDef::CanUnlock(QuellaneGameInstance* party) const
{
    return UnlockRequirementsMet() && UnlockCostsMet(party);
}

void PatronDef::PayCosts(QuellaneGameInstance* party)
{
    // Nothing is tested here, so ask CanUnlock with the same party before paying.
    for (Cost& cost : UnlockCosts)
        cost.Pay(party);
}

void PatronDef::RefundCosts(QuellaneGameInstance* party)
{
    for (Cost& cost : UnlockCosts)
        cost.Refund(party);
}

void PatronDef::AddProgress(std::string_view bar, std::int32_t count)
{
    const auto found = std::ranges::find(progress, bar, &Progress::ID);
    // An unknown bar is ignored. The count may be negative: a refunded perk takes a bar from 3 to
    // 2.
    if (found != progress.end())
        (*found)->SetCount((*found)->Count() + count);
}

Ref<PatronDef> PatronDef::Copy() const
{
    const auto copy = New<PatronDef>();
    // Reading the record again gives the copy its own requirements and costs, and leaves it locked
    // at tier 0 until ReadUserData.
    copy->ReadData(data);
    return copy;
}

void PatronDef::Renew(const PatronDef& definition)
{
    // Reading builds new unlock requirements without the server's verdicts, so it is done just
    // when the definition has changed.
    if (data != definition.data)
        ReadData(definition.data);
}

}
