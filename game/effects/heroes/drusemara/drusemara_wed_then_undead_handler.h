/*
 * Ties the hero's dead look to the lifetime of an effect key.
 */
#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The hero looks dead.
class DrusemaraWedThenUndeadHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
