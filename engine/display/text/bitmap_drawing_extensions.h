#pragma once

#include "base/rect.h"
#include "platform/graphics/picture.h"

// Draws on pictures in memory, without anti-aliasing. Coordinates start at the top left with y down; fractions are
// truncated, and pixels outside are ignored.
namespace engine::BitmapDrawingExtensions
{

void DrawPixel(platform::Picture& picture, std::int32_t x, std::int32_t y, base::Color32 color);
// The end point isn't drawn, so that lines can be joined: the right one, or the lower one of steep lines.
void DrawLine(platform::Picture& picture, base::Vector2 from, base::Vector2 to, base::Color32 color);
void DrawRectangle(platform::Picture& picture, const base::Rect& rectangle, base::Color32 color);
void DrawFilledRectangle(platform::Picture& picture, const base::Rect& rectangle, base::Color32 color);
void DrawCircle(platform::Picture& picture, std::int32_t x, std::int32_t y, std::int32_t radius, base::Color32 color);
void DrawFilledCircle(
    platform::Picture& picture, std::int32_t x, std::int32_t y, std::int32_t radius, base::Color32 color);
// Fills the connected area that has the pixel's colour.
void FloodFill(platform::Picture& picture, std::int32_t x, std::int32_t y, base::Color32 color);

}
