/*
 * Lets a battle run with the console panels, prompts and menu present but idle. Showing, hiding
 * and laying out do nothing, so their order does not matter. The menu keeps no list: adding a
 * notification does not make it findable, and removing one that was not added is harmless.
 */
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_dps_prompt.h"
#include "game/console/console_formation_prompt.h"
#include "game/console/console_inventory_popup.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/console/menu/console_menu_display.h"
#include "tests/support/unbuilt/unbuilt.h"

// The battle's screen on consoles, empty.
namespace game
{

// The controller still goes to BottomBarPanel, whose constructor takes it; this class does no
// setup of its own.
UNBUILT ConsoleCardPanel::ConsoleCardPanel(OstvarsGameController* controller) : BottomBarPanel(controller) { }
UNBUILT void ConsoleCardPanel::Init(std::int32_t) { }
UNBUILT void ConsoleCardPanel::ChangeMode(ScreenMode) { }
UNBUILT void ConsoleCardPanel::SetHero(Hero*) { }
UNBUILT void ConsoleCardPanel::SwitchCards(ConsoleHeroCard*, ConsoleHeroCard*) { }
UNBUILT bool ConsoleCardPanel::OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode)
{
    // False for every button and mode, so the panel does not claim a press.
    return false;
}

UNBUILT ConsoleDPSPrompt::ConsoleDPSPrompt() { }
UNBUILT void ConsoleDPSPrompt::Init(Formation&) { }
UNBUILT void ConsoleDPSPrompt::Layout(std::int32_t, std::int32_t) { }
UNBUILT void ConsoleDPSPrompt::Show() { }
UNBUILT void ConsoleDPSPrompt::Hide() { }

UNBUILT ConsoleFormationPrompt::ConsoleFormationPrompt() { }
UNBUILT void ConsoleFormationPrompt::Layout() { }
UNBUILT void ConsoleFormationPrompt::Show() { }
UNBUILT void ConsoleFormationPrompt::Hide() { }

UNBUILT ConsoleInventoryPopup::ConsoleInventoryPopup() { }
UNBUILT void ConsoleInventoryPopup::Init(OstvarsGameController&) { }
UNBUILT void ConsoleInventoryPopup::Layout() { }
UNBUILT void ConsoleInventoryPopup::Show() { }
UNBUILT void ConsoleInventoryPopup::Hide() { }

UNBUILT void ConsoleMenuDisplay::RemoveItem(ConsoleMenuItem*) { }
UNBUILT void ConsoleMenuDisplay::RemoveItemType(ConsoleMenuType) { }
UNBUILT void ConsoleMenuDisplay::ShowFamiliarButton() { }
UNBUILT void ConsoleMenuDisplay::ShowSeasonButton() { }

// Null for each type, even after AddNotification, because the Add calls register nothing. Callers
// must check before using the result.
UNBUILT ConsoleMenuItem* ConsoleMenuDisplay::GetMenuItem(ConsoleMenuType) const
{
    return nullptr;
}
// The callback is an unnamed parameter, here and in the AddNotification overloads below: it is
// neither stored nor called, so code that should run on a click does not run through this menu.
UNBUILT ConsoleMenuItem& ConsoleMenuDisplay::AddCustomNotification(
    CustomNotificationInfo&, Callback<void(CustomNotificationInfo&)>)
{
    return *New<ConsoleMenuItem>();
}
UNBUILT ConsoleMenuItem& ConsoleMenuDisplay::AddNotification(FlashSale&, Callback<void()>)
{
    return *New<ConsoleMenuItem>();
}
UNBUILT ConsoleMenuItem& ConsoleMenuDisplay::AddNotification(UserStreamHandler&, Callback<void()>)
{
    return *New<ConsoleMenuItem>();
}
UNBUILT ConsoleMenuItem& ConsoleMenuDisplay::AddNotification(PremiumItemDef&, Callback<void()>, ConsoleMenuType)
{
    return *New<ConsoleMenuItem>();
}
UNBUILT void ConsoleMenuItem::ShowNotification(std::string_view, float, std::int32_t) { }
UNBUILT void ConsoleMenuItem::HideNotification() { }

}
