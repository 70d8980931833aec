#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Quarrom gives all heroes temporary health in each new area, unless he is away.
class DFA2 : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Protect();
};

}
