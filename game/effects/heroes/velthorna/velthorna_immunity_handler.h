#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Velthorna's ultimate applies other keys of the effect for a while, at most until the next area.
class VelthornaImmunityHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Protect();

    engine::SimpleTimer protection;
};

}
