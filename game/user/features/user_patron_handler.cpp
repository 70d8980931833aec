/*
 * Keeps the account's patrons and perks, and handles unlocking patrons, buying and resetting perk
 * levels, and buying from the patrons' shop. Prices are taken off locally first, and the server's
 * answer either confirms the purchase or leads to a refund. Bought perk levels are counted in
 * newPerkLevels, go out with a save or through RequestPurchasePatronPerks, and are settled by the
 * answer. ReadData starts afresh from an answer, while ReadInPlay keeps the levels that are still
 * unsettled. Callbacks that may have to undo a payment or a reset hold an AccountReading, so that
 * they don't correct amounts that were read anew in the meantime.
 */
#include "game/user/features/user_patron_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/level_effect.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/server_message.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

bool Succeeded(const Json& answer)
{
    // Both flags must be set; one alone counts as a refusal.
    return SafeRead::Bool(answer, "success"_sym) && SafeRead::Bool(answer, "okay"_sym);
}

template <class T>
T* Find(const std::vector<Ref<T>>& all, std::int32_t id)
{
    // For patrons and perks the pointer stays good as long as the handler, because Renew changes
    // the copies in place and drops none.
    const auto found = std::ranges::find(all, id, [](const Ref<T>& one) { return one->ID; });
    return found == all.end() ? nullptr : found->Get();
}

void TellRefusal(const Json& answer)
{
    const std::span<const Json> results = answer["results"_sym].Items();
    if (!results.empty() && results.front().Has("error"_sym))
        ShowServerMessage(SafeRead::GetString(results.front(), "error"_sym), "Text Not Found");
    else
        ShowDenial(answer, "CODEREDEMPTIONLOCKBOX_SOMETHING_WENT_TEXT");
}

void TakeLevel(PatronPerkDef& perk, PatronDef& patron)
{
    // The price depends on the present level, so it is read before the level rises. If levels cost
    // 10 and then 15, buying at level 1 pays 15 and leads to level 2; GiveBackLevel first goes
    // back to 1 and so finds the same 15.
    const double cost = perk.PurchaseCost();
    patron.InfluenceCurrentAmount -= cost;
    patron.InfluenceTotalSpent += cost;
    ++perk.Level;
    patron.PerkPurchased();
}

void GiveBackLevel(PatronPerkDef& perk, PatronDef& patron)
{
    // Needs a level above 0. Like TakeLevel, this tells nobody of the change; that is left to the
    // callers.
    --perk.Level;
    const double cost = perk.PurchaseCost(); // what that level did cost
    patron.InfluenceCurrentAmount += cost;
    patron.InfluenceTotalSpent -= cost;
    patron.PerkRefunded();
}

std::int32_t GemsIn(const std::vector<Cost>& costs)
{
    std::int32_t gems = 0;
    for (const Cost& cost : costs)
        if (cost.Type == CostType::Gems)
            gems += static_cast<std::int32_t>(cost.Amount);
    return gems;
}

// One of the patron's rules: {"by_tags": {"tags": …}} or {"by_stat": {"stats": [{"stat": …, "comp": …, "value": …}]}}.
bool Refuses(const Json& rule, const Hero& hero)
{
    // Matching tags are enough, and so is a single stat that satisfies its comparison. If the rule
    // is a stat of at least 15, a hero with 16 is refused and one with 14 isn't.
    if (rule.Has("by_tags"_sym)
        && TagParser::Parse(SafeRead::GetString(rule["by_tags"_sym], "tags"_sym), hero.Def().Tags, false))
        return true;
    return std::ranges::any_of(rule["by_stat"_sym]["stats"_sym].Items(), [&hero](const Json& stat) {
        return engine::Utils::MakeComparison(hero.Def().GetStatFromString(SafeRead::GetSymbol(stat, "stat"_sym)),
            engine::Utils::GetComparisonOp(SafeRead::GetString(stat, "comp"_sym)), SafeRead::Int(stat, "value"_sym));
    });
}

// The definitions may be newer than at the last reading. Others point at the copies, so these stay.
template <class Def>
void Renew(std::vector<Ref<Def>>& copies, const std::vector<Ref<Def>>& definitions)
{
    for (const Ref<Def>& definition : definitions) {
        // Definitions 1 and 4 against copies 1 and 3 renew 1, add 4 and leave 3 as it is.
        const auto copy = std::ranges::find(copies, definition->ID, [](const Ref<Def>& each) { return each->ID; });
        if (copy == copies.end())
            copies.push_back(definition->Copy());
        else
            (*copy)->Renew(*definition);
    }
}

}

// --- Reading and saving

void UserPatronHandler::ReadData(const Json& answer)
{
    // Must come before Renew, which copies from the data set that this brings up to date.
    ParentUser().ReadDefines(answer);
    Renew(patrons, OstvarsGameDataSet::Instance().PatronDefines());
    Renew(perks, OstvarsGameDataSet::Instance().PatronPerkDefines());
    newPerkLevels.Clear(); // they are neither paid nor bought any more
    savedPerkLevels.clear();
    // ReadAnswer sets the levels of the perks that are listed, so one that the list leaves out has
    // to be put to 0 here. Without a list the levels stay.
    if (answer.Has("patron_perks"_sym))
        for (const Ref<PatronPerkDef>& perk : perks)
            perk->Level = 0;
    ReadAnswer(answer);
    ParentUser().StatHandler().RunPatronChecks();
}

// Lays an answer under levels that it may not know. Say a perk stands at 5 with 2 unsettled: both
// are given back, which leaves level 3 and the influence from before them; then the answer is
// read; then Missing says how many to take again, 2 if the answer knows neither. Because they are
// given back first, the sums also come out when the answer leaves out the perk or its patron.
void UserPatronHandler::ReadInPlay(const Json& answer)
{
    ParentUser().ReadDefines(answer);
    Dictionary<PatronPerkDef*, std::int32_t> held;
    for (const Ref<PatronPerkDef>& perk : perks)
        if (std::int32_t unsent = newPerkLevels.Count(perk->ID); unsent > 0) {
            held[perk] = perk->Level;
            // The patron is there: a level is counted after PurchasePerkLevel has found him, and
            // patrons aren't dropped.
            for (; unsent > 0; --unsent)
                GiveBackLevel(*perk, *GetPatronByID(perk->PatronID));
        }
    ReadAnswer(answer);
    for (const auto& [perk, level] : held)
        for (std::int32_t missing = newPerkLevels.Missing(perk->ID, level, perk->Level); missing > 0; --missing)
            TakeLevel(*perk, *GetPatronByID(perk->PatronID));
    // Fired after all levels are taken again, so that listeners don't see the amounts in between.
    for (const Ref<PatronDef>& patron : patrons)
        ParentUser().EventDispatcher().FirePatronInfluenceChanged(patron->ID, patron->InfluenceCurrentAmount);
    ParentUser().StatHandler().RunPatronChecks();
}

void UserPatronHandler::ReadAnswer(const Json& answer)
{
    // Set before ReadInPlay asks for what is missing; an answer without that number counts as 0.
    newPerkLevels.CountOnFrom(answer.Read("last_patron_perk_purchase"_sym, std::int64_t(0)));
    for (const Json& record : answer["patrons"_sym].Items()) {
        const std::int32_t id = SafeRead::Int(record, "patron_id"_sym);
        if (PatronDef* const patron = GetPatronByID(id))
            patron->ReadUserData(record);
        else
            base::Log::Error(base::Concat("The account has patron ", id, ", who isn't defined"));
    }
    for (const Json& record : answer["patron_perks"_sym].Items()) {
        const std::int32_t id = SafeRead::Int(record, "patron_perk_id"_sym);
        if (PatronPerkDef* const perk = FindPerk(id))
            perk->ReadUserData(record);
        else
            base::Log::Error(base::Concat("The account has patron perk ", id, ", which isn't defined"));
    }
}

void UserPatronHandler::GetPatronDetails(Callback<void()> done)
{
    ServerRequests::Instance().GetPatronDetails(Bind(this, [this, done](const Json& answer) {
        // An answer no later than the payment may still have the amounts from before it, and
        // reading it would bring the spent currency back. done comes either way.
        if (!answer.IsNothing() && engine::Moment::OfAnswer > lastPayment) // else the answer to that tells more
            ReadInPlay(answer);
        done();
    }));
}

void UserPatronHandler::AddSaveData(Json& save, bool)
{
    // The price is worked out before Send, as in RequestPurchasePatronPerks. The batch then stays
    // in savedPerkLevels until the save is settled or ReadData clears it.
    save.Set("purchase_patron_perk_price"_sym, CostOfNewPerks());
    savedPerkLevels = newPerkLevels.Send();
    save.Set("purchase_patron_perk_ids"_sym, ListOf(UnsentLevels::Ids(savedPerkLevels)));
    save.Set("purchase_patron_perk_numbers"_sym, ListOf(UnsentLevels::Numbers(savedPerkLevels)));
}

void UserPatronHandler::SaveFinished(const Json& answer)
{
    if (SafeRead::Bool(answer, "patron_perks_cost_more"_sym)) { // a save brings no new prices
        // Puts the batch back among the waiting levels, without which the request could find
        // nothing to send. The answer to that request can bring the new prices, and a refusal
        // there takes the levels back.
        SaveFailed();
        RequestPurchasePatronPerks();
    } else
        newPerkLevels.Answered(std::exchange(savedPerkLevels, {}));
}

void UserPatronHandler::SaveFailed()
{
    newPerkLevels.SendAgain(std::exchange(savedPerkLevels, {}));
}

// --- Patrons

PatronDef* UserPatronHandler::GetPatronByID(std::int32_t id) const
{
    return Find(patrons, id);
}

std::vector<PatronDef*> UserPatronHandler::UnlockedPatrons() const
{
    std::vector<PatronDef*> unlocked;
    for (const Ref<PatronDef>& patron : patrons)
        if (patron->Unlocked())
            unlocked.push_back(patron);
    return unlocked;
}

bool UserPatronHandler::HasPatron() const
{
    return std::ranges::any_of(patrons, &PatronDef::Unlocked);
}

std::vector<Hero*> UserPatronHandler::GetPatronEligibleHeroes(std::int32_t patronID) const
{
    // A list of its own, so erasing leaves the hero handler's alone. An unknown patron bars
    // nobody, and each matching rule of the tier narrows the list further.
    std::vector<Hero*> heroes = ParentUser().HeroHandler().Heroes();
    if (const PatronDef* const patron = GetPatronByID(patronID))
        for (const Json& change : patron->ActiveTierGameChange())
            if (SafeRead::GetString(change, "type"_sym) == "disallow_ostvars")
                std::erase_if(heroes, [&change](const Hero* hero) { return Refuses(change, *hero); });
    return heroes;
}

void UserPatronHandler::AddPatronCurrency(std::int32_t patronID, double amount)
{
    if (PatronDef* const patron = GetPatronByID(patronID)) {
        patron->CurrencyCurrentAmount += amount;
        ParentUser().EventDispatcher().FirePatronCurrencyChanged(patronID, amount);
    }
}

void UserPatronHandler::AddPatronInfluence(std::int32_t patronID, double amount)
{
    if (PatronDef* const patron = GetPatronByID(patronID)) {
        patron->InfluenceCurrentAmount += amount;
        ParentUser().EventDispatcher().FirePatronInfluenceChanged(patronID, amount);
    }
}

void UserPatronHandler::Setup()
{
    ParentUser().EventDispatcher().ChallengeCompleted.Add(Bind<&UserPatronHandler::ChallengeCompleted>(this));
}

void UserPatronHandler::ChallengeCompleted(ChallengeDef& challenge)
{
    if (challenge.PatronID() <= 0)
        return;
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const Quad additional
        = party ? party->GetActiveCampaignData().GetAdditionalPatronChallengePoints(challenge.Points) : 0;
    // The sum is rounded, not its parts: 100 points and 12.3 additional ones pay 112. Without an
    // active party nothing is added.
    AddPatronCurrency(challenge.PatronID(), static_cast<double>(Quad::Round(additional + challenge.Points)));
}

bool UserPatronHandler::UnlockPatron(PatronDef& patron, Callback<void()> done)
{
    if (patron.Unlocked())
        return false; // or on the way: a second click would pay again
    if (!patron.UnlockRequirementsMet() || !patron.UnlockCostsMet(nullptr)) {
        base::Log::Error(base::Concat("Patron ", patron.ID, " can't be unlocked yet"));
        return false;
    }
    lastPayment = engine::Moment::Now();
    patron.PayCosts(nullptr);
    patron.SetUnlocked(true);
    const Ref<PatronDef> unlocked = &patron;
    // Remembered, since UnlockCosts may be different by the time of the answer.
    const std::int32_t gems = GemsIn(patron.UnlockCosts);
    const auto answered = [this, unlocked, gems, done, reading = AccountReading()](const Json& answer) {
        if (!Succeeded(answer)) {
            // If the account was read again since the payment, its amounts are the server's
            // already, and a refund on top would be too much.
            if (reading.IsLatest()) {
                // RefundCosts comes before UnlockCosts is renewed, else it would give back a price
                // that was never paid.
                unlocked->RefundCosts(nullptr);
                unlocked->SetUnlocked(false);
                if (const PatronDef* const def = OstvarsGameDataSet::Instance().GetPatronDefByID(unlocked->ID))
                    unlocked->UnlockCosts = def->UnlockCosts; // they may have risen
                ParentUser().EventDispatcher().FirePatronChanged(unlocked->ID);
            }
            TellRefusal(answer);
            return;
        }
        // Gives back the difference: 500 paid and a price of 400 return 100. If the answer has no
        // price, nothing changes.
        if (reading.IsLatest()) // he may cost less by now
            ParentUser().SetRedRubies(ParentUser().RedRubies() + gems - SafeRead::Int(answer, "price"_sym, gems));
        ReadInPlay(answer);
        PatronUnlocked(answer, *unlocked);
        done();
    };
    ServerRequests::Instance().UnlockPatron(patron.ID, gems, Bind(this, answered));
    return true;
}

void UserPatronHandler::PatronUnlocked(const Json& answer, const PatronDef& patron) const
{
    UserData& user = ParentUser();
    user.ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
    user.EventDispatcher().FirePatronChanged(patron.ID);
    user.SaveAccount({.Source = "patron_unlock"});
}

// --- Perks

PatronPerkDef* UserPatronHandler::FindPerk(std::int32_t id) const
{
    return Find(perks, id);
}

std::vector<PatronPerkDef*> UserPatronHandler::GetPatronPerks(std::int32_t patronID) const
{
    std::vector<PatronPerkDef*> found;
    for (const Ref<PatronPerkDef>& perk : perks)
        if (perk->PatronID == patronID)
            found.push_back(perk);
    return found;
}

std::vector<PatronPerkDef*> UserPatronHandler::GetPatronGlobalPerks(std::int32_t patronID) const
{
    std::vector<PatronPerkDef*> found = GetPatronPerks(patronID);
    std::erase_if(found, [](const PatronPerkDef* perk) { return !perk->IsGlobal(); });
    return found;
}

std::int32_t UserPatronHandler::GetPatronTotalPerkLevels(std::int32_t patronID) const
{
    std::int32_t sum = 0;
    // Includes levels that the server hasn't confirmed, since they are in perk->Level.
    for (const PatronPerkDef* const perk : GetPatronPerks(patronID))
        sum += perk->Level;
    return sum;
}

void UserPatronHandler::InitActive()
{
    // Effects are initialised before InstanceActivated applies their perks.
    for (const Ref<PatronPerkDef>& perk : perks)
        for (const Ref<LevelEffect>& effect : perk->Effects)
            effect->Init();
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        InstanceActivated(*party);
}

void UserPatronHandler::ResetActive()
{
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        InstanceDeactivated(*party);
}

void UserPatronHandler::InstanceActivated(QuellaneGameInstance& party)
{
    for (const Ref<PatronPerkDef>& perk : perks)
        if (perk->Level > 0)
            party.PatronHandler().ApplyPerk(*perk);
}

void UserPatronHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    // Takes off perks of level 0 too, as a level may have fallen to 0 since the perk was applied.
    for (const Ref<PatronPerkDef>& perk : perks)
        party.PatronHandler().RemovePerk(*perk);
}

void UserPatronHandler::PurchasePatronPerk(PatronPerkDef& perk)
{
    if (PurchasePerkLevel(perk))
        newPerkLevels.Add(perk.ID);
}

bool UserPatronHandler::PurchasePerkLevel(PatronPerkDef& perk)
{
    PatronDef* const patron = GetPatronByID(perk.PatronID);
    if (!patron || !patron->CanPurchasePerk(perk)) {
        base::Log::Error(base::Concat("Patron perk ", perk.ID, " can't be bought now"));
        return false;
    }
    TakeLevel(perk, *patron);
    PerkLevelChanged(perk, *patron);
    return true;
}

// Leaves newPerkLevels alone; callers settle the count themselves with GiveUp or Forget.
void UserPatronHandler::RefundPerkLevel(PatronPerkDef& perk)
{
    PatronDef* const patron = GetPatronByID(perk.PatronID);
    if (!patron || perk.Level <= 0)
        return;
    GiveBackLevel(perk, *patron);
    PerkLevelChanged(perk, *patron);
}

void UserPatronHandler::PerkLevelChanged(PatronPerkDef& perk, PatronDef& patron) const
{
    // Parties take over the new level first, so that listeners to the events find it in effect.
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        party->PatronHandler().PerkLevelChanged(perk);
    UserEventDispatcher& events = ParentUser().EventDispatcher();
    events.FirePatronPerkChanged(perk.ID);
    events.FirePatronInfluenceChanged(patron.ID, patron.InfluenceCurrentAmount);
}

double UserPatronHandler::CostOfNewPerks() const
{
    double cost = 0;
    // A perk at level 5 with 2 counted adds the price of its last 2 levels.
    for (const Ref<PatronPerkDef>& perk : perks)
        cost += perk->CostOfLast(newPerkLevels.Count(perk->ID));
    return cost;
}

void UserPatronHandler::RequestPurchasePatronPerks()
{
    if (newPerkLevels.Waiting().empty())
        return;
    const double price = CostOfNewPerks();
    // Copied into the callback, so that each answer settles its own batch even if another was sent
    // since.
    const UnsentLevels::Batch sent = newPerkLevels.Send();
    ServerRequests::Instance().PurchasePatronPerks(
        UnsentLevels::Ids(sent), UnsentLevels::Numbers(sent), price, Bind(this, [this, sent](const Json& answer) {
            // What is left of the batch: a reset or a new reading may have dropped levels
            // meanwhile, and those must not be refunded again. Each id takes back one level.
            const UnsentLevels::Batch known = newPerkLevels.Answered(sent);
            if (!Succeeded(answer)) {
                for (const std::int32_t id : UnsentLevels::Ids(known))
                    if (PatronPerkDef* const perk = FindPerk(id))
                        RefundPerkLevel(*perk);
                newPerkLevels.GiveUp(known);
            }
            // Read after the refund on purpose: a level bought for 10 must give back 10 even if it
            // costs 12 now.
            for (const Json& record : answer["defines"_sym]["patron_perk_defines"_sym].Items()) // new prices
                if (PatronPerkDef* const perk = FindPerk(SafeRead::Int(record, "id"_sym))) {
                    perk->ReadCost(record);
                    ParentUser().EventDispatcher().FirePatronChanged(perk->PatronID);
                }
        }));
}

void UserPatronHandler::ResetPatronPerks(PatronDef& patron)
{
    Dictionary<std::int32_t, std::int32_t> known; // levels by perk id
    for (PatronPerkDef* const perk : GetPatronPerks(patron.ID)) {
        // Worked out before the refunds bring the level to 0. A perk at 5 with 2 unsettled gives
        // 3, the levels that are restored if no answer arrives; the other 2 stay refunded.
        known[perk->ID] = perk->Level - newPerkLevels.Count(perk->ID);
        for (std::int32_t levels = perk->Level; levels > 0; --levels)
            RefundPerkLevel(*perk);
        newPerkLevels.Forget(perk->ID);
    }
    const auto answered = [this, known, seller = Ref(&patron), reading = AccountReading()](const Json& answer) {
        // The reset is undone if no answer came at all, unless the account has been read since and
        // has its levels from there.
        if (!answer.IsNothing() || !reading.IsLatest())
            return;
        for (const auto& [id, levels] : known) // the server has taken none of them back
            for (std::int32_t i = 0; i < levels; ++i) {
                // TakeLevel is used rather than PurchasePerkLevel, since levels held before need
                // no check on whether they can be bought.
                PatronPerkDef& perk = *FindPerk(id);
                TakeLevel(perk, *seller);
                PerkLevelChanged(perk, *seller);
            }
    };
    ServerRequests::Instance().ResetPatronPerks(patron.ID, Bind(this, answered));
}

// --- Shop

bool UserPatronHandler::PurchasePatronShopItem(PatronShopItemDef& item, LootCallback done)
{
    PatronDef* const patron = GetPatronByID(item.PatronID);
    if (!patron || !item.CanPurchase()) {
        base::Log::Error(base::Concat("Patron shop item ", item.ID, " can't be bought now"));
        return false;
    }
    // Comes after the checks, so that a purchase they turn down doesn't block the item. The answer
    // takes the id out again.
    if (!buying.Add(item.ID))
        return false; // a second click
    const double price = item.GetCost().TotalPatronCurrency();
    const auto count = item.GetCost().CurrentAmount; // what hears of the payment may change it
    // A negative amount pays back, as after a refusal.
    const auto pay = [this](PatronDef& to, double amount) {
        to.CurrencyCurrentAmount -= amount;
        ParentUser().EventDispatcher().FirePatronCurrencyChanged(to.ID, to.CurrencyCurrentAmount);
    };
    lastPayment = engine::Moment::Now();
    // Comes before pay, whose event thus finds the reward counted.
    if (item.IsReward())
        patron->RewardPurchased();
    pay(*patron, price);
    const Ref<PatronShopItemDef> bought = &item;
    const Ref<PatronDef> seller = patron;
    ServerRequests::Instance().PurchasePatronShopItem(patron->ID, item.ID,
        Bind(this,
            [this, bought, seller, price, pay, done, reading = AccountReading()](const Json& answer) {
                // Done whatever the answer says, or the item could not be bought again.
                buying.Remove(bought->ID);
                // A new price may be read here, so the refund below uses the one remembered at the
                // purchase.
                for (const Json& record : answer["defines"_sym]["patron_shop_item_defines"_sym].Items())
                    if (SafeRead::Int(record, "id"_sym) == bought->ID)
                        bought->ReadData(record); // it has another price by now
                if (Succeeded(answer)) {
                    ShopItemPurchased(answer, *bought, done);
                    return;
                }
                if (reading.IsLatest()) {
                    if (bought->IsReward())
                        seller->RewardRefunded();
                    pay(*seller, -price);
                }
                TellRefusal(answer);
            }),
        count, price);
    return true;
}

void UserPatronHandler::ShopItemPurchased(const Json& answer, PatronShopItemDef& item, const LootCallback& done)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Reading and counting come before the event, so that its listeners find the new amounts and
    // the item as bought.
    ReadInPlay(answer);
    item.Purchase();
    ParentUser().EventDispatcher().FirePatronShopItemPurchased(item.PatronID, item.ID);
    ParentUser().ReadActions(party, answer);
    ChestLootList loot;
    // The loot of all results is gathered into one list, so done comes once, even if there is
    // none.
    for (const Json& result : answer["results"_sym].Items())
        std::ranges::copy(
            ParentUser().LootHandler().ProcessChestLoot(party, result, false, LootSourceType::PatronShop, true, true),
            std::back_inserter(loot));
    done(loot);
}

}
