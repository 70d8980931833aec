#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class RuskelValdrunOfFessaliHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetYsmorrandBonusDescription(bool shortForm) const;
    std::int32_t GetActiveFessaliCount() const; // blessed heroes and Ruskel himself

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
