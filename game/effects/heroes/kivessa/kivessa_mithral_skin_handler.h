#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class KivessaMithralSkinHandler : public ActiveEffectKeyHandler
{
public:
    bool IsManualEffectApplied() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
