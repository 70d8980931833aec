/*
 * Puts a dialog into a common frame and keeps the frame's size in step with the dialog's. On
 * consoles ShowDialog() adds a strip that names the close button, unless prompts were set before;
 * namesClose remembers that the strip came from here, and only then is its visibility managed and
 * the dialog moved up for it.
 */
#include "game/dialogs/framed_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// High dialogs stand a little above the middle of low screens.
void MakeRoomForPrompt(const engine::Dialog& dialog)
{
    constexpr float needed = 46;
    const float below = float(engine::EngineSettings::Instance().ScreenHeight - dialog.DialogHeight) / 2;
    // On a screen 720 high, a dialog of 660 has 30 below it and moves up by 16. One of 700 has 10
    // and moves by just those 10, so its top stays on the screen.
    if (auto* const slide = dynamic_cast<engine::DialogTransitionerSlide*>(dialog.Transitioner.Get()))
        slide->TargetOffsetY = -std::clamp(needed - below, 0.f, std::max(below, 0.f));
}

}

FramedDialog::FramedDialog(engine::Drawable* parentClip, std::string_view title, Vector2 size)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          title, std::int32_t(size.x), std::int32_t(size.y), Bind<&FramedDialog::Close>(this)))
{
    addChild(frame);
    SetClickBackgroundToClose(true);
    Resize(size);
}

void FramedDialog::ShowDialog(bool instant, bool underAllSameType)
{
    if (engine::IsConsole() && AllowClose && !BottomContextMenu()) {
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
        namesClose = true;
    }
    if (namesClose) {
        // Set at each showing, as AllowClose may have changed since the strip was made.
        BottomContextMenu()->SetVisible(AllowClose);
        LayoutBottomContextMenu();
        MakeRoomForPrompt(*this);
    }
    Dialog::ShowDialog(instant, underAllSameType);
}

void FramedDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    if (namesClose)
        MakeRoomForPrompt(*this);
    Dialog::ResolutionChanged(width, height);
}

void FramedDialog::Resize(Vector2 size)
{
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    frame->Layout(DialogWidth, DialogHeight);
    if (BottomContextMenu())
        LayoutBottomContextMenu();
}

void FramedDialog::FitOnConsole(Vector2 size)
{
    constexpr float ofScreen = 0.86f; // the rest is for the prompts
    Resize(size);
    LayoutBottomContextMenu();
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // The tighter direction decides: 1200 x 900 on 1920 x 1080 gives 0.86 * min(1.2, 1.6) = 1.032.
    const float scale = ofScreen * std::min(float(screen.ScreenHeight) / size.y, float(screen.ScreenWidth) / size.x);
    SetScale(scale);
    scaleAfterTransition = {scale, scale};
    // Resize() had set the unscaled size, by which the frame is laid out; from here on these hold
    // the size on the screen, here 1238 x 928.
    DialogWidth = std::int32_t(scale * size.x);
    DialogHeight = std::int32_t(scale * size.y);
}

}
