#pragma once

#include "engine/app/game_user.h"
#include "game/names.h"

namespace game
{

// A player without an account elsewhere: known by the id of this installation, which the server turns into an account.
class DeviceUser : public engine::GameUser
{
public:
    DeviceUser();

    void LoadFromPlatform(Callback<void()> done) override;
    void UserDataLoaded(const Json& details) override;
    std::string GetSupportUrl() const override;

private:
    bool ReadServers(const Json& details);
    void ReadPages(const Json& details);
};

}
