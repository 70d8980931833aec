#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A field of each hero and monster.
class CritHandler : public base::Object
{
public:
    explicit CritHandler(IEffectOwner&);
    void Setup(); // once there are effect keys
    void InitActive(OstvarsGameController&);
    void Remove();
    void CheckEffectAmountChanged(Symbol key);
    Quad CritChancePercent() const;
    Quad CritDamagePercent() const;
    CritInstance CreateCritInstance(IEffectOwner* target, std::optional<std::int32_t> attackID = {});
};

}
