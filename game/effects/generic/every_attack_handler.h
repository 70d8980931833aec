#pragma once

#include "game/defs/forward.h"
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
    bool WillActivate() const { return count + 1 >= every; } // at the next one

protected:
    void AddEffect() override { }
    void RemoveEffect() override { }

private:
    void UpdatePeriod();

    Weak<UpgradeDef> upgrade; // the upgrade that the key comes from, or none
    std::int32_t baseEvery = 1;
    std::int32_t every = 1;
    std::int32_t count = 0; // attacks since it acted
};

}
