#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VyndraFlamingWingsHandler : public BaseActiveEffectKeyHandler
{
public:
    Quad FlamingWingsBuffAmount() const;
    Quad BuffBaseAmount() const;
    Quad BuffStackAmount() const;
    std::int32_t FlamingWingsStacks() const;
    std::int32_t FlamingWingsMaxStacks() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
