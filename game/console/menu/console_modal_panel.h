#pragma once

#include "game/battle/forward.h"
#include "game/console/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/names.h"

namespace game
{

// A page of the console's menu, which makes it when it is first shown and keeps it. Show fills it anew, Hide ends what
// began there.
class ConsoleModalPanel : public DialogPanel
{
public:
    explicit ConsoleModalPanel(ConsoleModalMenuDialog& menu);
    virtual void MenuShown(); // the menu has slid in; tooltips may come

protected:
    ConsoleModalMenuDialog& Menu();
    OstvarsGameController& Controller() const; // of the party that the menu was opened for
};

}
