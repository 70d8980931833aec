#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TarvuSteelbonesHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int64_t SteelbonesStackCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
