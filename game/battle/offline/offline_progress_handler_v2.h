#pragma once

#include "base/subscriptions.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/offline/offline_progress_rules.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class Dialog;
}

namespace game
{

struct OfflineSpan;

// Plays what the party missed. Owned by the party.
//
// The party's battle runs as always, only faster, and this handler watches it. An area counts as completed once enough
// of its monsters are dead. Each costs the same time, and strong parties pass several boss areas at once. What wasn't
// played, and the time that is left at the end, is credited by formulas. An area may take a limited amount of real
// time, so a slow pass costs the player progress.
//
// Sources: offline_progress_handler_v2.cpp (a run's begin and end), _areas (whether and where the party moves), _credit
// (what wasn't played), _resets (an automation core's) and _display (progress, skip, log and report).
class OfflineProgressHandlerV2 : public base::Object
{
public:
    explicit OfflineProgressHandlerV2(QuellaneGameInstance&);

    OfflineProgressMode OfflineMode() const { return mode; }
    bool InOfflineProgress() const; // a catch-up is pending, runs or is being saved
    bool Running() const { return state == State::Active; }
    bool AnyAutoProgressEnabled() const;
    bool AllowBuffsOffline() const { return rules.AllowBuffs; }
    std::int32_t SecondsPerArea() const { return rules.SecondsPerArea; }
    std::int32_t OfflineTimeRequested() const { return timeRequested; }
    std::int32_t OfflineTimeSimulated() const { return run.Simulated; }
    std::int32_t NumResets() const { return run.Resets; }
    std::int64_t RunNumber() const { return run.Number; } // the server books a run once under it
    std::int32_t HighestCompletedArea() const { return highestCompletedArea; }
    GameRuleDef* OfflineRules() const { return rules.Rule; }
    bool UserManuallySkippedThisOfflineProgress() const { return isSkippedByUser; }
    std::string ConsoleSkipButton() const { return rules.ConsoleSkipButton; }
    PCSkipMode PCSkipModeRule() const { return rules.SkipMode; }
    static bool ReasonIsStall(StopReason);
    static bool ReasonCompletesProgressFlow(StopReason);

    void Log(std::string_view); // line by line; only during a catch-up
    std::string GetCompressedLog() const;
    std::string GetFormationDebug() const;
    Json GetOfflineDetails() const; // the report for the save, empty without a catch-up
    void AppendOfflineStat(Symbol stat, Quad increase); // further runs of an automation core gain it again

    // --- For the party

    void Setup();
    void ReadData(const Json&);
    void OLD_SetupBGProgress(std::int32_t seconds);
    void SkipUpcomingProgress();
    virtual bool Start();
    void PostStart();
    bool Stop(StopReason);
    void GameInstanceCleared();
    void HideOfflineProgressUI();

    // --- For the controller

    void Update(float elapsed);
    OfflineAreaChangeResult ValidateAreaChange(std::int32_t oldArea, std::int32_t attemptedArea);
    void CompletedOfflineAreaChange(const OfflineAreaChangeResult&, std::int32_t previousArea, std::int32_t newArea);

    // --- For its dialog: the usual speed, while the player may want to skip

    void TemporaryRestoreFastFrames();
    void EndTemporaryRestoreFastFrames();

private:
    friend class OfflineProgressHandlerOLD;

    enum class State { Inactive, Active, Stopping };

    ActiveCampaignData& Campaign() const;
    OstvarsGameController& Controller() const;
    std::int64_t MaxMSOnArea() const;
    static std::string_view TextOf(StopReason);
    std::int32_t TimeLeft() const { return timeRequested - run.Simulated; }

    // _areas: what happens on an area
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void HeroKilled(ActiveCampaignData&, Hero&);
    void CountRealTime();
    void CheckForStall();
    void AreaTimedOut();
    bool IsTooEasy(std::int32_t area) const;
    void RequestArea(std::int32_t area, std::string_view reason);
    void CompleteArea(std::string_view reason);

    // _areas: where the party goes
    std::int32_t AreaTime(float timeScale) const; // seconds that a completed area costs
    std::int32_t AreaTime() const;
    std::int32_t AreaTimeWithoutBuffs() const;
    void UpdateAreaFloor();
    virtual std::int32_t SkipGoal(); // the area that it skips to while there is time
    std::int32_t ShrinkBossSkip(std::int32_t attemptedArea);
    bool GoForward(OfflineAreaChangeResult&);
    void GoBackward(OfflineAreaChangeResult&);
    void SkipAhead(OfflineAreaChangeResult&, std::int32_t areaTime);
    void AvoidFailedArea(OfflineAreaChangeResult&);
    virtual void CoolDown(); // areas that took too long cost less again
    void LogSlowdown();
    void ResetBeyondTarget(OfflineAreaChangeResult&, std::int32_t reachedArea);

    // _credit
    void CreditAreas(std::int32_t completedBefore, std::int32_t completed, std::int32_t secondsPerArea);
    void CreditKills(std::int32_t areas);
    void CreditSeatFamiliars(std::int32_t seconds);
    void CatchUp(StopReason, std::int32_t finalArea);
    virtual void Credited(StopReason) { } // all that the run has brought
    void TellCompletedAreas(std::int32_t start, std::int32_t end);
    Quad IdleGold(StopReason);
    void CreditIdleKills();
    void CatchUpAbilities(const OfflineSpan&);
    Quad GoldOfUnfinishedArea() const;

    // _resets
    TikkorCoreData* FindCore() const;
    bool CanReset() const;
    void LogCanReset();
    void RaiseReset();
    void HandleReset();
    float BuffedSpeed(const std::vector<std::int32_t>& buffs) const;
    void UseBuffs(const std::vector<std::int32_t>& buffs);

    // _display
    void ShowProgressDialog();
    float PercentComplete(std::optional<float> ofThisRun = {}) const;
    void ShowProgress(float percent, Symbol key, std::string_view english);
    void SkipClicked();
    void SkipAnswered(bool keepRunning);
    void HideSkipConfirm();
    std::string MonsterDebug() const;

    QuellaneGameInstance& party;
    OfflineProgressRules rules;
    State state{};
    OfflineProgressMode mode;
    std::int32_t timeRequested = 0;
    bool isSkippedByUser = false;
    std::string log;
    base::Subscriptions listen; // to the battle

    // Times are seconds, if they don't say otherwise.
    struct Run {
        std::int64_t Number = 0; // under which the server books the finished run once
        std::int64_t StartMS = 0; // by the clock
        std::optional<StopReason> Stopped;
        Json Details; // for the report, once it has ended
        float InitialTimeScale = 1;
        bool CouldAutoProgress = false;
        std::int32_t InitialCompletedArea = 0; // the highest
        std::int32_t Simulated = 0;
        std::int32_t SimulatedWithoutBuffs = 0; // the simulated time without speed potions
        std::int32_t Idle = 0;
        std::int32_t Resets = 0;
        Dictionary<Symbol, Quad> Stats;

        // Limits of its way
        std::int32_t AreaFloor = 1; // failures don't throw the party back below it
        std::int32_t BossSkips = 3;
        std::optional<std::int32_t> TargetBossSkips; // to be reached step by step
        std::optional<std::int32_t> LastFailedArea;

        // Areas that take too long
        std::int64_t MaxMSOnArea = 0;
        std::int32_t FreePasses = 0;
        std::int32_t Timeouts = 0;
        std::int32_t Slowdown = 0; // areas cost so many times more
        std::int32_t SlowdownAreas = 0; // until it gets less
        std::int32_t KilledOnTargetArea = 0; // of the automation core
    };
    Run run;
    std::int32_t highestCompletedArea = 0;

    // The events on the area that the catch-up plays
    struct Visit {
        Set<Ref<MonsterTarget>> Alive;
        std::int32_t Spawned = 0;
        std::int32_t Killed = 0;
        std::int32_t SpawnedAtCheck = -1;
        std::int64_t RealMS = 0;
        std::int64_t RealMSSinceCheck = 0;
        float Seconds = 0;
    };
    Visit visit;
    std::optional<std::int64_t> lastPassMS;

    // For the end of the pass
    std::optional<std::int32_t> requestedArea;
    std::optional<StopReason> requestedStop;

    Weak<OfflineProgressDialog> dialog;
    Weak<engine::Dialog> skipConfirm;
    struct LoopSpeed {
        bool FastRender;
        std::int32_t Passes;
        std::optional<float> PassTime;
    };
    std::optional<LoopSpeed> speedBefore; // while the dialog has slowed the loop down
};

}
