/*
 * Gives the sections their title and the measures of their two columns.
 */
#include "game/console/panels/heroes/console_valdrun_info_panel.h"

#include "game/console/menu/console_look.h"

namespace game
{

namespace
{

constexpr float gap = 10, rowGap = 20;

}

ConsoleValdrunInfoPanel::ConsoleValdrunInfoPanel(std::string_view text)
{
    if (!text.empty())
        title = ConsoleLook::AddSectionTitle(*this, text, {Side, 0});
}

float ConsoleValdrunInfoPanel::ColumnWidth(std::int32_t width)
{
    // A page of 1282 gives (1282 - 20 - 10) / 2 = 626.
    return std::floor((float(width) - 2 * Side - gap) / 2);
}

float ConsoleValdrunInfoPanel::PlaceInColumns(std::span<const Part> parts, std::int32_t width, float top)
{
    std::array ends{top, top};
    for (const Part& part : parts) {
        // Equal ends go left. From 55, heights of 100, 40 and 50 go left, right, right, and 165 is
        // returned.
        const std::size_t column = ends[1] < ends[0] ? 1 : 0;
        part.node->SetPosition({Side + float(column) * (ColumnWidth(width) + gap), ends[column]});
        ends[column] += std::ceil(part.height) + rowGap;
    }
    return parts.empty() ? top : std::max(ends[0], ends[1]) - rowGap;
}

}
