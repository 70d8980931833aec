#pragma once

#include "game/names.h"

namespace game
{

// Reports to the server. It keeps nothing and takes part in no phase of the account. Owned by UserData.
class UserServerDataHandler : public base::Object
{
public:
    // Adds the journal's entry on a party's gains while the player was away.
    void RecordWelcomeBackPlayHistory(std::int32_t partyID, Quad goldBefore, Quad goldAfter, double seconds,
        std::int32_t tokensBefore = 0, std::int32_t tokensAfter = 0, std::int32_t reportedTokens = 0,
        std::int32_t eventID = 0, std::int32_t startArea = 0, std::int32_t endArea = 0);
};

}
