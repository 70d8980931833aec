#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class KivessaLastResortHandler : public BaseActiveEffectKeyHandler
{
public:
    Quad GetCurrentBuffAmount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
