#pragma once

#include "engine/display/node/drawable.h"

// Puts nodes beside and inside one another. A text counts with what is written, a boxed graphic with its box.
namespace engine::LayoutUtils
{

std::int32_t GetWidth(const Drawable& node);
std::int32_t GetHeight(const Drawable& node);
std::int32_t GetXMax(const Drawable& node); // its right edge in the parent
std::int32_t GetYMax(const Drawable& node);
inline float GetEndOfTextXPos(const Drawable& node)
{
    return node.X() + node.TextWidth();
}
inline float GetBottomOfText(const Drawable& node)
{
    return node.Y() + node.TextHeight();
}

// Within a space that begins at x.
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
    std::optional<std::int32_t> boxWidth; // of each; without it the node's own
    std::optional<std::int32_t> y;
    std::optional<std::int32_t> centerWidth; // the row stands in the middle of it
    std::int32_t maxPerRow = -1; // then the next begins, as far below as boxes are wide
};
void RepeatObjectsHorizontally(std::span<Drawable* const> nodes, const Row& row);
template <class Nodes>
void RepeatObjectsHorizontally(const Nodes& nodes, const Row& row) // of any kind of node, held in any way
{
    const std::vector<Drawable*> all(nodes.begin(), nodes.end());
    RepeatObjectsHorizontally(std::span(all), row);
}

}
