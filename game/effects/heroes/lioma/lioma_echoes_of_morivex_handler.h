#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class LiomaEchoesOfMorivexHandler : public BaseActiveEffectKeyHandler
{
public:
    IEffectOwner* NewGazeTarget() const; // or none
    std::int32_t GetCurrentGazeStacks() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
