#pragma once

#include "engine/core/simple_timer.h"
#include "game/defs/forward.h"
#include "game/defs/progress/reset_details_data.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// Ends a party's adventure: asks, saves the party, tells the server, gives the rewards, shows the reset screen and then
// the campaign map. An automation core goes on with the same adventure at once instead.
class UserInstanceResetHandler : public UserInstanceDataHandler
{
public:
    UserInstanceResetHandler(UserData&, QuellaneGameInstance&);

    void ReadData(const Json& details) override;
    void ResetActive() override;

    bool Resetting() const { return resetting; } // also true while the party has no adventure
    ResetInfo* CurrentResetInfo() const { return currentReset; }
    Ref<ResetInfo> GenerateCurrentResetInfo() const; // of the run as it is now
    Ref<ResetInfo> GenerateInfoOfStartingReset(); // once for each, since it also tells whether it is a retry
    void GenerateAndAssignCurrentResetInfo();
    Quad CalculateResetCurrency() const; // whole
    void ShowSoftResetWarningDialog(bool forceReset); // nothing while resetting or offline
    void StartReset(bool confirmed);
    void ForceResetCurrent(); // automation
    // The same as soon as a save has arrived: the player hasn't asked for it, and must not wait while the line is dead.
    // It is tried again every 30 seconds until the reset begins, or the core doesn't want it any more.
    void ForceResetOnceSaved(Callback<bool()> isWanted);
    void NewObjectiveSelected(); // reloads the party; call it when the campaign map closes
    std::string GetIdolsBonusString() const;
    std::string GetIdolsBonusString(Quad fraction) const;
    bool WasLastResetObjectiveComplete() const { return lastReset && lastReset->ObjectiveCompleted; }
    const std::vector<Ref<AdventureRewardData>>& GetLastResetObjectiveRewards() const; // empty if it wasn't complete

private:
    enum class Kind { Manual, Forced };
    // The adventure and patron after a forced reset.
    struct NextRun {
        AdventureDef* Adventure = nullptr;
        std::int32_t PatronID = 0;
    };

    void SaveForForcedReset();
    void SavedForForcedReset(bool success);
    void GoOnInstead();
    void Begin(Kind);
    void SaveFirst(Kind);
    void SaveDone(Kind, bool success);
    void GiveUp();
    void SendReset(Kind, Callback<void()> next);
    void ResetFailed();
    void ApplyReset(const Json& answer);
    void GiveRewards();
    void ClearParty();
    void ShowResetScreen(const Json& answer, Callback<void()> next);
    void ResetScreenClosed(Kind);
    void ShowCampaignMap();
    void Restart(const NextRun&);

    bool resetting = false;
    bool saveHasFailed = false; // the player was asked to retry
    Set<std::int32_t> failedParties; // ids; the player may change parties before trying again
    Ref<ResetInfo> currentReset;
    std::optional<ResetDetailsData> lastReset;
    engine::SimpleTimer reloadTimer;
    engine::SimpleTimer forcedResetTimer; // runs while one is wanted
    Callback<bool()> forcedResetIsWanted;
};

}
