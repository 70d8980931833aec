/*
 * Adds a direction to a picker of sort keys, shown by an arrow or, on consoles with
 * ConsoleButtonActivated, replaced by an X prompt. A click, X or the stick sets the direction and
 * then calls OnChanged, the same callback that FilterDisplayItem binds for a change of key.
 */
#include "engine/ui/lists/titled_filter_sort_item.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"

namespace engine
{

namespace
{

constexpr float arrowSize = 0.45f; // of the picker's height
const Color honey = Color::FromHex(0xffd765);

}

TitledFilterSortItem::TitledFilterSortItem() : arrow(AddGraphic(*picker, "ShopFilterArrow"))
{
    arrow->SetTint(honey);
    arrow->SetMouseEnabled(false);
    background->Events().MouseClick.Add(Bind<&TitledFilterSortItem::SortClicked>(this));
}

// Doesn't call OnChanged, so a reset can use it without a report for each step.
void TitledFilterSortItem::SetSelected(bool to)
{
    selected = to;
    ShowDirection();
}

void TitledFilterSortItem::SortClicked()
{
    // Turned before the call, so that the listener reads the new direction.
    SetSelected(!selected);
    OnChanged({});
}

// The picture points down, like the stick that selects it.
void TitledFilterSortItem::ShowDirection()
{
    // A negative height flips the picture. The size comes from the X scale, so this has to run
    // again after that changes.
    arrow->SetScaleY(selected ? arrow->ScaleX() : -arrow->ScaleX());
}

void TitledFilterSortItem::Layout(float newWidth, float newScale)
{
    TitledFilterItem::Layout(newWidth, newScale);
    const bool prompts = IsConsole() && ConsoleButtonActivated;
    if (prompts && !prompt) {
        prompt = New<ConsoleButton>();
        prompt->Init(ConsoleButtonData(GamepadButton::X));
        picker->addChild(prompt);
    }
    if (prompt) {
        prompt->SetVisible(prompts);
        prompt->SetScale(newScale * 0.75f);
    }
    arrow->SetVisible(!prompts);
    // A picker 40 high gets an arrow 18 wide.
    const float size = background->Height(), side = std::round(size * arrowSize);
    if (arrow->OriginalWidth() > 0)
        arrow->SetScaleX(side / arrow->OriginalWidth());
    ShowDirection();

    const float room = prompts ? prompt->Width() : side;
    // Leaves a square of the picker's height free at the right end: with width 300, height 40 and
    // an arrow of 18, the middle is 300 - 40 - 9 = 251.
    const float middle = newWidth - size - room / 2;
    arrow->SetXYUnrounded(middle, size / 2); // its origin is its middle
    if (prompts)
        prompt->SetPosition({middle - room / 2, (size - prompt->Height()) / 2});
    LayoutText(room);
}

bool TitledFilterSortItem::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    if (!ConsoleButtonActivated || button != GamepadButton::X || mode != GamepadButtonMode::Down)
        return false;
    SortClicked();
    return true;
}

bool TitledFilterSortItem::OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    const bool vertical = direction == AxisDirection::Up || direction == AxisDirection::Down;
    // Left and right, and every move while X is in use, go to the base class.
    if (ConsoleButtonActivated || axis != GamepadAxis::LeftStick || mode != GamepadAxisMode::Impulse || !vertical)
        return TitledFilterItem::OnGamepadAxis(axis, mode, stick);
    // Sets the direction instead of reversing it: down selects, up deselects. Down twice leaves it
    // selected, but OnChanged is called both times.
    SetSelected(direction == AxisDirection::Down);
    OnChanged({});
    return true;
}

}
