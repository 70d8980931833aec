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
    constexpr std::int32_t margin = 10; // at the left and above
    journal->SetPosition({margin, margin});
    journal->Layout(width - margin, height - margin);
}

void ConsoleModalJournalPanel::Update(float elapsed)
{
    journal->Update(elapsed);
}

}
