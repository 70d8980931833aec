#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VelmiraYeBeJudgedHandler : public ActiveEffectKeyHandler
{
public:
    Quad GetCurrentBuff() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
