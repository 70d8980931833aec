#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The options of a catch-up, from the rules "offline_progress", "offline_boss_multiskip" and
// "offline_simulated_event_info".
struct OfflineProgressRules {
    void Read();
    // How many boss areas a strong party may pass at once when it has so many seconds to catch up.
    std::int32_t BossSkipsFor(std::int32_t seconds) const;

    GameRuleDef* Rule = nullptr; // "offline_progress", or none
    bool AllowBuffs = false;
    bool RunFirstAreaEvenIfNoAutoProgress = true;
    std::int32_t MillisecondsPerArea = 5000; // of real time
    std::int32_t SecondsPerArea = 60; // of game time, that a completed area costs

    std::optional<std::int32_t> AllowSkipAfterSeconds;
    std::string ConsoleSkipButton = "A";
    PCSkipMode SkipMode{}; // on PCs
    bool SkipEnabledPC = true;
    bool SkipEnabledGamepad = true;
    bool SkipEnabledMobile = true;

    bool BossMultiskipEnabled = false;
    bool BossMultiskipRampupEnabled = false;
    std::int32_t DefaultBossMultiskip = 3;
    std::vector<std::pair<std::int32_t, std::int32_t>> BossMultiskipLevels; // (seconds, skips), ascending

    Set<Symbol> StatsOfOneRun; // further runs of an automation core don't gain them again

private:
    void ReadProgress(const Json& rule);
    void ReadBossMultiskip(const Json& rule);
};

}
