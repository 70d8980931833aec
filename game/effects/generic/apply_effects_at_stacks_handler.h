#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each other key of its effect is on while the key has so many stacks. Those without a number stay as they are.
class ApplyEffectsAtStacksHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SetEffects();

    std::vector<std::pair<EffectKeyHandler*, std::int32_t>> others; // with the stacks that they need
};

}
