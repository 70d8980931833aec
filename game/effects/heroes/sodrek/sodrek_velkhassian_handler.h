#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Counts the friends of his who stand in the formation.
class SodrekVelkhassianHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void Update();
};

}
