/*
 * Builds the dragon and the boss from their own parts of the details, and gives each a reference
 * to the other whenever the effects are applied.
 */
#include "game/rules/active/invincible_boss_dragon_ally.h"

#include "game/rules/active/dragon_ally.h"
#include "game/rules/active/invincible_boss.h"

namespace game
{

InvincibleBossDragonAlly::InvincibleBossDragonAlly(const Json& details)
    : dragon(New<DragonAlly>(details["dragon"_sym])),
      boss(New<InvincibleBoss>(details["boss"_sym]))
{
}

void InvincibleBossDragonAlly::ApplyEffects(OstvarsGameController& controller)
{
    dragon->Init(controller, *boss);
    boss->Init(controller, *dragon);
}

void InvincibleBossDragonAlly::RemoveEffects()
{
    dragon->Outit();
    boss->Outit();
}

}
