#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VyndraFlamingWingsHandler : public ActiveEffectKeyHandler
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
