/*
 * Keeps a list of gamepad targets in step with the monsters and distractions on the battlefield.
 * Init adds those already there and subscribes to the battle's events, which then add and remove
 * single targets or empty the list when the area changes. Clear undoes all of it, and the active
 * flag makes repeated calls of either harmless. ActiveElements hands out those targets that can be
 * selected at the moment.
 */
#include "game/console/attack_screen_controller.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/gamepad_target.h"
#include "game/console/ultimates_wheel_handler.h"
#include "game/visuals/background/distraction.h"
#include "game/visuals/background/distraction_controller.h"

namespace game
{

AttackScreenController::AttackScreenController(OstvarsGameController& controller)
    : controller(controller),
      wheel(New<UltimatesWheelHandler>(controller))
{
}

void AttackScreenController::Init()
{
    // A second Init would subscribe twice and list each monster twice.
    if (std::exchange(active, true))
        return;
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
    events.MonsterSpawned.Add(Bind<&AttackScreenController::AddMonster>(this));
    events.MonsterKilledPreDeactivate.Add(Bind<&AttackScreenController::RemoveMonster>(this));
    events.DistractionSpawned.Add(Bind<&AttackScreenController::AddDistraction>(this));
    events.DistractionRemoved.Add(Bind<&AttackScreenController::RemoveDistraction>(this));
    events.AreaChanged.Add(Bind<&AttackScreenController::ClearElements>(this));
    // These appeared before the subscriptions above, so no event will report them.
    for (const Ref<Monster>& monster : controller.GetArea().ActiveMonsters())
        AddMonster(campaign, *monster);
    for (const Ref<Distraction>& distraction : controller.GetArea().GetDistractionController().ActiveDistractions())
        AddDistraction(campaign, *distraction);
}

void AttackScreenController::Clear()
{
    if (!std::exchange(active, false))
        return;
    // Each handler added in Init needs its counterpart here, or the events would go on calling
    // this object after Clear.
    ActiveCampaignEventDispatcher& events = controller.ActiveCampaign().EventDispatcher();
    events.MonsterSpawned.Remove(Bind<&AttackScreenController::AddMonster>(this));
    events.MonsterKilledPreDeactivate.Remove(Bind<&AttackScreenController::RemoveMonster>(this));
    events.DistractionSpawned.Remove(Bind<&AttackScreenController::AddDistraction>(this));
    events.DistractionRemoved.Remove(Bind<&AttackScreenController::RemoveDistraction>(this));
    events.AreaChanged.Remove(Bind<&AttackScreenController::ClearElements>(this));
    ClearElements();
}

void AttackScreenController::Update(float elapsed)
{
    if (active && wheel->Active)
        wheel->Update(elapsed);
}

engine::GamepadElements AttackScreenController::ActiveElements() const
{
    engine::GamepadElements elements;
    // Asked anew at each call; a target that can't be selected now stays in the list.
    for (const Ref<GamepadTarget>& target : targets)
        if (target->IsSelectable())
            elements.push_back(target);
    return elements;
}

// --- Adding and removing targets

void AttackScreenController::AddMonster(ActiveCampaignData&, Monster& monster)
{
    targets.push_back(New<GamepadMonster>(controller.GetArea(), monster));
}

void AttackScreenController::RemoveMonster(ActiveCampaignData&, Monster& monster)
{
    Remove(monster);
}

void AttackScreenController::AddDistraction(ActiveCampaignData&, Distraction& distraction)
{
    targets.push_back(New<GamepadDistraction>(distraction));
}

void AttackScreenController::RemoveDistraction(ActiveCampaignData&, Distraction& distraction)
{
    Remove(distraction);
}

void AttackScreenController::Remove(const base::Object& gone)
{
    std::erase_if(targets, [&](const Ref<GamepadTarget>& target) {
        // Compares by identity, not by value. Targets whose object no longer exists are swept out
        // along with the one that was asked for.
        const bool isGone = !target->Target() || target->Target() == &gone;
        // Before the erasing, while the target still exists.
        if (isGone)
            target->Leave();
        return isGone;
    });
}

void AttackScreenController::ClearElements()
{
    // The list is already empty when the loop begins, so whatever Leave sets off finds no old
    // targets in it; the exchanged ones live until the loop ends.
    for (const Ref<GamepadTarget>& target : std::exchange(targets, {}))
        target->Leave();
}

}
