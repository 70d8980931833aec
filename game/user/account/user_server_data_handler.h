#pragma once

#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserServerDataHandler : public UserDataHandler
{
public:
    void RecordWelcomeBackPlayHistory(std::int32_t partyID, Quad goldBefore, Quad goldAfter, double seconds,
        std::int32_t tokensBefore = 0, std::int32_t tokensAfter = 0, std::int32_t reportedTokens = 0,
        std::int32_t eventID = 0, std::int32_t startArea = 0, std::int32_t endArea = 0);
};

}
