#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class MonsterSpecialAttackHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source, Hero* target);
    Callbacks<void()> OnDone;
    virtual bool ActivateMelee(const Json& details);
    virtual bool ActivateRanged(const Json& details, Projectile&); // false: the caller calls CallOnDone
    virtual void Cancel();
    virtual void CallOnDone();
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const;

    // Its overrides are none unless a subclass has some. It is asked of a prototype, so use only the arguments.

protected:
    OstvarsGameController* controller = nullptr;
    Monster* source = nullptr;
    Hero* target = nullptr;
};

}
