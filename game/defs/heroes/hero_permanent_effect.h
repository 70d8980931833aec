#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class HeroPermanentEffect : public base::Object, public IEffectSource, public IEffectOwner
{
public:
    std::string Name; // empty for none
    EffectDef* GetEffectDef() const;
    EffectKeyCollection& EffectKeys(); // the campaign's as parent
    Hero* AsHero() override; // the account's

    base::Object& AsObject() override { return *this; }
};

}
