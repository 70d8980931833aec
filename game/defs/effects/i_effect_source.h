#pragma once

#include "game/defs/i_ostvars_object.h"
#include "game/names.h"

namespace game
{

// An origin of effects: heroes, upgrades, feats, loot, buffs, monsters, attacks, campaign data. Ask it what it is with
// AsHero(), AsUpgradeDef() …
class IEffectSource : public virtual IOstvarsObject
{
};

}
