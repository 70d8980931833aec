#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class ZelkaDiscoveryHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string EffectDescription(bool shortForm) const;
    std::int32_t BuffedHeroCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
