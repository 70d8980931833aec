#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class FeswickExtraAttacksHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;
    std::string GetExtraDamageDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
