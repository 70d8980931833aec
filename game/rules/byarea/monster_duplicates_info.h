#pragma once

#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

class MonsterDuplicatesInfo : public base::Object
{
public:
    std::int32_t DuplicateCount = 0;
    bool DuplicatesDropGold = false;
    std::string AllowedTags;
    Json DuplicateProperties;
    AddedPropertyControlFlag AffectsBossLevels{};
};

}
