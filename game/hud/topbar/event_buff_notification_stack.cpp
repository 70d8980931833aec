/*
 * Keeps a row of boxes, one for each special event that strengthens heroes. Init reads the whole
 * list from the user data, and the dispatcher's added and removed events then change it one event
 * at a time. Every change of the list ends in ShowEvents, which throws the row away and builds it
 * anew, so the boxes match the events in number and order.
 */
#include "game/hud/topbar/event_buff_notification_stack.h"

#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

namespace
{

float Gap()
{
    return engine::IsConsole() ? 10 : 4;
}

}

EventBuffNotificationStack::EventBuffNotificationStack(OstvarsGameController& controller) : controller(controller) { }

void EventBuffNotificationStack::Init()
{
    // Init can run again, but the handlers must be registered only once.
    if (!std::exchange(listens, true)) {
        ActiveCampaignEventDispatcher& party = controller.GameInstance().Events();
        party.EventEffectsAdded.Add(Bind<&EventBuffNotificationStack::EffectsAdded>(this));
        party.EventEffectsRemoved.Add(Bind<&EventBuffNotificationStack::EffectsRemoved>(this));
    }
    events.clear();
    for (SpecialEventHandler* const event : controller.GetUserData().SpecialEvents().Events())
        if (event->Active && event->EffectsByOstvar().Count() > 0)
            events.push_back(event);
    ShowEvents();
}

void EventBuffNotificationStack::EffectsAdded(ActiveCampaignData&, SpecialEventHandler& event)
{
    // An event that Init has already listed must not get a second box.
    if (std::ranges::count(events, &event) > 0)
        return;
    events.push_back(&event);
    ShowEvents();
}

void EventBuffNotificationStack::EffectsRemoved(ActiveCampaignData&, SpecialEventHandler& event)
{
    if (std::erase(events, &event) > 0)
        ShowEvents();
}

void EventBuffNotificationStack::ShowEvents()
{
    for (ActiveBuffBox* const box : boxes) {
        box->RemoveFromParent();
        box->Clear();
    }
    boxes.clear();
    for (SpecialEventHandler* const event : events) {
        const auto box = New<ActiveBuffBox>(controller);
        box->Init(*event);
        // The new box isn't in the list yet, so the first one lands at 0.
        box->SetX(float(boxes.size()) * (ActiveBuffBox::FixedSize + Gap()));
        addChild(box);
        boxes.push_back(box);
    }
}

float EventBuffNotificationStack::ActualWidth() const
{
    // No gap follows the last box: three boxes with a gap of 4 are three sizes and 8 wide.
    return boxes.empty() ? 0 : float(boxes.size()) * (ActiveBuffBox::FixedSize + Gap()) - Gap();
}

}
