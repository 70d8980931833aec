/*
 * Rasterizes lines, rectangles, circles and fills straight into a picture's pixels, replacing them
 * without blending. Lines and outlines go through the bounds check of DrawPixel, so shapes may run
 * outside the picture, while the rectangle fill and the flood fill do their own checks and write
 * through PixelAt. Float coordinates pass through Whole first; circles mirror the points that
 * WalkCircle yields.
 */
#include "engine/display/text/bitmap_drawing_extensions.h"

namespace engine
{

using base::Color32;
using platform::Picture;

namespace
{

struct Point {
    std::int32_t x = 0;
    std::int32_t y = 0;
};

bool IsInside(const Picture& picture, Point p)
{
    return p.x >= 0 && p.y >= 0 && p.x < picture.width && p.y < picture.height;
}

// Callers must check the bounds first. Rows are flipped because the picture counts them from the
// bottom: with a height of 10, y 0 is row 9.
Color32& PixelAt(Picture& picture, Point p)
{
    return picture.At(p.x, picture.height - 1 - p.y);
}

void Line(Picture& picture, Point from, Point to, Color32 color)
{
    // Swapping the axes of steep lines lets the loop step along the longer side without gaps;
    // DrawPixel gets them swapped back.
    const bool steep = std::abs(to.y - from.y) > std::abs(to.x - from.x);
    if (steep) {
        std::swap(from.x, from.y);
        std::swap(to.x, to.y);
    }
    // Which end is left out thus doesn't depend on the order of the arguments.
    if (from.x > to.x)
        std::swap(from, to);
    const std::int32_t along = to.x - from.x, aside = std::abs(to.y - from.y);
    // Falls by the shorter side at each step; below 0 the line moves aside by one. From (0, 0) to
    // (4, 2) it starts at 2 and draws (0, 0), (1, 0), (2, 1) and (3, 1). Equal ends draw nothing.
    std::int32_t error = along / 2;
    for (Point p = from; p.x < to.x; ++p.x) {
        BitmapDrawingExtensions::DrawPixel(picture, steep ? p.y : p.x, steep ? p.x : p.y, color);
        error -= aside;
        if (error < 0) {
            p.y += to.y > from.y ? 1 : -1;
            error += along;
        }
    }
}

// Calls with each (a, b) of an eighth of the circle, from its side to the diagonal.
template <class Draw>
void WalkCircle(std::int32_t radius, const Draw& draw)
{
    // The sign of d decides whether b shrinks at a step. Radius 3 gives (0, 3), (1, 3) and (2, 2);
    // a negative radius gives nothing.
    std::int32_t a = 0, b = radius, d = 1 - radius;
    while (a <= b) {
        draw(a, b);
        ++a;
        if (d < 0) {
            d += 2 * a + 1;
        } else {
            --b;
            d += 2 * (a - b) + 2;
        }
    }
}

// Far outside the picture a line would take for ever, and its steps could overflow.
std::int32_t Whole(float value)
{
    return std::int32_t(std::clamp(value, -32768.f, 32767.f));
}

}

void BitmapDrawingExtensions::DrawPixel(Picture& picture, std::int32_t x, std::int32_t y, Color32 color)
{
    if (IsInside(picture, {x, y}))
        PixelAt(picture, {x, y}) = color;
}

void BitmapDrawingExtensions::DrawLine(Picture& picture, base::Vector2 from, base::Vector2 to, Color32 color)
{
    Line(picture, {Whole(from.x), Whole(from.y)}, {Whole(to.x), Whole(to.y)}, color);
}

void BitmapDrawingExtensions::DrawRectangle(Picture& picture, const base::Rect& rectangle, Color32 color)
{
    const base::Vector2 corners[] = {rectangle.Position(), {rectangle.x, rectangle.Bottom()},
        {rectangle.Right(), rectangle.Bottom()}, {rectangle.Right(), rectangle.y}};
    for (std::size_t i = 0; i < 4; ++i)
        DrawLine(picture, corners[i], corners[(i + 1) % 4], color);
}

void BitmapDrawingExtensions::DrawFilledRectangle(Picture& picture, const base::Rect& rectangle, Color32 color)
{
    const std::int32_t left = Whole(rectangle.x), top = Whole(rectangle.y);
    // Right and bottom are exclusive, and cutting them to the picture replaces a check per pixel.
    // Position and size are truncated separately: x 1.5 with width 2.5 fills columns 1 and 2.
    const std::int32_t right = std::min(left + Whole(rectangle.width), picture.width);
    const std::int32_t bottom = std::min(top + Whole(rectangle.height), picture.height);
    for (std::int32_t y = std::max(top, 0); y < bottom; ++y)
        for (std::int32_t x = std::max(left, 0); x < right; ++x)
            PixelAt(picture, {x, y}) = color;
}

void BitmapDrawingExtensions::DrawCircle(
    Picture& picture, std::int32_t x, std::int32_t y, std::int32_t radius, Color32 color)
{
    WalkCircle(radius, [&](std::int32_t a, std::int32_t b) {
        for (const Point p : {Point{b, a}, {a, b}, {-b, a}, {-a, b}, {b, -a}, {a, -b}, {-b, -a}, {-a, -b}})
            DrawPixel(picture, x + p.x, y + p.y, color);
    });
}

void BitmapDrawingExtensions::DrawFilledCircle(
    Picture& picture, std::int32_t x, std::int32_t y, std::int32_t radius, Color32 color)
{
    WalkCircle(radius, [&](std::int32_t a, std::int32_t b) {
        // Horizontal spans between mirrored points, without their right ends because Line omits
        // them. A row can be drawn twice, which changes nothing as pixels are replaced.
        for (const Point p : {Point{b, a}, {a, b}, {b, -a}, {a, -b}})
            Line(picture, {x - p.x, y + p.y}, {x + p.x, y + p.y}, color);
    });
}

void BitmapDrawingExtensions::FloodFill(Picture& picture, std::int32_t x, std::int32_t y, Color32 color)
{
    if (!IsInside(picture, {x, y}))
        return;
    const Color32 old = PixelAt(picture, {x, y});
    // Otherwise painted pixels would still match and the loop would never end.
    if (old == color)
        return;
    PixelAt(picture, {x, y}) = color;
    std::vector<Point> border{{x, y}};
    while (!border.empty()) {
        const Point p = border.back();
        border.pop_back();
        for (const Point next : {Point{p.x - 1, p.y}, {p.x + 1, p.y}, {p.x, p.y + 1}, {p.x, p.y - 1}})
            if (IsInside(picture, next) && PixelAt(picture, next) == old) {
                // Painted before it is pushed, so a pixel enters the stack at most once. Diagonal
                // neighbours don't count as connected.
                PixelAt(picture, next) = color;
                border.push_back(next);
            }
    }
}

}
