#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Does nothing itself: heroes' health counts the key's amount.
class TuppardFriendlyProtectionHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override { }
};

}
