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

    struct Look {
        std::int32_t GraphicID = 0;
        Vector2 Place{45, 40}; // on the slot
    };
    virtual std::optional<Look> OwnCompanion() const; // none: the slot's first
    virtual void HeroAttacks(Hero&, AttackDef&); // with a base attack

    FormationSlot* slot = nullptr;
    Weak<FormationCharacter> companion;

private:
    void UpdateCompanion();
    void HeroAttackStarted(FormationSlot&, HeroAttackInstance&);
};

}
