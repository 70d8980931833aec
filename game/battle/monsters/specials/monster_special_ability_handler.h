#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class MonsterSpecialAbilityHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source);
    virtual void Activate(const Json& details);
    virtual void Deactivate();
    virtual void FiredProjectile(Projectile&);
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const;

protected:
    OstvarsGameController* controller = nullptr;
    Monster* source = nullptr;
};

}
