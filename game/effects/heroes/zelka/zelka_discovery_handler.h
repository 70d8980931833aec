#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class ZelkaDiscoveryHandler : public ActiveEffectKeyHandler
{
public:
    std::string EffectDescription(bool shortForm) const;
    std::int32_t BuffedHeroCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
