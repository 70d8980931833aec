/*
 * Starts a monster's death from stored parameters and passes the two closing steps on to the
 * monster. Go fills the shared fields before it calls GoInternal, so a subclass can read them from
 * its first line.
 */
#include "game/battle/monsters/monster_death_animation_handler.h"

#include "game/battle/monsters/monster.h"

namespace game
{

void MonsterDeathAnimationHandler::Go(OstvarsGameController& party, const Json& parameters, Monster& dying,
    const LastHitInfo& blow, std::optional<std::int32_t> graphic)
{
    controller = &party;
    details = parameters;
    monster = &dying;
    killingBlow = blow;
    specialDeathGraphic = graphic;
    GoInternal();
}

bool MonsterDeathAnimationHandler::DoAtDeathActions(bool hide)
{
    // Taken before the call, because the actions may remove the monster and the raw pointer
    // wouldn't show it.
    const Weak<Monster> dying = monster;
    dying->DoAtDeathActions(hide);
    return dying && dying->Active();
}

void MonsterDeathAnimationHandler::DoDeathFinishedActions(bool shouldDeactivate)
{
    monster->DoDeathFinishedActions(shouldDeactivate);
}

}
