#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Lets a key with a chance fail only so many times in a row.
class ChancePityTimerHandler : public BaseActiveEffectKeyHandler
{
public:
    bool CheckPityTimerAndDecrement(bool hit); // told of every roll; true makes it a success

protected:
    void AddEffect() override { misses = 0; }

private:
    std::int32_t misses = 0; // since the last success
};

}
