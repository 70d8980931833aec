#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/top_notification.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/topbar/top_bar.h"
#include "tests/support/unbuilt/account.h"

// Notices that nobody sees.
namespace game
{

template <class T>
void TopNotification<T>::Init(StackDisplayNotificationDef&, T)
{
}
template void TopNotification<Ref<CustomNotificationInfo>>::Init(
    StackDisplayNotificationDef&, Ref<CustomNotificationInfo>);
template void TopNotification<SpecialEventHandler*>::Init(StackDisplayNotificationDef&, SpecialEventHandler*);
template void TopNotification<StreamDef*>::Init(StackDisplayNotificationDef&, StreamDef*);

UNBUILT TopNotificationStackDisplay* TopNotificationBase::ParentStack() const
{
    return nullptr;
}
UNBUILT void TopNotificationBase::ShowNotification(std::string_view, float) { }
UNBUILT void TopNotificationBase::HideNotification() { }
UNBUILT void TopNotificationBase::SetTimeRemainingText(std::string_view) { }
UNBUILT void TopNotificationBase::OnEventGemsChanged() { }
UNBUILT TopNotificationStackDisplay& TopBar::NotificationDisplay()
{
    return UnbuiltAccount::Instance().Part<TopNotificationStackDisplay>(
        "notices"_sym, *Game::Instance().ActiveValdrunsInstance()->Controller());
}
UNBUILT TopNotificationStackDisplay::TopNotificationStackDisplay(OstvarsGameController&) { }
UNBUILT void TopNotificationStackDisplay::AddNotification(TopNotificationBase&) { }
UNBUILT void TopNotificationStackDisplay::RemoveNotification(TopNotificationBase*, bool) { }
UNBUILT void TopNotificationStackDisplay::CloseNotification(TopNotificationBase*) { }
UNBUILT void TopNotificationStackDisplay::RemoveNotificationByDef(StackDisplayNotificationDef&) { }
UNBUILT void TopNotificationStackDisplay::ClearItems(bool) { }
// Where the coins go, too.
UNBUILT Vector2 TopNotificationStackDisplay::GetEventTokenPosition(std::int32_t) const
{
    return {600, 38};
}
UNBUILT Vector2 TopNotificationStackDisplay::GetEmergenceTokenPosition(std::int32_t) const
{
    return {66, 38};
}

}
