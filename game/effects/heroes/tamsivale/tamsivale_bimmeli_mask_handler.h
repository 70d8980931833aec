#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class TamsivaleBimmeliMaskHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetHealingCharmDescription(bool shortForm) const;
    std::string GetToolsCharmDescirption(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
