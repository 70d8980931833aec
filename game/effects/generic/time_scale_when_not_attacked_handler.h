#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class TimeScaleWhenNotAttackedHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetTimeUntilActiveDesc() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
