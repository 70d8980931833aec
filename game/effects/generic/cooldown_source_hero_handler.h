#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Lets a key act only after its cooldown.
class CooldownSourceHeroHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    bool ShouldActivate(); // if it may, its cooldown begins anew

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
