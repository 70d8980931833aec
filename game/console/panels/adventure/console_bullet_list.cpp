/*
 * Keeps pairs of an icon and a wrapped text, and stacks them from the top down. AddItem makes a
 * pair without placing it, so Layout has to run after the last one; it also renews the size that
 * the owner reads.
 */
#include "game/console/panels/adventure/console_bullet_list.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float gap = 10;

}

void ConsoleBulletList::AddItem(std::string_view line, std::string_view iconGraphic, std::optional<Color> color)
{
    lines.push_back({engine::AddIcon(*this, iconGraphic, {1, 1}),
        engine::AddLabel(*this, line, "Zhavarr20", {.outlined = true, .color = color.value_or(Color::White)})});
}

void ConsoleBulletList::Clear()
{
    // The pairs moved out of the member keep their parts alive until both have left the parent.
    for (const Line& line : std::exchange(lines, {})) {
        line.icon->RemoveFromParent();
        line.text->RemoveFromParent();
    }
    size = {};
}

void ConsoleBulletList::Layout(std::int32_t width, std::string_view font)
{
    size = {};
    for (const auto& [icon, text] : lines) {
        text->SetText(std::string(text->Text()), font);
        const float side = std::ceil(text->TextLineHeight()), left = side + gap;
        text->SetTextAreaWidth(float(width) - left);
        // The first line starts at 0; after one that ends at 30, the next starts at 40.
        const float y = size.y > 0 ? size.y + gap : 0;
        text->SetPosition({left, y});
        icon->SetSize(side, side); // beside the first line
        icon->SetPosition({0, y});
        size = {std::max(size.x, left + std::ceil(text->TextWidth())), y + std::ceil(text->TextHeight())};
    }
}

}
