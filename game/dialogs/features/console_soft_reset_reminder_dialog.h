#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/features/soft_reset_reminder_dialog.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// On consoles A opens the adventure's page of the menu, and B goes on.
class ConsoleSoftResetReminderDialog : public SoftResetReminderDialog
{
public:
    explicit ConsoleSoftResetReminderDialog(engine::Drawable* parentClip);
    void Update(float elapsed) override;

protected:
    void Layout() override;

private:
    void OpenMenu();

    Ref<engine::Drawable> darkness;
    Ref<engine::Drawable> glow;
    Ref<engine::Drawable> banner;
    std::array<Ref<engine::Drawable>, 2> lines; // above and below the question
    Ref<engine::ConsoleButton> complete;
    Ref<engine::ConsoleButton> close;
    Ref<engine::ConsoleButton> menuHint;
};

}
