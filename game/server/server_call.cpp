#include "game/server/server_call.h"

#include "base/codec.h"
#include "engine/core/text_defines.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_http_client.h"
#include "game/app/game_settings.h"
#include "game/server/server_requests.h"

namespace game
{

using engine::JSONRequestBase;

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

ServerCall& ServerCall::EndsInBox(Box box)
{
    endsInBox = true;
    request->TimeoutCallbackCanBeDismissed = box == Box::Closable;
    return *this;
}

ServerCall& ServerCall::AlwaysCallsBack()
{
    request->AlwaysCallsBack = true;
    return *this;
}

void ServerCall::Send(engine::RequestResponse done)
{
    ServerRequests& catalogue = ServerRequests::Instance();
    if (endsInBox)
        request->SpecialTimeoutCallback = Bind(&catalogue, [done](bool canBeDismissed, JSONRequestBase& timedOut) {
            ServerRequests::TimeoutErrorCallback(canBeDismissed);
            if (timedOut.AlwaysCallsBack)
                done({});
        });
    const auto finished = [&catalogue, done](JSONRequestBase& answered) { catalogue.ParseAndCallBack(answered, done); };
    request->MakeBuiltRequest(Bind(&catalogue, finished), waitingText, delay);
}

std::string Packed(std::string_view text)
{
    return base::ToBase64(base::AsBytes(base::Deflate(base::AsBytes(text), 9)));
}

}
