/*
 * Draws a centred title with a stroke on either side and an upright at each outer end, bracketing
 * a group above or below. The constructor makes the label and four boxes once. Layout measures the
 * current text before it sizes, tints and places them, so it must run again after SetTitle or a
 * change to the public fields.
 */
#include "game/dialogs/collections/titled_group_label.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"

namespace game
{

namespace
{

constexpr float gap = 4; // between the title and the line

}

TitledGroupLabel::TitledGroupLabel() : LineColour(CollectionColors::BoxItemHighlightBlue)
{
    title = engine::AddLabel(*this, "", Font);
    for (Ref<engine::Drawable>& line : lines) {
        line = engine::AddBox(*this, {}, Color::White);
        line->SetMouseEnabled(false);
    }
}

void TitledGroupLabel::SetTitle(std::string_view to)
{
    engine::ChangeText(*title, to);
}

void TitledGroupLabel::Layout(std::int32_t width, std::int32_t height)
{
    DataSummaryUtils::ScaleFont(*title, Font);
    const float wide = float(width), weight = float(LineWeight);
    const Vector2 text{std::ceil(title->TextWidth()), std::ceil(title->TextHeight())};
    title->SetTint(LineColour);
    title->SetPosition({std::floor((wide - text.x) / 2), std::floor((float(height) - text.y) / 2)});

    // With a width of 200 and a text 80 wide, side is 60 - 4 = 56, so the strokes cover 0 to 56
    // and 144 to 200. The lower bound of 0 keeps a title wider than the box from giving negative
    // widths.
    const float middle = std::floor(float(height) / 2), side = std::max((wide - text.x) / 2 - gap, 0.f);
    // At height 20 and weight 2, face up puts the uprights at 0 to 10 and the stroke at 8 to 10,
    // so the corners meet.
    const float top = FaceUp ? 0 : middle, stroke = FaceUp ? middle - weight : middle;
    const std::array<Rect, 4> areas{{{0, stroke, side, weight}, {wide - side, stroke, side, weight},
        {0, top, weight, middle}, {wide - weight, top, weight, middle}}};
    for (std::size_t i = 0; i < lines.size(); ++i) {
        lines[i]->Sprite().SetAsBox(std::int32_t(areas[i].width), std::int32_t(areas[i].height), LineColour);
        lines[i]->SetPosition(areas[i].Position());
    }
}

}
