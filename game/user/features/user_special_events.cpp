/*
 * Keeps the account's list of event runs in step with the server's answers and passes play, saving
 * and party changes on to the runs. While the list is empty a reading simply fills it; later ones
 * update runs in place, matched by event id and instance, so a run keeps its object from one
 * answer to the next. Some lookups take the first match, so they depend on the order that ReadData
 * leaves: runs with a token first, and new runs before former ones within each group.
 */
#include "game/user/features/user_special_events.h"

#include "engine/foundation/safe_read.h"
#include "game/user/account/user_data.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

// --- Reading and saving

void UserSpecialEvents::ReadData(const Json& details)
{
    NextEventId = SafeRead::Int(details, "next_event"_sym);
    FirstEventId = SafeRead::Int(details, "first_event"_sym);
    TimeToNextEmergenceEvent.Init(SafeRead::Int(details, "next_emergence_start_time"_sym));
    TimeToNextChange.Init(SafeRead::Int(details, "seconds_to_next_change"_sym));
    if (events.empty()) {
        // There is nothing to match yet, so each record becomes a run, without the checks made
        // below.
        for (const Json& record : details["event_details"_sym].Items())
            events.emplace_back(New<SpecialEventHandler>())->ReadData(record);
    } else {
        if (details.Has("event_details"_sym)) // it has those that go on: the others may have ended early
            for (const Ref<SpecialEventHandler>& event : events) {
                // A run that no record below names stays like this. An answer without
                // `event_details` says nothing about ends and leaves the runs as they are.
                event->Active = false;
                event->EndsAt = 0;
            }
        // Collected apart, so that GetEvent finds only runs known before this answer and `events`
        // doesn't change while records are matched.
        std::vector<Ref<SpecialEventHandler>> added;
        for (const Json& record : details["event_details"_sym].Items()) {
            if (!record.Has("details"_sym) || !record.Has("event_id"_sym) || !record.Has("event_instance"_sym))
                continue;
            const std::int32_t id = SafeRead::Int(record, "event_id"_sym);
            SpecialEventHandler* event = GetEvent(id, SafeRead::Int(record, "event_instance"_sym));
            // Say instance 2 of event 7 is known and a record tells of instance 3: the exact
            // lookup finds nothing, the one by id alone finds instance 2, which is made inactive,
            // and instance 3 gets an object of its own.
            if (!event) {
                if (SpecialEventHandler* const former = GetEvent(id))
                    former->Active = false; // its end would take the new run's buff away
                event = added.emplace_back(New<SpecialEventHandler>());
            }
            event->ReadData(record);
        }
        events.insert(events.begin(), added.begin(), added.end()); // before former runs, which stay
        for (const Ref<SpecialEventHandler>& event : events)
            event->SetTokenTimer(0);
    }
    // Stable, so that new runs stay ahead of former ones within both groups; GetActiveEvent
    // thereby prefers an active run with a token.
    std::ranges::stable_partition(
        events, [](const Ref<SpecialEventHandler>& event) { return event->EventToken != nullptr; });
}

void UserSpecialEvents::AddSaveData(Json& save, bool)
{
    Json::List saved;
    for (const Ref<SpecialEventHandler>& event : events)
        saved.push_back(event->GetSaveData());
    save.Set("events"_sym, std::move(saved));
}

void UserSpecialEvents::SaveFailed()
{
    for (const Ref<SpecialEventHandler>& event : events)
        event->SaveFailed();
}

// --- Events

SpecialEventHandler* UserSpecialEvents::GetEvent(std::int32_t eventID, std::int32_t instance) const
{
    SpecialEventHandler* found = nullptr;
    // Pairs compare their first part first: a begun instance 3 beats an instance 4 that hasn't
    // begun, and between two begun runs the higher instance wins. On a tie the earlier one in the
    // list stays.
    const auto rank = [](const SpecialEventHandler& event) { return std::pair(event.HasBegun(), event.EventInstance); };
    for (const Ref<SpecialEventHandler>& event : events)
        if (event->EventID == eventID && (instance == -1 || event->EventInstance == instance)
            && (!found || rank(*event) > rank(*found)))
            found = event;
    return found;
}

SpecialEventHandler* UserSpecialEvents::GetActiveEvent() const
{
    const auto found
        = std::ranges::find_if(events, [](const Ref<SpecialEventHandler>& event) { return event->Active; });
    return found == events.end() ? nullptr : found->Get();
}

SpecialEventHandler* UserSpecialEvents::GetActiveEmergenceEvent() const
{
    // Only the first emergence run is asked whether it is active. A former run standing before the
    // present one would hide it.
    const auto found
        = std::ranges::find_if(events, [](const Ref<SpecialEventHandler>& event) { return event->IsEmergenceEvent; });
    return found != events.end() && (*found)->IsEmergenceActive() ? found->Get() : nullptr;
}

SpecialEventHandler* UserSpecialEvents::GetEventByChestType(std::int32_t chestTypeID) const
{
    for (const Ref<SpecialEventHandler>& event : events)
        for (const Ref<SpecialEventYearData>& year : event->Years)
            if (year->PremiumChestTypeID == chestTypeID)
                return event;
    return nullptr;
}

Quad UserSpecialEvents::GetCorruptedGemDisplayAmount() const
{
    const SpecialEventHandler* const event = GetActiveEmergenceEvent();
    // Without an active emergence event, or if it has no gem info, the amount comes from
    // GemsWithoutEvent, so there is something to count between events too.
    return (event && event->EventGem ? *event->EventGem : GemsWithoutEvent()).InventoryCount();
}

CorruptedGemInfo& UserSpecialEvents::GemsWithoutEvent() const
{
    // Made once and then kept, so later calls return the same object.
    if (!gemsWithoutEvent)
        gemsWithoutEvent = New<CorruptedGemInfo>();
    return *gemsWithoutEvent;
}

// --- During play

// Players who have never reset see only promotions.
void UserSpecialEvents::InitActive()
{
    if (ParentUser().StatHandler().Resets == 0)
        std::erase_if(events, [](const Ref<SpecialEventHandler>& event) { return !event->IsMiniEvent; });
    for (const Ref<SpecialEventHandler>& event : events)
        event->InitActive();
}

void UserSpecialEvents::ResetActive()
{
    for (const Ref<SpecialEventHandler>& event : events)
        event->ResetActiveEvent();
}

void UserSpecialEvents::Update(float, bool)
{
    // Both arguments are ignored: runs are checked for their end in a paused pass too.
    for (const Ref<SpecialEventHandler>& event : events)
        event->CheckStopEvent();
}

void UserSpecialEvents::InstanceActivated(QuellaneGameInstance& party)
{
    // A run that isn't active but has time left is passed on only if GetEvent picks it among the
    // runs with its id.
    for (const Ref<SpecialEventHandler>& event : events)
        // None that is over, and no former run beside the present one.
        if (event->Active || (event->TimeLeft() > 0 && event == GetEvent(event->EventID)))
            event->InstanceActivated(party);
}

void UserSpecialEvents::InstanceDeactivated(QuellaneGameInstance& party)
{
    // Goes to all runs, without the test made on activation: one may have ended since then and
    // still have something to undo in the party.
    for (const Ref<SpecialEventHandler>& event : events)
        event->InstanceDeactivated(party);
}

}
