#pragma once

#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/names.h"

namespace game
{

class ConsoleModalValdrunPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalValdrunPanel(ConsoleModalMenuDialog& menu);
    void SelectValdrun(Hero& hero); // enters him
    void Show();
};

}
