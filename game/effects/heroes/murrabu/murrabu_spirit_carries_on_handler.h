#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class MurrabuSpiritCarriesOnHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::optional<Quad> GetBonusSpiritHealth(Hero*); // none without the ability

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
