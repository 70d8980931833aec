#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Fields of the hero, whom everybody asks instead.
class HeroScaleHandler : public base::Object
{
public:
    explicit HeroScaleHandler(Hero&);
    void Setup(EffectKeyCollection&);
    void InitActive();
    void Remove();
    void SetScaleMod(Symbol key, float, bool instant, float seconds, Callback<void()>);
    float GetScaleMod() const;
};

}
