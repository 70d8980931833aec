#pragma once

#include "game/battle/forward.h"
#include "game/console/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/names.h"

namespace game
{

// A page of the console's menu, which makes it when it is first shown and keeps it. Show fills it anew, Hide ends what
// began there, on every way out. It is measured for a screen of 1920 x 1080, so at least 1728 x 888 large; a panel that
// other dialogs show, too, stands in a ConsoleHostPanel.
//
// To add one: write it, and name it in the table of console_modal_menu_dialog.cpp.
class ConsoleModalPanel : public DialogPanel
{
public:
    explicit ConsoleModalPanel(ConsoleModalMenuDialog& menu) : menu(menu) { }
    virtual void MenuShown() { } // the menu has slid in

protected:
    ConsoleModalMenuDialog& Menu() { return menu; }
    OstvarsGameController& Controller() const; // of the party that the menu was opened for

private:
    ConsoleModalMenuDialog& menu;
};

}
