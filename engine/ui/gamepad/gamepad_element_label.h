#pragma once

#include "engine/display/forward.h"
#include "engine/names.h"

namespace engine
{

class ConsoleButton;
enum class GamepadButton : std::int32_t;

struct GamepadElementLabelDetails {
    enum class Side : std::uint8_t {
        Origin,
        Left,
        Top,
        Right,
        Bottom,
        TopLeftCorner,
        TopRightCorner,
        BottomRightCorner,
        BottomLeftCorner
    };
    enum class Size : std::uint8_t { Small, Medium, Large };

    Drawable& element;
    Side position = Side::Bottom;
    Size size = Size::Small;
    std::string text; // "$" is where the icon stands, else it comes last
    GamepadButton button{}; // None: no icon
    float slideValue = 0.5f; // the place along a side: 0 … 1
    std::int32_t padding = 0;
    bool placeInside = false;
};

// A few words or an icon beside a node. They don't follow it when it moves. Nothing in the game makes one yet.
class GamepadElementLabel : public base::Object
{
public:
    GamepadElementLabel();
    void Init(Drawable* layer, const GamepadElementLabelDetails& details); // no layer: on the node itself
    void Clear();

private:
    Ref<ConsoleButton> label;
};

}
