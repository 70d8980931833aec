#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Hurts the monster that has the key, again and again.
class DamageTickerHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void DoDamage();

    engine::SimpleTimer ticker;
};

}
