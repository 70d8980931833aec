#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VashkulZealotHandler : public ActiveEffectKeyHandler
{
public:
    Quad GetZealotStackCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
