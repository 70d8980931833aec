/*
 * Reads an owned core's state from its record and derives its level and which automatic tasks may
 * run. ReadData empties ActiveAutoTasks, so the three Can… methods answer false until that list is
 * filled again.
 */
#include "game/user/features/tikkor_core_data.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

// Takes the place of a next threshold at the highest level, which keeps ExpGoal from being 0 in
// the division.
constexpr std::int32_t goalAboveLastLevel = 9999999;

// A missing key gives an empty dictionary.
Dictionary<std::int32_t, std::int32_t> ReadNumbers(const Json& record, Symbol key)
{
    return record.Has(key) ? SafeRead::DictIntInt(record, key) : Dictionary<std::int32_t, std::int32_t>();
}

}

TikkorEffect::TikkorEffect(std::int32_t x, std::int32_t y, Ref<Effect> effect, std::string boostDesc)
    : GridX(x),
      GridY(y),
      BoostDesc(std::move(boostDesc)),
      effect(std::move(effect))
{
}

void TikkorCoreData::ReadData(const Json& record)
{
    CoreID = SafeRead::Int(record, "core_id"_sym);
    InstanceID = SafeRead::Int(record, "instance_id"_sym);
    ExpTotal = SafeRead::Int(record, "exp_total"_sym);
    GridSave = SafeRead::ListListInt(record, "grid"_sym);
    FormationSaves = ReadNumbers(record, "formation_saves"_sym);
    Buffs = ReadNumbers(record, "buffs"_sym);
    // A smaller goal is raised: 3 becomes 15.
    targetArea = std::max(SafeRead::Int(record, "area_goal"_sym), LeastTargetArea);
    Properties = record["properties"_sym]; // also those that only other versions of the game know
    // Anything but a dictionary is replaced by an empty value.
    if (!std::as_const(Properties).AsDictionary())
        Properties = {};
    // Emptied first, so a toggle missing from the new record leaves no old choice behind.
    TogglePreferences.Clear();
    const Json& toggles = record["properties"_sym]["toggle_preferences"_sym];
    for (const auto& [name, task] : {std::pair{"formation"_sym, TikkorAutoTask::Formation},
             {"reset"_sym, TikkorAutoTask::Reset}, {"buff"_sym, TikkorAutoTask::Buff}})
        if (toggles.Has(name))
            TogglePreferences[task] = SafeRead::Bool(toggles, name);
    ActiveAutoTasks.clear();
    Simulated = false;
}

void TikkorCoreData::SetTargetArea(std::int32_t to)
{
    // Compares after the limit is applied: from 20, a wish for 3 stores 15 and reports 20 to 15; a
    // further wish for 10 changes nothing and stays silent. The value is stored even when no event
    // is due.
    const std::int32_t from = std::exchange(targetArea, std::max(to, LeastTargetArea));
    if (from != targetArea && InstanceID > 0 && CanAutoReset())
        UserData::Instance().EventDispatcher().FireTikkorTargetAreaInputChanged(InstanceID, from, targetArea);
}

bool TikkorCoreData::HasActiveTask(TikkorAutoTask task) const
{
    return std::ranges::find(ActiveAutoTasks, task) != ActiveAutoTasks.end();
}

bool TikkorCoreData::CanLoadFormation() const
{
    return UserPreferenceForTask(TikkorAutoTask::Formation) && HasActiveTask(TikkorAutoTask::Formation);
}

bool TikkorCoreData::CanAutoReset() const
{
    return UserPreferenceForTask(TikkorAutoTask::Reset) && HasActiveTask(TikkorAutoTask::Reset);
}

bool TikkorCoreData::CanAutoBuff() const
{
    return UserPreferenceForTask(TikkorAutoTask::Buff) && HasActiveTask(TikkorAutoTask::Buff);
}

// Thresholds must ascend, as the count of those reached also serves as an index. With 100 and 300,
// 150 experience reaches one: level 2, progress 50 of 200, so 0.25. At 300 it is level 3, the
// maximum, with progress 0. An unknown core gets the defaults, level 1.
LevelInfo TikkorCoreData::GetLevelInfo() const
{
    const TikkorCoreDef* const def = OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(CoreID);
    if (!def)
        return {};
    const std::vector<std::int32_t>& thresholds = def->ExpThresholds;
    const auto reached = std::size_t(
        std::ranges::count_if(thresholds, [this](std::int32_t threshold) { return threshold <= ExpTotal; }));
    const std::int32_t from = reached > 0 ? thresholds[reached - 1] : 0;
    LevelInfo info;
    info.Level = std::int32_t(reached) + 1;
    info.IsMaxLevel = reached == thresholds.size();
    info.ExpGoal = (info.IsMaxLevel ? goalAboveLastLevel : thresholds[reached]) - from;
    info.ExpProgress = ExpTotal - from;
    info.ProgressPercent = double(info.ExpProgress) / info.ExpGoal;
    return info;
}

// Built from CoreID alone, so cores of the same kind share a key whatever their party.
BuffBoxKey TikkorCoreData::GetBuffBoxKey() const
{
    return {BuffBoxType::TikkorAuto, Symbol(base::Concat(CoreID))};
}

}
