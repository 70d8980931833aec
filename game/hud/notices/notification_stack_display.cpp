#include "game/hud/notices/notification_stack_display.h"

#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/stack_display_notification.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr float spacing = 5, lowest = -60;
constexpr float fastClicks = 2; // a second

}

NotificationStackDisplay::NotificationStackDisplay(OstvarsGameController* controller) : controller(controller) { }

void NotificationStackDisplay::AddNotification(StackDisplayNotificationBase& notice)
{
    if (notice.ParentStack() == this)
        return;
    notifications.push_back(&notice);
    notice.SetParentStack(this);
    notice.DisableClick(clicksDisabled);
    Restack();
}

void NotificationStackDisplay::RemoveNotification(StackDisplayNotificationBase* notice, bool makeCallback)
{
    if (!notice || notice->ParentStack() != this)
        return;
    std::erase_if(notifications, [notice](const Ref<StackDisplayNotificationBase>& one) { return one == notice; });
    notice->SetParentStack(nullptr);
    Restack();
    if (makeCallback)
        notice->OnClosed(*notice);
}

void NotificationStackDisplay::RemoveNotificationByDef(StackDisplayNotificationDef& def)
{
    for (StackDisplayNotificationBase* const notice : std::vector(notifications))
        if (notice->NotificationDef() == &def)
            RemoveNotification(notice, true);
}

void NotificationStackDisplay::ClearItems(bool makeCallbacks)
{
    while (!notifications.empty())
        RemoveNotification(notifications.back(), makeCallbacks);
}

void NotificationStackDisplay::Restack()
{
    float y = lowest;
    for (StackDisplayNotificationBase* const notice : notifications) {
        notice->SetY(y);
        y -= notice->PictureHeight() + spacing;
    }
}

void NotificationStackDisplay::Update(float)
{
    if (!controller || notifications.empty())
        return;
    const float clicks = controller->GetArea().ClickRate();
    if (clicksDisabled ? clicks >= fastClicks : clicks <= fastClicks)
        return;
    clicksDisabled = !clicksDisabled;
    for (StackDisplayNotificationBase* const notice : notifications)
        notice->DisableClick(clicksDisabled);
}

Vector2 NotificationStackDisplay::GetEventTokenPosition(std::int32_t) const
{
    for (const StackDisplayNotificationBase* const notice : notifications)
        if (notice->NotificationDef()
            && notice->NotificationDef()->NotificationType == StackDisplayNotificationType::Event)
            return notice->IconPosition();
    return {};
}

Vector2 NotificationStackDisplay::GetEmergenceTokenPosition(std::int32_t) const
{
    for (const StackDisplayNotificationBase* const notice : notifications) {
        const SpecialEventHandler* const event
            = notice->NotificationDef() ? notice->NotificationDef()->SpecialEvent : nullptr;
        if (event && event->IsEmergenceActive())
            return notice->ScreenBounds().Center();
    }
    return {};
}

}
