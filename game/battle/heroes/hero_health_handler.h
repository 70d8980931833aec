#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Keeps a hero together with the effect keys that his health depends on. A field of the hero.
class HeroHealthHandler : public base::Object
{
public:
    explicit HeroHealthHandler(Hero& hero) : hero(hero) { }
    void Setup(EffectKeyCollection& keys) { effects = &keys; }

private:
    [[maybe_unused]] Hero& hero;
    [[maybe_unused]] EffectKeyCollection* effects = nullptr; // the hero's own
};

}
