/*
 * Keeps the notices in the order they were added and leaves their placing to the subclass's Place.
 * Adding and removing one end in Restack, which first drops the notices whose definition is gone.
 * Update compares the player's click rate with a limit and tells the notices only when the answer
 * changes.
 */
#include "game/hud/notices/notice_stack.h"

#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/notice.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr float fastClicks = 2; // a second

}

// Features may end without a word.
void NoticeStack::Restack()
{
    // Goes through a copy, as the erase would upset a loop over the list itself. The copy's Refs
    // also keep an erased notice alive for the call after it.
    for (Notice* const notice : std::vector(notices))
        if (!notice->NotificationDef()) {
            std::erase(notices, notice);
            notice->SetParentStack(nullptr, false);
        }
    Place();
}

void NoticeStack::Update(float)
{
    if (notices.empty())
        return;
    const float clicks = controller.GetArea().ClickRate();
    // At exactly 2 clicks a second nothing changes in either state: 2.5 disables the notices, 2
    // leaves them disabled, 1.9 enables them again.
    if (clicksDisabled ? clicks >= fastClicks : clicks <= fastClicks)
        return;
    clicksDisabled = !clicksDisabled;
    for (Notice* const notice : notices)
        notice->DisableClick(clicksDisabled);
}

// --- Adding and removing

void NoticeStack::AddNotification(Notice& notice)
{
    if (notice.ParentStack() == this)
        return;
    notices.push_back(&notice);
    // Update speaks up only at a change, so a newcomer must be told the present state here.
    notice.DisableClick(clicksDisabled);
    Restack();
}

void NoticeStack::RemoveNotification(Notice* notice, bool makeCallback)
{
    if (!notice || notice->ParentStack() != this)
        return;
    // Holds the notice past the erase, which may drop the last other Ref, until its callback has
    // run.
    const Ref<Notice> removed = notice;
    std::erase(notices, removed);
    notice->SetParentStack(nullptr, false);
    Restack();
    if (makeCallback)
        notice->OnClosed(*notice);
}

void NoticeStack::RemoveNotificationByDef(StackDisplayNotificationDef& def)
{
    // A copy again, because RemoveNotification changes the list.
    for (Notice* const notice : std::vector(notices))
        if (notice->NotificationDef() == &def)
            RemoveNotification(notice, true);
}

void NoticeStack::ClearItems(bool makeCallbacks)
{
    // The list is emptied before the callbacks run, so one that adds or removes a notice doesn't
    // disturb this loop.
    for (Notice* const notice : std::exchange(notices, {})) {
        notice->SetParentStack(nullptr, false);
        if (makeCallbacks)
            notice->OnClosed(*notice);
    }
}

// --- Targets of flying drops

Vector2 NoticeStack::GetEventTokenPosition(std::int32_t) const
{
    // The first shown event notice counts. One that waits for room has no parent and is passed
    // over; with none left the point is the origin.
    for (const Notice* const notice : notices) {
        const StackDisplayNotificationDef* const def = notice->NotificationDef();
        if (def && notice->HasParent() && def->NotificationType == StackDisplayNotificationType::Event)
            return notice->IconPosition();
    }
    return {};
}

Vector2 NoticeStack::GetEmergenceTokenPosition(std::int32_t) const
{
    for (const Notice* const notice : notices) {
        const StackDisplayNotificationDef* const def = notice->NotificationDef();
        if (def && notice->HasParent() && def->SpecialEvent && def->SpecialEvent->IsEmergenceActive())
            return notice->Picture().ScreenBounds().Center();
    }
    return {};
}

}
