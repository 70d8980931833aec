#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class FezzorkPowerArmorHandler : public BaseActiveEffectKeyHandler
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
