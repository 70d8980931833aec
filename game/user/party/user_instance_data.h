#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class BackgroundProgressWindow
{
public:
    std::int64_t StartSeconds = 0;
    std::int64_t EndSeconds = 0;
    bool Simulated = false;
    std::int64_t Length() const;
    std::int64_t SecondsSinceStart() const;
    std::int64_t SecondsUntilEnd() const;
    bool Passed() const;
    bool InWindow() const;
    double TValue() const; // part gone, 0 to 1
};

// The account's record of one party, running or not.
class UserInstanceData : public base::Object
{
public:
    std::int32_t InstanceId() const;
    std::string CustomName; // may be empty
    std::string PartyName() const;
    std::string DefaultPartyName() const;
    QuellaneGameInstance* AssignedGameInstance() const;
    bool Running() const;
    bool IsActiveInstance() const;
    Event<void(QuellaneGameInstance*)> OnAssignedInstanceChanged;
    InstanceSummary GetInstanceSummary() const; // live, else last simulated, else as loaded
    const Json& LastUserData() const; // its entry of the last details, or nothing
    void SetLastUserData(Json);
    // Seconds, -1 unknown.
    std::int32_t TimeSinceLastSave() const;
    void SetTimeSinceLastSave(std::int32_t to);
    Event<void()> OnTimeSinceLastSaveChanged;
    std::int32_t ActiveValdrunsCount() const; // heroes in its formation, escorts not counted
    SaveMode Saving{};
    bool CanDoManualReset() const;
    bool ReadyForBGProgress() const;
    std::int32_t SecondsToSimulate() const;
    std::optional<std::int64_t> TimeRunning() const;
    const BackgroundProgressWindow* CurrentBGWindow() const;
    bool BlockBGProgress = false;
    bool HasOfflineResetFailed = false;
    bool HasRunOfflineMode = false;
    bool HasRunOnline = false;
    bool InstanceCaughtUpRealTime = false;
    bool ServerRequiredOffline = false;
    float LastOfflineDialogBarUsed = 0;
    std::pair<std::int32_t, std::int32_t> GetTweenAreaRange(bool currentIfActive) const;
    std::pair<std::int32_t, double> GetTweenedWindowAreaSummary() const; // area, part done
    bool GetIsInstanceStuck() const;
    bool GetIsInstanceCompleted() const;
    // Nothing for the foreground party. With false the next method or BlockBGProgress = false lets it go on.
    void StopAndRedoProgress(bool startAgainImmediately);
    void SetBGWindowReady();
    void StopAndDoManualOfflineReset(Callback<void()> done);
    void SetActive(QuellaneGameInstance&);
    void SetBGProgress(QuellaneGameInstance&);
    void Start();
    void Stop();
    void SetLastSimulationSummary();
    void BackgroundProgressDone(QuellaneGameInstance&, StopReason, double secondsSimulated);
    void OfflineProgressDone(StopReason, Callback<void()> done);
    std::string DebugReadyInfo() const;
};

}
