#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/names.h"

namespace game
{

class ConsoleModalBuffPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalBuffPanel(ConsoleModalMenuDialog& menu);
    void Show();
    void Layout(std::int32_t width, std::int32_t height);
};

}
