/*
 * Arranges a message, fixed or scrolling, inside a frame that grows to fit it. SetMessage comes
 * first: it chooses the text object, font and text width, and stores the scroll parameters and the
 * wide flag that Layout reads. Layout then sets the dialog's size, and GrowFrom may replace the
 * transition for the next showing. The two text objects take turns being visible, so one dialog
 * can switch between both kinds of message.
 */
#include "game/dialogs/message_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/widgets/scrolling_text_box.h"

namespace game
{

using engine::Space;

namespace
{

constexpr float above = 30, below = 20; // the message, and the last row
constexpr float side = 24, gap = 10; // beside and below a text that scrolls
constexpr float lastRow = 40;

}

MessageDialog::MessageDialog(engine::Drawable* parentClip, const Look& look)
    : Dialog(parentClip),
      look(look),
      frame(engine::AddPanel(*this, "BGStandard")),
      text(engine::AddLabel(*this, "", look.font, {.align = look.align}))
{
}

void MessageDialog::SetMessage(
    std::string_view message, const std::optional<ScrollingParams>& scroll, const Color& highlight)
{
    const bool isLarge = look.consoleWidth > 0 && engine::IsConsole();
    // Needs a console and a look with a consoleWidth; a screen height of 1080 or more then gives
    // the wide frame, less only the larger letters.
    isWide = isLarge && engine::EngineSettings::Instance().ScreenHeight >= 1080;
    scrolling = scroll;
    // Half as wide again: 600 becomes 900. This changes the copy kept here, so Layout sees the
    // wider value too.
    if (scrolling && isWide)
        scrolling->Width += scrolling->Width / 2;
    text->SetVisible(!scrolling);
    if (scrollingText)
        scrollingText->SetVisible(bool(scrolling));
    if (!scrolling) {
        text->SetTextAreaWidth(std::floor(isWide ? 0.85f * look.consoleWidth : 0.75f * look.least.x));
        text->SetTextWithHighlightFormating(message, highlight,
            !isLarge     ? look.font
                : isWide ? "Zhavarr26"
                         : "Zhavarr18",
            look.align);
        return;
    }
    if (!scrollingText) {
        scrollingText = New<ScrollingTextBox>();
        addChild(scrollingText);
    }
    // Takes off what Layout puts round the text: 48 across, and 30 + 10 + 40 + 20 = 100 down. A
    // box of 400 by 300 leaves 352 by 200.
    scrollingText->Init(message, scrolling->Width - std::int32_t(2 * side),
        scrolling->Height - std::int32_t(above + gap + lastRow + below), "Arial14");
}

void MessageDialog::Layout(const engine::Arrangement& below)
{
    Layout(nullptr, below);
}

void MessageDialog::Layout(const engine::Arrangement& first, const engine::Arrangement& last)
{
    const Vector2 least = scrolling ? Vector2{float(scrolling->Width), float(scrolling->Height)}
                                    : Vector2{isWide ? look.consoleWidth : look.least.x, look.least.y};
    // The two springs take up the height left over when the least size exceeds the contents, which
    // keeps the text in the middle.
    const engine::Arrangement contents = engine::Column(0,
        {Space({0, above}), first, engine::Spring(), text, scrollingText, engine::Spring(),
            Space({0, scrolling ? gap : below}), last, Space({0, below})},
        engine::Across::Middle);
    const Vector2 size = engine::Framed(frame, 0, contents, least).PlaceAt({});
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
}

void MessageDialog::GrowFrom(std::optional<std::int32_t> x, std::optional<std::int32_t> y, std::optional<Vector2> end)
{
    if (!x || !y) {
        Transitioner = New<engine::DialogTransitionerSlide>(*this);
        SetScale(1); // it may have shrunk as it closed
        return;
    }
    const auto expand = New<engine::DialogTransitionerExpand>(*this);
    if (end)
        expand->SetValues(float(*x), float(*y), end->x, end->y);
    else
        expand->SetValues(float(*x), float(*y));
    Transitioner = expand;
}

bool MessageDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    const bool isStick = axis == engine::GamepadAxis::LeftStick || axis == engine::GamepadAxis::RightStick;
    if (!scrolling || !isStick || mode != engine::GamepadAxisMode::Sustain)
        return false;
    // Exists whenever scrolling is set, since SetMessage makes it before it returns.
    scrollingText->ScrollByGamepad(stick);
    return true;
}

}
