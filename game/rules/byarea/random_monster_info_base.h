#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A monster that sometimes comes besides a regular one.
class RandomMonsterInfoBase : public base::Object
{
public:
    RandomMonsterInfoBase(double chance, const Json& details);

    // May be null.
    virtual Ref<MonsterDef> GetMonsterDef(OstvarsGameController&, std::int32_t level, const Json& addedProperties) const
        = 0;
    virtual std::vector<std::int32_t> PotentialMonsterIDs() const { return {}; } // those that a limit counts
    const double Chance;

protected:
    Json WithProperties(const Json& addedProperties) const;

private:
    Json::Dictionary properties; // for each of its monsters
};

}
