#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Strengthens the damage of its effect by the heroes who stand in certain places, and by those of a certain kind. Who
// is both counts twice.
class MarvethSpellBombardmentHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectStacks* FindStacks() const; // or none
    void CountHeroes();
};

}
