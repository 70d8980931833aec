#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class MonsterSpecialHandlerOverrides : public base::Object
{
public:
    MonsterSpecialHandlerOverrides(OstvarsGameController&, Monster&);
    virtual std::optional<std::int32_t> GetOverrideNumTargets() const;
    virtual Ref<Target> GetOverrideNextTarget() const;
    virtual std::optional<bool> OverrideNeedsHeroTargets() const;
    virtual void GetDetails(const Json&);
};

}
