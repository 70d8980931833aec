#pragma once

#include "engine/display/node/drawable.h"

// Positions nodes beside and inside each other. Texts count with their written size, graphics in a box with the box.
// Nothing in the game uses them yet: its interfaces are placed by the rows and columns of engine/ui/kit.h.
namespace engine::LayoutUtils
{

std::int32_t GetWidth(const Drawable& node);
std::int32_t GetHeight(const Drawable& node);
std::int32_t GetXMax(const Drawable& node); // right edge in the parent's coordinates
std::int32_t GetYMax(const Drawable& node);
inline float GetEndOfTextXPos(const Drawable& node)
{
    return node.X() + node.TextWidth();
}
inline float GetBottomOfText(const Drawable& node)
{
    return node.Y() + node.TextHeight();
}

// Centres the node in a space that starts at x.
inline void CenterHorizontally(Drawable& node, float x, float space, float width)
{
    node.SetX(x + (space - width) / 2);
}
inline void CenterHorizontally(Drawable& node, float space)
{
    CenterHorizontally(node, 0, space, float(GetWidth(node)));
}
inline void CenterHorizontallyOn(Drawable& node, const Drawable& other, float otherWidth, float width)
{
    CenterHorizontally(node, other.X(), otherWidth, width);
}
inline void CenterHorizontallyOn(Drawable& node, const Drawable& other, float otherWidth)
{
    CenterHorizontallyOn(node, other, otherWidth, float(GetWidth(node)));
}
inline void CenterHorizontallyOn(Drawable& node, const Drawable& other)
{
    CenterHorizontallyOn(node, other, float(GetWidth(other)));
}
inline void CenterVertically(Drawable& node, float y, float space, float height)
{
    node.SetY(y + (space - height) / 2);
}
inline void CenterVerticallyOn(Drawable& node, const Drawable& other, float otherHeight, float height)
{
    CenterVertically(node, other.Y(), otherHeight, height);
}
inline void CenterVerticallyOn(Drawable& node, const Drawable& other, float otherHeight)
{
    CenterVerticallyOn(node, other, otherHeight, node.Height());
}
inline void CenterVerticallyOn(Drawable& node, const Drawable& other)
{
    CenterVerticallyOn(node, other, other.Height());
}

struct Row {
    std::int32_t startX = 0;
    std::int32_t spacing = 0;
    std::optional<std::int32_t> boxWidth; // width of each box; the node's own by default
    std::optional<std::int32_t> y;
    std::optional<std::int32_t> centerWidth; // centres the row within this width
    std::int32_t maxPerRow = -1; // further nodes start a new row, one box width below
};
void RepeatObjectsHorizontally(std::span<Drawable* const> nodes, const Row& row);
template <class Nodes>
void RepeatObjectsHorizontally(const Nodes& nodes, const Row& row) // any container of nodes
{
    const std::vector<Drawable*> all(nodes.begin(), nodes.end());
    RepeatObjectsHorizontally(std::span(all), row);
}

}
