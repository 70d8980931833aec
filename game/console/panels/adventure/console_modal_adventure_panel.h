#pragma once

#include "game/console/forward.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/names.h"

namespace game
{

class ConsoleModalAdventurePanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalAdventurePanel(ConsoleModalMenuDialog& menu);
    void SetForceComplete(bool forced); // then nothing but completing the adventure is possible
    void Show();
    void Layout(std::int32_t width, std::int32_t height);
};

}
