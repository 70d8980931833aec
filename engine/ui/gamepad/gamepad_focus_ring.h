#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// Shows what is selected with the gamepad. In front of everything, so that no neighbour hides it.
class GamepadFocusRing : public Drawable
{
public:
    GamepadFocusRing();
    void Surround(const Rect& area); // on the screen; an empty one hides it

private:
    Ref<Drawable> ring;
};

}
