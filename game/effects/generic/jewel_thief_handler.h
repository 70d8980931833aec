#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class JewelThiefHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;
    bool PermaUpgradeUnlocked(std::int32_t index) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
