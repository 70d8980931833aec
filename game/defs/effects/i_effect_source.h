#pragma once

#include "game/defs/i_ostvars_object.h"
#include "game/names.h"

namespace game
{

// What can grant effects: heroes, upgrades, feats, loot, buffs, monsters, attacks, campaign data. Ask it what it is
// with AsHero(), AsUpgradeDef() …
class IEffectSource : public virtual IOstvarsObject
{
};

}
