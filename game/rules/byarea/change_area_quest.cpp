/*
 * Decides which areas a quest replaces and supplies their new definitions. The constructor reads a
 * group of levels or a set of areas, which AppliesToArea then tests.
 */
#include "game/rules/byarea/change_area_quest.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/battle/area_def.h"

namespace game
{

ChangeAreaQuest::ChangeAreaQuest(const Json& details)
{
    const Symbol which = SafeRead::GetSymbol(details, "replace"_sym);
    if (which == "all"_sym)
        replaces = Replaces::All;
    else if (which == "non_boss"_sym)
        replaces = Replaces::NonBoss;
    else if (which == "boss"_sym)
        replaces = Replaces::Boss;
    else
        places = SafeRead::IntSet(details, "areas"_sym);
}

bool ChangeAreaQuest::AppliesToArea(std::int32_t level, std::int32_t place) const
{
    switch (replaces) {
    case Replaces::All:
        return true;
    case Replaces::NonBoss:
        // Multiples of five are boss levels: 10 is one, 12 isn't.
        return level % 5 != 0;
    case Replaces::Boss:
        return level % 5 == 0;
    case Replaces::Specific:
        break;
    }
    return places.Contains(place);
}

AreaDef& ChangeAreaQuest::GetAreaDefReplacement(std::int32_t place, const AreaDef& original)
{
    Ref<AreaDef>& replacement = replacements[place];
    // Copied at the first request for a place; later calls return the same object and ignore the
    // original.
    if (!replacement) {
        replacement = New<AreaDef>();
        replacement->CopyFrom(original);
    }
    return *replacement;
}

}
