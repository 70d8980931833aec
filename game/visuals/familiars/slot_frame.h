#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

constexpr float SlotFrameThickness = 3;

// Draws a frame around a rectangle into a node and places it there. Its right and bottom edges lie outside.
void DrawSlotFrame(engine::Drawable& into, const Rect&);

}
