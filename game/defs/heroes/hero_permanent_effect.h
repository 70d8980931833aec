#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// An effect that a hero always has.
class HeroPermanentEffect : public base::Object, public IEffectSource, public IEffectOwner
{
public:
    std::string Name; // empty for none
    EffectDef* GetEffectDef() const;
    EffectKeyCollection& EffectKeys() override; // their parent is the campaign data's

    base::Object& AsObject() override { return *this; }
    Hero* AsHero() override; // the account's
    HeroPermanentEffect* AsHeroPermanentEffect() override { return this; }
};

}
