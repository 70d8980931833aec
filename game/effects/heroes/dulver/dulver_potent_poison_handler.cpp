/*
 * Fires an account event whenever the hero's own debuff collection adds an effect to a target.
 */
#include "game/effects/heroes/dulver/dulver_potent_poison_handler.h"

#include "game/user/account/user_event_dispatcher.h"

namespace game
{

void DulverPotentPoisonHandler::AddEffect()
{
    GenericDebuffOnAttackActiveEffectKeyHandler::AddEffect();
    listen(EffectCollectionHandler::EffectAddedToTarget(), Bind<&DulverPotentPoisonHandler::Poisoned>(this));
}

void DulverPotentPoisonHandler::Poisoned(EffectCollectionHandler& by)
{
    // Other collection handlers raise this event too; the address identifies his.
    if (&by == &DebuffCollectionHandler())
        UserEvents().FireSimpleEvent(*gameInstance, "DulverPotentPoisonApplied"_sym);
}

}
