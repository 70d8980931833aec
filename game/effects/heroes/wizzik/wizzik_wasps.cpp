/*
 * Keeps the list of buffs that the derived handlers fill and ends them together, and tells which
 * heroes stand next to this one.
 */
#include "game/effects/heroes/wizzik/wizzik_wasps.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/effects/core/effect.h"

namespace game
{

void WizzikWasps::RemoveEffect()
{
    for (const Ref<WizzikWaspBuff>& buff : std::exchange(buffs, {}))
        buff->End();
}

bool WizzikWasps::IsBesideHim(const Hero& other) const
{
    // Adjacency is read from the other hero's slot definition. A hero without a slot is beside
    // nobody.
    const FormationSlot* const slot = other.Slot();
    return slot && hero->Slot() && slot->SlotDef()
        && std::ranges::find(slot->SlotDef()->Adjacent, hero->Slot()->SlotID()) != slot->SlotDef()->Adjacent.end();
}

void WizzikWasps::AddBuff(EffectDef* def)
{
    if (def)
        buffs.push_back(New<WizzikWaspBuff>(*hero, effect->Source(), *def));
}

}
