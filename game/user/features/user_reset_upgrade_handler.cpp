/*
 * Keeps the account's blessings: their levels, their price in favors, and their effects in each
 * party. The tiers are copies of the definitions, with the account's levels in Progress. A
 * purchase is booked and applied at once and noted in newLevels, and
 * RequestPurchaseResetUpgrades() later sends what has gathered. A failed answer refunds those
 * levels, while a good one corrects the balances, less what was bought meanwhile. Taking back a
 * currency's upgrades first waits for unsent purchases and blocks new ones until the server
 * answers. `effects` holds the live effects by source and party, so that they can be replaced or
 * removed.
 */
#include "game/user/features/user_reset_upgrade_handler.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_effect.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

bool Succeeded(const Json& answer)
{
    // Both flags must be true; one alone counts as a failure and leads to refunds or restored
    // effects.
    return SafeRead::Bool(answer, "success"_sym) && SafeRead::Bool(answer, "okay"_sym);
}

Dictionary<std::int32_t, std::int32_t> ReadLevels(const Json& answer)
{
    // An empty result doesn't tell "no levels" from "nothing said about levels", so ReadInPlay()
    // asks for the key itself before it trusts the numbers.
    return answer.Has("reset_upgrade_levels"_sym) ? SafeRead::DictIntInt(answer, "reset_upgrade_levels"_sym)
                                                  : Dictionary<std::int32_t, std::int32_t>();
}

// The number of stacks that the effect's first key counts.
std::int32_t CurrentCount(const Effect& effect, QuellaneGameInstance& party)
{
    // An effect without a stack function counts 0. Otherwise the effect must own at least one key,
    // which FindActiveEffect() has checked for the caller.
    const StackFunction count = effect.BaseEffectKey().StackCalculator();
    return count ? static_cast<std::int32_t>(count(effect.AllOwnedEffectKeys().front(),
                       party.Controller()->ControllerQueryParams(), effect.Owner(), 0, &party.GetActiveCampaignData()))
                 : 0;
}

}

// Visitors get the live object and may change it, although the method is const. They must not add
// or remove tiers or upgrades during the walk.
template <class F>
void UserResetUpgradeHandler::ForEachUpgrade(const F& visit) const
{
    for (const Ref<ResetTierDef>& tier : tiers)
        for (const Ref<ResetUpgradeDef>& upgrade : tier->UpgradeDefs)
            visit(*upgrade);
}

// Here the tier's currency decides, while costs are booked to the upgrade's own ResetCurrencyID.
// The two must agree, or sums and balances would part.
template <class F>
void UserResetUpgradeHandler::ForEachUpgrade(std::int32_t resetCurrencyID, const F& visit) const
{
    for (const Ref<ResetTierDef>& tier : tiers)
        if (tier->ResetCurrencyId == resetCurrencyID)
            for (const Ref<ResetUpgradeDef>& upgrade : tier->UpgradeDefs)
                visit(*upgrade);
}

// --- Levels

void UserResetUpgradeHandler::ReadData(const Json& answer)
{
    // Must come before the levels are set: renewing copies whole definitions over the upgrades,
    // Progress included.
    RenewTiers();
    newLevels.Clear(); // they are neither paid nor bought any more
    newLevels.CountOnFrom(answer.Read("last_reset_upgrade_purchase"_sym, std::int64_t(0)));
    // The levels stand either at the top of the answer or inside "adventure_data".
    const Dictionary<std::int32_t, std::int32_t> levels
        = ReadLevels(answer.Has("reset_upgrade_levels"_sym) ? answer : answer["adventure_data"_sym]);
    ForEachUpgrade([&](ResetUpgradeDef& upgrade) { upgrade.Progress = levels.Get(upgrade.ID); });
}

void UserResetUpgradeHandler::ReadInPlay(const Json& answer)
{
    // The server knows only the purchases that it has booked, so levels it hasn't heard of are
    // laid on top of what it tells. Say it reports level 3 and a balance of 100, and Missing()
    // gives 2: Progress becomes 5, and the prices of steps 3 and 4 are taken off the 100.
    UserResetCurrencyHandler& currencies = ParentUser().ResetCurrencyHandler();
    const bool hasBalances = answer.Has("reset_currencies"_sym), hasLevels = answer.Has("reset_upgrade_levels"_sym);
    newLevels.CountOnFrom(answer.Read("last_reset_upgrade_purchase"_sym, std::int64_t(0)));
    // Has to precede the loop, in which Pay() subtracts from the fresh balances.
    if (hasBalances)
        currencies.ReadData(answer);
    const Dictionary<std::int32_t, std::int32_t> levels = ReadLevels(answer);
    ForEachUpgrade([&](ResetUpgradeDef& upgrade) {
        std::int32_t missing = newLevels.Count(upgrade.ID);
        if (hasLevels) {
            const std::int32_t told = levels.Get(upgrade.ID);
            missing = newLevels.Missing(upgrade.ID, upgrade.Progress, told);
            upgrade.Progress = told + missing;
        }
        // Progress must be final here, as Pay() counts back from it. Without new balances nothing
        // is paid, since the local ones already include these levels.
        if (hasBalances)
            Pay(upgrade, missing);
    });
    // Levels may have risen or fallen, so the effects in the running parties are brought in line.
    if (hasLevels)
        InitActive();
}

// The definitions may be newer than at the last reading. Dialogs point at the copies, so these stay.
void UserResetUpgradeHandler::RenewTiers()
{
    effects.Clear(); // no party plays now
    for (const Ref<ResetTierDef>& def : OstvarsGameDataSet::Instance().ResetTierDefines()) {
        // Working on a copy keeps the account's levels out of the shared definition.
        const Ref<ResetTierDef> renewed = def->Copy();
        // A known upgrade takes over the new values in place, and the renewed tier then adopts the
        // old object. So the assignment to the tier below doesn't replace the upgrades that
        // dialogs point at. The search covers all tiers, which also serves an upgrade that moved
        // to another one.
        for (Ref<ResetUpgradeDef>& upgrade : renewed->UpgradeDefs)
            if (ResetUpgradeDef* const known = FindUpgrade(upgrade->ID)) {
                *known = *upgrade;
                upgrade = known;
            }
        const auto tier = std::ranges::find(tiers, def->ID, [](const Ref<ResetTierDef>& each) { return each->ID; });
        if (tier == tiers.end())
            tiers.push_back(renewed);
        else
            **tier = *renewed;
    }
}

ResetUpgradeDef* UserResetUpgradeHandler::FindUpgrade(std::int32_t id) const
{
    ResetUpgradeDef* found = nullptr;
    ForEachUpgrade([&](ResetUpgradeDef& upgrade) {
        // The walk doesn't stop at a hit, so the last match would win if an ID came twice. The
        // result is null if there is none.
        if (upgrade.ID == id)
            found = &upgrade;
    });
    return found;
}

std::int32_t UserResetUpgradeHandler::ResetUpgradesPurchased(std::int32_t resetCurrencyID) const
{
    std::int32_t sum = 0;
    // Counts levels, not upgrades: one at level 3 and one at level 2 give 5. Levels not yet sent
    // are included.
    ForEachUpgrade(resetCurrencyID, [&](const ResetUpgradeDef& upgrade) { sum += upgrade.Progress; });
    return sum;
}

// --- Effects in the parties

void UserResetUpgradeHandler::InitActive()
{
    ForEachUpgrade([this](ResetUpgradeDef& upgrade) {
        // The upgrade is initialised first, because applying reads its effects and their
        // definitions.
        upgrade.Init();
        CheckAndApplyNewEffect(upgrade);
    });
}

void UserResetUpgradeHandler::ResetActive()
{
    ForEachUpgrade([this](ResetUpgradeDef& upgrade) { RemoveEffects(upgrade); });
}

void UserResetUpgradeHandler::InstanceActivated(QuellaneGameInstance& party)
{
    // Applies whatever already counts for this party; later changes of level come through
    // CheckAndApplyNewEffect().
    ForEachUpgrade([&](ResetUpgradeDef& upgrade) {
        if (CountsFor(upgrade, party))
            ApplyEffects(party, upgrade);
    });
}

void UserResetUpgradeHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    ForEachUpgrade([&](ResetUpgradeDef& upgrade) { RemoveEffects(party, upgrade); });
}

void UserResetUpgradeHandler::CheckAndApplyNewEffect(ResetUpgradeDef& upgrade)
{
    // A party without an initialised controller can't carry effects yet. It gets them in
    // InstanceActivated().
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        if (party->Controller() && party->Controller()->Inited()) {
            if (CountsFor(upgrade, *party))
                ApplyEffects(*party, upgrade);
            else
                RemoveEffects(*party, upgrade); // of a level that was taken back
        }
}

bool UserResetUpgradeHandler::CountsFor(const ResetUpgradeDef& upgrade, QuellaneGameInstance& party)
{
    if (upgrade.Progress < 1)
        return false;
    // A global upgrade works in any campaign from level 1 on, another only where the campaign of
    // the party's objective pays the same currency. Without an objective it doesn't count.
    if (upgrade.Type == ResetUpgradeType::Global)
        return true;
    const AdventureDef* const adventure = party.GetActiveCampaignData().CurrentObjective();
    const CampaignDef* const campaign
        = adventure ? OstvarsGameDataSet::Instance().GetCampaignDefByID(adventure->CampaignID) : nullptr;
    return campaign && campaign->ResetCurrencyID == upgrade.ResetCurrencyID;
}

void UserResetUpgradeHandler::ApplyEffects(QuellaneGameInstance& party, ResetUpgradeDef& upgrade)
{
    ActiveCampaignData& campaign = party.GetActiveCampaignData();
    const ResetCurrencyDef* const currency
        = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(upgrade.ResetCurrencyID);
    for (const Ref<ResetEffect>& source : upgrade.Effects) {
        // The old effect goes first, so that levels don't pile up. This also comes before the
        // check for a definition, so a source that has lost its definition leaves nothing behind.
        RemoveEffect(party, *source);
        if (!source->GetEffectDef())
            continue;
        const auto effect = New<Effect>(party.Controller(), source.Get(), source->GetEffectDef(), &campaign, true);
        // The value is the total for the level, not the step: with PerLevel 5, going from level 2
        // to 3 replaces 10 by 15.
        if (!source->ReplaceParamName.IsEmpty())
            for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
                key->SetKeyValue(source->ReplaceParamName, source->PerLevel * upgrade.Progress);
        effect->SetName(upgrade.Name);
        effect->OverrideOwnerName(
            base::Concat(currency ? currency->Name : std::string(), " ", Text("BLESSINGS_TEXT"_sym, "Blessings")));
        // Entered before the effect is applied. RemoveEffect() finds it by this pair of keys; an
        // effect missing here could not be taken back.
        effects[source.Get()][&party] = effect;
        effect->CheckRequirementsAndApply();
    }
    // Once after the loop, so that the displayed values follow the whole set of effects.
    campaign.DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void UserResetUpgradeHandler::RemoveEffects(QuellaneGameInstance& party, ResetUpgradeDef& upgrade)
{
    for (const Ref<ResetEffect>& source : upgrade.Effects)
        RemoveEffect(party, *source);
    party.GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void UserResetUpgradeHandler::RemoveEffects(ResetUpgradeDef& upgrade)
{
    // Goes through every party that has an effect of this upgrade, whatever campaign it plays.
    for (const Ref<ResetEffect>& source : upgrade.Effects)
        if (auto* const byParty = effects.Find(source.Get())) {
            for (const auto& [party, effect] : *byParty)
                effect->UnApplyDestroy();
            // Emptied only after the loop, as the entries hold the effects that are being
            // destroyed.
            byParty->Clear();
        }
}

void UserResetUpgradeHandler::RemoveEffect(QuellaneGameInstance& party, ResetEffect& source)
{
    auto* const byParty = effects.Find(&source);
    // This is a reference of its own: the entry is removed before the effect is undone, and
    // without it the effect could be gone by then. An absent source or party leaves nothing to do.
    if (const Ref<Effect> effect = byParty ? byParty->Get(&party) : nullptr) {
        byParty->Remove(&party);
        effect->UnApplyDestroy();
    }
}

Effect* UserResetUpgradeHandler::FindActiveEffect(const ResetEffect& source, const QuellaneGameInstance& party) const
{
    const auto* const byParty = effects.Find(&source);
    Effect* const effect = byParty ? byParty->Get(&party).Get() : nullptr;
    // Callers take the first key of the result, so an effect without keys is treated as not
    // active.
    return effect && !effect->AllOwnedEffectKeys().empty() ? effect : nullptr;
}

std::string UserResetUpgradeHandler::GetResetUpgradeDescription(
    const ResetUpgradeDef& upgrade, QuellaneGameInstance& party) const
{
    std::vector<std::string> parts;
    for (const Ref<ResetEffect>& effect : upgrade.Effects)
        parts.push_back(effect->Description);
    std::string text = OstvarsUtils::GetListString(parts, ListType::And);
    if (upgrade.Type == ResetUpgradeType::Global && !upgrade.RemoveGlobalText) {
        const std::string everywhere = Text("applies_to_all_campaigns"_sym, "Applies to all Campaigns");
        // A console shows the remark in brackets on the same line, other platforms put it on a
        // line of its own.
        text += engine::IsConsole() ? base::Concat(" (", everywhere, ")") : base::Concat("\n", everywhere);
    }
    if (!upgrade.ShowCurrentCount || upgrade.Progress < 1 || upgrade.Effects.empty())
        return text;
    // Only the first effect is counted, and only if it is active in this party; otherwise the text
    // ends without a count.
    if (const Effect* const effect = FindActiveEffect(*upgrade.Effects.front(), party))
        text += base::Concat(upgrade.CurrentCountNewline ? "\n" : " ", Text("current_count"_sym, "Current Count:"), " ",
            CurrentCount(*effect, party));
    return text;
}

// --- Buying and giving back

bool UserResetUpgradeHandler::PurchaseResetUpgrade(ResetUpgradeDef& upgrade)
{
    ResetCurrencyDef* const currency
        = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(upgrade.ResetCurrencyID);
    // Level costs count from 0: the first level costs GetLevelCost(0), and the step from 2 to 3
    // costs GetLevelCost(2).
    const double cost = upgrade.GetCost().GetLevelCost(upgrade.Progress);
    // While the currency's upgrades are being taken back, a purchase is refused, because the
    // answer will set the levels to 0.
    if (!currency || cost > currency->CurrentAmount || upgrade.Progress >= upgrade.Levels
        || takenBack.Contains(currency->ID))
        return false;
    currency->CurrentAmount -= cost;
    currency->AmountSpent += cost;
    ++upgrade.Progress;
    // Noted for the next request; nothing is sent here. The entry also protects the level from a
    // reading that doesn't know it yet.
    newLevels.Add(upgrade.ID);
    CheckAndApplyNewEffect(upgrade);
    ParentUser().EventDispatcher().FireResetUpgradePurchased();
    // The balance has shrunk, and with it the effects that depend on it.
    ReapplyCurrencyEffects();
    return true;
}

void UserResetUpgradeHandler::Pay(const ResetUpgradeDef& upgrade, std::int32_t levels) const
{
    ResetCurrencyDef* const currency
        = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(upgrade.ResetCurrencyID);
    // Charges the topmost levels at their own prices: with Progress 5 and levels 2, steps 3 and 4
    // are paid. No check against the balance is made, since these purchases passed it when they
    // were bought.
    for (std::int32_t level = upgrade.Progress - levels; currency && level < upgrade.Progress; ++level) {
        const double cost = upgrade.GetCost().GetLevelCost(level);
        currency->CurrentAmount -= cost;
        currency->AmountSpent += cost;
    }
}

void UserResetUpgradeHandler::Refund(ResetUpgradeDef& upgrade)
{
    if (upgrade.Progress <= 0)
        return;
    // Progress is lowered first, so the refund is the price of the step just undone: from level 5
    // it returns GetLevelCost(4), which is what the purchase took.
    const double cost = upgrade.GetCost().GetLevelCost(--upgrade.Progress);
    if (ResetCurrencyDef* const currency
        = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(upgrade.ResetCurrencyID)) {
        currency->CurrentAmount += cost;
        currency->AmountSpent -= cost;
    }
    // At level 0 this removes the effects, at a higher level it applies them again with the lower
    // value.
    CheckAndApplyNewEffect(upgrade);
}

void UserResetUpgradeHandler::RequestPurchaseResetUpgrades(Callback<void(bool success, const Json& answer)> done)
{
    // With nothing to send, `done` is not called.
    if (newLevels.Waiting().empty())
        return;
    double price = 0;
    for (const ResetCurrencyDef* const currency : ParentUser().ResetCurrencyHandler().ResetCurrencyDefs())
        price += CostOfNewLevels(currency->ID);
    const UnsentLevels::Batch sent = newLevels.Send();
    ServerRequests::Instance().PurchaseResetUpgrades(
        UnsentLevels::Ids(sent), UnsentLevels::Numbers(sent), price, Bind(this, [this, sent, done](const Json& answer) {
            // Must come before ReadBalances(), which deducts what CostOfNewLevels() still counts;
            // levels that the answer has settled would otherwise be deducted twice.
            const UnsentLevels::Batch known = newLevels.Answered(sent); // none if the account was read anew
            const bool success = Succeeded(answer);
            if (success)
                ReadBalances(answer);
            else {
                // Only batches still known are refunded. After a new reading of the account the
                // levels are no longer local, and a refund would lower what the server told.
                for (const std::int32_t id : UnsentLevels::Ids(known))
                    if (ResetUpgradeDef* const upgrade = FindUpgrade(id))
                        Refund(*upgrade);
                newLevels.GiveUp(known);
                // Sent on failure too, because the levels that listeners show have just fallen
                // again.
                ParentUser().EventDispatcher().FireResetUpgradePurchased();
            }
            // Read after the refunds, which must return the prices at which the levels were
            // bought.
            for (const Json& record : answer["defines"_sym]["reset_upgrade_defines"_sym].Items()) // new prices
                if (ResetUpgradeDef* const upgrade = FindUpgrade(SafeRead::Int(record, "id"_sym)))
                    upgrade->ReadData(record);
            ReapplyCurrencyEffects();
            done(success, answer);
        }));
}

double UserResetUpgradeHandler::CostOfNewLevels(std::int32_t resetCurrencyID) const
{
    double cost = 0;
    ForEachUpgrade(resetCurrencyID, [&](const ResetUpgradeDef& upgrade) {
        // Counts back from Progress: at level 5 with 2 new ones, i = 2 gives the price of step 3
        // and i = 1 that of step 4, the same steps as in Pay().
        for (std::int32_t i = newLevels.Count(upgrade.ID); i > 0; --i)
            cost += upgrade.GetCost().GetLevelCost(upgrade.Progress - i);
    });
    return cost;
}

void UserResetUpgradeHandler::ReadBalances(const Json& answer) const
{
    if (!answer.Has("reset_currencies"_sym))
        return;
    // In this answer the currencies are a dictionary by ID, unlike the list that
    // UserResetCurrencyHandler::ReadData() takes.
    for (const auto& [id, balance] : SafeRead::DictIntObj(answer, "reset_currencies"_sym))
        if (ResetCurrencyDef* const currency = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(id)) {
            const double since = CostOfNewLevels(id); // bought while the server answered
            // If the server tells 100 and 30 were spent since, 70 remain, and 200 told as spent
            // become 230. The defaults shift the local values the opposite way beforehand, so a
            // missing field leaves them unchanged.
            currency->CurrentAmount
                = SafeRead::Double(balance, "reset_currency_amount"_sym, currency->CurrentAmount + since) - since;
            currency->AmountSpent
                = SafeRead::Double(balance, "reset_currency_spent"_sym, currency->AmountSpent - since) + since;
        }
}

void UserResetUpgradeHandler::ResetResetUpgrades(
    std::int32_t resetCurrencyID, Callback<void(bool success, std::int32_t resetCurrencyID)> done)
{
    // Purchases that wait are settled first, and then this method runs again. Whether they
    // succeeded or were refunded, they no longer wait, so the second call goes on unless more were
    // bought meanwhile.
    if (!newLevels.Waiting().empty()) {
        RequestPurchaseResetUpgrades(
            Bind(this, [this, resetCurrencyID, done] { ResetResetUpgrades(resetCurrencyID, done); }));
        return;
    }
    // Add() fails if this currency is already being taken back; the second caller hears of it at
    // once, and no second request goes out.
    if (!takenBack.Add(resetCurrencyID))
        return done(false, resetCurrencyID);
    // The effects stop right away, but the levels stay until the answer, so that a failure can
    // apply them again from Progress.
    ForEachUpgrade(resetCurrencyID, [this](ResetUpgradeDef& upgrade) { RemoveEffects(upgrade); });
    ServerRequests::Instance().ResetResetUpgrade(
        resetCurrencyID, Bind(this, [this, resetCurrencyID, done](const Json& answer) {
            const bool success = Succeeded(answer);
            // Whatever the outcome, purchases in this currency are possible again before `done`
            // runs.
            takenBack.Remove(resetCurrencyID);
            if (success) {
                if (ResetCurrencyDef* const currency
                    = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(resetCurrencyID)) {
                    // Asked for while AmountSpent still holds its value; setting that to 0 first
                    // could change the result.
                    currency->CurrentAmount += currency->GetAmountFromReset();
                    currency->AmountSpent = 0;
                }
                ForEachUpgrade(resetCurrencyID, [this](ResetUpgradeDef& upgrade) {
                    upgrade.Progress = 0;
                    // Otherwise a later reading in play could add the forgotten levels again and
                    // charge for them.
                    newLevels.Forget(upgrade.ID);
                });
                ParentUser().EventDispatcher().FireResetUpgradesReset(resetCurrencyID);
            } else
                ForEachUpgrade(resetCurrencyID, [this](ResetUpgradeDef& upgrade) { CheckAndApplyNewEffect(upgrade); });
            done(success, resetCurrencyID);
            // Runs after success and failure alike, once balances and levels are settled.
            ReapplyCurrencyEffects();
        }));
}

// Some effects of a currency grow with its amount.
void UserResetUpgradeHandler::ReapplyCurrencyEffects()
{
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        if (party->Inited()) // otherwise it may have ended while the server answered
            party->ObjectiveHandler().ReapplyEffects();
}

}
