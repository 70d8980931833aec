/*
 * Hides a hero in his slot and disables him by an effect while a monster holds him. Hold and
 * Release mirror each other, and slot tells whether there is something to undo.
 */
#include "game/battle/monsters/specials/held_hero.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

Ref<EffectDef> DisablesHero()
{
    return EffectDef::GetEffectDefFromString("disable_hero_properties,0,0,0,1");
}

bool HeldHero::CanHold(const Hero& hero)
{
    // Hold locks the alpha, so a locked slot means that the hero is taken.
    return hero.Slot() && !hero.Slot()->HeroAlphaLocked();
}

void HeldHero::Hold(OstvarsGameController& controller, Monster& by, Hero& held)
{
    // One object holds one hero at most, so the one before is freed first.
    Release();
    if (!held.Slot())
        return;
    slot = held.Slot();
    slot->AddHolder();
    // Set before the lock; Release unlocks before it restores the alpha.
    slot->SetHeroAlpha(0);
    slot->LockHeroAlpha(true);
    stunEffect = New<Effect>(&controller, &by, DisablesHero(), &held);
    stunEffect->CheckRequirementsAndApply();
}

void HeldHero::Release()
{
    // Emptied first, so a second Release finds nothing to undo.
    FormationSlot* const left = std::exchange(slot, nullptr);
    if (!left)
        return;
    left->RemoveHolder();
    left->LockHeroAlpha(false);
    left->SetHeroAlpha();
    std::exchange(stunEffect, nullptr)->UnApplyDestroy();
}

}
