#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class JewelThiefHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;
    bool PermaUpgradeUnlocked(std::int32_t index) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
