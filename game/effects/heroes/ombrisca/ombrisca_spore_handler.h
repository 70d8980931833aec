#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class OmbriscaSporeHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetSporesUsedDescription(bool shortForm) const;
    std::int32_t NumReserveSpores() const;
    bool ReserveAtMaxSpores() const;
    std::int32_t SporesUsedThisArea() const;
    std::int32_t NumMonsterSpores() const; // now on monsters

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
