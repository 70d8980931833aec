/*
 * Keeps a list of the notices put into the top bar's stack, so that they can be found and taken
 * down again. Show, in the header, builds a notice and hands it to Add; Remove and Clear drop it
 * from both the list and its stack. A notice may have left its stack while it is still listed, so
 * Holds and AnyOnScreen can give different answers.
 */
#include "game/user/features/offer_notices.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

namespace game
{

void OfferNotices::Add(QuellaneGameInstance& party, StackDisplayNotificationDef& look, TopNotificationBase& notice)
{
    shownIn = &party;
    shown.push_back({&look, &notice});
    party.Screen()->GetUIController()->GetTopBar().NotificationDisplay().AddNotification(notice);
}

void OfferNotices::Remove(TopNotificationBase* notice)
{
    const auto found = std::ranges::find(shown, notice, [](const Notice& one) { return one.node.Get(); });
    if (found == shown.end())
        return;
    // The copy keeps a reference to the notice after its entry is erased, until the stack has let
    // go of it.
    const Notice removed = *found;
    shown.erase(found);
    if (NoticeStack* const stack = notice->ParentStack())
        stack->RemoveNotification(notice, true);
}

void OfferNotices::Clear()
{
    // Remove erases the entry before it touches the stack, so the list shrinks on each pass.
    while (!shown.empty())
        Remove(shown.back().node);
}

void OfferNotices::PartyLeaves(const QuellaneGameInstance& party)
{
    if (shownIn == &party)
        Clear();
}

bool OfferNotices::Holds(const TopNotificationBase* notice) const
{
    return std::ranges::any_of(shown, [notice](const Notice& one) { return one.node.Get() == notice; });
}

bool OfferNotices::AnyOnScreen() const
{
    return std::ranges::any_of(shown, [](const Notice& one) { return one.node->ParentStack() != nullptr; });
}

ConsoleMenuDisplay* ConsoleMenuOf(const QuellaneGameInstance& party)
{
    return party.Screen()->GetUIController()->GetBottomBar().ConsoleMenu();
}

}
