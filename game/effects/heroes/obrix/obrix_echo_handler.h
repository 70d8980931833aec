#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class ObrixEchoHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetEchoEffectDetailsDesc(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
