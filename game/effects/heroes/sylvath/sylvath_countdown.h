#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// An ability whose text shows how many seconds are left.
class SylvathCountdown : public BaseActiveEffectKeyHandler
{
protected:
    SylvathCountdown();
    void RemoveEffect() override;
    void CountDown(float seconds, Callback<void()> then); // anew if it counts already
    void StopCountdown();

private:
    void ShowSeconds(std::int32_t);

    engine::SimpleTimer countdown;
};

}
