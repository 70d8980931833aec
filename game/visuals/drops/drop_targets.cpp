/*
 * Finds where a drop should fly by asking the interface of the active party at the moment of the
 * call. Each function looks the interface up anew, then picks an entry of the console menu if
 * there is one, or else a place in the top bar or the quest display. Since nothing is stored, a
 * change of party or screen shows in the next call.
 */
#include "game/visuals/drops/drop_targets.h"

#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_menu_display.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

namespace game::DropTargets
{

namespace
{

// Null if there is no active party, if the party has no screen or if the screen has no controller,
// so callers must check it.
UIController* Interface()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const OstvarsGameScreen* const screen = party ? party->Screen() : nullptr;
    return screen ? screen->GetUIController() : nullptr;
}

// On consoles the top bar's entries stand in a menu at the bottom.
ConsoleMenuDisplay* Menu(UIController& interface)
{
    return engine::IsConsole() ? interface.GetBottomBar().ConsoleMenu() : nullptr;
}

}

Vector2 Gold()
{
    UIController* const interface = Interface();
    return interface ? interface->GetTopBar().GoldIconPosition() : Vector2{};
}

// Without a console menu the gems share the place of the gold, and Gold() also covers the case of
// no interface.
Vector2 Gems()
{
    UIController* const interface = Interface();
    const ConsoleMenuDisplay* const menu = interface ? Menu(*interface) : nullptr;
    return menu ? menu->GetInventoryPosition() : Gold();
}

// The menu has one inventory entry, so on consoles chests and gems fly to the same point.
// Elsewhere chests have their own button.
Vector2 Chests()
{
    UIController* const interface = Interface();
    if (!interface)
        return {};
    const ConsoleMenuDisplay* const menu = Menu(*interface);
    return menu ? menu->GetInventoryPosition() : interface->GetTopBar().ChestButtonPosition();
}

Vector2 QuestItems()
{
    const UIController* const interface = Interface();
    return interface ? interface->QuestDisplayPosition() : Vector2{};
}

// Only the console menu has a place for the pieces; otherwise they go where the gold goes.
Vector2 TimeGatePieces()
{
    UIController* const interface = Interface();
    const ConsoleMenuDisplay* const menu = interface ? Menu(*interface) : nullptr;
    return menu ? menu->GetTimeGatePosition() : Gold();
}

Vector2 EventTokens(std::int32_t eventID)
{
    UIController* const interface = Interface();
    if (!interface)
        return {};
    const ConsoleMenuDisplay* const menu = Menu(*interface);
    return menu ? menu->GetEventTokenPosition(eventID)
                : interface->GetTopBar().NotificationDisplay().GetEventTokenPosition(eventID);
}

// On consoles these go to the entry of the event's tokens, just as in EventTokens. Only the top
// bar's notices ask for a different position.
Vector2 CorruptedGems(std::int32_t eventID)
{
    UIController* const interface = Interface();
    if (!interface)
        return {};
    const ConsoleMenuDisplay* const menu = Menu(*interface);
    return menu ? menu->GetEventTokenPosition(eventID)
                : interface->GetTopBar().NotificationDisplay().GetEmergenceTokenPosition(eventID);
}

Vector2 EffectBuffs()
{
    UIController* const interface = Interface();
    return interface ? interface->GetTopBar().ActiveBuffBar().GetBuffTargetPosition({BuffBoxType::Buff, "effect"_sym})
                     : Vector2{};
}

}
