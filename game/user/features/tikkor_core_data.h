#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

struct LevelInfo {
    std::int32_t Level = 1;
    std::int32_t ExpProgress = 0;
    std::int32_t ExpGoal = 0;
    double ProgressPercent = 0; // 0 to 1
    bool IsMaxLevel = false;
};

class TikkorPieceData : public base::Object
{
public:
    TikkorPieceData(TikkorPieceDef& def, std::int32_t amount) : Def(&def), Amount(amount) { }
    TikkorPieceDef* Def;
    std::int32_t Amount; // may be 0
};

// The effect of a piece in a core's grid.
class TikkorEffect
{
public:
    TikkorEffect(std::int32_t x, std::int32_t y, Ref<Effect>, std::string boostDesc);

    std::int32_t GridX = 0;
    std::int32_t GridY = 0;
    Effect* GetEffect() const { return effect; }
    std::string BoostDesc; // empty unless other effects strengthen it

private:
    Ref<Effect> effect;
};

// One owned automation core. After a change by the player: MakeSaveTikkorCall.
class TikkorCoreData : public base::Object
{
public:
    static constexpr std::int32_t LeastTargetArea = 15;

    void ReadData(const Json& record); // starts over

    std::int32_t CoreID = 0;
    std::int32_t InstanceID = 0; // the core's party, 0 none
    std::int32_t ExpTotal = 0;
    std::vector<std::vector<std::int32_t>> GridSave; // piece ids by row from the top; 0: nothing placed
    Json Properties; // sent with each save
    bool Simulated = false; // since it was read
    Dictionary<std::int32_t, std::int32_t> FormationSaves; // campaign id → save id
    Dictionary<std::int32_t, std::int32_t> Buffs; // buff id → area
    // The area of the automatic reset, at least 15. The setter raises an event.
    std::int32_t TargetArea() const { return targetArea; }
    void SetTargetArea(std::int32_t to);

    // A task runs if the player wishes it and the pieces allow it.
    Dictionary<TikkorAutoTask, bool> TogglePreferences;
    bool UserPreferenceForTask(TikkorAutoTask task) const { return TogglePreferences.Get(task); }
    std::vector<TikkorAutoTask> ActiveAutoTasks;
    bool HasActiveTask(TikkorAutoTask) const;
    bool CanLoadFormation() const;
    bool CanAutoReset() const;
    bool CanAutoBuff() const;

    LevelInfo GetLevelInfo() const;
    BuffBoxKey GetBuffBoxKey() const;
    std::int32_t TimeUntilCheckin() const { return 7 * 24 * 60 * 60; }

private:
    std::int32_t targetArea = 9999;
};

}
