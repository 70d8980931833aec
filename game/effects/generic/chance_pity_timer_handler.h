#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Lets a key with a chance fail only so many times in a row.
class ChancePityTimerHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    bool CheckPityTimerAndDecrement(bool hit); // told of every roll; true makes it a success

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
