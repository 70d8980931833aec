/*
 * Decides at login what the player is told or offered, and keeps the state of news, newsletter and
 * link code. SendLoginNotifications needs the definitions and the account to be read first, since
 * it compares timestamps of the one with marks in the other. The requests further down change the
 * state when the answer arrives, and call the caller back after that.
 */
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/features/change_log_def.h"
#include "game/defs/features/news_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace Utils = engine::Utils;

namespace
{

// The newsletter is offered to players who have got somewhere, but not as far as this hero.
constexpr std::int32_t heroOfVeterans = 13;
constexpr std::int32_t firstAreaForNewsletter = 10;
constexpr float secondsUntilShown = 2;

bool IsConsole()
{
    const GameSettings& settings = GameSettings::Instance();
    return settings.IsPlayStation || settings.IsXBox || settings.IsSwitch;
}

bool HasRatings()
{
    const GameSettings& settings = GameSettings::Instance();
    return !IsConsole() && !settings.IsEpicGames() && settings.Platform != std::int32_t(GamePlatform::BRW);
}

template <class T>
std::pair<T*, T*> OldestAndNewest(const std::vector<Ref<T>>& entries)
{
    // For an empty list both iterators are the end and must not be dereferenced, hence the test
    // before they are used. The result is then two null pointers.
    const auto [oldest, newest]
        = std::ranges::minmax_element(entries, {}, [](const Ref<T>& entry) { return entry->Timestamp; });
    return entries.empty() ? std::pair<T*, T*>() : std::pair<T*, T*>(*oldest, *newest);
}

}

void UserData::SendLoginNotifications()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const auto [oldestChange, newestChange] = OldestAndNewest(definitions.ChangeLogDefines());
    // A new player gets no dialogs, only marks. With changelog entries at 100, 200 and 300 the
    // mark becomes 100, while for news the newest time is taken.
    if (IsNewGame) {
        if (oldestChange)
            SetLastChangelogSeen(oldestChange->ID);
        if (const NewsDef* const newest = OldestAndNewest(definitions.NewsDefines()).second)
            statHandler->LastNewsSeenTimestamp = newest->Timestamp;
        return;
    }
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Having no party counts as online. In offline mode shouldShowRateUsDialog isn't touched, so
    // the offer is still there for a later call.
    if (!party || !party->InOfflineMode()) {
        if (ShowNewsletterAtLoad() && !IsConsole()) {
            GameDialogs::Instance().ShowNewsletterDialog();
            New<engine::SimpleTimer>(
                secondsUntilShown, Bind(this, [] { ServerRequests::Instance().NewsletterDialogShown({}); }));
        }
        if (std::exchange(shouldShowRateUsDialog, false)) {
            if (HasRatings())
                GameDialogs::Instance().ShowRateUsDialog();
            New<engine::SimpleTimer>(
                secondsUntilShown, Bind(this, [] { ServerRequests::Instance().RateUsDialogShown({}); }));
        }
    }
    if (!newestChange)
        return;
    // 0 means that no entry was ever marked. Starting from the oldest, a list with a single entry
    // raises nothing, and one with a newer entry does. The oldest exists here because the newest
    // does.
    if (statHandler->LastChangelogSeenTimestamp == 0)
        statHandler->LastChangelogSeenTimestamp = oldestChange->Timestamp;
    if (statHandler->LastChangelogSeenTimestamp < newestChange->Timestamp)
        UnseenChangeLog();
}

bool UserData::ShowNewsletterAtLoad() const
{
    if (signedUpForNewsLetter || statHandler->HighestAreaCompletedOverAllCampaigns < firstAreaForNewsletter
        || GameSettings::Instance().IsTwitchPlays)
        return false;
    if (const Hero* const veteran = heroHandler->GetHeroByID(heroOfVeterans); veteran && veteran->Owned)
        return false;
    // Counted in time played, not in calendar days: the first offer comes after more than two
    // days, 172,800 seconds.
    if (timesNewsletterShown == 0)
        return statHandler->SecondsPlayed > 2 * Utils::OneDayInSeconds;
    // The second and last offer needs another week of play. If the first was shown at 200,000
    // seconds, it comes after 804,800.
    return timesNewsletterShown == 1
        && statHandler->SecondsPlayed - lastNewsletterDialogShownTime > Utils::OneWeekInSeconds;
}

void UserData::SetLastChangelogSeen(std::int32_t id, engine::RequestResponse done)
{
    // The mark never moves back: with a mark of 300, opening the entry of 200 leaves it at 300. An
    // unknown id changes no mark, but the request is still sent.
    if (const ChangeLogDef* const entry = OstvarsGameDataSet::Instance().GetChangelogDefineByID(id))
        statHandler->LastChangelogSeenTimestamp = std::max(statHandler->LastChangelogSeenTimestamp, entry->Timestamp);
    ServerRequests::Instance().SetLastChangelogSeen(id, std::move(done));
}

// The time is saved with the statistics.
void UserData::SetLastNewsSeen(std::int32_t, std::int32_t timestamp, Callback<void()> done)
{
    statHandler->LastNewsSeenTimestamp = timestamp;
    // No request is made here, so the caller hears back at once.
    done();
}

void UserData::SubmitNewsletterEmail(std::string_view email, engine::RequestResponse done)
{
    // The address is copied, because the view may no longer be valid when the answer comes.
    ServerRequests::Instance().SubmitNewsletterEmail(
        email, Bind(this, [this, email = std::string(email), done = std::move(done)](const Json& answer) {
            if (SafeRead::Bool(answer, "okay"_sym)) {
                newsletterEmail = email;
                signedUpForNewsLetter = true;
                eventDispatcher->FireNewsletterSignup();
            }
            // The caller gets the answer after a refusal too, and has to look at "okay" itself.
            done(answer);
        }));
}

void UserData::UnsubscribeNewsletter(engine::RequestResponse done)
{
    ServerRequests::Instance().UnsubscribeNewsletterEmail(
        Bind(this, [this, done = std::move(done)](const Json& answer) {
            if (SafeRead::Bool(answer, "okay"_sym)) {
                newsletterEmail.clear();
                signedUpForNewsLetter = false;
            }
            done(answer);
        }));
}

void UserData::ShowSupportPage(bool show)
{
    if (show)
        Game::Instance().OpenSupportURL();
}

// --- Joining two accounts

void UserData::GetLinkCode(Callback<void(std::string_view code, std::int32_t secondsLeft)> done, bool createIfNotFound)
{
    ServerRequests::Instance().GetLinkCode(
        createIfNotFound, Bind(this, [this, done = std::move(done)](const Json& answer) {
            const bool found = answer.Has("link_code"_sym);
            if (found)
                LinkCodeReceived(answer);
            done(found ? linkCode : "", LinkCodeTimeLeft());
        }));
}

void UserData::LinkCodeReceived(const Json& answer)
{
    const Json& code = answer["link_code"_sym];
    linkCode = SafeRead::GetString(code, "code"_sym);
    linkCodeTimeLeft = SafeRead::Int(code, "seconds_left"_sym);
    // The server gives a remaining time, so the moment of the answer is kept with it to count down
    // from.
    linkCodeSet = Utils::NowTime();
}

std::int32_t UserData::LinkCodeTimeLeft() const
{
    if (linkCode.empty())
        return -1;
    // With 600 seconds left at time 1000, this gives 350 at 1250. At 1700 it gives 0 rather than
    // -100, so an expired code can't be mistaken for the -1 of having none.
    return std::int32_t(std::max<std::int64_t>(0, linkCodeTimeLeft + linkCodeSet - Utils::NowTime()));
}

void UserData::LinkAccount(std::string_view code)
{
    // Turned off before the request goes out, and not turned on again here even if linking fails.
    // Both messages therefore ask for a restart.
    GameSettings::Instance().AllowSave = false;
    ServerRequests::Instance().LinkAccount(code, [](const Json& answer) {
        GameDialogs::Instance().ShowPrettyMessageBox(SafeRead::Bool(answer, "okay"_sym)
                ? Text("USERDATA_ACCOUNTS_SUCCESSFULLY_TEXT"_sym,
                      "Accounts successfully Linked!\n\nPlease restart/reload the game to Continue.")
                : Text("USERDATA_AN_ERROR_TEXT"_sym,
                      "An error occurred with Linking.\n\nPlease restart/reload the game."),
            {});
    });
}

}
