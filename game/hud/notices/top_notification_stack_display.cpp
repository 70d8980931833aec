/*
 * Lays out a row of tiles leftwards from the origin and decides which of them get a place. Layout
 * turns the width into a number of places and restacks; Place orders the tiles and tells each
 * whether it is within that number.
 */
#include "game/hud/notices/top_notification_stack_display.h"

#include "engine/core/util/looks_random.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/top_notification.h"

namespace game
{

namespace
{

constexpr std::int32_t spacing = 30;
constexpr std::int32_t step = TopNotificationBase::FixedWidth + spacing;

bool IsPinned(const Ref<Notice>& notice)
{
    return !notice->NotificationDef()->AllowClose;
}

}

TopNotificationStackDisplay::TopNotificationStackDisplay(OstvarsGameController& controller) : NoticeStack(controller)
{
    IsGamepadTraversible = true;
}

void TopNotificationStackDisplay::Layout(std::int32_t width)
{
    // The guard keeps narrow or negative widths from becoming a huge unsigned number. A width of
    // 700 gives 699 / 140 = 4 places.
    room = width > step ? std::size_t((width - 1) / step) : 0;
    Restack();
}

void TopNotificationStackDisplay::AddNotification(Notice& notice)
{
    if (!controller.HasNoResets())
        NoticeStack::AddNotification(notice);
}

void TopNotificationStackDisplay::Place()
{
    const auto rest = std::ranges::stable_partition(notices, IsPinned);
    std::ranges::stable_sort(notices.begin(), rest.begin(), {},
        [](const Ref<Notice>& notice) { return notice->NotificationDef()->Priority; });
    // Chance matters only when some tile must wait, so otherwise the order stays stable.
    if (notices.size() > room)
        for (auto next = rest.begin(); next != rest.end(); ++next)
            std::iter_swap(next, next + engine::LooksRandom().Next(0, std::int32_t(rest.end() - next)));
    for (std::size_t i = 0; i < notices.size(); ++i) {
        notices[i]->SetParentStack(this, i < room);
        // The tiles' left edges lie at -110, -250, -390 and so on.
        notices[i]->SetX(float(-TopNotificationBase::FixedWidth - step * std::int32_t(i)));
    }
}

}
