#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

// The special events that the server reports for the account.
class UserSpecialEvents : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    // All kinds, also inactive ones; those with a token first. Their objects last as long as the account.
    const std::vector<Ref<SpecialEventHandler>>& Events() const { return events; }
    SpecialEventHandler* GetEvent(std::int32_t eventID, std::int32_t instance = -1) const; // −1: the latest run
    SpecialEventHandler* GetActiveEvent() const; // of any kind, may lack EventToken and Campaign
    SpecialEventHandler* GetActiveEmergenceEvent() const;
    SpecialEventHandler* GetEventByChestType(std::int32_t chestTypeID) const;
    Quad GetCorruptedGemDisplayAmount() const;
    CorruptedGemInfo& GemsWithoutEvent() const;
    engine::SimpleTimeRemaining TimeToNextEmergenceEvent;
    engine::SimpleTimeRemaining TimeToNextChange; // also of a sale or a season; 0: not told
    std::int32_t FirstEventId = 0;
    std::int32_t NextEventId = 0;

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void Update(float elapsed, bool paused) override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFailed() override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    std::vector<Ref<SpecialEventHandler>> events;
    mutable Ref<CorruptedGemInfo> gemsWithoutEvent; // made when asked for
};

}
