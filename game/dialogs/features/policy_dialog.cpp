/*
 * Shows the terms of use in a scrolling box, inside a dialog that Show scales to the height of the
 * screen before opening it.
 */
#include "game/dialogs/features/policy_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/widgets/scrolling_text_box.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 size{750, 588}, textSize{710, 508};
constexpr Vector2 textBoxAt{20, 50};
constexpr float inset = 10;
constexpr float designHeight = 720; // of the screen

}

PolicyDialog::PolicyDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("terms_of_service"_sym, "Text Not Found"), size),
      terms(New<ScrollingTextBox>())
{
    SetClickBackgroundToClose(false);
    engine::AddPanel(*this, "ContainerBox4", {textBoxAt.x, textBoxAt.y, textSize.x, textSize.y});
    terms->SetPosition(textBoxAt + Vector2{inset, inset});
    addChild(terms);
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void PolicyDialog::Show()
{
    // The inset is kept on both sides, so the text gets 690 by 488 of the panel's 710 by 508.
    terms->Init(game::Text("terms_of_use"_sym, "Text Not Found"), std::int32_t(textSize.x - 2 * inset),
        std::int32_t(textSize.y - 2 * inset), "Verdana16");
    Resize(size);
    if (BottomContextMenu())
        LayoutBottomContextMenu();
    // The layout is made for a height of 720. On a screen 1080 high the scale is 1.5, and the
    // dialog's stated size below becomes 1125 by 882.
    const float scale = float(engine::EngineSettings::Instance().ScreenHeight) / designHeight;
    SetScaleX(scale);
    SetScaleY(scale);
    scaleAfterTransition = {scale, scale};
    DialogWidth = std::int32_t(size.x * scale);
    DialogHeight = std::int32_t(size.y * scale);
    ShowDialog();
}

bool PolicyDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 value)
{
    // Only a sustained axis scrolls the text, and it is then reported as handled. Other modes are
    // left to the base class.
    if (mode != engine::GamepadAxisMode::Sustain)
        return FramedDialog::OnGamepadOwnerAxis(axis, mode, value);
    terms->ScrollByGamepad(value);
    return true;
}

}
