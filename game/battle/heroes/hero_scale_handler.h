#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// The drawn size of a hero: the product of what each key asks for. A field of the hero, whom everybody asks instead.
class HeroScaleHandler : public base::Object
{
public:
    explicit HeroScaleHandler(Hero& hero) : hero(hero) { }
    void Setup(EffectKeyCollection&);
    void InitActive();
    void Remove();
    void SetScaleMod(Symbol key, float, bool instant, float seconds, Callback<void()>);
    float GetScaleMod() const;

private:
    void Apply(bool instant, float seconds, Callback<void()>);
    void EffectKeysChanged();
    void SlotChanged(ActiveCampaignData&, Hero&);

    Hero& hero;
    Dictionary<Symbol, float> factors;
};

}
