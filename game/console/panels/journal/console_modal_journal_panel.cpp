/*
 * Puts the play history into the console menu. The journal is created with the panel, initialized
 * on each Show, and handed to the base class through Hosted as the owner of the gamepad elements.
 */
#include "game/console/panels/journal/console_modal_journal_panel.h"

#include "game/dialogs/journal/play_history_panel.h"

namespace game
{

ConsoleModalJournalPanel::ConsoleModalJournalPanel(ConsoleModalMenuDialog& menu)
    : ConsoleHostPanel(menu),
      journal(New<PlayHistoryPanel>())
{
    addChild(journal);
}

engine::IGamepadElementOwner& ConsoleModalJournalPanel::Hosted() const
{
    return *journal;
}

void ConsoleModalJournalPanel::Show()
{
    journal->Init(&Controller());
}

void ConsoleModalJournalPanel::Layout(std::int32_t width, std::int32_t height)
{
    constexpr float margin = 10; // at the left and above
    constexpr float scale = 1.25f; // the journal's sizes are made for the desktop
    journal->SetScale(scale);
    journal->SetPosition({margin, margin});
    // Divided by the scale because the journal is enlarged afterwards: a width of 1260 leaves
    // 1250, laid out as 1000.
    journal->Layout(std::int32_t((float(width) - margin) / scale), std::int32_t((float(height) - margin) / scale));
}

void ConsoleModalJournalPanel::Update(float elapsed)
{
    journal->Update(elapsed);
}

}
