#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/play_with_callback.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Every few seconds lightning strikes one of the heroes, who gets effects by it.
class FreakWeatherConditionsThunderstormHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void StrikeHero();
    void HitHero(Hero&);

    const Ref<engine::Drawable> lightning = New<engine::Drawable>();
    engine::SimpleTimer timer;
    engine::ManagedAnimationCallbackSet plays;
};

}
