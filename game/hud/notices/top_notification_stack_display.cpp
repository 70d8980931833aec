#include "game/hud/notices/top_notification_stack_display.h"

#include "engine/core/util/looks_random.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/top_notification.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t spacing = 30;
constexpr std::int32_t step = TopNotificationBase::FixedWidth + spacing;
constexpr float fastClicks = 2; // a second

bool IsPinned(const Ref<TopNotificationBase>& notice)
{
    return !notice->NotificationDef()->AllowClose;
}

}

TopNotificationStackDisplay::TopNotificationStackDisplay(OstvarsGameController& controller) : controller(controller)
{
    IsGamepadTraversible = true;
}

void TopNotificationStackDisplay::Layout(std::int32_t width)
{
    room = width > step ? std::size_t((width - 1) / step) : 0;
    Restack();
}

void TopNotificationStackDisplay::Restack()
{
    std::erase_if(notifications, [](const Ref<TopNotificationBase>& notice) {
        if (!notice->NotificationDef())
            notice->SetParentStack(nullptr, false);
        return !notice->NotificationDef();
    });
    const auto rest = std::ranges::stable_partition(notifications, IsPinned);
    std::ranges::stable_sort(notifications.begin(), rest.begin(), {},
        [](const Ref<TopNotificationBase>& notice) { return notice->NotificationDef()->Priority; });
    if (notifications.size() > room)
        for (auto next = rest.begin(); next != rest.end(); ++next)
            std::iter_swap(next, next + engine::LooksRandom().Next(0, std::int32_t(rest.end() - next)));
    for (std::size_t i = 0; i < notifications.size(); ++i) {
        TopNotificationBase& notice = *notifications[i];
        notice.SetParentStack(this, i < room);
        notice.DisableClick(clicksDisabled);
        notice.SetX(float(-TopNotificationBase::FixedWidth - step * std::int32_t(i)));
    }
}

void TopNotificationStackDisplay::Update(float)
{
    const float clicks = controller.GetArea().ClickRate();
    if (clicksDisabled ? clicks >= fastClicks : clicks <= fastClicks)
        return;
    clicksDisabled = !clicksDisabled;
    for (TopNotificationBase* const notice : notifications)
        notice->DisableClick(clicksDisabled);
}

// --- Who is in it

void TopNotificationStackDisplay::AddNotification(TopNotificationBase& notice)
{
    if (notice.ParentStack() == this || controller.HasNoResets())
        return;
    notifications.push_back(&notice);
    Restack();
}

void TopNotificationStackDisplay::RemoveNotification(TopNotificationBase* notice, bool makeCallback)
{
    if (!notice || notice->ParentStack() != this)
        return;
    std::erase_if(notifications, [notice](const Ref<TopNotificationBase>& one) { return one == notice; });
    notice->SetParentStack(nullptr, false);
    Restack();
    if (makeCallback)
        notice->OnClosed(*notice);
}

void TopNotificationStackDisplay::CloseNotification(TopNotificationBase* notice)
{
    RemoveNotification(notice, true);
}

void TopNotificationStackDisplay::RemoveNotificationByDef(StackDisplayNotificationDef& def)
{
    for (TopNotificationBase* const notice : std::vector(notifications))
        if (notice->NotificationDef() == &def)
            RemoveNotification(notice, true);
}

void TopNotificationStackDisplay::ClearItems(bool makeCallbacks)
{
    for (TopNotificationBase* const notice : std::exchange(notifications, {})) {
        notice->SetParentStack(nullptr, false);
        if (makeCallbacks)
            notice->OnClosed(*notice);
    }
}

// --- Where drops fly

Vector2 TopNotificationStackDisplay::GetEventTokenPosition(std::int32_t) const
{
    for (const TopNotificationBase* const notice : notifications)
        if (notice->HasParent() && notice->NotificationDef()->NotificationType == StackDisplayNotificationType::Event)
            return notice->TokenPosition();
    return {};
}

Vector2 TopNotificationStackDisplay::GetEmergenceTokenPosition(std::int32_t) const
{
    for (const TopNotificationBase* const notice : notifications) {
        const SpecialEventHandler* const event = notice->NotificationDef()->SpecialEvent;
        if (notice->HasParent() && event && event->IsEmergenceActive())
            return notice->LocalToGlobal(
                Vector2{TopNotificationBase::FixedWidth, TopNotificationBase::FixedHeight} / 2);
    }
    return {};
}

}
