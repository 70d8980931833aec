#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Lets a key act only after its cooldown.
class CooldownSourceHeroHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override; // each new target begins the cooldown anew
    bool ShouldActivate(); // if it may, its cooldown begins anew

protected:
    void AddEffect() override { StartCooldown(); }

private:
    void StartCooldown();

    engine::SimpleTimer cooldown;
};

}
