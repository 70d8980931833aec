/*
 * Defines the hooks of a monster's special ability, whose defaults do nothing or return an empty
 * Ref. Setup must come before Activate.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/battle/monsters/specials/monster_special_handler_overrides.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// An ability that a monster has as long as it lives.
class MonsterSpecialAbilityHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source);
    virtual void Activate(const Json& /*details*/) { }
    virtual void Deactivate() { }
    virtual void FiredProjectile(Projectile&) { }
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const { return {}; }

protected:
    OstvarsGameController* controller = nullptr;
    // Weak, so timers and callbacks must check it before use.
    Weak<Monster> source;
};

}
