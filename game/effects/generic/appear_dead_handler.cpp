/*
 * Turns the dead look on in AddEffect and off in RemoveEffect; without a hero both do nothing.
 */
#include "game/effects/generic/appear_dead_handler.h"

#include "game/battle/heroes/hero.h"

namespace game
{

void AppearDeadHandler::AddEffect()
{
    if (hero)
        hero->AppearDead();
}

void AppearDeadHandler::RemoveEffect()
{
    if (hero)
        hero->CancelAppearDead();
}

}
