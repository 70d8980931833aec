#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// The buffs that run in one party, BuffDefs of its own with RemainingTime, TotalDuration, CurrentStacks.
class UserInstanceBuffHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    const std::vector<Ref<BuffDef>>& ActiveBuffs() const; // also those that wait for pick-up
    bool IsActiveBuff(const BuffDef&) const; // this very object
    BuffDef* GetActiveBuff(std::int32_t id, bool createIfNotFound = false) const;
    std::int32_t GetActiveBuffStacks(std::int32_t id) const;
    bool CheckIfActive(std::span<const std::int32_t> ids, bool requireAll);
    void ActivateInstantBuff(BuffDef&, bool fireActivated);
    void ActivateUserBuff(BuffDef&);
    void AddActiveBuff(std::int32_t id, std::int32_t overrideSeconds = 0);
    void ActivateNonInventoryBuff(
        BuffDef&, std::int32_t duration, std::int32_t timeRemaining, bool buffTime, bool stackTime, bool stackEffect);
    BuffDef& AddBuffForPickup(BuffDef&);
    void BuffPickedUp(BuffDef&);
    void ReapplyBuff(std::int32_t id);
    void ExpireBuff(std::int32_t id);
    bool PauseBuffCountdown = false;
    std::int32_t GetBuffedDurationTime(const BuffDef&) const;
    double GetMinRemainingOfflineBuffSeconds() const; // 0: none
    void RunOffOfflineBuffSeconds(double);
};

}
