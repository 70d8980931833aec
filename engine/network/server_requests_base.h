#pragma once

#include "engine/names.h"

namespace engine
{

// Answer.IsNothing() means failed, and the player has seen why. Gone after the call: copy what you keep. After a few
// failures (old client, maintenance, lost session) it never comes.
using RequestResponse = Callback<void(const Json& answer)>;

class ServerRequestsBase : public base::Object
{
public:
    bool AllowRetryOnInternetIssues = false;
    static inline std::string FailedToConnectMessage;
    static inline std::string GameServerUpdatedMessage;
    static inline std::string InvalidGameInstanceMessage;
    static inline std::string OKString;
    static inline std::string RetryingRequestText;
};

}
