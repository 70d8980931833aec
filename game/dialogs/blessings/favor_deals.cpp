/*
 * Carries out what the player does with favors: checks a deal, asks if needed, and hands it to the
 * user's handlers. Questions are answered through callbacks, so Buy, TakeBack and Convert can
 * return before anything has happened, and the outcome is reported by OnChanged, OnConverted or
 * OnRefused. Purchases take effect one by one through BuyNow, while Send requests them from the
 * server separately. The callbacks use this object's members, and owners should redraw from the
 * callbacks rather than from return values alone.
 */
#include "game/dialogs/blessings/favor_deals.h"

#include "base/log.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

using engine::Utils::FormatBigNumber;

namespace
{

// Shares of the favor owned. With 1000, a price of 10 is paid without a question, 50 asks with the
// amount, and 200 asks more insistently, with the percentage.
constexpr double muchOfAll = 0.01, mostOfAll = 0.1;
constexpr std::int32_t allTargets = -1, timeGateFavor = 17;

UserResetUpgradeHandler& Blessings()
{
    return UserData::Instance().ResetUpgradeHandler();
}

}

// Favors of seasons are left out while seasons are turned off, except for the one passed in, so
// that a favor already in use doesn't vanish from the list.
std::vector<ResetCurrencyDef*> FavorDeals::ShownFavors(const ResetCurrencyDef* also)
{
    std::vector<ResetCurrencyDef*> favors;
    for (ResetCurrencyDef* const favor : OstvarsGameDataSet::Instance().ResetCurrencyDefines())
        if (!favor->IsSeasons || GameSettings::Instance().SeasonsEnabled || favor == also)
            favors.push_back(favor);
    const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    // Without a running event 0 is passed, so Sort puts the remaining favors with a positive ID
    // into group 3.
    Sort(favors, event ? event->EventID : 0);
    return favors;
}

// Orders by group, then by ID within it. The first test that fits decides. With event 20 running,
// a permanent 30 comes first, then 17, 20, 25, a 12 that isn't a season's, and last a season's 11.
void FavorDeals::Sort(std::vector<ResetCurrencyDef*>& favors, std::int32_t activeEvent)
{
    const auto place = [activeEvent](const ResetCurrencyDef* favor) {
        const std::int32_t group = favor->IsPermanent ? 0
            : favor->ID == timeGateFavor              ? 1
            : favor->ID == activeEvent                ? 2
            : favor->ID > activeEvent                 ? 3
            : !favor->IsSeasons                       ? 4
                                                      : 5;
        return std::pair(group, favor->ID);
    };
    std::ranges::sort(favors, {}, place);
}

// A favor that isn't permanent gets an empty list, even if a tier names its ID.
std::vector<ResetTierDef*> FavorDeals::TiersOf(const ResetCurrencyDef& favor)
{
    std::vector<ResetTierDef*> tiers;
    for (ResetTierDef* const tier : Blessings().ResetTierDefs())
        if (favor.IsPermanent && tier->ResetCurrencyId == favor.ID)
            tiers.push_back(tier);
    return tiers;
}

// --- Buying

bool FavorDeals::Buy(ResetUpgradeDef& blessing)
{
    const ResetCurrencyDef* const favor
        = UserData::Instance().ResetCurrencyHandler().GetResetCurrencyByID(blessing.ResetCurrencyID);
    const double cost = blessing.GetCost().GetLevelCost(blessing.Progress);
    // A favor that isn't found counts as an amount of 0, so anything with a price is turned down
    // below.
    const double available = favor ? favor->CurrentAmount : 0;
    if (cost > available || blessing.Progress >= blessing.Levels)
        return false;
    // Reached only when the price can be paid and a level is left. Small purchases skip the
    // question, and so do all others once the player has turned warnings off.
    if (cost <= available * muchOfAll || GameSettings::Instance().DontShowUpgradeWarning) {
        BuyNow(blessing);
        return true;
    }
    const std::string price = FormatBigNumber(cost, true);
    // Here the cost is above 1% of the amount but not above the whole, so available is positive.
    // That makes the division valid and means that favor isn't null.
    const std::string question = cost > available * mostOfAll
        ? game::Text("are_you_sure_spend_currency"_sym,
              "Are you REALLY sure you want to spend $percent% of your $currency?",
              {{"$percent", engine::Utils::FormatNumber(cost / available * 100, "0.00")}, {"$currency", favor->Name}})
        : game::Text("are_you_sure_spend_amount_currency"_sym, "Are you sure you want to spend $amount $currency?",
              {{"$amount", price}, {"$currency", favor->NameFor(price)}});
    const std::string advice = game::Text("be_careful_how_you_spend"_sym,
        "Be careful to balance how you spend favor on blessings. Blessings provide powerful bonuses, unspent favor "
        "greatly increases your gold find. Spending too much favor can greatly reduce your rate of progress.");
    // The answer arrives after Buy has returned, so the callback holds a Ref to the blessing
    // instead of the parameter. The second callback is told whether the warning should stay away
    // from now on.
    GameDialogs::Instance().ShowResetUpgradeWarningMessage(base::Concat(question, " (", advice, ")"),
        Bind(this,
            [this, chosen = Ref(&blessing)](bool yes) {
                if (yes)
                    BuyNow(*chosen);
            }),
        Bind(this, [this](bool dontShowAgain) { SetWarnings(!dontShowAgain); }));
    // Also false if the player agrees later; that purchase is then announced through OnChanged.
    return false;
}

// OnChanged is called only if the handler reports that the level was bought.
void FavorDeals::BuyNow(ResetUpgradeDef& blessing)
{
    if (Blessings().PurchaseResetUpgrade(blessing))
        OnChanged();
}

void FavorDeals::SetWarnings(bool enabled)
{
    // The setting is stored the other way round from the parameter. It is saved at once, and
    // OnChanged lets views that show the choice follow it.
    GameSettings::Instance().DontShowUpgradeWarning = !enabled;
    GameSettings::Instance().SaveLocalSettings();
    OnChanged();
}

void FavorDeals::Send()
{
    Blessings().RequestPurchaseResetUpgrades(Bind<&FavorDeals::Sent>(this));
}

void FavorDeals::Sent(bool success, const Json& answer)
{
    if (!success && !answer.Has("fail_message"_sym)) // a reason of the server's is shown after this
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("BLESSINGSSTOREDIALOG_COULD_NOT_TEXT"_sym, "Could not process blessing purchases"),
            game::Text("OK_TEXT"_sym, "Ok"), game::Text("CLOSE_TEXT"_sym, "Close"));
    // Called after success and failure alike, so that views show the state as it is after the
    // answer.
    OnChanged();
}

// --- Taking back

void FavorDeals::TakeBack(const ResetCurrencyDef& favor)
{
    const std::string refund = FormatBigNumber(favor.GetAmountFromReset());
    const std::string question = game::Text("are_you_sure_reset"_sym,
        "Are you sure you would like to reset all of your Blessings? You will be refunded $amount $currency.",
        {{"$amount", refund}, {"$currency", favor.NameFor(refund)}});
    // The callback keeps only the favor's ID, as the reference needn't outlive this call. On a
    // yes, the result comes back through TakenBack.
    GameDialogs::Instance().ShowPrettyMessageBox(question, game::Text("yep"_sym, "Yep"), game::Text("nope"_sym, "Nope"),
        Bind(this, [this, id = favor.ID](bool yes) {
            if (yes)
                Blessings().ResetResetUpgrades(id, Bind<&FavorDeals::TakenBack>(this));
        }));
}

void FavorDeals::TakenBack(bool success)
{
    // The player isn't told of a failure here; it is logged, and views are refreshed in either
    // case.
    if (!success)
        base::Log::Warning("Stuff went wrong while resetting reset upgrades.");
    OnChanged();
}

// --- Converting

void FavorDeals::Convert(ResetCurrencyDef& from, ResetCurrencyDef* to)
{
    // Without a target, only a favor that allows conversion into all others goes on. For the rest
    // the call ends without a question.
    if (!to && !from.ConvertToAll)
        return;
    std::string question;
    if (!to)
        question = game::Text("are_you_sure_convert_all"_sym,
            "Are you sure you would like to convert all of your $favorName to favor for all permanent campaigns?",
            {{"$favorName", from.Name}});
    else {
        // The amount named is that for converting everything the player has, worked out for this
        // target.
        const std::string amount
            = FormatBigNumber(from.GetConversionAmount(to->ID, ConvertAmountType::ConvertFullAmount), true);
        question = game::Text("are_you_sure_convert"_sym,
            "Are you sure you would like to convert all of your $currency1 to $amount $currency2?",
            {{"$currency1", from.Name}, {"$currency2", to->NameFor(amount)}, {"$amount", amount}});
    }
    // Takes IDs along instead of pointers. A missing target becomes allTargets, which ConvertNow
    // passes on like any other ID.
    GameDialogs::Instance().Ask(
        question, Bind(this, [this, fromID = from.ID, toID = to ? to->ID : allTargets] { ConvertNow(fromID, toID); }));
}

void FavorDeals::ConvertNow(std::int32_t from, std::int32_t to)
{
    // OnConverted doesn't wait for an answer: OnRefused is handed over for the case that the
    // conversion is turned down. The effects are reapplied before OnConverted, so that listeners
    // already see the new ones.
    UserData::Instance().ResetCurrencyHandler().ConvertResetCurrency(from, to, Bind(this, [this] { OnRefused(); }));
    UserResetUpgradeHandler::ReapplyCurrencyEffects();
    OnConverted();
}

}
