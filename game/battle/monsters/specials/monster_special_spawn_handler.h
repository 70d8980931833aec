#pragma once

#include "game/battle/forward.h"
#include "game/battle/monsters/specials/monster_special_handler_overrides.h"
#include "game/names.h"

namespace game
{

// A special arrival of a monster. Calls OnDone when it is there, also after Deactivate.
class MonsterSpecialSpawnHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source);
    Callbacks<void()> OnDone;
    virtual void Activate(const Json& /*details*/) { }
    virtual void Deactivate() { }
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const { return {}; }

protected:
    OstvarsGameController* controller = nullptr;
    Weak<Monster> source;
};

}
