/*
 * Shows a message with a bar that empties while a fixed time runs out, then calls back and hides.
 * Show only stores the time and the callback and fills the bar; FinishSlide starts the timer that
 * uses them. The timer drives ShowProgress until WaitFinished ends the wait.
 */
#include "game/dialogs/known_wait_message_box.h"

#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"

namespace game
{

namespace
{

constexpr float width = 475, height = 150, barHeight = 21, padding = 10;

}

KnownWaitMessageBox::KnownWaitMessageBox(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {width, height}, .font = "Arial14", .align = "center", .consoleWidth = 712}),
      progress(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar"))
{
    addChild(progress);
}

void KnownWaitMessageBox::Show(
    std::string_view message, float seconds, Callback<void()> waited, const std::optional<ScrollingParams>& scroll)
{
    duration = seconds;
    callback = std::move(waited);
    SetMessage(message, scroll);
    progress->Init(0.2f, 0.6f, 0.5f, false);
    // The bar leaves 10 units free on either side, so a box 475 wide gets a bar of 455.
    const auto layoutBar = [this](float boxWidth) {
        progress->Layout(std::int32_t(boxWidth - 2 * padding), std::int32_t(barHeight));
        Layout(progress);
    };
    layoutBar(scroll ? float(scroll->Width) : width);
    layoutBar(float(DialogWidth)); // consoles have a wider box
    progress->UpdateBar(1.f, false);
    ShowDialog();
}

void KnownWaitMessageBox::FinishSlide()
{
    MessageDialog::FinishSlide();
    timer.Start(
        duration, Bind<&KnownWaitMessageBox::WaitFinished>(this), engine::Repeat::Once, engine::FrameTime::Real);
    timer.OnUpdate = Bind<&KnownWaitMessageBox::ShowProgress>(this);
}

void KnownWaitMessageBox::ShowProgress(float passed)
{
    // The bar shows the time left: with a duration of 10, it stands at 0.75 after 2.5 seconds.
    progress->UpdateBar(1 - passed / duration, false);
}

void KnownWaitMessageBox::WaitFinished()
{
    callback.CallOnce();
    Hide();
}

}
