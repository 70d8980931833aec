#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

struct LevelInfo {
    std::int32_t Level = 0;
    std::int32_t ExpProgress = 0;
    std::int32_t ExpGoal = 0;
    double ProgressPercent = 0; // 0 to 1
    bool IsMaxLevel = false;
};

class TikkorPieceData : public base::Object
{
public:
    TikkorPieceData(TikkorPieceDef&, std::int32_t amount);
    TikkorPieceDef* Def = nullptr;
    std::int32_t Amount = 0; // may be 0
};

class TikkorEffect
{
public:
    std::int32_t GridX = 0;
    std::int32_t GridY = 0;
    Effect* GetEffect() const;
    std::string BoostDesc;
};

// One owned automation core. After a change by the player: MakeSaveTikkorCall.
class TikkorCoreData : public base::Object
{
public:
    std::int32_t CoreID = 0;
    std::int32_t InstanceID = 0; // its party, 0 none
    std::int32_t ExpTotal = 0;
    std::vector<std::vector<std::int32_t>> GridSave; // piece ids by row from the top; 0: nothing placed
    Json Properties;
    bool Simulated = false;
    Dictionary<std::int32_t, std::int32_t> FormationSaves;
    Dictionary<std::int32_t, std::int32_t> Buffs;
    // Area of the automatic reset, at least 15; the setter tells.
    std::int32_t TargetArea() const;
    void SetTargetArea(std::int32_t to);
    Dictionary<TikkorAutoTask, bool> TogglePreferences;
    bool UserPreferenceForTask(TikkorAutoTask); // the player's wish
    std::vector<TikkorAutoTask> ActiveAutoTasks;
    bool HasActiveTask(TikkorAutoTask) const; // the pieces allow it
    bool CanLoadFormation() const;
    bool CanAutoReset() const;
    bool CanAutoBuff() const;
    LevelInfo GetLevelInfo() const;
    BuffBoxKey GetBuffBoxKey() const;
    std::int32_t TimeUntilCheckin() const; // always 604800
};

}
