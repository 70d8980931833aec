#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Plays what the party missed. Owned by the party.
class OfflineProgressHandlerV2 : public base::Object
{
public:
    explicit OfflineProgressHandlerV2(QuellaneGameInstance&);

    OfflineProgressMode OfflineMode() const;
    bool InOfflineProgress() const; // a catch-up is pending or runs
    bool AnyAutoProgressEnabled() const;
    bool AllowBuffsOffline() const;
    std::int32_t SecondsPerArea() const;
    std::int32_t OfflineTimeRequested() const;
    std::int32_t OfflineTimeSimulated() const;
    std::int32_t NumResets() const;
    std::int32_t HighestCompletedArea() const;
    GameRuleDef* OfflineRules() const;
    bool UserManuallySkippedThisOfflineProgress() const;
    std::string ConsoleSkipButton() const;
    PCSkipMode PCSkipModeRule() const;
    static bool ReasonIsStall(StopReason);
    static bool ReasonCompletesProgressFlow(StopReason);
    void Log(std::string_view);
    std::string GetCompressedLog() const;
    std::string GetFormationDebug() const;
    Json GetOfflineDetails() const; // the report for the save, empty without a catch-up
    void AppendOfflineStat(Symbol stat, Quad increase);
    void Setup();
    void ReadData(const Json&);
    void OLD_SetupBGProgress(std::int32_t seconds);
    void SkipUpcomingProgress();
    bool Start();
    void PostStart();
    bool Stop(StopReason);
    void GameInstanceCleared();
    void HideOfflineProgressUI();
    void Update(float elapsed);
    OfflineAreaChangeResult ValidateAreaChange(std::int32_t oldArea, std::int32_t attemptedArea);
    void CompletedOfflineAreaChange(const OfflineAreaChangeResult&, std::int32_t previousArea, std::int32_t newArea);
    void TemporaryRestoreFastFrames();
    void EndTemporaryRestoreFastFrames();
};

}
