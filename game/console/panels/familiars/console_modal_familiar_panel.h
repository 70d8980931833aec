#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/names.h"

namespace game
{

class ConsoleModalFamiliarPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalFamiliarPanel(ConsoleModalMenuDialog& menu);
    void Show();
    void Layout(std::int32_t width, std::int32_t height);
};

}
