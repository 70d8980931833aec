#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TamsivaleBimmeliMaskHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetHealingCharmDescription(bool shortForm) const;
    std::string GetToolsCharmDescirption(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
