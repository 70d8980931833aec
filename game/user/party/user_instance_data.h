#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/party/instance_summary.h"
#include "game/user/party/save_mode.h"

namespace game
{

// A span of time that a background party plays ahead of the clock. Its result is saved once the span has passed.
class BackgroundProgressWindow
{
public:
    std::int64_t StartSeconds = 0; // as of engine::Utils::NowTime()
    std::int64_t EndSeconds = 0; // as of engine::Utils::NowTime()
    bool Simulated = false; // the party has played it
    std::int64_t Length() const { return EndSeconds - StartSeconds; }
    std::int64_t SecondsSinceStart() const;
    std::int64_t SecondsUntilEnd() const; // at least 0
    bool Passed() const;
    bool InWindow() const;
    double TValue() const; // part gone, 0 to 1
};

// The account's record of one party, running or not. UserData owns it for the whole run.
//
// Parties in the background make progress in one of two ways (GameSettings::UseMovedBGProgress). Without the switch
// each has a window of time. With it there are no windows: a party that wasn't saved for a while is caught up and saved
// at once.
class UserInstanceData : public base::Object
{
public:
    explicit UserInstanceData(std::int32_t id) : instanceID(id) { }
    void Clear(); // before the account is read anew
    void Update(); // each pass

    std::int32_t InstanceId() const { return instanceID; }
    std::string CustomName; // may be empty
    void Rename(std::string_view wanted); // at once, until the server refuses
    std::string PartyName() const;
    std::string DefaultPartyName() const;
    QuellaneGameInstance* AssignedGameInstance() const { return assignedGameInstance; }
    void SetAssignedGameInstance(QuellaneGameInstance*);
    bool Running() const { return assignedGameInstance != nullptr; }
    bool IsActiveInstance() const;
    Event<void(QuellaneGameInstance*)> OnAssignedInstanceChanged;
    InstanceSummary GetInstanceSummary() const; // live, else last simulated, else as loaded
    const Json& LastUserData() const { return lastUserData; } // its entry of the last details, or nothing
    void SetLastUserData(Json);
    bool IsGone() const { return isGone; } // the account's last details don't list it: support has removed it
    void HeroLeft(const Hero&); // for another party: takes it out of what was loaded
    // A background party pays for levels with gold that isn't saved yet. They are saved together, or lost together.
    void LevelWillChange(const Hero&);
    bool HasUnsavedLevels(const Hero&) const;
    // Seconds since the last save, −1 if unknown
    std::int32_t TimeSinceLastSave() const;
    void SetTimeSinceLastSave(std::int32_t to);
    Event<void()> OnTimeSinceLastSaveChanged;
    std::int32_t ActiveValdrunsCount() const; // heroes in its formation, escorts not counted
    SaveMode Saving = SaveMode::None;
    bool CanDoManualReset() const;
    bool ReadyForBGProgress() const;
    std::int32_t SecondsToSimulate() const;
    std::optional<std::int64_t> TimeRunning() const;
    const BackgroundProgressWindow* CurrentBGWindow() const { return currentBGWindow ? &*currentBGWindow : nullptr; }
    void SetCurrentBGWindow(std::optional<BackgroundProgressWindow>);
    void SetBGWindow(); // opens one unless there is one
    bool BlockBGProgress = false;
    bool HasOfflineResetFailed = false;
    bool HasRunOfflineMode = false;
    bool HasRunOnline = false;
    bool InstanceCaughtUpRealTime = false;
    bool ServerRequiredOffline = false;
    float LastOfflineDialogBarUsed = 0;
    std::pair<std::int32_t, std::int32_t> GetTweenAreaRange(bool currentIfActive) const;
    Quad GetTweenedWindowGoldSummary() const;
    std::pair<std::int32_t, double> GetTweenedWindowAreaSummary() const; // area, part done
    bool GetIsInstanceStuck() const;
    bool GetIsInstanceCompleted() const;
    // Does nothing for the foreground party. With false the progress waits for SetBGWindowReady or BlockBGProgress =
    // false.
    void StopAndRedoProgress(bool startAgainImmediately);
    void SetBGWindowReady();
    void StopAndDoManualOfflineReset(Callback<void()> done);

    // For the party that runs it
    void SetActive(QuellaneGameInstance&);
    void SetBGProgress(QuellaneGameInstance&);
    void Start();
    void Stop();
    void ForgetLastSimulationSummary() { lastSimulationSummary.reset(); }
    void SetLastSimulationSummary(); // unless there is one
    void BackgroundProgressDone(QuellaneGameInstance&, StopReason, double secondsSimulated);
    void OfflineProgressDone(StopReason, Callback<void()> done);
    void DropLastBGProgress(); // it is played again, from what the server knows
    // The number of a result whose answer is missing, so that the server may have it or not; 0 without one. The party's
    // next details tell.
    std::int64_t OpenReport() const { return openReport; }
    std::string DebugReadyInfo() const;

    static constexpr std::int32_t DefaultSecondsToSimulate = 600; // length of a window

private:
    bool RefuseWindows(std::string_view operation) const;
    void TellWhenReady() const;
    bool HasSimulatedWindow() const { return lastSimulationSummary && currentBGWindow; }

    // user_instance_data_saves.cpp
    void ReadAccountAnew();
    void OfflineProgressCallsCompleted(const Callback<void()>& done);
    void SaveLastBGProgress();
    Json AccountPart() const;
    void BookProgress();
    void TakeBackLevels();
    void GiveUpLastBGProgress();
    void SettleOpenReport();
    void CommitChallengeStats();
    void ReadFavor();
    void SendLastBGProgress();
    void SaveAnswered(const Json& answer);
    void BGProgressSaved(bool saved);
    void ReloadAfterManualReset(const Json& answer, const Callback<void()>& done);

    const std::int32_t instanceID;
    Json lastUserData;
    bool isGone = false;
    std::int32_t baseTimeSinceLastSave = -1; // at the next
    std::int64_t baseTimeSinceLastSaveSet = 0;
    std::int32_t lastLoadActiveValdruns = 0;
    QuellaneGameInstance* assignedGameInstance = nullptr;
    std::optional<std::int64_t> startSeconds; // a party last ran this data from here to stopSeconds
    std::optional<std::int64_t> stopSeconds;
    bool bgWindowReady = true;
    std::optional<BackgroundProgressWindow> currentBGWindow;
    std::optional<StopReason> lastOfflineStopReason;
    Json lastBackgroundProgressSaveData; // the party's entry of the save that waits for the end of the window
    Json commitStats; // the party's part in challenges, sent with that entry
    Dictionary<std::int32_t, std::int32_t> savedLevels; // by hero: before the progress that isn't saved
    std::int32_t failedSaves = 0; // of that entry
    std::int32_t lostCatchUps = 0; // in a row, whose save failed
    std::int64_t openReport = 0;
    std::optional<InstanceSummary> lastSimulationSummary;
    InstanceSummary loadTimeSummary;
    bool saveFailedMessageShown = false;
};

}
