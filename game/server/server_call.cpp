#include "game/server/server_call.h"

#include "base/codec.h"
#include "base/singleton.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_http_client.h"
#include "engine/network/request_records.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/server_message.h"

namespace game
{

using engine::JSONRequestBase;
using engine::RequestResponse;

namespace
{

// The parameters of calls that wait for their answer. One that nobody is called back of ends with its request.
struct UnansweredCalls : base::Object, base::Singleton<UnansweredCalls> {
    Dictionary<std::string, Weak<JSONRequestBase>> calls;
    // The numbers of payments that the player has given up asking for. Made again, they have the same number, so that
    // the server books them once.
    Dictionary<std::string, std::string> givenUp;
    std::vector<Weak<JSONRequestBase>> payments; // also some that have ended
    std::int32_t readings = 0; // how often the account has been read
};

std::string ParametersOf(const JSONRequestBase& request, std::span<const std::string_view> passing)
{
    std::string text;
    for (const auto& [name, value] : request.Variables)
        if (std::ranges::find(passing, name) == passing.end())
            text += base::Concat(name, "=", value.size(), ":", value, "&");
    return text;
}

std::ptrdiff_t CountOpenBoxes()
{
    const std::array boxes{
        "GenericConfirmationDialog"_sym, "PrettyMessageBox"_sym, "MessageBox"_sym, "MessageBoxLarge"_sym};
    return std::ranges::count_if(
        engine::DialogManager::Instance().ActiveDialogs(), [&boxes](const engine::Dialog* dialog) {
            return !dialog->IsHiding() && std::ranges::find(boxes, dialog->DialogName()) != boxes.end();
        });
}

// A call that has been sent, and what follows its answer.
struct SentCall {
    Weak<JSONRequestBase> request; // a Ref would keep it forever: its callbacks hold copies of this
    std::string parameters;
    RequestResponse done;
    bool tellsFailure = false; // in a box, unless `done` has opened one
    bool failsWhenDenied = false;
    ServerCall::AfterBox afterBox;
    std::int32_t reading = 0; // `readings` when the call was made

    void Answered(const Json& answer) const; // nothing: it has failed
    void TimedOut() const; // for the last time
    void CallBack(const Json& answer) const;
};

void SentCall::Answered(const Json& answer) const
{
    if (request->Pays) {
        auto& givenUp = UnansweredCalls::Instance().givenUp;
        if (answer.IsNothing() && request->WasUnanswered)
            givenUp[parameters] = request->Variables.Get("request_id");
        else if (!answer.IsNothing() || request->Refused) // a closed server doesn't tell what it has booked
            givenUp.Remove(parameters);
        // The game offers only what the account allows as far as it knows. A code is the player's own idea.
        const bool isDenied
            = (answer["okay"_sym] == Json(false) || request->Refused) && !request->Variables.Contains("code");
        // If the account was read anew since, as after a sleep, it has this already, and callers credit it once more.
        const bool isLate = !answer.IsNothing() && reading != UnansweredCalls::Instance().readings;
        if (isDenied || isLate)
            engine::RequestRecords::Instance().AccountMayDiffer();
    }
    if (request->Variables.Contains("price") && answer.Has("defines"_sym)) // the shown price was old
        OstvarsGameDataSet::Instance().ReadData(answer["defines"_sym], true);
    CallBack(answer);
}

void SentCall::TimedOut() const
{
    ServerRequests::Instance().TimeoutErrorCallback();
    if (afterBox == ServerCall::AfterBox::CallsBack)
        CallBack({});
}

void SentCall::CallBack(const Json& answer) const
{
    UnansweredCalls::Instance().calls.Remove(parameters); // `done` may make an equal one
    const bool isDenied = answer["okay"_sym] == Json(false);
    const bool hidesReason = isDenied && failsWhenDenied; // from `done`
    const Json told = hidesReason ? Json() : answer;
    if (!tellsFailure)
        return done(told);
    const std::ptrdiff_t before = CountOpenBoxes();
    done(told);
    const std::ptrdiff_t open = CountOpenBoxes();
    if (open > before && !hidesReason)
        return;
    if (request->Refused && open == 0) // one box is enough when the server refuses everything
        ShowNoAnswer("server_something_went_wrong", request->JSONResult.Read("failure_reason"_sym, std::string()));
    else if (isDenied)
        ShowDenial(answer);
}

}

ServerCall::ServerCall(std::string_view name, From from) : request(New<engine::JSONRequestHttpClient>())
{
    With("call", name);
    if (from == From::User)
        With("language_id", engine::EngineSettings::Instance().LanguageID)
            .With("user_id", GameSettings::Instance().UserID)
            .With("hash", GameSettings::Instance().Hash);
}

ServerCall& ServerCall::AsForm()
{
    request->Method = "POST";
    return *this;
}

ServerCall& ServerCall::Waits(Symbol key, std::string_view english, float seconds)
{
    return WaitsWith(Text(key, english), seconds);
}

ServerCall& ServerCall::WaitsWith(std::string_view text, float seconds)
{
    waitingText = text;
    delay = seconds;
    return *this;
}

ServerCall& ServerCall::EndsInBox(AfterBox then)
{
    endsInBox = true;
    afterBox = then;
    return *this;
}

ServerCall& ServerCall::UntilAnswered()
{
    request->IsAwaited = true;
    return *this;
}

ServerCall& ServerCall::AlwaysCallsBack()
{
    request->AlwaysCallsBack = true;
    return *this;
}

ServerCall& ServerCall::NotTwice()
{
    notTwice = true;
    return *this;
}

ServerCall& ServerCall::FailsWhenDenied()
{
    failsWhenDenied = true;
    return *this;
}

ServerCall& ServerCall::RefusedQuietly()
{
    refusedQuietly = true;
    return *this;
}

ServerCall& ServerCall::Unasked()
{
    request->IsUnasked = true;
    return RefusedQuietly();
}

ServerCall& ServerCall::UnaskedUnless(bool byPlayer)
{
    if (byPlayer)
        return *this;
    waitingText.clear();
    endsInBox = false;
    return Unasked();
}

ServerCall& ServerCall::Pays()
{
    request->Pays = true;
    return *this;
}

void ServerCall::Send(RequestResponse done)
{
    UnansweredCalls& unanswered = UnansweredCalls::Instance();
    const std::string parameters = ParametersOf(*request, passing);
    if (notTwice) {
        if (const auto* const first = unanswered.calls.Find(parameters); first && *first)
            return;
        unanswered.calls[parameters] = request;
    }
    if (request->Pays) {
        unanswered.payments.emplace_back(request);
        if (const std::string* const number = unanswered.givenUp.Find(parameters))
            request->Variables["request_id"] = *number;
    }
    if (!done)
        request->MayBeSentAgain = false; // nobody waits for it

    ServerRequests& catalogue = ServerRequests::Instance();
    const bool isWaitedFor = done && (endsInBox || request->IsAwaited || request->Pays);
    const SentCall sent{.request = request,
        .parameters = parameters,
        .done = std::move(done),
        .tellsFailure = isWaitedFor && !refusedQuietly,
        .failsWhenDenied = failsWhenDenied,
        .afterBox = afterBox,
        .reading = unanswered.readings};
    if (endsInBox)
        request->SpecialTimeoutCallback = Bind(&catalogue, [sent] { sent.TimedOut(); });
    const RequestResponse answered = Bind(&catalogue, [sent](const Json& answer) { sent.Answered(answer); });
    const auto finished
        = [&catalogue, answered](JSONRequestBase& ended) { catalogue.ParseAndCallBack(ended, answered); };
    request->MakeBuiltRequest(Bind(&catalogue, finished), waitingText, delay);
}

bool ServerCall::IsPaymentUnderWay()
{
    auto& payments = UnansweredCalls::Instance().payments;
    std::erase_if(payments, [](const Weak<JSONRequestBase>& request) { return !request; });
    return !payments.empty();
}

void ServerCall::AccountIsRead()
{
    UnansweredCalls::Instance().givenUp.Clear();
    ++UnansweredCalls::Instance().readings;
}

std::string Packed(std::string_view text)
{
    return base::ToBase64(base::AsBytes(base::Deflate(base::AsBytes(text), 9)));
}

}
