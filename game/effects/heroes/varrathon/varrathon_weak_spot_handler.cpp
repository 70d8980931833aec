/*
 * Counts kills of monsters whose name is the imitated one, and starts from 0 whenever an imitation
 * begins, changes or ends.
 */
#include "game/effects/heroes/varrathon/varrathon_weak_spot_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

void VarrathonWeakSpotHandler::AddEffect()
{
    listen(campaignEvents->MonsterKilled, Bind<&VarrathonWeakSpotHandler::MonsterKilled>(this));
    VarrathonImitationAbility::AddEffect();
}

void VarrathonWeakSpotHandler::RemoveEffect()
{
    Imitates({});
}

void VarrathonWeakSpotHandler::Imitates(const std::optional<std::string>& monster)
{
    imitated = monster;
    SetStacks(0);
}

void VarrathonWeakSpotHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // An empty optional equals no name, so nothing counts outside an imitation.
    if (monster.Def().Name == imitated)
        AddStack();
}

}
