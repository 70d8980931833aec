#pragma once

#include "game/names.h"
#include "game/rules/byarea/added_property_control_flag.h"

namespace game
{

// Each monster comes with copies of itself.
class MonsterDuplicatesInfo : public base::Object
{
public:
    explicit MonsterDuplicatesInfo(const Json&);

    std::int32_t DuplicateCount = 0;
    bool DuplicatesDropGold = false;
    std::string AllowedTags; // an expression; empty: all monsters
    Json DuplicateProperties;
    AddedPropertyControlFlag AffectsBossLevels = AddedPropertyControlFlag::False;
};

}
