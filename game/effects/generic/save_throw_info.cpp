/*
 * Turns data into a list of steps, each with an upper bound of a stat and a chance in percent, and
 * rolls with the chance of the step into which a hero falls. The list is either given in full or
 * grown from a base. The first step that fits is taken, so the bounds have to rise.
 */
#include "game/effects/generic/save_throw_info.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/visuals/effects/pop_text.h"

namespace game
{

namespace
{

constexpr std::int32_t any = std::numeric_limits<std::int32_t>::max();

}

SaveThrowInfo::SaveThrowInfo(const Json& data)
{
    if (!data.IsNothing())
        Init(data);
}

void SaveThrowInfo::Init(const Json& data)
{
    // Init may run again on the same object, so old steps must go; a stat missing in the new data
    // keeps its former value.
    steps.clear();
    stat = SafeRead::GetSymbol(data, "stat"_sym, stat);
    saveText = SafeRead::GetString(data, "save_text"_sym);
    if (data.Has("stat_chances"_sym)) {
        for (const Json* const step : SafeRead::ListDictStrObj(data, "stat_chances"_sym))
            steps.push_back({SafeRead::Int(*step, "max"_sym, any), SafeRead::Float(*step, "chance"_sym)});
        return;
    }
    // A stat_base of 10, a stat_increment of 5, a base_chance of 20 and a chance of 30 give 20 up
    // to 14, 50 up to 19, 80 up to 24, and 110 beyond.
    const std::int32_t width = SafeRead::Int(data, "stat_increment"_sym, 1);
    const float more = SafeRead::Float(data, "chance"_sym, 10);
    float chance = SafeRead::Float(data, "base_chance"_sym);
    // Without growth the loop is skipped, and one step holds for all.
    for (std::int32_t upTo = SafeRead::Int(data, "stat_base"_sym) + width - 1;
        chance < 100 && more > 0 && steps.size() < 1000; upTo += width) {
        steps.push_back({upTo, chance});
        chance += more;
    }
    steps.push_back({any, chance});
}

bool SaveThrowInfo::DoSaveThrow(Hero* hero)
{
    if (!hero || hero->IsEscort())
        return false;
    const std::int32_t value = hero->StatFromString(stat);
    const auto step = std::ranges::find_if(steps, [value](const Step& one) { return one.upTo >= value; });
    // If listed steps all have a bound, a high stat can lie above the last one; its chance then
    // counts as zero.
    if (engine::Utils::RandomDouble() > (step == steps.end() ? 0 : step->chance) / 100)
        return false;
    if (!saveText.empty())
        hero->PopSlotText({.Text = saveText});
    return true;
}

}
