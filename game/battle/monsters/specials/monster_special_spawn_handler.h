#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Pooled for each class, made without arguments, by name from one table each. Setup is the only reset.
class MonsterSpecialSpawnHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source);
    Callbacks<void()> OnDone; // call it when finished
    virtual void Activate(const Json& details);
    virtual void Deactivate();
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const;

protected:
    OstvarsGameController* controller = nullptr;
    Monster* source = nullptr;
};

}
