#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Puts an effect on some monsters, drawn by lot.
class ApplyEffectToRandomMonsters : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
};

}
