#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class LiomaEchoesOfMorivexHandler : public ActiveEffectKeyHandler
{
public:
    IEffectOwner* NewGazeTarget() const; // or none
    std::int32_t GetCurrentGazeStacks() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
