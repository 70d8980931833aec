#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/names.h"

namespace game
{

class ConsoleModalEventPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalEventPanel(ConsoleModalMenuDialog& menu);
    void Show();
};

}
