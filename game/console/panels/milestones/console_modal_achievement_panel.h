#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/names.h"

namespace game
{

class ConsoleModalAchievementPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalAchievementPanel(ConsoleModalMenuDialog& menu);
    void Show();
};

}
