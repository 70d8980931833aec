#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Primes a monster every few seconds.
class YsvelStormAuraV2Handler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Prime();
    void DataChanged();

    engine::SimpleTimer timer;
};

}
