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
    HeroPermanentEffect(std::int32_t heroID, std::string name, Ref<EffectDef> effect);

    const std::string Name; // empty for none
    EffectDef* GetEffectDef() const { return effect; } // or none
    EffectKeyCollection& EffectKeys() override; // kept by the party of its hero: PartyOf

    base::Object& AsObject() override { return *this; }
    Hero* AsHero() override; // the account's
    HeroPermanentEffect* AsHeroPermanentEffect() override { return this; }

private:
    const std::int32_t heroID;
    const Ref<EffectDef> effect;
};

}
