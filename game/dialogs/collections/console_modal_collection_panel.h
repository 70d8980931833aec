#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/names.h"

namespace game
{

class ConsoleModalCollectionPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalCollectionPanel(ConsoleModalMenuDialog& menu);
    void Show();
    void Layout(std::int32_t width, std::int32_t height);
};

}
