#pragma once

#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The monster looks like a hero of the party, who is gone from his place meanwhile. He comes back dead, unless the key
// says otherwise.
class BodySnatcherHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Take(FormationSlot&);
    void GiveBack();
    void SetBlocked(bool) const;

    Weak<Monster> monster;
    Weak<MonsterMimicValdrunAbilityHandler> mimicry;
    FormationSlot* place = nullptr; // of the one who was taken, or none
    Weak<Hero> taken;
};

}
