/*
 * Puts notices at entries of the main menu of the party on the screen. Each function goes from the
 * active game instance by way of its screen to the UI controller. If one of these is null, the
 * call is dropped and not kept for later. Consoles show a text in their own menu; elsewhere the
 * boxes of the top bar do it.
 */
#include "game/hud/menu_notice.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_menu_display.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

// Looked up anew for each notice and not kept, since the active instance and its screen may change
// between calls.
UIController* FindInterface()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const OstvarsGameScreen* const screen = party ? party->Screen() : nullptr;
    return screen ? screen->GetUIController() : nullptr;
}

// Null for an entry without a button here, which ShowMenuNotice takes as nothing to do.
engine::DrawableButton* FindButton(DPSBoxMenu& menu, ConsoleMenuType entry)
{
    switch (entry) {
    case ConsoleMenuType::Shop:
        return &menu.ShopButton();
    case ConsoleMenuType::Patron:
        return &menu.PatronButton();
    case ConsoleMenuType::Trials:
        return &menu.TrialsButton();
    default:
        return nullptr;
    }
}

}

void ShowMenuNotice(ConsoleMenuType entry, std::string_view text)
{
    UIController* const ui = FindInterface();
    if (!ui)
        return;
    if (engine::IsConsole()) {
        const ConsoleMenuDisplay* const menu = ui->GetBottomBar().ConsoleMenu();
        if (ConsoleMenuItem* const item = menu ? menu->GetMenuItem(entry) : nullptr)
            item->ShowNotification(text, 10);
        // Also leaves when the menu or the item isn't there, so that a console never goes on to
        // the top bar.
        return;
    }
    DPSBoxMenu& menu = ui->GetTopBar().DPSMenuDisplay().GetDPSBoxMenu();
    if (engine::DrawableButton* const button = FindButton(menu, entry))
        menu.ShowToolTip(*button, text, -1, false);
}

void ShowQuestClaimNotice()
{
    if (UIController* const ui = FindInterface(); ui && !engine::IsConsole())
        ui->GetTopBar().DPSMenuDisplay().GetDPSBoxMenu().ShowQuestClaimAvailable();
}

void HideQuestClaimNotice()
{
    if (UIController* const ui = FindInterface(); ui && !engine::IsConsole())
        ui->GetTopBar().DPSMenuDisplay().GetDPSBoxMenu().HideQuestClaimAvailable();
}

}
