#pragma once

#include "engine/names.h"

namespace platform
{
enum class KeyCode : std::int32_t;
}

namespace engine
{

class Drawable;

// Whether this place on the screen lies in the node's bounds, and the node is shown. Others may cover it.
bool IsAt(const Drawable& node, Vector2 place);
// Whether another dialog, its dark ground or an open list lies over the node at this place.
bool IsCovered(const Drawable& node, Vector2 place);

// Tells a widget which keys are pressed while the pointer is over it and nobody types. A part of the widget.
class HoverKeys : public base::Object
{
public:
    // `pressed` returns whether it used the key.
    HoverKeys(Drawable& area, Callback<bool(platform::KeyCode)> pressed);

private:
    void Listen();
    void StopListening();
    void GuiPass();

    Drawable& area;
    Callback<bool(platform::KeyCode)> pressed;
};

}
