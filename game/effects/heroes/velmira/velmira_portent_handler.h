#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VelmiraPortentHandler : public BaseActiveEffectKeyHandler
{
public:
    float GetPortentTimeLeft() const; // seconds
    Quad GetTotalGivenPortentAmount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
