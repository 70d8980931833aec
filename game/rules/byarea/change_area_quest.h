#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Gives some areas of the adventure a plain copy of their definition, without the quest of their own.
class ChangeAreaQuest : public base::Object
{
public:
    explicit ChangeAreaQuest(const Json&);

    // Places count from 1; adventures with few areas go through them again.
    bool AppliesToArea(std::int32_t level, std::int32_t place) const;
    AreaDef& GetAreaDefReplacement(std::int32_t place, const AreaDef&); // always the same for a place

private:
    enum class Replaces { All, NonBoss, Boss, Specific };

    Replaces replaces = Replaces::Specific;
    Set<std::int32_t> places;
    Dictionary<std::int32_t, Ref<AreaDef>> replacements;
};

}
