/*
 * Turns the server's custom notifications into notices in the top bar or entries in the console
 * menu, and opens a dialog fetched from the server when one is clicked. ReadData only replaces the
 * records; the display follows at the next InstanceActivated for a party with full UI, which
 * builds it anew from them. What is on display is remembered weakly by identifier, so that a later
 * text reaches those still there.
 */
#include "game/user/account/user_dynamic_dialog_handler.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_menu_display.h"
#include "game/console/menu/console_menu_item.h"
#include "game/defs/features/layout_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"

namespace game
{

CustomNotificationInfo::CustomNotificationInfo(const Json& record)
    : Identifier(SafeRead::GetString(record, "identifier"_sym)),
      Name(SafeRead::GetString(record, "name"_sym)),
      ClickAction(SafeRead::GetString(record, "click_action"_sym)),
      Dialog(SafeRead::GetString(record, "dialog"_sym)),
      GraphicID(SafeRead::Int(record, "graphic_id"_sym)),
      ConsoleGraphicID(SafeRead::Int(record, "console_graphic_id"_sym)),
      Priority(SafeRead::Int(record, "priority"_sym, -100)),
      CanClose(SafeRead::Bool(record, "can_close"_sym))
{
}

// Line breaks keep neighbouring fields apart: identifier a with name bc gives another key than ab
// with c. A change in Priority, GraphicID, CanClose or ClickAction alone leaves the key as it was.
std::string CustomNotificationInfo::MenuKey() const
{
    return base::Concat(Identifier, "\n", Name, "\n", Dialog, "\n", ConsoleGraphicID);
}

void UserDynamicDialogHandler::ReadData(const Json& details)
{
    notifications.clear();
    for (const Json& record : details["custom_notifications"_sym].Items())
        notifications.push_back(New<CustomNotificationInfo>(record));
}

void UserDynamicDialogHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (!party.FullUI())
        return;
    notices.Clear();
    shown.clear();
    shownInMenu.clear();
    ConsoleMenuDisplay* const menu = engine::IsConsole() ? ConsoleMenuOf(party) : nullptr;
    if (menu)
        menu->RemoveEnded();
    for (const Ref<CustomNotificationInfo>& info : notifications) {
        // With a menu the record becomes an entry there and the top bar is skipped. A console
        // party without a menu falls through to the notice below.
        if (menu) {
            shownInMenu.emplace_back(info->Identifier,
                &menu->AddCustomNotification(*info, Bind<&UserDynamicDialogHandler::NotificationClicked>(this)));
            continue;
        }
        const auto look = New<StackDisplayNotificationDef>(
            StackDisplayNotificationType::DynamicDialog, info->GraphicID, -1, "", 0, true, info->Priority);
        look->AllowClose = info->CanClose;
        // The lambda holds its own Ref to the record, so a click still finds it after ReadData has
        // emptied the list.
        shown.emplace_back(info->Identifier,
            &notices.Show(party, *look, info, Bind(this, [this, info] { NotificationClicked(*info); })));
    }
}

void UserDynamicDialogHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    notices.PartyLeaves(party);
}

void UserDynamicDialogHandler::ShowNotificationNotification(std::string_view identifier, std::string_view notification)
{
    for (const auto& [id, notice] : shown)
        if (id == identifier && notice)
            notice->ShowNotification(notification, 0);
    for (const auto& [id, entry] : shownInMenu)
        if (id == identifier && entry)
            entry->ShowNotification(notification, 0);
}

void UserDynamicDialogHandler::NotificationClicked(CustomNotificationInfo& info)
{
    LoadDynamicDialog(info.Dialog, [](LayoutDef& layout) {
        // Looked up when the layout arrives, not at the click, as the active party may have
        // changed or gone in between.
        const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
        GameDialogs::Instance().ShowCustomMessageDialog(party ? party->Controller() : nullptr, layout);
    });
}

void UserDynamicDialogHandler::LoadDynamicDialog(std::string_view name, Callback<void(LayoutDef&)> loaded)
{
    ServerRequests::Instance().GetDynamicDialog(name, Bind(this, [loaded = std::move(loaded)](const Json& answer) {
        const Json& data = answer["dialog_data"_sym];
        if (!data.AsDictionary())
            return;
        // This Ref ends with the call, so a callback that wants to keep the layout needs one of
        // its own.
        const Ref<LayoutDef> layout = New<LayoutDef>();
        layout->ReadData(data);
        loaded(*layout);
    }));
}

}
