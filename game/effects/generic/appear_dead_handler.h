#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Makes the hero look dead.
class AppearDeadHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
