#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// While any of these is there, the attack of skivverns stuns the heroes that it hits: each time in an area a second
// longer.
class SkivvernStunHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    double seconds = 1; // of the first stun
};

}
