/*
 * Sorts every finished call by its answer, and then calls back, sends it again or shows a box.
 * ParseAndCallBack parts lost answers, successes and refusals, and Failed goes through the
 * refusals in a fixed order, where the first match ends the matter. Calls that wait for the
 * player's choice lie in toSendAgain or unanswered, and one box serves the whole list. The flags
 * boxOpen, toldClosed and toldInvalidInstance keep the same news from being shown again and again.
 */
#include "engine/network/server_requests_base.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_base.h"
#include "engine/network/request_boxes.h"
#include "engine/network/request_records.h"
#include "engine/network/server_address.h"
#include "engine/network/unreachable_text.h"
#include "platform/app/system.h"

namespace engine
{

using base::Concat;

namespace
{

constexpr std::int32_t mostSwitches = 3; // of the play server, for one call

// The values of the servers' "error_code".
enum ErrorCode : std::int32_t { Maintenance = 5, ServerUpdated = 6, ClientOutdated = 22, ClientOutdatedToo = 23 };

bool IsSuccess(const Json& answer)
{
    // The type is checked as well, so a number 1 or a text "true" is no success.
    const Json& success = answer["success"_sym];
    return success.GetType() == Json::Type::Bool && success.To(false);
}

// Lost on its way, whole or in part. The server may have done what it was asked for.
bool HasNotCome(const Json& answer)
{
    return answer.IsNothing() || answer.Has("timed_out"_sym) || answer.Has("internet_error"_sym);
}

void AskUntilAnswered(JSONRequestBase& request)
{
    // One box lasts through all attempts. ParseAndCallBack hides it when the call gets past the
    // waiting.
    if (!request.Obstacle.Hide)
        request.Obstacle = RequestBoxes::Instance().ShowWaiting(
            UnreachableText("goes_on_by_itself"_sym, "Or wait: it goes on by itself once they answer."), 0);
    request.MakeRequestAgainSoon();
}

// An answer that can't be read may be a whole web page. The box that shows it must fit on the screen with its button.
std::string Excerpt(std::string_view answer)
{
    constexpr std::size_t mostUnits = 200;
    const std::string_view start = base::FirstUnits(answer, mostUnits);
    std::string line = Concat(start, start.size() < answer.size() ? "..." : "");
    std::ranges::replace_if(line, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    return line;
}

}

void ServerRequestsBase::ParseAndCallBack(JSONRequestBase& request, const RequestResponse& done)
{
    const Json answer = request.JSONResult;
    // An awaited call that timed out is repeated without asking. After another loss it is repeated
    // only if the box with the button can't be offered: while the game loads the player may press
    // it, later the call goes on by itself.
    if (request.IsAwaited && HasNotCome(answer) && (answer.Has("timed_out"_sym) || !OffersToSendAgain(request, done)))
        return AskUntilAnswered(request);
    std::exchange(request.Obstacle, {}).Hide(); // if the answer is lost again, another box says so
    if (answer.IsNothing()) {
        base::Log::Error(Concat("JSON RESPONSE ERROR <<<", request.GetRawResult(), ">>>> RAW RESULT BEFORE THIS"));
        systemFailMessage = "JSON RESPONSE ERROR " + request.GetRawResult();
        // An answer that can't be read doesn't tell whether the payment was booked, so the player
        // may ask instead of being told that it failed.
        if (request.Pays && !OffersToSendAgain(request, done))
            return OfferToAsk(request, done);
        return ShowFailure(Excerpt(request.GetRawResult()), request, done);
    }
    if (IsSuccess(answer)) {
        // Any success shows that the server is open, even one that only names another play server.
        // The next closing is then told again.
        toldClosed = false;
        if (!answer.Has("switch_play_server"_sym)) {
            NextSuccessCallback.CallOnce();
            return done(answer);
        }
        // The callback isn't due yet: the same call is on its way to the new server.
        if (SwitchPlayServer(request, answer))
            return;
        systemFailMessage = FailedToConnectMessage;
        return ShowFailure(FailedToConnectMessage, request, done);
    }
    // Without ShowErrors a refusal stays silent, and the callback comes only to calls that insist
    // on it.
    if (request.ShowErrors)
        Failed(request, answer, done);
    else if (request.AlwaysCallsBack)
        done({});
}

// Also sends the call to the new server. False if it can't be followed.
bool ServerRequestsBase::SwitchPlayServer(JSONRequestBase& request, const Json& answer)
{
    const std::string server = answer.Read("switch_play_server"_sym, std::string());
    // Three switches are followed and the fourth is refused, so servers that name each other can't
    // pass a call around for ever.
    if (!IsTrustedServer(server) || request.Switches >= mostSwitches) {
        base::Log::Error("ServerRequests: not switched to another play server");
        return false;
    }
    base::Log::Info("ServerRequests: Switching play servers...");
    ++request.Switches;
    EngineSettings::Instance().WebRoot = server;
    RequestRecords::Instance().ResetIncrementingID();
    // The count has just started anew, and the call still carries an id from the old one.
    request.Variables["request_id"] = Concat(RequestRecords::Instance().GetIncrementingID());
    request.SetBaseURL(server + "post.php?");
    request.SuperRetry();
    return true;
}

// The game has begun another session since, or is just doing so: while the computer slept for example.
bool ServerRequestsBase::IsOfEarlierSession(const JSONRequestBase& request) const
{
    if (RequestRecords::Instance().SessionEnds)
        return true;
    // The call that opens the new session is not itself one of the earlier session.
    if (const JSONRequestBase* const next = nextSession; next && next != &request)
        return true;
    const std::string* const sent = request.Variables.Find("instance_id");
    const std::string* const current = EngineSettings::Instance().JSONDefaults.Find("instance_id");
    // If either id is unknown, the call isn't taken for an old one.
    return sent && current && *sent != *current;
}

void ServerRequestsBase::Failed(JSONRequestBase& request, const Json& answer, const RequestResponse& done)
{
    systemFailMessage = "Unknown Reason";
    const auto code = answer.Read("error_code"_sym, std::int32_t(0));
    const std::string reason = answer.Read("failure_reason"_sym, std::string());
    // For failures after which the game can't simply go on: the callback is left out unless the
    // call insists on it.
    const auto endHere = [&] {
        if (request.AlwaysCallsBack)
            done({});
    };
    // Must stand before the other check for this reason, which would tell the player to restart
    // although the game already has a newer session or is getting one.
    if (reason == "Outdated instance id" && IsOfEarlierSession(request)) {
        // The account is read anew after this call, and tells what became of it.
        systemFailMessage = reason;
        base::Log::Info(Concat("server call ", request.Variables.Get("call"), " belonged to an earlier session"));
        RequestBoxes::Instance().ShowError(FailedToConnectMessage, 1);
        return done({});
    }
    if (code == Maintenance || code == ServerUpdated)
        return ShowClosed(code == Maintenance ? reason : GameServerUpdatedMessage, answer, request, done);
    if (reason == "Outdated instance id") {
        InvalidInstance();
        return endHere();
    }
    const bool timedOut = answer.Has("timed_out"_sym);
    const std::string message = timedOut || !answer.Has("failure_reason"_sym) ? "Success Not True" : reason;
    // A reason of nothing but spaces counts as none, so the report never ends in an empty text.
    systemFailMessage = message == "Success Not True" || base::Trim(message).empty() ? "Success Not True"
                                                                                     : "Failure_Reason: " + message;
    if (code == ClientOutdated || code == ClientOutdatedToo) {
        // With a box already open no second one is shown, and the call goes on to the steps below,
        // which can still call back.
        if (!boxOpen) {
            ShowOutdated(message);
            return endHere();
        }
        systemFailMessage = Concat(message, " Error Code:", code);
    }
    // From here on the answer was lost on its way. What the server did refuse has been dealt with
    // above.
    if (!timedOut && !answer.Has("internet_error"_sym))
        return ShowFailure(message, request, done);
    systemFailMessage = FailedToConnectMessage;
    if (answer.Has("distrusted"_sym)) // the connection is fine: the computer's clock may be wrong
        systemFailMessage += "\n" + answer.Read("distrusted"_sym, std::string());
    // Comes before the question about payments: while the game loads, a paying call that may be
    // repeated is simply sent again.
    if (OffersToSendAgain(request, done))
        return OfferToSendAgain({.Text = systemFailMessage, .CloseText = OKString}, request);
    if (request.Pays)
        return OfferToAsk(request, done);
    base::Log::Info(Concat("server call ", request.Variables.Get("call"), " got no answer: ", reason));
    // The player didn't ask for an unasked call, so its loss is only logged.
    if (!request.IsUnasked)
        ShowConnectionBox({.Text = systemFailMessage, .CloseText = "Ok"});
    done({});
}

void ServerRequestsBase::ShowFailure(std::string_view text, JSONRequestBase& request, const RequestResponse& done)
{
    if (OffersToSendAgain(request, done))
        return OfferToSendAgain({.Text = std::string(text), .CloseText = OKString}, request);
    base::Log::Warning(Concat("server call ", request.Variables.Get("call"), " failed: ", text));
    RequestBoxes::Instance().ShowError(text, 1);
    // Set before the callback, which can then tell a refusal from a lost answer.
    request.Refused = true;
    done({});
    // An earlier attempt got no answer and may have been booked, whatever this refusal says, so
    // the account may differ from what the game shows.
    if (request.WasUnanswered)
        RequestRecords::Instance().AccountMayDiffer();
}

// The game goes on, and what is refused can be asked for again once the server is open. Saves are refused every minute:
// the first of them tells.
void ServerRequestsBase::ShowClosed(
    const std::string& text, const Json& answer, JSONRequestBase& request, const RequestResponse& done)
{
    systemFailMessage = closedMessage = text;
    RequestBoxes::Message box{.Text = text, .CloseText = OKString};
    if (answer.Has("ok_link"_sym)) {
        box.CloseText = answer.Read("ok_button"_sym, OKString);
        box.Pressed
            = Bind(this, [link = answer.Read("ok_link"_sym, std::string())] { platform::System::OpenUrl(link); });
    }
    // Its box offers to send it again even when the game isn't loading, since what it holds would
    // be gone once the account is read.
    const bool isLastSave = request.IsAwaited && request.IsLastChance; // the account is read anew after it
    if (isLastSave || OffersToSendAgain(request, done))
        return OfferToSendAgain(std::move(box), request);
    // The exchange must stand on the left so that it runs each time. The first refusal shows the
    // box, and a later one does so only for a call that the player asked for. Calls that returned
    // above leave the flag as it was.
    if (!std::exchange(toldClosed, true) || !request.IsUnasked)
        ShowConnectionBox(box);
    done({});
    if (request.WasUnanswered)
        RequestRecords::Instance().AccountMayDiffer();
}

// --- Boxes that end the session

void ServerRequestsBase::InvalidInstance()
{
    // The flag is never taken back, so box and message come once in the life of this object.
    if (std::exchange(toldInvalidInstance, true))
        return;
    RequestBoxes::Instance().ShowMessage({.Text = InvalidGameInstanceMessage, .Width = 400, .Height = 200});
    SendInstanceExpiredMessage();
}

void ServerRequestsBase::ShowOutdated(const std::string& reason)
{
    // The button needs both a way to open the page and a reason that names the store. Otherwise
    // its text stays empty.
    const bool hasPage = OpenGamePageUrlCallback && reason.find("Google Play Store") != reason.npos;
    ShowUntilClosed({.Text = reason,
        .OKText = hasPage ? "Check" : "",
        .Pressed = Bind(this, [this] { OpenGamePageUrlCallback(); }),
        .StaysOpen = true});
}

void ServerRequestsBase::ShowConnectionBox(const RequestBoxes::Message& box)
{
    if (!boxOpen)
        ShowUntilClosed(box);
}

void ServerRequestsBase::ShowUntilClosed(RequestBoxes::Message box)
{
    boxOpen = true;
    // Replaces whatever Closed the caller has set. Without it boxOpen would stay true and hold
    // back all later boxes of this kind.
    box.Closed = Bind(this, [this] { boxOpen = false; });
    RequestBoxes::Instance().ShowMessage(box);
}

// --- A box that sends failed calls again

bool ServerRequestsBase::OffersToSendAgain(const JSONRequestBase& request, const RequestResponse& done) const
{
    // A call without a callback has nobody waiting, so it isn't offered.
    return AllowRetryOnInternetIssues && request.MayBeSentAgain && done;
}

void ServerRequestsBase::OfferToSendAgain(RequestBoxes::Message box, JSONRequestBase& request)
{
    // The list holds a reference that keeps the request until the box is closed. Calls that fail
    // meanwhile join it, and the box goes on showing the text of the first.
    toSendAgain.push_back(&request);
    if (toSendAgain.size() > 1)
        return; // the box is open, or just closing
    box.Closed = Bind<&ServerRequestsBase::SendAgain>(this);
    RequestBoxes::Instance().ShowMessage(box);
}

void ServerRequestsBase::OfferToAsk(JSONRequestBase& request, const RequestResponse& done)
{
    // No question for what the player didn't start: the call ends as failed, and the account is
    // reported as doubtful at once.
    if (request.IsUnasked) {
        request.WasUnanswered = true;
        done({});
        return RequestRecords::Instance().AccountMayDiffer();
    }
    // The callback is kept along with the request, because giving up has to call it.
    unanswered.emplace_back(&request, done);
    if (unanswered.size() > 1)
        return; // the box is open, or just closing
    // Closing the box without an answer thus counts as giving up.
    asks = false;
    RequestBoxes::Instance().ShowMessage({.Text = UnansweredPurchaseMessage,
        .OKText = AskString,
        .CloseText = CancelString,
        .Pressed = Bind(this, [this](bool yes) { asks = yes; }),
        .Closed = Bind<&ServerRequestsBase::AskOrGiveUp>(this)});
}

void ServerRequestsBase::AskOrGiveUp()
{
    // The list is emptied before the loop. A call that fails again, or a callback that starts
    // another, can then add to it and open a new box without changing what the loop walks over.
    for (const auto& [request, done] : std::exchange(unanswered, {})) {
        // If the repeated call is refused later, ShowFailure and ShowClosed learn from this that
        // the first attempt may have been booked.
        request->WasUnanswered = true;
        if (asks)
            request->MakeRequestAgain();
        else
            done({});
    }
    // Reported once for all the calls, after their callbacks.
    if (!asks)
        RequestRecords::Instance().AccountMayDiffer();
}

void ServerRequestsBase::SendAgain()
{
    // Emptied first, as in AskOrGiveUp: a call that fails at once must find an empty list, or no
    // new box would open for it.
    for (const Ref<JSONRequestBase>& request : std::exchange(toSendAgain, {}))
        request->MakeRequestAgain();
}

}
