#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VelmiraPortentHandler : public ActiveEffectKeyHandler
{
public:
    float GetPortentTimeLeft() const; // seconds
    Quad GetTotalGivenPortentAmount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
