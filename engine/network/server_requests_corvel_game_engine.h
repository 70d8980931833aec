#pragma once

#include "base/singleton.h"
#include "engine/names.h"
#include "engine/network/forward.h"
#include "engine/network/server_requests_base.h"

namespace engine
{

// For start-up.
class ServerRequestsCorvelGameEngine : public ServerRequestsBase, public base::Singleton<ServerRequestsCorvelGameEngine>
{
public:
    // Sets WebRoot; never found: a box, no callback.
    void SelectPlayServerForDefinitions(Callback<void()> done, std::string_view fallbackURL);
    void GetDefinitionsCall(RequestResponse done, std::string_view checksum,
        const Dictionary<std::string, std::string>& parameters, Callback<void(const WebRequestProgressInfo&)> progress,
        const Dictionary<std::string, std::int64_t>* tableChecksums);
};

class WebRequestProgressInfo
{
public:
    std::int64_t Downloaded = 0;
    std::int64_t DownloadLength = 0;
    float Percent() const;
};

}
