#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class RandomMonsterInfoBase : public base::Object
{
public:
    Ref<MonsterDef> GetMonsterDef(OstvarsGameController&, std::int32_t level, const Json& addedProperties) const;
    std::vector<std::int32_t> PotentialMonsterIDs() const;
};

}
