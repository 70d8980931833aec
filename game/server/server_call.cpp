#include "game/server/server_call.h"

#include "base/codec.h"
#include "base/singleton.h"
#include "engine/core/text_defines.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_http_client.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/server/server_requests.h"
#include "game/user/account/server_message.h"

namespace game
{

using engine::JSONRequestBase;

namespace
{

// The parameters of calls that wait for their answer. One that nobody is called back of ends with its request.
struct UnansweredCalls : base::Object, base::Singleton<UnansweredCalls> {
    Dictionary<std::string, Weak<JSONRequestBase>> calls;
    // The numbers of payments that the player has given up asking for. Made again, they have the same number, so that
    // the server books them once.
    Dictionary<std::string, std::string> givenUp;
    std::vector<Weak<JSONRequestBase>> payments; // also some that have ended
};

std::string ParametersOf(const JSONRequestBase& request)
{
    std::string text;
    for (const auto& [name, value] : request.Variables)
        text += base::Concat(name, "=", value.size(), ":", value, "&");
    return text;
}

engine::RequestResponse WithNumberOfGivenUp(JSONRequestBase& request, const engine::RequestResponse& done)
{
    const std::string parameters = ParametersOf(request);
    if (const std::string* const number = UnansweredCalls::Instance().givenUp.Find(parameters))
        request.Variables["request_id"] = *number;
    const auto answered = [done, parameters, sent = Weak<JSONRequestBase>(&request)](const Json& answer) {
        auto& givenUp = UnansweredCalls::Instance().givenUp;
        if (answer.IsNothing() && sent && sent->WasUnanswered)
            givenUp[parameters] = sent->Variables.Get("request_id");
        else
            givenUp.Remove(parameters);
        done(answer);
    };
    return Bind(&ServerRequests::Instance(), answered);
}

// Tells in a box that a call was refused, unless the caller has opened one about it.
void CallBackAndTell(const JSONRequestBase* request, const engine::RequestResponse& done, const Json& answer)
{
    const bool refused = request && request->Refused;
    done(answer);
    const std::array boxes{
        "GenericConfirmationDialog"_sym, "PrettyMessageBox"_sym, "MessageBox"_sym, "MessageBoxLarge"_sym};
    const auto isOpen = [](Symbol box) { return engine::DialogManager::Instance().IsOpen(box); };
    if (refused && std::ranges::none_of(boxes, isOpen))
        ShowNoAnswer();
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
    return WaitsWith(engine::TextDefines::Instance().GetTextDefineByKey(key, english), seconds);
}

ServerCall& ServerCall::WaitsWith(std::string_view text, float seconds)
{
    waitingText = text;
    delay = seconds;
    return *this;
}

ServerCall& ServerCall::EndsInBox()
{
    endsInBox = true;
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

ServerCall& ServerCall::Pays()
{
    request->Pays = true;
    return *this;
}

void ServerCall::Send(engine::RequestResponse done)
{
    ServerRequests& catalogue = ServerRequests::Instance();
    const bool isWaitedFor = endsInBox || request->IsAwaited || request->Pays;
    const bool tellsRefusal = done && !refusedQuietly && isWaitedFor;
    if (notTwice) {
        auto& unanswered = UnansweredCalls::Instance().calls;
        const std::string parameters = ParametersOf(*request);
        if (const auto* const first = unanswered.Find(parameters); first && *first)
            return;
        unanswered[parameters] = request;
        done = Bind(&catalogue, [done, parameters](const Json& answer) {
            UnansweredCalls::Instance().calls.Remove(parameters);
            done(answer);
        });
    }
    if (tellsRefusal)
        done = Bind(&catalogue, [done, sent = Weak<JSONRequestBase>(request)](const Json& answer) {
            CallBackAndTell(sent.Get(), done, answer);
        });
    if (endsInBox)
        request->SpecialTimeoutCallback = Bind(&catalogue, [done] {
            ServerRequests::Instance().TimeoutErrorCallback();
            done({});
        });
    if (request->Pays) {
        done = WithNumberOfGivenUp(*request, done);
        UnansweredCalls::Instance().payments.emplace_back(request);
    }
    const auto finished = [&catalogue, done](JSONRequestBase& answered) { catalogue.ParseAndCallBack(answered, done); };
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
}

std::string Packed(std::string_view text)
{
    return base::ToBase64(base::AsBytes(base::Deflate(base::AsBytes(text), 9)));
}

}
