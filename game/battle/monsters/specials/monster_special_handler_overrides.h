#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Decides how many projectiles an attack fires, and at what. The first override with an answer wins; without
// one, the attack itself decides. A monster keeps those of its attacks.
class MonsterSpecialHandlerOverrides : public base::Object
{
public:
    MonsterSpecialHandlerOverrides(OstvarsGameController& controller, Monster& monster)
        : controller(controller),
          monster(monster)
    {
    }
    virtual std::optional<std::int32_t> GetOverrideNumTargets() const { return {}; }
    virtual Ref<Target> GetOverrideNextTarget() const { return {}; }
    virtual std::optional<bool> OverrideNeedsHeroTargets() const { return {}; }
    virtual void GetDetails(const Json&) { } // before each projectile

protected:
    OstvarsGameController& controller;
    Monster& monster;
};

}
