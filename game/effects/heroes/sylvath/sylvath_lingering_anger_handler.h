#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class SylvathLingeringAngerHandler : public ActiveEffectKeyHandler
{
public:
    std::int64_t Stacks() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
