#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class MhurradinsWillHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
