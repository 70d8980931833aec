#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A companion on the key's slot attacks whenever the hero there does: one of its own, or the slot's.
class AttackingCompanionHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void UpdateCompanion();
    void HeroAttackStarted(FormationSlot&, HeroAttackInstance&);

    FormationSlot* slot = nullptr;
    Weak<FormationCharacter> companion;
};

}
