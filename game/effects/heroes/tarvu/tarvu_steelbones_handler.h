#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class TarvuSteelbonesHandler : public ActiveEffectKeyHandler
{
public:
    std::int64_t SteelbonesStackCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
