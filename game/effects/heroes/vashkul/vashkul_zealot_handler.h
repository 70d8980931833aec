#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VashkulZealotHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetSynergyDescription(bool shortForm) const;
    std::string GetBloodRageDescription(bool shortForm) const;
    Quad GetZealotStackCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
