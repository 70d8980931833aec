/*
 * A menu panel that owns the header and the stat panel and lays them out together.
 */
#pragma once

#include "game/console/menu/console_host_panel.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class HeaderBar;

// The collections in the console's menu.
class ConsoleModalCollectionPanel : public ConsoleHostPanel
{
public:
    explicit ConsoleModalCollectionPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;

private:
    engine::IGamepadElementOwner& Hosted() const override;

    // Must stay declared before the panel, whose construction takes a reference to it.
    Ref<HeaderBar> header;
    Ref<StatPanel> panel;
};

}
