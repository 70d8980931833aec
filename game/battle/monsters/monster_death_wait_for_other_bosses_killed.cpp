/*
 * Keeps a dying monster idling in place until no other boss is left fighting, then hides it and
 * finishes its death. After the death actions it listens for kills in the campaign and tests the
 * condition again at each one. Deactivate ends the listening.
 */
#include "game/battle/monsters/monster_death_wait_for_other_bosses_killed.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

void MonsterDeathWaitForOtherBossesKilled::GoInternal()
{
    if (!DoAtDeathActions(false))
        return;
    controller->ActiveCampaign().EventDispatcher().MonsterKilled.Add(
        Bind<&MonsterDeathWaitForOtherBossesKilled::FinishDeathIfPossible>(this));
    monster->SetAnimation("idle"_sym, true);
    // Tested at once, since there may be no other boss and so no later kill to wait for.
    FinishDeathIfPossible();
}

void MonsterDeathWaitForOtherBossesKilled::FinishDeathIfPossible()
{
    // Dying bosses with this same death wait too. They don't count, or two of them would wait for each other.
    const auto fights = [this](const Monster* other) {
        return other != monster && other->Def().Boss
            && !(other->IsDying() && other->Def().DeathAnimation == monster->Def().DeathAnimation);
    };
    // The null test comes first, because the lambda reads the monster's definition and Deactivate
    // clears the pointer.
    if (!monster || std::ranges::any_of(controller->GetArea().ActiveMonsters(), fights))
        return;
    monster->HideMonsterAtDeath();
    DoDeathFinishedActions(true);
}

void MonsterDeathWaitForOtherBossesKilled::Deactivate()
{
    // The handler is pooled and would otherwise go on reacting to kills after its monster is gone.
    controller->ActiveCampaign().EventDispatcher().MonsterKilled.Remove(
        Bind<&MonsterDeathWaitForOtherBossesKilled::FinishDeathIfPossible>(this));
    monster = nullptr;
}

}
