/*
 * Measures nodes and sets them out from left to right in whole units, wrapping into further rows
 * if asked.
 */
#include "engine/ui/layout_utils.h"

#include "base/number.h"
#include "engine/display/text/uniform_scaled_graphic.h"

namespace engine::LayoutUtils
{

namespace
{

base::Vector2 SizeOf(const Drawable& node)
{
    if (const auto* boxed = dynamic_cast<const UniformScaledGraphic*>(&node))
        return {boxed->MaxWidth(), boxed->MaxHeight()};
    if (node.Text().empty())
        return node.Size();
    return {node.TextWidth(), node.TextHeight()};
}

}

// Centred text counts with its area, unlike in GetXMax, which adds the written width.
std::int32_t GetWidth(const Drawable& node)
{
    const bool isCentred = !node.Text().empty() && node.Alignment() == "center";
    return base::ToInt32(isCentred ? node.TextAreaWidth() : SizeOf(node).x);
}

std::int32_t GetHeight(const Drawable& node)
{
    return base::ToInt32(SizeOf(node).y);
}

std::int32_t GetXMax(const Drawable& node)
{
    return base::ToInt32(node.X() + SizeOf(node).x);
}

std::int32_t GetYMax(const Drawable& node)
{
    return base::ToInt32(node.Y() + SizeOf(node).y);
}

// When a row is full, y goes down by box width and spacing. Without a box width it is dropped
// instead, and the nodes of later rows keep their own y.
void RepeatObjectsHorizontally(std::span<Drawable* const> nodes, const Row& row)
{
    std::int32_t x = row.startX, right = 0, inRow = 0;
    std::optional<std::int32_t> y = row.y;
    for (Drawable* node : nodes) {
        node->SetX(float(x));
        if (y)
            node->SetY(float(*y));
        x += row.spacing + row.boxWidth.value_or(base::ToInt32(node->Width()));
        right = std::max(right, x);
        if (row.maxPerRow < 1 || ++inRow < row.maxPerRow)
            continue;
        inRow = 0;
        x = row.startX;
        if (y && row.boxWidth)
            y = *y + *row.boxWidth + row.spacing;
        else
            y = {};
    }
    // All rows shift by the same amount, taken from the widest. The spacing is added because right
    // includes one after the last node: two boxes of 40 with spacing 10 end at 100, so a width of
    // 200 shifts them by 55.
    if (row.centerWidth)
        for (Drawable* node : nodes)
            node->SetX(node->X() + float((*row.centerWidth + row.spacing - right) / 2));
}

}
