#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class KivessaDivineSenseHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetCurrentStanceName() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
