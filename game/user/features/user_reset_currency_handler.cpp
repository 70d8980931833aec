/*
 * Manages the favors of the account: reads their amounts into the shared definitions, converts
 * them into one another, and opens the store when one must be converted. Records that arrive
 * before their definitions wait in `unread` and are tried again on lookup. A conversion is booked
 * locally at once and then sent; a refusal takes it back, unless the account has been read anew
 * meanwhile. Update() watches the running party for a forced conversion, and isForceConverting
 * keeps it from opening the store again until a conversion succeeds or a party is activated.
 */
#include "game/user/features/user_reset_currency_handler.h"

#include "base/log.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/party/instance_summary.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

using engine::Moment;

namespace
{

// Stands for a conversion into each of the source's targets. Lower IDs are rejected.
constexpr std::int32_t allTargets = -1;

bool Pays(const AdventureDef* adventure, const ResetCurrencyDef& currency)
{
    const CampaignDef* const campaign
        = adventure ? OstvarsGameDataSet::Instance().GetCampaignDefByID(adventure->CampaignID) : nullptr;
    return campaign && campaign->ResetCurrencyID == currency.ID;
}

}

void UserResetCurrencyHandler::ReadData(const Json& answer)
{
    // The list is emptied but the definitions keep their old amounts until a record overwrites
    // them.
    currencies.clear();
    unread = SafeRead::ListObject(answer, "reset_currencies"_sym);
    ReadDefined();
}

void UserResetCurrencyHandler::ReadDefined()
{
    // The predicate does the work: a record whose definition is known is read and leaves `unread`,
    // another stays there for a later try.
    std::erase_if(unread, [this](const Json& record) {
        ResetCurrencyDef* const currency
            = OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(SafeRead::Int(record, "currency_id"_sym));
        if (!currency)
            return false;
        currency->ReadUserData(record);
        currencies.push_back(currency);
        return true;
    });
}

ResetCurrencyDef* UserResetCurrencyHandler::GetResetCurrencyByID(std::int32_t id)
{
    if (!unread.empty())
        ReadDefined();
    const auto found = std::ranges::find(currencies, id, &ResetCurrencyDef::ID);
    // The fallback finds a currency that the account has no record of, so a result need not be in
    // ResetCurrencyDefs().
    return found != currencies.end() ? *found : OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(id);
}

// --- Currencies that must be converted

// The store opens once the party plays, not while it is set up.
void UserResetCurrencyHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (party.IsActiveInstance() && !party.InOfflineMode())
        isForceConverting = false;
}

void UserResetCurrencyHandler::Update(float, bool)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Without the flag the store would be closed and opened again in each update for as long as
    // the currency remains unconverted.
    if (!isForceConverting && party && !party->InOfflineMode() && party->State() == InstanceState::Running)
        CheckForForceResets(*party);
}

bool UserResetCurrencyHandler::CheckForForceResets(QuellaneGameInstance& party)
{
    const auto found = std::ranges::find_if(
        currencies, [&](const ResetCurrencyDef* currency) { return MustConvert(*currency, party); });
    if (found == currencies.end())
        return false;
    // A store that the player opened himself gives way to the one that demands the conversion.
    for (engine::Dialog* const store :
        engine::DialogManager::Instance().GetAllActiveDialogs("BlessingsStoreDialog"_sym))
        store->Hide(true);
    isForceConverting = true;
    GameDialogs::Instance().ShowBlessingsDialog(party.Controller(), true, *found);
    return true;
}

bool UserResetCurrencyHandler::IsBeingEarned(const ResetCurrencyDef& currency) const
{
    return std::ranges::any_of(ParentUser().UserGameInstances(), [&](const auto& entry) {
        const auto& [id, party] = entry;
        // This is asked in each pass, and the summary of a party that runs would pack its whole log.
        const QuellaneGameInstance* const runs = party->AssignedGameInstance();
        // A running party is judged by its live campaign, any other by the adventure in its
        // summary.
        return Pays(runs && runs->State() == InstanceState::Running ? runs->GetActiveCampaignData().GetAdventureDef()
                                                                    : party->GetInstanceSummary().Adventure,
            currency);
    });
}

// A party that still earns a currency keeps it, unless the server insists. Without the server's word no party may earn
// it: the store would wait for a conversion that it doesn't offer.
bool UserResetCurrencyHandler::MustConvert(const ResetCurrencyDef& currency, const QuellaneGameInstance& party) const
{
    if (currency.CurrentAmount <= 0)
        return false;
    // This comes first because it overrides the timers and even the party's current objective.
    if (currency.HardForceConvert)
        return true;
    // Without ForceConvert, four things must hold: a multiplier other than 0, both times run out,
    // and no party earning the currency. With 50 in hand, a multiplier of 0.1, both times at 0 and
    // no earner, the check goes on to the party's objective.
    if (!currency.ForceConvert
        && (currency.PowerMultiplier == 0 || currency.GetTimeUntilForceConvert() > 0
            || currency.GetTimeUntilCanConvert() > 0 || IsBeingEarned(currency)))
        return false;
    // ForceConvert skips the conditions above but not this one: a party whose objective pays the
    // currency is left alone.
    return !Pays(party.GetActiveCampaignData().CurrentObjective(), currency);
}

// --- Converting

void UserResetCurrencyHandler::ConvertResetCurrency(std::int32_t fromID, std::int32_t toID, Callback<void()> refused)
{
    ResetCurrencyDef* const source = GetResetCurrencyByID(fromID);
    // These cases end silently, without a request and without calling `refused`.
    if (!source || toID < allTargets || (toID != allTargets && !GetResetCurrencyByID(toID)))
        return;
    const std::vector<std::int32_t> targets
        = toID == allTargets ? source->GetAllConvertToCurrencies() : std::vector{toID};
    // Kept aside because the amount is set to 0 below, while the records, the history and a
    // possible return still need it.
    const double paid = source->CurrentAmount;
    std::vector<Conversion> conversions;
    Dictionary<std::int32_t, double> earned;
    for (const std::int32_t id : targets)
        if (ResetCurrencyDef* const target = GetResetCurrencyByID(id)) {
            // The source is emptied only after the loop, so every target is reckoned from the full
            // amount. Each entry repeats the whole sum paid: 100 converted into two targets gives
            // two entries with paid = 100.
            const double received = source->GetConversionAmount(id, ConvertAmountType::ConvertFullAmount);
            target->AmountEarned += received;
            target->CurrentAmount += received;
            earned[id] = received;
            conversions.push_back({fromID, id, paid, received});
        }
    source->AmountSpent += paid;
    source->CurrentAmount = 0;
    source->AddConvertData(engine::Utils::NowTimeUnix(), toID, paid, std::move(earned));
    if (toID == allTargets && source->IsSeasons)
        ParentUser().EventDispatcher().FireSeasonFavorChanged(ParentUser().SeasonsHandler().LatestSeasonID, 0);
    if (conversions.empty())
        return;
    // Of two that are under way at a time, the server may book either first: an answer may not know of the other one.
    const bool isAlone = underWay++ == 0;
    // The start time goes both into the member and into `begun`, so the answer can tell whether
    // another conversion has started or been answered since.
    const auto done = [this, conversions, refused, isAlone, begun = lastConversion = Moment::Now(),
                          reading = AccountReading()](const Json& answer) {
        --underWay;
        // Any other start or answer has replaced the time. With A and B overlapping, A fails this
        // test and B fails isAlone, so neither answer's balances are read over the other's local
        // booking.
        const bool isLast = std::exchange(lastConversion, Moment::Now()) == begun;
        if (SafeRead::Bool(answer, "okay"_sym)) {
            // An account that was read since and has the favor still is older than this answer.
            const ResetCurrencyDef* const from = GetResetCurrencyByID(conversions.front().from);
            const bool isLeft = from && from->CurrentAmount > 0;
            // If the account was read anew and the source is at 0, that reading already knows the
            // conversion, and the answer has nothing newer to tell.
            if (reading.IsLatest() ? isAlone && isLast : isLeft)
                ParentUser().ResetUpgradeHandler().ReadInPlay(answer);
            Converted(conversions);
        } else if (reading.IsLatest()) {
            // A newer reading has already replaced the local booking, and taking it back then
            // would falsify the fresh amounts.
            TakeBack(conversions);
            refused();
        }
    };
    ServerRequests::Instance().ConvertResetCurrency(fromID, toID, Bind(this, done));
}

void UserResetCurrencyHandler::TakeBack(const std::vector<Conversion>& conversions)
{
    base::Log::Warning("A favor could not be converted");
    for (const Conversion& conversion : conversions)
        if (ResetCurrencyDef* const target = GetResetCurrencyByID(conversion.to)) {
            target->AmountEarned -= conversion.received;
            target->CurrentAmount -= conversion.received;
        }
    if (ResetCurrencyDef* const source = GetResetCurrencyByID(conversions.front().from)) {
        // Returned once, from the first entry, since every entry repeats the same sum. With the
        // two entries of 100 above, adding both would give 200 back.
        source->AmountSpent -= conversions.front().paid;
        source->CurrentAmount += conversions.front().paid;
    }
    // Effects may depend on the amounts just restored.
    UserResetUpgradeHandler::ReapplyCurrencyEffects();
}

void UserResetCurrencyHandler::Converted(const std::vector<Conversion>& conversions)
{
    for (const Conversion& conversion : conversions)
        ParentUser().EventDispatcher().FireResetCurrencyConverted(
            conversion.from, conversion.to, conversion.paid, conversion.received);
    // From here on Update() may open the store again, for instance for a second currency that must
    // be converted.
    isForceConverting = false;
}

}
