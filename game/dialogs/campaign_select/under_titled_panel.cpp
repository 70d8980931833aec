/*
 * Stacks rows of text, each with an optional mark, in a frame whose title stands at the lower
 * edge. Init comes before SetRows, since rows take their font when they are made, and Layout must
 * follow SetRows, which places nothing.
 */
#include "game/dialogs/campaign_select/under_titled_panel.h"

#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float markSize = 18, markX = 9, textX = 34, rowGap = 4, edge = 8;

std::string_view GraphicOf(RowIcon icon)
{
    switch (icon) {
    case RowIcon::Complete:
        return "AdventureCompleteIcon";
    case RowIcon::Bullet:
        return "AdventureRestrictionIcon";
    case RowIcon::Pending:
        return "AdventureQuestIcon";
    default:
        return "FormationX";
    }
}

}

UnderTitledPanel::UnderTitledPanel()
    : frame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      title(engine::AddLabel(*this, "", "Verdana12", {.color = Color::FromHex(0x8f82a6)}))
{
}

void UnderTitledPanel::Init(std::string_view text, std::string_view titleFont, std::string_view fontOfRows)
{
    title->SetText(text, titleFont);
    rowFont = fontOfRows;
}

void UnderTitledPanel::SetRows(std::span<const AdventureRow> shown)
{
    // Marks and labels are children of the panel, so emptying the list alone would leave the old
    // ones on display.
    for (const Row& row : std::exchange(rows, {})) {
        if (row.mark)
            row.mark->RemoveFromParent();
        row.text->RemoveFromParent();
    }
    for (const AdventureRow& row : shown)
        rows.push_back(
            {row.Icon == RowIcon::None ? nullptr : engine::AddIcon(*this, GraphicOf(row.Icon), {markSize, markSize}),
                engine::AddLabel(*this, row.Text, rowFont, {.color = row.Tint.value_or(Color::White)})});
}

std::int32_t UnderTitledPanel::MinHeight() const
{
    return std::int32_t(title->TextHeight()) + 8;
}

void UnderTitledPanel::Layout(float width, float height)
{
    float y = edge;
    for (const Row& row : rows) {
        // The width comes first because the height read below depends on how the text wraps.
        row.text->SetTextAreaWidth(width - textX - edge);
        row.text->SetPosition({textX, y});
        if (row.mark) // beside the first line
            row.mark->SetPosition({markX, y + std::floor((row.text->TextLineHeight() - markSize) / 2)});
        // A wrapped row pushes the next one down by its full height.
        y += std::ceil(row.text->TextHeight()) + rowGap;
    }
    // One row of 15 and a title of 12 give 8 + 15 + 4 + 20 = 47.
    if (height < 0)
        height = y + float(MinHeight());
    title->SetPosition({(width - title->TextWidth()) / 2, height - float(MinHeight())});
    frame->SetWidth(width);
    frame->SetHeight(height);
}

}
