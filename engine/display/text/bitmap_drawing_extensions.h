#pragma once

#include "base/rect.h"
#include "platform/graphics/picture.h"

// Drawing on pictures in memory, without smooth edges. x goes right and y down from the top left corner; fractions are
// cut, and what lies outside isn't drawn.
namespace engine::BitmapDrawingExtensions
{

void DrawPixel(platform::Picture& picture, std::int32_t x, std::int32_t y, base::Color32 color);
// Its end isn't part of it, so that lines can follow one another: the right one, or the lower one of steep lines.
void DrawLine(platform::Picture& picture, base::Vector2 from, base::Vector2 to, base::Color32 color);
void DrawRectangle(platform::Picture& picture, const base::Rect& rectangle, base::Color32 color);
void DrawFilledRectangle(platform::Picture& picture, const base::Rect& rectangle, base::Color32 color);
void DrawCircle(platform::Picture& picture, std::int32_t x, std::int32_t y, std::int32_t radius, base::Color32 color);
void DrawFilledCircle(
    platform::Picture& picture, std::int32_t x, std::int32_t y, std::int32_t radius, base::Color32 color);
// The area of one colour around the pixel.
void FloodFill(platform::Picture& picture, std::int32_t x, std::int32_t y, base::Color32 color);

}
