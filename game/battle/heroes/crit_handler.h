#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// The chance and bonus of its owner's critical hits. A field of each hero and monster.
class CritHandler : public base::Object
{
public:
    explicit CritHandler(IEffectOwner&);
    void Setup(); // once there are effect keys
    void InitActive(OstvarsGameController&);
    void Remove();
    void CheckEffectAmountChanged(Symbol key);
    Quad CritChancePercent() const { return chance.percent; }
    Quad CritDamagePercent() const { return damage.percent; }
    // Rolls for one hit. The attack's id lets keys count that are for some attacks only.
    CritInstance CreateCritInstance(IEffectOwner* target, std::optional<std::int32_t> attackID = {});

private:
    struct Part {
        Symbol setting; // keys that set the base
        Symbol chain; // what changes it
        Quad percent;
    };
    void UpdateChance() { Update(chance); }
    void UpdateDamage() { Update(damage); }
    void Update(Part&);
    EffectKeyQueryParams Query() const;

    IEffectOwner& owner;
    OstvarsGameController* controller = nullptr; // while the owner is in play
    Part chance;
    Part damage;
};

}
