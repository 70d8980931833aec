/*
 * Adds a stack for each second of an imitation in which every targetable monster is a boss. The
 * ticker runs only between the start and the end that Imitates reports, and the count goes back to
 * 0 at both, also when a new imitation replaces a running one.
 */
#include "game/effects/heroes/varrathon/varrathon_minion_meets_master_handler.h"

#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"

namespace game
{

VarrathonMinionMeetsMasterHandler::VarrathonMinionMeetsMasterHandler()
{
    ticker.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void VarrathonMinionMeetsMasterHandler::AddEffect()
{
    SetStacks(0);
    VarrathonImitationAbility::AddEffect();
}

void VarrathonMinionMeetsMasterHandler::RemoveEffect()
{
    SetStacks(0);
}

void VarrathonMinionMeetsMasterHandler::Imitates(const std::optional<std::string>& monster)
{
    SetStacks(0);
    if (monster)
        StartTimer(ticker, 1, Bind<&VarrathonMinionMeetsMasterHandler::Tick>(this), engine::Repeat::Loop);
    else
        ticker.Stop();
}

void VarrathonMinionMeetsMasterHandler::Tick()
{
    const MonsterList there = controller->GetArea().GetTargetableMonsters();
    // all_of is true for an empty list, so a field without monsters must be ruled out first.
    if (!there.empty() && std::ranges::all_of(there, [](const Monster* monster) { return monster->Def().Boss; }))
        AddStack();
}

}
