#pragma once

#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserAchievementHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool IsAchievementUnlocked(std::int32_t id) const;
    Quad GetUserAchievementValue(std::int32_t id) const; // 0 for none
    const Set<std::int32_t>& UnlockedAchievements() const;
    std::int32_t NumUnlockedAchievements() const;
    Quad GetCachedGlobalDPSAmountForGameInstance(std::int32_t partyID) const; // percent, 0 for none
};

}
