#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleModalPatronPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalPatronPanel(ConsoleModalMenuDialog& menu);
    void SelectPatron(PatronDef& patron); // enters him; then ShowShopItem(PatronShopItemDef& item)
    void Show();
};

}
