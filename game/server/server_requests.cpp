/*
 * Shows the box for calls that have timed out and sends the reports that the game makes about
 * itself. ReportException holds back equal texts for a while and counts them. Broken attacks first
 * pass a small set of their own and then go through ReportException as well, so both limits apply
 * to them.
 */
#include "game/server/server_requests.h"

#include "base/codec.h"
#include "base/log.h"
#include "engine/core/util/utils_time.h"
#include "engine/network/request_records.h"
#include "engine/network/unreachable_text.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/game_text.h"
#include "game/server/server_call.h"

// The part that all calls share, and the reports that the game sends about itself. The calls have a source for each
// subject.
namespace game
{

using base::Concat;

void ServerRequests::TimeoutErrorCallback()
{
    ShowConnectionBox({.Text = engine::UnreachableText("press_ok_to_continue"_sym, "You may continue by pressing Ok."),
        .CloseText = Text("OK_TEXT"_sym, "Ok")});
}

void ServerRequests::SendInstanceExpiredMessage()
{
    std::string calls;
    for (const std::string& url : engine::RequestRecords::Instance().Last10Calls())
        calls += url + ",";
    // Without a callback, Send marks the request as one that may not be sent again.
    ServerCall("reportinstanceexpired")
        .AsForm()
        .With("recent_ajax", calls)
        .With("mcv", GameSettings::Instance().MobileClientVersion)
        .Send({});
}

// --- Reports of exceptions

bool ServerRequests::ReportException(std::string_view type, std::string_view message, engine::RequestResponse done)
{
    constexpr std::uint32_t secondsBetween = 120;
    const QuellaneGameInstance* party = Game::Instance().ActiveValdrunsInstance();
    // The offline state is part of the text and so of the digest: the same message told online and
    // offline counts as two different reports.
    const std::string text
        = Concat(message, "\n\n InOfflineMode (active game):", party && party->InOfflineMode() ? "True" : "False");
    const std::string digest = base::Md5(base::AsBytes(text));
    Reported& reported = exceptions[digest];
    // Counted before the time is checked. Told at 0, 50 and 130 seconds, the second is held back
    // and the third goes out with "(Repeated x3)".
    ++reported.count;
    const std::uint32_t now = engine::Utils::NowTime();
    if (reported.sent && now - *reported.sent < secondsBetween)
        return false;
    reported.sent = now;
    const std::string repeated = reported.count > 1 ? Concat("(Repeated x", reported.count, ")\n") : "";
    if (done) // the player sends it, and may try again when it got lost
        done = Bind(this, [this, digest, done](const Json& answer) {
            // Forgetting the time lets the next try go out at once instead of after 120 seconds.
            // The count is kept.
            if (answer.IsNothing())
                exceptions[digest].sent.reset();
            done(answer);
        });
    ServerCall report("reportException");
    report.Request().ShowErrors = false; // nor does the player wait for it: it may be about a server that is away
    report.AsForm()
        .AlwaysCallsBack()
        .With("exception", repeated + text)
        .With("details", Game::Instance().GetGameInstanceDetailsForException())
        .With("type", type)
        .With("mcv", GameSettings::Instance().MobileClientVersion)
        .Send(std::move(done));
    return true;
}

void ServerRequests::SendBrokenAttackInstanceInfo(
    std::string_view hero, std::int32_t expectedAttackID, std::int32_t usedAttackID)
{
    constexpr std::size_t mostReports = 10;
    const std::string text = Concat("Hero=[", hero, "] current=[", expectedAttackID, "] broken=[", usedAttackID, "]\n");
    // The size is tested first, so a full set takes no eleventh text. Add fails for a text that is
    // already there, which ends repeats here.
    if (brokenAttackInfo.Count() >= mostReports || !brokenAttackInfo.Add(text))
        return;
    base::Log::Error(Concat("Reporting attack_bug! (", text, ")"));
    ReportException("attack_bug", text, {});
}

}
