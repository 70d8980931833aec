#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Each tick chooses the weakest hero, who is healed at this tick and some of the next.
class VostragAuraOfVitalityHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Update(float elapsed);
    void Heal();
    Hero* FindWeakest() const; // none if nobody is hurt

    float passed = 0; // seconds since the last tick
    Dictionary<Weak<Hero>, std::int32_t> ticksLeft;
};

}
