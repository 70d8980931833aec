#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class MonsterOverrideAttackHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source, Hero* target);
    Callbacks<void()> OnDone;
    virtual bool DoOverrideAttack(const Json& details);
    virtual void Cancel();
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const;

protected:
    OstvarsGameController* controller = nullptr;
    Monster* source = nullptr;
    Hero* target = nullptr;
};

}
