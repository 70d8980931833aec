#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/specials/monster_special_handler_overrides.h"
#include "game/names.h"

namespace game
{

// Replaces a ranged attack. Calls OnDone when the attack is over, also after Cancel.
// Cancel is called when the attack takes too long, and when the monster dies or leaves the area.
class MonsterOverrideAttackHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source, Hero* target);
    Callbacks<void()> OnDone;
    virtual bool DoOverrideAttack(const Json& /*details*/) { return false; }
    virtual void Cancel() { }
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const { return {}; }

protected:
    OstvarsGameController* controller = nullptr;
    Weak<Monster> source;
    Weak<Hero> target;
};

}
