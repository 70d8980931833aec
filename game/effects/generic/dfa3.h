#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After a completed area Quarrom may stay away from the next one. Somebody else stands in his place, who doesn't
// attack, and the party finds more gold.
class DFA3 : public BaseActiveEffectKeyHandler
{
public:
    static bool IsSwapped(Hero*); // whether the hero is away

protected:
    void AddEffect() override;
    void RemoveEffect() override { isAway = willLeave = false; }

private:
    void AreaCompleted();
    void HeroesAreOff();
    void Leave();
    void Return();

    bool isAway = false;
    bool willLeave = false;
    Ref<Effect> gold; // while he is away
};

}
