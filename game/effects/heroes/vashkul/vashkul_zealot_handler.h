#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VashkulZealotHandler : public ActiveEffectKeyHandler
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
