#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class GharvoResurrectionHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetChargesDescString() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
