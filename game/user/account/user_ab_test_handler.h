#pragma once

#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The groups of tests that the server has put the player into.
class UserABTestHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool InTestGroup(std::string_view test, std::string_view group) const;

    void ReadData(const Json& details) override;

private:
    Dictionary<std::string, std::string> groupsByTest;
};

}
