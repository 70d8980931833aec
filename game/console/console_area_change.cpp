/*
 * Leads the party to another area when the stick is held sideways. Hold picks the direction, Start
 * checks whether it is possible, Update measures the time and Go makes the change. Forward goes as
 * soon as the time is up; backward counts up areas while held and goes on Release, or at once to
 * the first area with the trigger. GoOn leads forward without the stick.
 */
#include "game/console/console_area_change.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr float firstStep = 1, shortestStep = 0.25f; // seconds

}

ConsoleAreaChange::ConsoleAreaChange(QuellaneGameInstance& party) : party(party) { }

void ConsoleAreaChange::Hold(float x)
{
    const AreaStep wanted = x > 0 ? AreaStep::Next : x < 0 ? AreaStep::Previous : AreaStep::None;
    if (party.Controller()->Transitioning())
        return Cancel();
    // After a step by the stick, wentThere keeps the same press from starting another until Cancel
    // clears it.
    if (wanted != direction && !wentThere && !goesOn)
        Start(wanted);
}

// The stick that was pressed for this often moves a little, too, and a menu may open in the meantime. Neither ends it:
// nothing else would lead the party on.
void ConsoleAreaChange::GoOn()
{
    if (direction != AreaStep::None)
        return;
    Start(AreaStep::Next);
    // Start may have refused, and then nothing goes on.
    goesOn = direction == AreaStep::Next;
}

void ConsoleAreaChange::Start(AreaStep to)
{
    Cancel();
    const ActiveCampaignData& campaign = party.GetActiveCampaignData();
    const AreaLevel* const area = campaign.CurrentArea();
    // Back needs an area before this one, forward a finished quest.
    const bool possible = to == AreaStep::Previous ? campaign.CurrentAreaID() > 1 : area && area->QuestRemaining() < 1;
    if (possible)
        direction = to;
}

void ConsoleAreaChange::Cancel()
{
    direction = AreaStep::None;
    secondsHeld = 0;
    secondsNeeded = firstStep;
    areasBack = 0;
    wentThere = goesOn = false;
}

void ConsoleAreaChange::LoseStick()
{
    if (!goesOn)
        Cancel();
}

void ConsoleAreaChange::Release()
{
    if (goesOn)
        return;
    if (direction == AreaStep::Previous && areasBack > 0)
        Go();
    Cancel();
}

// The game may run faster than the player's thumb.
void ConsoleAreaChange::Update(float elapsed)
{
    if (direction == AreaStep::None)
        return;
    // Turns game time into the player's: at fourfold speed, 0.4 seconds count as 0.1. The lower
    // bound prevents a division by zero.
    secondsHeld += elapsed / std::max(party.CurrentTimeScaleMultiplier(), 0.01f);
    if (secondsHeld < secondsNeeded)
        return;
    if (direction == AreaStep::Next || trigger) {
        Go();
        // Cancel clears both flags, so goesOn is read before it and wentThere set after it.
        const bool byStick = !goesOn;
        Cancel();
        wentThere = byStick;
        return;
    }
    // Stops at area 1: from area 10 at most 9 back. The waits are 1, 0.5 and then 0.25 seconds, so
    // two seconds make four areas.
    areasBack = std::min(areasBack + 1, party.GetActiveCampaignData().CurrentAreaID() - 1);
    secondsNeeded = std::max(shortestStep, secondsNeeded / 2);
    secondsHeld = 0;
}

void ConsoleAreaChange::Go()
{
    // The cast is unchecked: the party's screen has to be a ConsoleOstvarsGameScreen.
    static_cast<ConsoleOstvarsGameScreen&>(*party.Screen()).StopDragHero();
    const ActiveCampaignData& campaign = party.GetActiveCampaignData();
    const std::int32_t here = campaign.CurrentAreaID(), farthest = campaign.HighestAvailableAreaLevel();
    const bool ahead = direction == AreaStep::Next;
    UserOptions::Instance().AutoProgressManualToggle(party, ahead && !trigger);
    // With the trigger, one area ahead or back to the first; without it, the farthest area or as
    // many back as were counted: 10 - 4 = 6.
    party.Controller()->SetActiveAreaByID(
        ahead ? (trigger ? std::min(here + 1, farthest) : farthest) : (trigger ? 1 : std::max(1, here - areasBack)),
        true);
}

}
