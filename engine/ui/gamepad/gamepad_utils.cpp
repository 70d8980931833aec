/*
 * Answers questions of gamepad navigation without keeping state: where a stick points, where an
 * element is on the screen, and what a button is called and looks like. Directions are built on
 * the angle from GetDegreesBetween, with y up for sticks. Places start from ShownRect, in screen
 * coordinates with y down; GetRingedRect also cuts them by the lists around. The lookups for
 * buttons share one table, so a button's name, code and icon are kept in one row.
 */
#include "engine/ui/gamepad/gamepad_utils.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_window_base.h"
#include "platform/input/input.h"

#include <numbers>

namespace engine::GamepadUtils
{

namespace
{

// FindButton matches the name, FindButtonByCode and NameButtons the code. Where the last field is
// empty, NameButtons leaves the code in the text.
struct ButtonNames {
    GamepadButton button;
    std::string_view name;
    std::string_view code;
    std::int32_t icon;
    std::string_view onPlayStation{}; // its name there
};
// Searches take the first match, so names and codes must be unique. A PlayStation name must not
// equal the code of a later row, or NameButtons would replace it a second time.
constexpr ButtonNames buttons[]{
    {GamepadButton::None, "None", {}, 0},
    {GamepadButton::A, "A", "A", 1, "Cross"},
    {GamepadButton::B, "B", "B", 2, "Circle"},
    {GamepadButton::X, "X", "X", 0, "Square"},
    {GamepadButton::Y, "Y", "Y", 3, "Triangle"},
    {GamepadButton::LeftBump, "LeftBump", "LB", 6, "L1"},
    {GamepadButton::RightBump, "RightBump", "RB", 7, "R1"},
    {GamepadButton::LeftTrigger, "LeftTrigger", "LT", 4, "L2"},
    {GamepadButton::RightTrigger, "RightTrigger", "RT", 5, "R2"},
    {GamepadButton::DPadUp, "DPadUp", "DU", 10},
    {GamepadButton::DPadLeft, "DPadLeft", "DL", 9},
    {GamepadButton::DPadRight, "DPadRight", "DR", 11},
    {GamepadButton::DPadDown, "DPadDown", "DD", 8},
    {GamepadButton::L3, "L3", "L", 12, "L3"},
    {GamepadButton::R3, "R3", "R", 13, "R3"},
    {GamepadButton::Select, "Select", "SEL", 14, "Share"},
    {GamepadButton::Start, "Start", "STR", 15, "Options"},
    {GamepadButton::DPadAll, "DPadAll", "DA", 16},
    {GamepadButton::DPadLeftRight, "DPadLeftRight", "DLR", 17},
    {GamepadButton::DPadUpDown, "DPadUpDown", "DUD", 18},
};
constexpr std::pair<std::string_view, GamepadAxis> axes[]{{"None", GamepadAxis::None},
    {"LeftStick", GamepadAxis::LeftStick}, {"RightStick", GamepadAxis::RightStick}, {"DPad", GamepadAxis::DPad}};

Rect ShownRect(const Drawable& node)
{
    const auto* const list = dynamic_cast<const ScrollWindowBase*>(&node);
    if (!list)
        return node.ScreenBounds();
    const Rect view = list->Mask().ScreenBounds(); // its rows stand out at both ends
    return list->HasScrollBar() ? view.Around(list->GetScrollBar().ScreenBounds()) : view;
}

// Without what the lists cut off that the node is in.
Rect CutByLists(const Drawable& node, Rect area)
{
    // Begins at the parent, so a list isn't cut by its own mask. Lists within lists each narrow
    // the area further.
    for (const Drawable* above = node.Parent(); above; above = above->Parent())
        if (const auto* const list = dynamic_cast<const ScrollWindowBase*>(above); list && list->Mask().Visible()) {
            const Rect view = list->Mask().ScreenBounds();
            const float left = std::max(area.x, view.x), top = std::max(area.y, view.y);
            // Out of view the size turns negative: an area from 0 to 10 in a view from 20 on gets
            // the width 10 - 20 = -10.
            area = {
                left, top, std::min(area.Right(), view.Right()) - left, std::min(area.Bottom(), view.Bottom()) - top};
        }
    return area;
}

}

// --- Directions

float GetDegreesBetween(Vector2 a, Vector2 b)
{
    // A vector without length has no direction, and dividing by it must be avoided. Callers can't
    // tell this 0 from that of parallel vectors.
    const float lengths = a.Length() * b.Length();
    if (lengths < 1e-15f)
        return 0;
    // Rounding can push the quotient just past 1, where acos gives NaN.
    return std::acos(std::clamp(Dot(a, b) / lengths, -1.f, 1.f)) * (180 / std::numbers::pi_v<float>);
}

float GetDegreesClockwise(Vector2 from, Vector2 to)
{
    // The second vector is `from` turned a quarter against the clock; if `to` lies on that side,
    // the way clockwise is the long one. From {-1, 0}, {0, 1} is at 90 degrees and {0, -1} at 270.
    const float degrees = GetDegreesBetween(from, to);
    return Dot(to, {-from.y, from.x}) > 0 ? 360 - degrees : degrees;
}

AxisDirection GetDirectionFromVector(Vector2 stick)
{
    if (stick == Vector2())
        return AxisDirection::None;
    // Both limits belong to the vertical directions, so up and down win on the diagonals, as far
    // as rounding allows.
    const float fromUp = GetDegreesBetween(stick, {0, 1});
    if (fromUp <= 45)
        return AxisDirection::Up;
    if (fromUp >= 135)
        return AxisDirection::Down;
    return stick.x < 0 ? AxisDirection::Left : AxisDirection::Right;
}

// The length is lost: {0.3, 0.1} is about 72 degrees from up and becomes {1, 0}. Zero stays zero.
Vector2 SnapVector(Vector2 stick)
{
    switch (GetDirectionFromVector(stick)) {
    case AxisDirection::Up:
        return {0, 1};
    case AxisDirection::Down:
        return {0, -1};
    case AxisDirection::Left:
        return {-1, 0};
    case AxisDirection::Right:
        return {1, 0};
    case AxisDirection::None:
        break;
    }
    return {};
}

// --- Devices

GamepadDevice GetGamepadType()
{
    const std::vector<std::string>& names = platform::Input::JoystickNames();
    // The first name that isn't empty decides, even if several gamepads are connected.
    const auto name = std::ranges::find_if(names, [](const std::string& n) { return !n.empty(); });
    if (name == names.end()) {
        base::Log::Info("no gamepad is connected");
        return GamepadDevice::None;
    }
    base::Log::Info(base::Concat("the gamepad ", *name, " is connected"));
    if (*name == "Wireless Controller")
        return GamepadDevice::PS4;
    if (*name != "Controller (XBOX 360 For Windows)")
        base::Log::Info("that kind is unknown: it is read like the most common one");
    return GamepadDevice::Xbox360Win;
}

// Not cut by the lists around it, so a row that is partly out of view keeps its full place. An
// element that isn't a Drawable gets an empty rectangle.
Rect GetElementRect(IGamepadElement& element)
{
    const auto* const node = dynamic_cast<Drawable*>(&element);
    return node ? ShownRect(*node) : Rect();
}

Rect GetRingedRect(IGamepadElement& element)
{
    const Drawable* const part = element.RingedPart();
    const Drawable* const node = part ? part : dynamic_cast<const Drawable*>(&element);
    return node ? CutByLists(*node, ShownRect(*node)) : Rect();
}

// The nearest row wins, and within it the element least far to the side. The elements must not be
// null; the result is null if nothing lies that way.
IGamepadElement* FindInNextRow(std::span<IGamepadElement* const> elements, IGamepadElement& from, bool down)
{
    const Rect start = GetElementRect(from);
    const auto away = [&](const Rect& place) { return (place.Center().y - start.Center().y) * (down ? 1.f : -1.f); };
    const auto aside = [&](const Rect& place) { return std::abs(place.Center().x - start.Center().x); };
    IGamepadElement* next = nullptr;
    Rect nextPlace;
    for (IGamepadElement* const element : elements) {
        const Rect place = GetElementRect(*element);
        // Leaves out `from` itself, its row and all behind it: with a height of 40, a centre 20
        // away is skipped and one 21 away counts.
        if (away(place) <= start.height / 2)
            continue;
        // Rows are told by vertical overlap with the best so far. From x 100, an element at 110
        // beats one at 300 in the same row, even if it is slightly further down.
        const bool isSameRow = place.y < nextPlace.Bottom() && nextPlace.y < place.Bottom();
        if (next && (isSameRow ? aside(place) >= aside(nextPlace) : away(place) >= away(nextPlace)))
            continue;
        next = element;
        nextPlace = place;
    }
    return next;
}

// --- Icons and names

std::string GetGamepadButtonIconsGraphic(GamepadDevice device)
{
    return device == GamepadDevice::PS4 ? "UI_Gamepad_Buttons_PS4" : "UI_Gamepad_Buttons_Xbox";
}

std::int32_t GetIconSequence(GamepadButton button)
{
    const auto found = std::ranges::find(buttons, button, &ButtonNames::button);
    // 0 is also the icon of X, so the result doesn't show whether the button was found.
    return found == std::end(buttons) ? 0 : found->icon;
}

std::int32_t GetIconSequence(GamepadAxis stick)
{
    // Any other axis, None included, gets the icon of DPadAll.
    return stick == GamepadAxis::LeftStick ? 19 : stick == GamepadAxis::RightStick ? 20 : 16;
}

std::optional<GamepadButton> FindButtonByCode(std::string_view code)
{
    const auto found = std::ranges::find(buttons, code, &ButtonNames::code);
    // An empty code would match the row of None, hence the extra check.
    return found == std::end(buttons) || code.empty() ? std::nullopt : std::optional(found->button);
}

std::string NameButtons(std::string_view text, GamepadDevice device)
{
    std::string named(text);
    // The braces keep {L} from matching inside {LB}. For other devices the text stays as it is.
    if (device == GamepadDevice::PS4)
        for (const ButtonNames& button : buttons)
            if (!button.onPlayStation.empty())
                named = base::Replace(
                    named, base::Concat('{', button.code, '}'), base::Concat('{', button.onPlayStation, '}'));
    return named;
}

std::optional<GamepadAxis> FindAxisByCode(std::string_view code)
{
    if (code == "LeftStick")
        return GamepadAxis::LeftStick;
    if (code == "RightStick")
        return GamepadAxis::RightStick;
    // Unlike FindAxis, this doesn't know "DPad" or "None".
    return {};
}

std::optional<GamepadButton> FindButton(Symbol name)
{
    const auto found = std::ranges::find(buttons, name.Text(), &ButtonNames::name);
    // The name "None" gives GamepadButton::None; an empty result means that the name is unknown.
    return found == std::end(buttons) ? std::nullopt : std::optional(found->button);
}

std::optional<GamepadAxis> FindAxis(Symbol name)
{
    const auto found = std::ranges::find(axes, name.Text(), &std::pair<std::string_view, GamepadAxis>::first);
    return found == std::end(axes) ? std::nullopt : std::optional(found->second);
}

}
