#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Lets a key with "every_num_attacks" act at every so manieth attack.
class EveryAttackHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    bool ShouldActivate(); // counts one attack
    bool WillActivate() const; // at the next one

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
