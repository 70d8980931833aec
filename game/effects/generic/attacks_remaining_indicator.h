#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Shows on a hero for how many more attacks a key counts.
class AttacksRemainingIndicator : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void UpdateCount(); // after "attacks_remaining" has changed

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
