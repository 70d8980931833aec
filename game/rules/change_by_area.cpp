/*
 * Decides which entry of a sorted schedule holds at a level. The level is first folded into the
 * loop, if there is one, then the last entry that has begun is looked up; in predictable mode a
 * seeded random number picks the entry instead. SetNewAreaAndCheckForChange stores the result as
 * the current index, which MakePlaceFor shifts when an entry is put in before it.
 */
#include "game/rules/change_by_area.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"

namespace game
{

namespace
{

constexpr std::int32_t scheduleSeed = 1000;
constexpr std::int32_t orderWithoutMinArea = 99999;

std::int32_t OrderOf(const MinAreaChange& entry)
{
    return entry.MinArea.value_or(orderWithoutMinArea);
}

}

void MinAreaChange::SetAreaRangeFrom(const Json& details)
{
    if (details.Has("min_area"_sym))
        MinArea = SafeRead::Int(details, "min_area"_sym);
    if (details.Has("max_area"_sym))
        MaxArea = SafeRead::Int(details, "max_area"_sym);
}

void AreaSchedule::ReadLoopAt(const Json& details)
{
    predictableRandom = SafeRead::Bool(details, "predictable_random"_sym);
    RecheckEveryArea = SafeRead::Bool(details, "recheck_every_area"_sym);
    if (details.Has("loop_at"_sym))
        loop = Loop{SafeRead::Int(details, "loop_at"_sym), SafeRead::Int(details, "loop_starts_at"_sym, 1)};
}

std::int32_t AreaSchedule::InLoop(std::int32_t level) const
{
    if (!loop || level < loop->At)
        return level;
    // With At 51 and StartsAt 1 the length is 50: level 51 becomes 1 and level 120 becomes 1 + 119
    // % 50 = 20. An At of 1 gives length 0, which must not reach the modulo.
    const std::int64_t length = std::int64_t(loop->At) - 1;
    const std::int64_t passed = std::int64_t(level) - 1;
    return static_cast<std::int32_t>(loop->StartsAt + (length == 0 ? passed : passed % length));
}

// Only the last entry that has begun counts: when its range is over, none takes its place.
std::optional<std::size_t> AreaSchedule::IndexInRange(std::int32_t level) const
{
    for (std::size_t index = Count(); index-- > 0;) {
        const MinAreaChange& entry = Entry(index);
        if (entry.MinArea && *entry.MinArea > level)
            continue;
        return entry.MaxArea && level > *entry.MaxArea ? std::nullopt : std::optional(index);
    }
    return {};
}

std::optional<std::size_t> AreaSchedule::IndexAt(std::int32_t level) const
{
    if (!predictableRandom)
        return IndexInRange(InLoop(level));
    // Levels divisible by 5 have no entry in this mode.
    if (Count() == 0 || level % 5 == 0)
        return {};
    return static_cast<std::size_t>(engine::Utils::GetSeededNthRandom(scheduleSeed, level)) % Count();
}

bool AreaSchedule::SetNewAreaAndCheckForChange(std::int32_t level)
{
    if (predictableRandom) {
        const std::optional<std::size_t> before = std::exchange(current, IndexAt(level));
        return level % 5 == 0 || current != before;
    }
    const std::int32_t levelInLoop = InLoop(level);
    // A second call for the same level reports no change, even with RecheckEveryArea.
    if (lastLevel == levelInLoop)
        return false;
    lastLevel = levelInLoop;
    const std::optional<std::size_t> before = std::exchange(current, IndexInRange(levelInLoop));
    return RecheckEveryArea || current != before;
}

std::size_t AreaSchedule::MakePlaceFor(const MinAreaChange& entry)
{
    std::size_t place = Count();
    // Stops at an equal order, so entries with the same MinArea stay in the order they were added.
    while (place > 0 && OrderOf(Entry(place - 1)) > OrderOf(entry))
        --place;
    if (current && *current < Count() && place <= *current)
        ++*current; // the same entry stays in force
    return place;
}

}
