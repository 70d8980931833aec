#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleModalBlessingPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalBlessingPanel(ConsoleModalMenuDialog& menu);
    void ForceConvert(ResetCurrencyDef& currency, Callback<void()> done); // until then nothing else is possible
    void Show();
};

}
