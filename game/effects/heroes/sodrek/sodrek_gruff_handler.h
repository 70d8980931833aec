#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Switches on what his grumpiness does to the columns before him.
class SodrekGruffHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectKeyHandler* FindBuff() const; // or none
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void Update();
};

}
