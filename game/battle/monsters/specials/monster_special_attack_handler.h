#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/specials/monster_special_handler_overrides.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// An attack of a monster that does something else than usual damage.
//
// Activate answers whether the attack is over. If not, CallOnDone ends it. The monster keeps the handler until then, or
// until it goes away itself and calls Cancel. Handlers are used again, so Activate reads all that it needs.
class MonsterSpecialAttackHandler : public base::Object
{
public:
    void Setup(OstvarsGameController&, Monster& source, Hero* target);
    Callbacks<void()> OnDone;
    virtual bool ActivateMelee(const Json& /*details*/) { return true; }
    virtual bool ActivateRanged(const Json& /*details*/, Projectile&) { return true; }
    virtual void Cancel() { }
    virtual void CallOnDone() { OnDone(); }
    virtual Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const { return {}; }

protected:
    bool HasFighters() const { return source && target; }
    bool TargetResists(const Json& details) const; // by the saving throw that the details may describe
    void HitTarget(double factor = 1); // with the damage of the monster's current attack
    bool HitEscort(); // escorts aren't carried around: they lose all their health. False for other heroes
    Ref<Effect> ApplyToTarget(EffectDef&) const;

    OstvarsGameController* controller = nullptr;
    Weak<Monster> source;
    Weak<Hero> target;
};

}
