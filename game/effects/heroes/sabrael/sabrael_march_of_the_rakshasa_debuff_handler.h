#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Gives the monster that it lies on more tags.
class SabraelMarchOfTheRakshasaDebuffHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    Weak<Monster> monster;
    std::vector<Symbol> tags;
};

}
