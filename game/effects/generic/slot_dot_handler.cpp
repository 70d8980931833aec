/*
 * A timed action that costs heroes a share of their greatest health, either on one slot or, if
 * none was given, on each slot of the formation. Execute picks the slots and Hurt works out the
 * damage for each.
 */
#include "game/effects/generic/slot_dot_handler.h"

#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

SlotDOTHandler::SlotDOTHandler(bool canKill, double part, FormationSlot* slot, Callback<double(double)> partModifier)
    : canKill(canKill),
      part(part),
      slot(slot),
      partModifier(std::move(partModifier))
{
    Active = true;
}

bool SlotDOTHandler::Execute(OstvarsGameController& controller, bool)
{
    if (slot)
        Hurt(*slot);
    else
        for (FormationSlot* const one : controller.GetFormation().Slots())
            Hurt(*one);
    return true;
}

void SlotDOTHandler::Hurt(FormationSlot& one) const
{
    const Hero* const hero = one.GetHero();
    if (!hero || hero->MaxHealth() == 0)
        return;
    // The part is a fraction: 0.1 of 500 is 50. If it mustn't kill, a hero with 30 health loses
    // 29, and one with 1 or less loses nothing.
    double amount = (partModifier ? partModifier(part) : part) * hero->MaxHealth();
    if (!canKill)
        amount = std::min(amount, std::max(0., hero->Health() - 1));
    one.DamageHero(amount, nullptr, HeroDamageType::Other, {.HeroPopDamage = true});
}

}
