#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// One key of its effect acts only while monsters attack the hero.
class HeroUnderAttackEffectToggleHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void Update();

    EffectKeyHandler* switched = nullptr; // or none
};

}
