/*
 * Joins a title and a tick box into one row that pointer and gamepad can both work. A click on the
 * box and a press of the row's gamepad button meet in Clicked, which flips the state and then
 * calls OnClick; SetSelected changes it silently. Layout and LayoutWithin prepare the title's text
 * area, and Place then positions title, box and the gamepad prompt, using sizes that are only
 * right once the text is set.
 */
#include "game/dialogs/settings/titled_checkbox.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float gap = 6; // between title and box
constexpr std::int32_t boxSize = 26;
constexpr float longestTitle = 800;

}

TitledCheckbox::TitledCheckbox(TitleSide side, std::string_view verb)
    : title(engine::AddLabel(*this, "", "Zhavarr16")),
      box(New<engine::DrawableButton>("ResolutionCheckbox")),
      side(side),
      verb(verb == "Toggle" ? game::Text("toggle"_sym, "Toggle") : std::string(verb)),
      gamepadButton(engine::GamepadButton::A)
{
    title->SetMouseEnabled(true); // pointer events of the whole row
    addChild(box);
    box->SetDimensions(boxSize, boxSize);
    box->SetIsTwoStateToggle(true);
    box->SwitchFrames = 5;
    box->FadeTime = 0.15f;
    box->SetMinimumClickRegionSize(boxSize);
    box->OnClick = Bind<&TitledCheckbox::Clicked>(this);
}

void TitledCheckbox::Init(std::string_view text, std::string_view font)
{
    // Set before the text, so that titles up to this width stay on one line.
    title->SetTextAreaWidth(longestTitle);
    title->SetText(text, font, "left");
    title->SetAdditionalMouseRect(Rect{0, 0, title->TextWidth(), title->TextHeight()});
    Layout();
}

void TitledCheckbox::SetFont(std::string_view font)
{
    // Copied, because Init writes to the very label that the text is read from.
    Init(std::string(title->Text()), font);
}

void TitledCheckbox::SetTextTint(const Color& tint)
{
    title->SetTint(tint);
}

// --- State

void TitledCheckbox::SetSelected(bool to)
{
    selected = to;
    box->SetToggled(to);
}

void TitledCheckbox::SetEnabled(bool to)
{
    constexpr float dimmed = 0.5f;
    box->SetEnabled(to);
    title->SetAlpha(to ? 1 : dimmed);
}

void TitledCheckbox::Clicked()
{
    // The gamepad calls this directly, not through the box, so a disabled box has to be checked
    // for here.
    if (!box->Enabled())
        return;
    // Flipped before the callbacks run, so they find the new state in Selected.
    SetSelected(!selected);
    OnClick();
}

// --- Layout

void TitledCheckbox::Layout(std::int32_t width, std::int32_t height)
{
    title->SetTextAreaWidth(longestTitle);
    engine::ChangeText(*title, std::string(title->Text()));
    Place(width, height);
}

void TitledCheckbox::LayoutWithin(std::int32_t width, std::int32_t height, std::string_view align)
{
    // The box comes first, since the title gets what it leaves: in a row of 560 with a box of 26,
    // that is 560 - 26 - 6 = 528.
    if (height > 0)
        box->SetDimensions(height, height);
    title->SetTextAreaWidth(float(width) - box->Background().Width() - gap);
    title->SetText(std::string(title->Text()), std::string(title->Font()),
        align.empty() ? std::string(title->Alignment()) : std::string(align));
    // From now on Width counts the whole text area, not just the text: 528 + 26 + 6 = 560, the
    // full row.
    titleFillsArea = true;
    Place(width, height);
}

void TitledCheckbox::Place(std::int32_t width, std::int32_t height)
{
    if (height > 0)
        box->SetDimensions(height, height);
    const float boxWidth = box->Background().Width(), titleWidth = Width() - boxWidth - gap;
    // Without a width the two stand side by side: after a box of 26, the title starts at 32. With
    // a width of 560 and the title on the left, the box goes to 560 - 26 = 534.
    const bool isTight = width <= 0;
    if (side == TitleSide::Left) {
        title->SetX(0);
        box->SetX(isTight ? title->TextWidth() + gap : float(width) - boxWidth);
    } else {
        box->SetX(0);
        title->SetX(isTight ? boxWidth + gap : float(width) - titleWidth);
    }
    // The lower of the two is centred on the taller: text 40 high puts a box of 26 at 7, and
    // itself at 0.
    box->SetY((Height() - box->Background().Height()) / 2);
    title->SetY((Height() - title->TextHeight()) / 2);
    ShowPrompt();
}

void TitledCheckbox::SwapButtonAndText()
{
    // The pair keeps its left end. A title 100 wide at 0 with its box at 106 becomes a box of 26
    // at 0 and a title at 32.
    const float left = std::min(title->X(), box->X());
    if (side == TitleSide::Left) {
        box->SetX(left);
        title->SetX(left + box->Background().Width() + gap);
    } else {
        title->SetX(left);
        box->SetX(left + title->TextWidth() + gap);
    }
    // Changed last, as the branch above needs the old side; the next Place then keeps the new
    // order.
    side = side == TitleSide::Left ? TitleSide::Right : TitleSide::Left;
}

float TitledCheckbox::Width() const
{
    return (titleFillsArea ? title->TextAreaWidth() : title->TextWidth()) + box->Background().Width() + gap;
}

float TitledCheckbox::Height() const
{
    return std::max(title->TextHeight(), box->Background().Height());
}

// --- Gamepad

void TitledCheckbox::SetGamepadButton(engine::GamepadButton to)
{
    gamepadButton = to;
    // Such a row isn't selected with the stick, so its prompt can't wait for a selection and is
    // added at once.
    if (!CanBeSelected())
        AddPrompt();
    ShowPrompt();
}

bool TitledCheckbox::CanBeSelected() const
{
    return gamepadButton == engine::GamepadButton::A || !engine::IsConsole();
}

void TitledCheckbox::SetConsoleButtonFont(std::string_view font)
{
    promptFont = font;
    ShowPrompt();
}

void TitledCheckbox::SetConsoleButtonScale(float scale)
{
    promptScale = scale;
    ShowPrompt();
}

void TitledCheckbox::AddPrompt()
{
    if (!prompt)
        prompt = New<engine::ConsoleButton>();
    addChild(prompt);
}

void TitledCheckbox::ShowPrompt()
{
    if (!prompt)
        return;
    // A bare icon tells enough, and always has room.
    prompt->Init(engine::ConsoleButtonData(gamepadButton, CanBeSelected() ? "$ " + verb : "$", promptFont));
    prompt->Layout();
    prompt->SetScale(promptScale);
    // Either part may be the last one, depending on the side, so the prompt follows whichever
    // reaches further right.
    const float rowEnd = std::max(box->X() + box->Background().Width(), title->X() + title->TextWidth());
    prompt->SetPosition({rowEnd + 10, (Height() - prompt->ActualHeight() * promptScale) / 2});
}

bool TitledCheckbox::OnGamepadSelectionChanged(bool isSelected)
{
    if (!isSelected) {
        // Only taken off the row; the object is kept, and AddPrompt adds it again at the next
        // selection.
        if (prompt)
            prompt->RemoveFromParent();
        return true;
    }
    AddPrompt();
    ShowPrompt();
    return true;
}

const engine::Drawable* TitledCheckbox::RingedPart() const
{
    return ringsBox ? &box->Background() : nullptr;
}

bool TitledCheckbox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != gamepadButton || mode != engine::GamepadButtonMode::Down)
        return false;
    // A disabled row ignores the press in Clicked, but true is returned all the same.
    Clicked();
    return true;
}

}
