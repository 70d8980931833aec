#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Gives areas of the adventure another quest.
class ChangeAreaQuest : public base::Object
{
public:
    explicit ChangeAreaQuest(const Json&);

    // An area's place in the adventure counts from 1.
    bool AppliesToArea(std::int32_t level, std::int32_t place) const;
    AreaDef& GetAreaDefReplacement(std::int32_t place, const AreaDef&); // the same each time
};

}
