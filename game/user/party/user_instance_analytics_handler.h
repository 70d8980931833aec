#pragma once

#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

class UserInstanceAnalyticsHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    void SendNormalJeweledChestBought(
        std::int32_t rubyChange, std::int32_t chestChange, std::string_view context, bool premium);
    void SendResetEvent(const Json& answer);
};

}
