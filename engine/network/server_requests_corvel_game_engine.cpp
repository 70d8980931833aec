/*
 * Finds the play server and loads the definitions from it. SelectPlayServerForDefinitions asks,
 * and LoadToPlayServer either takes the address or asks again, so the two call each other until an
 * address is accepted or the attempts are used up. Then a box waits for the player, and closing it
 * begins a new round. The answers of both calls pass through ParseAndCallBack, which shows
 * failures before the callbacks here run.
 */
#include "engine/network/server_requests_corvel_game_engine.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/data/game_data.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_http_client.h"
#include "engine/network/request_records.h"
#include "engine/network/server_address.h"

namespace engine
{

void ServerRequestsCorvelGameEngine::SelectPlayServerForDefinitions(Callback<void()> done, std::string_view fallbackURL)
{
    base::Log::Info("Selecting Play Server for definitions");
    const Ref<JSONRequestBase> request = New<JSONRequestHttpClient>();
    request->Variables["call"] = "getPlayServerForDefinitions";
    // LoadToPlayServer does the repeating. Otherwise the base class could hold a failed call
    // behind its own button, and the attempts would never be counted.
    request->MayBeSentAgain = false;
    const RequestResponse answered
        = Bind(this, [this, done = std::move(done), fallback = std::string(fallbackURL)](const Json& answer) {
              LoadToPlayServer(answer, done, fallback);
          });
    request->MakeBuiltRequest(
        Bind(this, [this, answered](JSONRequestBase& finished) { ParseAndCallBack(finished, answered); }), {}, 0);
    request->RetryTimes = 0;
}

void ServerRequestsCorvelGameEngine::LoadToPlayServer(
    const Json& answer, const Callback<void()>& done, const std::string& fallbackURL)
{
    constexpr std::int32_t mostAttempts = 6;
    EngineSettings& settings = EngineSettings::Instance();
    // A failed call and an address that is turned down both go on to the next attempt below.
    if (const std::string server = answer.Read("play_server"_sym, std::string()); IsTrustedServer(server)) {
        if (answer.Has("use_individual_def_checksums"_sym))
            GameData::Instance().UseIndividualChecksums = answer.Read("use_individual_def_checksums"_sym, false);
        settings.WebRoot = server;
        // The ids start anew before the callback, whose calls already go to the new server.
        RequestRecords::Instance().ResetIncrementingID();
        return done();
    }
    // Counted from 0, five failures each lead to another call, and the sixth leads to the box. A
    // closed server ends the round at once, as asking again wouldn't open it.
    if (!IsServerClosed() && ++playServerAttempts < mostAttempts) {
        if (!fallbackURL.empty()) {
            RequestBoxes::Instance().CloseMessage();
            settings.WebRoot = fallbackURL;
            settings.UsingFallbackServer = true;
            settings.JSONDefaults["use_fallback"] = "true";
        }
        return SelectPlayServerForDefinitions(done, fallbackURL);
    }
    RequestBoxes::Instance().CloseMessage();
    const auto tryAgain = [this, done, fallbackURL] {
        // Without this the count would stay at the limit, and the first failure of the new round
        // would bring the box straight back.
        playServerAttempts = 0;
        SelectPlayServerForDefinitions(done, fallbackURL);
    };
    // Only the beginning is compared, because a line about a distrusted connection may follow the
    // message.
    const std::string& text = SystemFailMessage().starts_with(FailedToConnectMessage) ? SystemFailMessage()
        : IsServerClosed() ? ClosedMessage()
                           : FailedToConnectMessage; // the failure may be a web page
    RequestBoxes::Instance().ShowMessage(
        {.Text = text, .OKText = "Ok", .CloseText = "Will Do", .Closed = Bind(this, tryAgain)});
}

void ServerRequestsCorvelGameEngine::GetDefinitionsCall(Callback<void(const Json&, std::string)> done,
    std::string_view checksum, const Dictionary<std::string, std::string>& parameters,
    Callback<void(const WebRequestProgressInfo&)> progress, const Dictionary<std::string, std::int64_t>* tableChecksums)
{
    const Ref<JSONRequestBase> request = New<JSONRequestHttpClient>();
    request->Method = "POST";
    auto& variables = request->Variables;
    variables["call"] = "getDefinitions";
    variables["language_id"] = base::Concat(EngineSettings::Instance().LanguageID);
    variables["supports_chunked_defs"] = "1";
    // These may replace the values set above, such as "language_id", but the checksums below
    // replace theirs.
    for (const auto& [name, value] : parameters)
        variables[name] = value;
    if (!checksum.empty())
        variables["checksum"] = checksum;
    if (tableChecksums) {
        std::vector<std::string> tables;
        for (const auto& [name, sum] : *tableChecksums)
            tables.push_back(base::Concat(name, ":", sum));
        // Two tables give a text such as "items:12,units:34".
        variables["table_checksums"] = base::Join(tables, ",");
    }
    request->KeepsText = true;
    const auto finish = [this, done = std::move(done)](JSONRequestBase& finished) {
        // The callback may come long after this function has ended, when a box is closed, so it
        // holds the request and with it the text. The text is moved out, which spares a copy of
        // what may be long, and the request no longer has it afterwards.
        const auto answered = [done, kept = Ref<JSONRequestBase>(&finished)](
                                  const Json& answer) { done(answer, std::move(kept->Text)); };
        ParseAndCallBack(finished, Bind(this, answered));
    };
    request->MakeBuiltRequest(Bind(this, finish), {}, 0, std::move(progress));
}

}
