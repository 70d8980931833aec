#pragma once

#include "game/defs/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// In areas with certain weather the hero on a slot loses health each second. Each key has a handler of its own.
class WeatherBasedHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void CheckWeather();
    void Start();
    void Stop();
    bool HurtsNow() const;

    EffectKey* key = nullptr; // its owner
    Set<WeatherType> weathers;
    Ref<EffectKeyTimedAction> damage; // while it has the weather
};

}
