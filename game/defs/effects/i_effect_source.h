#pragma once

#include "game/defs/i_ostvars_object.h"
#include "game/names.h"

namespace game
{

// What grants effects: hero, upgrade, feat, loot, buff, monster, campaign, attack. No members. hero, monster … are
// passed as they are.
class IEffectSource : public virtual IOstvarsObject
{
public:
};

}
