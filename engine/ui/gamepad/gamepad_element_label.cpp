/*
 * Builds a small prompt from the details and puts it beside an element. Content chooses the text,
 * font and icon height; PlaceBeside then needs the size of the finished label, so Init fills the
 * label before it is placed. The place is worked out in the element's coordinates and converted to
 * those of the parent.
 */
#include "engine/ui/gamepad/gamepad_element_label.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"

namespace engine
{

using Details = GamepadElementLabelDetails;

namespace
{

struct Measures {
    std::int32_t icon;
    std::string_view font;
};
// Indexed with the value of Size, so the rows must keep the order of that enum.
constexpr Measures measures[]{{20, "Zhavarr14"}, {30, "Zhavarr18"}, {38, "Zhavarr26"}}; // by Size

ConsoleButtonData Content(const Details& details)
{
    const auto& [icon, font] = measures[std::size_t(details.size)];
    constexpr float gap = 2;
    std::string text = details.text;
    // Without a button the text ends before its first "$": "Open $ now" becomes "Open ". With a
    // button and no "$" the icon is put at the end.
    if (details.button == GamepadButton::None)
        text.resize(std::min(text.find('$'), text.size()));
    else if (text.find('$') == text.npos)
        text += '$';
    return ConsoleButtonData(details.button, text, font, icon, {}, gap);
}

Vector2 PlaceBeside(const Details& details, Vector2 size)
{
    using enum Details::Side;
    const Details::Side side = details.position;
    const auto is = [&](std::initializer_list<Details::Side> sides) { return std::ranges::count(sides, side) > 0; };
    const Rect node = details.element.GetBounds();
    const auto padding = float(details.padding);
    // The free length along each side; negative when the label is larger than the node.
    const Vector2 room = node.Size() - size;
    if (side == Origin)
        return {};
    // Slides along both axes first; the sides below then replace one coordinate, and corners both,
    // so slideValue has no effect on corners. A node 100 wide at 0 with a label of 20 and a slide
    // of 0.5 gives x = 40.
    Vector2 place = node.Position() + room * details.slideValue;
    if (is({Left, TopLeftCorner, BottomLeftCorner}))
        place.x = details.placeInside ? node.x + padding : node.x - size.x - padding;
    else if (is({Right, TopRightCorner, BottomRightCorner}))
        place.x = details.placeInside ? node.Right() - size.x - padding : node.Right() + padding;
    if (is({Top, TopLeftCorner, TopRightCorner}))
        place.y = details.placeInside ? node.y + padding : node.y - size.y - padding;
    else if (is({Bottom, BottomLeftCorner, BottomRightCorner}))
        place.y = details.placeInside ? node.Bottom() - size.y - padding : node.Bottom() + padding;
    return place;
}

}

GamepadElementLabel::GamepadElementLabel() : label(New<ConsoleButton>()) { }

void GamepadElementLabel::Init(Drawable* layer, const Details& details)
{
    Drawable& parent = layer ? *layer : details.element;
    label->Init(Content(details));
    const Vector2 place = PlaceBeside(details, label->Size());
    parent.addChild(label);
    // Goes by way of the screen because the layer may have another position or scale than the
    // element. It is done once, at this call.
    label->SetPosition(parent.GlobalToLocal(details.element.LocalToGlobal(place)));
}

void GamepadElementLabel::Clear()
{
    label->Clear();
    label->RemoveFromParent();
}

}
