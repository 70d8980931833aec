/*
 * Declares a thin host around the play history: it passes on showing, layout and updates, and
 * names the journal as the gamepad's owner through Hosted.
 */
#pragma once

#include "game/console/menu/console_host_panel.h"
#include "game/dialogs/forward.h"

namespace game
{

class PlayHistoryPanel;

class ConsoleModalJournalPanel : public ConsoleHostPanel
{
public:
    explicit ConsoleModalJournalPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;

private:
    engine::IGamepadElementOwner& Hosted() const override;

    const Ref<PlayHistoryPanel> journal;
};

}
