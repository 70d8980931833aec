#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VosmariHordesPersonHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
