/*
 * Makes the hero appear dead while the effect lasts and cancels that on removal.
 */
#include "game/effects/heroes/drusemara/drusemara_wed_then_undead_handler.h"

#include "game/battle/heroes/hero.h"

namespace game
{

void DrusemaraWedThenUndeadHandler::AddEffect()
{
    if (hero)
        hero->AppearDead();
}

void DrusemaraWedThenUndeadHandler::RemoveEffect()
{
    if (hero)
        hero->CancelAppearDead();
}

}
