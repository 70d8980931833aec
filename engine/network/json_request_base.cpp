/*
 * Runs a server call as a small state machine that CheckComplete drives from the frame manager.
 * Start sends a transfer; CheckComplete then watches it for silence, errors or an answer, which
 * goes to a worker for parsing and is picked up in a later frame through the parsed flag. Without
 * a transfer it counts pause down and sends again. Silence, lost transfers and unreadable answers
 * all draw on the same RetryTimes. Success and failure both end in CompleteRequest, unless
 * SpecialTimeoutCallback takes a timeout.
 */
#include "engine/network/json_request_base.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/request_records.h"
#include "engine/network/secrets.h"
#include "engine/network/server_requests_base.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"

namespace engine
{

using base::Concat;

namespace
{

constexpr float firstTimeout = 15, longestTimeout = 60;
constexpr float secondsToNextAttempt = 3;
constexpr float pauseOfLastChance = 7;

// An answer as a worker has parsed it.
struct Parsed {
    Json result;
    std::string text; // only when it is wanted
    std::string raw; // only when the result is nothing
    std::string shown; // for the log of answers
};

// An error without "success" comes from a proxy. It doesn't tell what the server has done.
Parsed Parse(const std::string& text, bool isError, bool wantsShown)
{
    constexpr std::size_t mostShown = 1 << 20, mostRaw = 4000;
    Parsed parsed;
    std::string error;
    std::optional<Json> answer = Json::Parse(text, &error);
    // Valid JSON that isn't a dictionary, such as a bare list, also counts as unreadable and ends
    // up in raw.
    if (answer && answer->AsDictionary() && (!isError || answer->Has("success"_sym)))
        parsed.result = std::move(*answer);
    else
        parsed.raw = WithoutSecrets(std::string_view(text).substr(0, mostRaw));
    if (wantsShown)
        parsed.shown = WithoutSecrets(std::string_view(text).substr(0, mostShown));
    return parsed;
}

}

float WebRequestProgressInfo::Percent() const
{
    // A length of 0 gives 0 instead of a division by zero; 512 of 2048 gives 25.
    return DownloadLength < 1 ? 0 : static_cast<float>(100.0 * double(Downloaded) / double(DownloadLength));
}

JSONRequestBase::JSONRequestBase() : baseURL(EngineSettings::Instance().WebRoot + "post.php?") { }

void JSONRequestBase::SetBaseURL(std::string to)
{
    baseURL = std::move(to);
    // GetURL returns the stored address as long as there is one, so it must go when the base
    // changes.
    url.clear();
}

void JSONRequestBase::AddDefaults(Defaults how)
{
    Variables["timestamp"] = Concat(RequestRecords::Instance().CalculateTimeStamp());
    // Set only if missing: a repeated call keeps its number, by which the server recognizes it,
    // while the timestamp is renewed.
    if (!Variables.Find("request_id"))
        Variables.Add("request_id", Concat(RequestRecords::Instance().GetIncrementingID()));
    for (const auto& [name, value] : EngineSettings::Instance().JSONDefaults)
        if (how == Defaults::Overwrite || !Variables.Find(name))
            Variables[name] = value;
}

const std::string& JSONRequestBase::GetURL()
{
    if (!url.empty())
        return url;
    if (IncludeDefaults)
        AddDefaults(Defaults::Overwrite);
    platform::WebRequest::Fields fields;
    for (const auto& [name, value] : Variables)
        if (Method == "GET" || name == "call")
            fields.emplace_back(name, value);
    return url = baseURL + platform::WebRequest::Encode(fields);
}

// --- From the start to an answer

void JSONRequestBase::MakeBuiltRequest(JSONRequestReturn returned, std::string_view waitingText, float delay,
    Callback<void(const WebRequestProgressInfo&)> progress)
{
    callback = std::move(returned);
    progressCallback = std::move(progress);
    // Taken here and not in Begin, so that MakeRequestAgain keeps the moment of the first sending.
    sent = Moment::Now();
    Begin();
    if (!waitingText.empty())
        waiting = RequestBoxes::Instance().ShowWaiting(waitingText, delay);
}

void JSONRequestBase::ShowWaiting(std::string_view text)
{
    waiting = RequestBoxes::Instance().ShowWaiting(text, 0);
    // The call is already being repeated, so the new box changes to its retry form at once.
    if (attempt > 1)
        ShowRetry();
}

void JSONRequestBase::MakeRequestAgain()
{
    waiting = {};
    Begin();
}

// A short silence is enough from now on, so that a line that works again is noticed soon.
void JSONRequestBase::MakeRequestAgainSoon()
{
    waiting = {};
    parsing = parsed = false;
    transfer = nullptr;
    pause = secondsToNextAttempt;
    RetryTimes = 1; // SuperRetry takes it, and doubles the time
    // SuperRetry doubles this before sending: 7.5 becomes 15 seconds, and RetryTimes falls to 0,
    // so silence then ends the call.
    timeoutTime = firstTimeout / 2;
    EnterFrameManager::Instance().Add(this, Bind<&JSONRequestBase::CheckComplete>(this), FrameTime::Real);
}

void JSONRequestBase::Begin()
{
    timeoutTime = firstTimeout;
    givenUp = false;
    RetryTimes = 2;
    const std::string& address = GetURL();
    // GetURL has filled in the defaults by now. A call with a password is kept out of the records.
    if (!Variables.Find("password"))
        RequestRecords::Instance().RecordAjaxCall(address);
    Start();
}

void JSONRequestBase::Start()
{
    // The new number makes the worker's result for an earlier attempt worthless;
    // StartThreadedParse compares it.
    ++attempt;
    parsing = parsed = false;
    silence = 0;
    received = 0;
    if (transfer)
        transfer->Abort();
    transfer = Send();
    EnterFrameManager::Instance().Add(this, Bind<&JSONRequestBase::CheckComplete>(this), FrameTime::Real);
}

void JSONRequestBase::CheckComplete(float elapsed)
{
    // Comes before the test of givenUp: an answer that has arrived is still used if the player
    // gives up while it is parsed.
    if (parsing) {
        if (parsed && JSONResult.IsNothing() && RetryTimes >= 1) // damaged on its way, or a proxy's page
            RetrySoon();
        else if (parsed && JSONResult.IsNothing() && !transfer->Succeeded())
            Lost(*transfer);
        else if (parsed)
            CompleteRequest();
        return;
    }
    if (givenUp)
        return TimeOut();
    if (!transfer) {
        pause -= elapsed;
        if (pause <= 0)
            SuperRetry();
        return;
    }
    silence += elapsed;
    // Any progress restarts the silence, so a slow download can take longer than timeoutTime in
    // total.
    if (transfer->Received() != received) {
        received = transfer->Received();
        silence = 0;
        progressCallback({received, transfer->Expected()});
    }
    if (transfer->IsDone()) {
        if (!transfer->Error().empty() || transfer->Data().empty()) // no call has an empty answer
            Lost(*transfer);
        else if (const auto seconds = RepeatsIn(transfer->Data())) {
            // Dropping the transfer leads the next frames into the pause branch. SuperRetry
            // follows there, so these repeats lower RetryTimes too, even below zero; hence the
            // tests for >= 1.
            transfer = nullptr;
            pause = *seconds;
        } else
            StartThreadedParse();
        return;
    }
    if (silence <= timeoutTime)
        return;
    base::Log::Info("Request Timed Out!");
    if (RetryTimes >= 1)
        SuperRetry();
    else
        TimeOut();
}

void JSONRequestBase::SuperRetry()
{
    --RetryTimes;
    timeoutTime = std::min(timeoutTime * 2, longestTimeout);
    base::Log::Info(Concat("Retrying Request - Attempt Remaining ", RetryTimes, " New Timeout: ", timeoutTime));
    ShowRetry();
    Start();
}

void JSONRequestBase::ShowRetry()
{
    const std::string& text = ServerRequestsBase::RetryingRequestText;
    // These calls can't be given up: their box stays and only changes its text.
    if (IsAwaited || IsLastChance)
        return waiting.ShowAgain(text);
    if (!waiting.Hide)
        return;
    // The plain box is replaced by one with a button. GiveUp only sets a flag, which CheckComplete
    // reads in a later frame.
    waiting.Hide();
    waiting = RequestBoxes::Instance().ShowRetry(text, Bind<&JSONRequestBase::GiveUp>(this));
}

void JSONRequestBase::RetrySoon()
{
    if (IsLastChance) // a server may be starting again, a computer changing its network
        waiting.ShowAgain(ServerRequestsBase::RetryingRequestText);
    // CheckComplete looks at parsing first and at transfer next, so both must be cleared before it
    // counts the pause down.
    parsing = false;
    transfer = nullptr;
    pause = IsLastChance ? pauseOfLastChance : 1;
}

void JSONRequestBase::Lost(const platform::WebRequest& answer)
{
    // Succeeded covers an answer without data. RetrySoon drops the transfer that answer refers to,
    // so answer mustn't be used after it.
    if ((answer.MayWorkLater() || answer.Succeeded()) && RetryTimes >= 1)
        return RetrySoon();
    // Without an error text the status code stands in, as in "Transfer error: answer 503".
    const std::string reason = answer.Error().empty() ? Concat("answer ", answer.Code()) : answer.Error();
    Fail("Transfer error: " + reason, "internet_error"_sym);
}

void JSONRequestBase::TimeOut()
{
    Fail("Request Timed Out.\nCheck your Internet Connection and Retry.", "timed_out"_sym);
}

void JSONRequestBase::Fail(std::string_view reason, Symbol kind)
{
    JSONResult = Json::Dictionary();
    JSONResult.Set("failure_reason"_sym, reason);
    JSONResult.Set(kind, true);
    // Must be read before Stop, which lets go of the transfer.
    if (transfer && transfer->IsDistrusted())
        JSONResult.Set("distrusted"_sym, transfer->Error());
    if (kind == "timed_out"_sym) {
        JSONResult.Set("is_error"_sym, true);
        if (SpecialTimeoutCallback) {
            Stop();
            return SpecialTimeoutCallback();
        }
    }
    CompleteRequest();
}

void JSONRequestBase::StartThreadedParse()
{
    parsing = true;
    // Asked once, so that the worker and the handler of its result act on the same choice.
    const bool wantsShown = RequestRecords::Instance().WantsAnswer();
    platform::Worker::Run<Parsed>(
        [text = std::make_shared<std::string>(transfer->TakeData()), isError = !transfer->Succeeded(), wantsShown,
            keepsText = KeepsText] {
            Parsed answer = Parse(*text, isError, wantsShown);
            // Moved only after Parse has read it.
            if (keepsText)
                answer.text = std::move(*text);
            return answer;
        },
        Bind(this, [this, mine = attempt, wantsShown](Parsed answer) {
            if (mine != attempt)
                return;
            JSONResult = std::move(answer.result);
            Text = std::move(answer.text);
            raw = std::move(answer.raw);
            parsed = true;
            if (wantsShown)
                RequestRecords::Instance().RecordAnswer(WithoutSecrets(GetURL()), answer.shown);
        }));
}

void JSONRequestBase::Stop()
{
    EnterFrameManager::Instance().Remove(this);
    if (transfer)
        transfer->Abort();
    transfer = nullptr;
    waiting.Hide();
}

void JSONRequestBase::CompleteRequest()
{
    // Comes before the callback, which may start this request again; a later Stop would abort that
    // new transfer.
    Stop();
    const base::Scoped handled(Moment::OfAnswer, sent);
    callback(*this);
}

}
