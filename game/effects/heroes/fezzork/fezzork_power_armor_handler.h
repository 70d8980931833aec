#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class FezzorkPowerArmorHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetLightningLauncherCooldown(bool shortForm) const;
    std::string GetTinyBulwarkCooldown(bool shortForm) const;
    std::string GetPowerArmorMaxStacks() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
