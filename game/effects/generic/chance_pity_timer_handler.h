#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Lets a key with a chance fail only so many times in a row.
class ChancePityTimerHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    bool CheckPityTimerAndDecrement(bool hit); // told of every roll; true makes it a success

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
