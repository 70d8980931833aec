#pragma once

#include "base/singleton.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The rules for critical hits without effects. Read once.
class CritInfo : public base::Object, public base::Singleton<CritInfo>
{
public:
    CritInfo();
    bool IsCritEnabled() const { return isCritEnabled; }
    // "base_crit_chance_mod" or "base_crit_damage_mod".
    Quad GetDefaultChainPercent(IEffectOwner&, Symbol chain) const;

private:
    bool isCritEnabled = false;
    float heroChance = 0, heroDamage = 0; // percent
    float monsterChance = 0, monsterDamage = 0;
};

}
