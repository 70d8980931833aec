/*
 * Collects pairs of icon and label, then stacks them in Layout, which also yields the height;
 * until Layout runs, added lines have no place and Height is out of date.
 */
#include "game/dialogs/bullet_list.h"

#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float bulletSize = 14, indent = bulletSize + 6, lineGap = 8;

}

void BulletList::AddLine(std::string_view text, std::string_view font)
{
    lines.push_back({.bullet = engine::AddIcon(*this, bulletGraphic, {bulletSize, bulletSize}),
        .text = engine::AddLabel(*this, text, font)});
}

void BulletList::Layout(std::int32_t width)
{
    std::vector<engine::Arrangement> rows;
    for (const Line& line : lines) {
        // Wrapping comes before stacking, as it changes a line's height. A width of 300 leaves 280
        // for text.
        line.text->SetTextAreaWidth(float(width) - indent);
        rows.push_back(engine::Row(indent - bulletSize, {line.bullet, line.text}));
    }
    height = engine::Column(lineGap, rows).PlaceAt({}).y;
}

void BulletList::Clear()
{
    RemoveAllChildren();
    lines.clear();
    height = 0;
}

}
