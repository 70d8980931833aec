#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// The buffs that run in one party, BuffDefs of its own with RemainingTime, TotalDuration, CurrentStacks. What the
// account holds is in UserBuffHandler.
class UserInstanceBuffHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void ResetData(bool gameWasActive) override;
    void Update(float elapsed, bool paused) override;
    void AddSaveData(Json& save, bool includeAll) override;

    const std::vector<Ref<BuffDef>>& ActiveBuffs() const { return activeBuffs; } // also those that wait for pick-up
    bool IsActiveBuff(const BuffDef&) const; // this very object
    BuffDef* GetActiveBuff(std::int32_t id) const; // or none
    std::int32_t GetActiveBuffStacks(std::int32_t id) const;
    bool CheckIfActive(std::span<const std::int32_t> ids, bool requireAll) const; // of no ids: false

    // Another use prolongs a buff that runs.
    void ActivateInstantBuff(BuffDef&, bool fireActivated);
    void ActivateUserBuff(BuffDef&); // a potion of the account
    void AddActiveBuff(std::int32_t id, std::int32_t overrideSeconds = 0); // loot
    void ActivateNonInventoryBuff(
        BuffDef&, std::int32_t duration, std::int32_t timeRemaining, bool buffTime, bool stackTime, bool stackEffect);
    BuffDef& AddBuffForPickup(BuffDef&); // the buff's time counts from BuffPickedUp on
    void BuffPickedUp(BuffDef&);
    void ReapplyBuff(std::int32_t id); // after its effect has changed
    void ExpireBuff(std::int32_t id);

    bool PauseBuffCountdown = false; // during a cinematic
    std::int32_t GetBuffedDurationTime(const BuffDef&) const;
    double GetMinRemainingOfflineBuffSeconds() const; // 0: none
    void RunOffOfflineBuffSeconds(double);

private:
    BuffDef& EnsureActiveBuff(const BuffDef&);
    void Keep(Ref<BuffDef>);
    void BuffChanged();
    bool RunsNow(const BuffDef&) const;
    void StartEffect(BuffDef&, Tell);
    void EndEffect(BuffDef&);
    Ref<Effect> ApplyEffect(BuffDef&);
    void AddTime(BuffDef&, std::int32_t seconds);
    void Expire(BuffDef&);
    void ExpireFinishedBuffs();
    bool RunsOffWhileAway(const BuffDef&) const;
    bool IsRefilledByFamiliar(const BuffDef&) const;
    void Refill(BuffDef&, double secondsWithout);

    std::vector<Ref<BuffDef>> activeBuffs;
    std::vector<Json> unknownBuffs; // records of those without a definition; saved again
    Set<std::int32_t> endedBuffs; // the server is told that they have no time left
    // Seconds that weren't counted yet
    float realTime = 0;
    float gameTime = 0;
};

}
