#pragma once

#include "base/singleton.h"
#include "engine/names.h"
#include "engine/network/forward.h"
#include "engine/network/server_requests_base.h"

namespace engine
{

// The calls of the start, before a user is known.
class ServerRequestsCorvelGameEngine : public ServerRequestsBase, public base::Singleton<ServerRequestsCorvelGameEngine>
{
public:
    // Sets WebRoot. Tries six times, after the first failure at the fallback; then a box lets the player try again.
    void SelectPlayServerForDefinitions(Callback<void()> done, std::string_view fallbackURL);
    // The tables, or word that those with these checksums are current.
    void GetDefinitionsCall(Callback<void(const Json& answer, std::string text)> done, std::string_view checksum,
        const Dictionary<std::string, std::string>& parameters, Callback<void(const WebRequestProgressInfo&)> progress,
        const Dictionary<std::string, std::int64_t>* tableChecksums);

private:
    void LoadToPlayServer(const Json& answer, const Callback<void()>& done, const std::string& fallbackURL);

    std::int32_t playServerAttempts = 0;
};

}
