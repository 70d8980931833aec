/*
 * Lets the player pick one of a list of keys and shows its text. Arrows, wheel, keys and stick all
 * end in Step, which goes round the list, shows the new text by SetIndex and then calls OnChanged.
 * Init and Clear use SetIndex directly and so call nobody. Each change of text is laid out again
 * with the room at the right that was last asked for.
 */
#include "engine/ui/widgets/text_arrow_display_horizontal.h"

#include "engine/core/text_defines.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "platform/input/input.h"

namespace engine
{

namespace
{

constexpr float height = 30, edge = 4, arrowSize = 26; // unscaled
constexpr float leastTextScale = 0.85f; // readable
constexpr std::int32_t reach = 40; // of the arrows, for fingers
enum Rim { Still, Hovered }; // frames of the background

std::string TextOf(Symbol key)
{
    return TextDefines::Instance().GetTextDefineByKey(key == "dps"_sym ? "DPS"_sym : key, key.Text());
}

}

// The members are made in the order of their declaration: picker has to come before the parts that
// are put into it, and background before keys, which listens on it.
TextArrowDisplayHorizontal::TextArrowDisplayHorizontal()
    : picker(New<Drawable>()),
      background(AddPanel(*picker, "UI_TextField")),
      text(New<ScalingText>()),
      leftArrow(AddButton(*picker, "UI_PickerArrow", "", {arrowSize, arrowSize})),
      rightArrow(AddButton(*picker, "UI_PickerArrow", "", {arrowSize, arrowSize})),
      keys(*background, Bind<&TextArrowDisplayHorizontal::KeyPressed>(this))
{
    addChild(picker);
    picker->addChild(text);
    background->gotoAndStop(Still);
    background->SetMouseWheel(true);
    background->Events().MouseWheel.Add(Bind<&TextArrowDisplayHorizontal::WheelTurned>(this));
    // Heard on the picker and not on the background, so that the arrows belong to the hovered area
    // too.
    picker->Events().AddMouseRollOver(Bind<&TextArrowDisplayHorizontal::Entered>(this));
    picker->Events().AddMouseRollOut(Bind<&TextArrowDisplayHorizontal::Exited>(this));
    // The text lies over the background and would otherwise take the pointer and the wheel from
    // it.
    text->SetMouseEnabled(false);
    text->SetMouseChildren(false);
    leftArrow->OnClick = Bind<&TextArrowDisplayHorizontal::StepLeft>(this);
    rightArrow->OnClick = Bind<&TextArrowDisplayHorizontal::StepRight>(this);
    for (const Ref<DrawableButton>& arrow : {leftArrow, rightArrow})
        arrow->SetMinimumClickRegionSize(reach);
}

void TextArrowDisplayHorizontal::Init(std::vector<Symbol> to, Symbol active)
{
    // The list has to be in place before SetIndex, which reads the text from it.
    FilterKeys = std::move(to);
    const auto found = std::ranges::find(FilterKeys, active);
    SetIndex(found == FilterKeys.end() ? 0 : std::int32_t(found - FilterKeys.begin()));
}

void TextArrowDisplayHorizontal::Clear()
{
    FilterKeys.clear();
    OnChanged = nullptr;
    // With the list empty this also blanks the text.
    SetIndex(0);
    SetHovered(false);
}

void TextArrowDisplayHorizontal::SetIndex(std::int32_t to)
{
    Index = to;
    // An index outside the list is kept as it is, but shows an empty text.
    const bool known = to >= 0 && std::size_t(to) < FilterKeys.size();
    text->SetText(known ? TextOf(FilterKeys[std::size_t(to)]) : "", "Verdana14", "center");
    LayoutText(textRoomAtRight);
}

void TextArrowDisplayHorizontal::Step(std::int32_t by)
{
    const auto count = std::int32_t(FilterKeys.size());
    if (count == 0)
        return;
    // Adding the count avoids a negative remainder: from 0 of 3 values a step of -1 gives (0 - 1 +
    // 3) % 3 = 2. A single value steps to itself, and OnChanged is still called.
    SetIndex((Index + by + count) % count);
    OnChanged(text->Text());
}

// --- Layout

void TextArrowDisplayHorizontal::Layout(float newWidth, float newScale)
{
    width = newWidth;
    scale = newScale;
    const float size = std::round(height * scale);
    background->SetWidth(width);
    background->SetHeight(size);
    // At a scale of 1 the bar is 30 high, so an arrow gets (30 - 8) / 26 of its size, which is 22.
    const float arrowScale = (size - 2 * edge) / arrowSize;
    leftArrow->SetScale(arrowScale);
    leftArrow->SetPosition({edge, edge});
    rightArrow->SetScaleY(arrowScale);
    // The mirrored arrow extends to the left of its position, which is why that is measured from
    // the right edge.
    rightArrow->SetScaleX(-arrowScale); // points to the right
    rightArrow->SetPosition({width - edge, edge});
    LayoutText(0);
}

// `roomAtRight` is kept free beside the right arrow.
void TextArrowDisplayHorizontal::LayoutText(float roomAtRight)
{
    // Remembered even while there is no width yet, as SetIndex passes it on again.
    textRoomAtRight = roomAtRight;
    if (width <= 0)
        return;
    // A square at each end belongs to the arrows: 200 wide and 30 high leaves 200 - 60 = 140 for
    // the text, less the room at the right.
    const float side = background->Height();
    text->LayoutLine(width - 2 * side - roomAtRight, std::max(scale, leastTextScale), 1, "center");
    text->SetPosition({side, (background->Height() - text->TextHeight()) / 2});
}

// --- Pointer, wheel, keys and stick

void TextArrowDisplayHorizontal::SetHovered(bool to)
{
    background->gotoAndStop(to ? Hovered : Still);
}

void TextArrowDisplayHorizontal::WheelTurned()
{
    // One step for each event, however many notches it has; a positive number goes back.
    if (const int notches = platform::Input::WheelNotches())
        Step(notches > 0 ? -1 : 1);
}

bool TextArrowDisplayHorizontal::KeyPressed(platform::KeyCode key)
{
    if (key != platform::KeyCode::Left && key != platform::KeyCode::Right)
        return false;
    Step(key == platform::KeyCode::Left ? -1 : 1);
    return true;
}

bool TextArrowDisplayHorizontal::OnGamepadSelectionChanged(bool selected)
{
    SetHovered(selected);
    return true;
}

bool TextArrowDisplayHorizontal::OnGamepadAxis(GamepadAxis, GamepadAxisMode mode, Vector2 stick)
{
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    // Other modes than Impulse and the vertical directions are left unhandled, so the caller
    // learns that the stick wasn't used.
    if (mode != GamepadAxisMode::Impulse || (direction != AxisDirection::Left && direction != AxisDirection::Right))
        return false;
    Step(direction == AxisDirection::Left ? -1 : 1);
    return true;
}

}
