#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// An attack gives its hero temporary health for each monster that it hit or killed. It drains away, and with its last
// point the effect ends. Each key has one of its own.
class TimedTemporaryHPEffectHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void Drain(float elapsed);
    void Lost();
    double Amount() const;

    EffectKey* key = nullptr; // its owner
    Weak<Hero> hero;
    double baseAmount = 0;
};

}
