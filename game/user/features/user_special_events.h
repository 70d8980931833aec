#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserSpecialEvents : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    // All kinds, also inactive ones; those with a token first.
    const std::vector<Ref<SpecialEventHandler>>& Events() const;
    SpecialEventHandler* GetEvent(std::int32_t eventID, std::int32_t instance = -1) const; // −1: the latest run
    SpecialEventHandler* GetActiveEvent() const; // of any kind, may lack EventToken and Campaign
    SpecialEventHandler* GetActiveEmergenceEvent() const;
    SpecialEventHandler* GetEventByChestType(std::int32_t chestTypeID) const;
    Quad GetCorruptedGemDisplayAmount() const;
    engine::SimpleTimeRemaining TimeToNextEmergenceEvent;
    std::int32_t FirstEventId = 0;
    std::int32_t NextEventId = 0;
};

}
