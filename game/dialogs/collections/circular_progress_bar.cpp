/*
 * Shows progress as a full ring graphic of which a mask reveals a sector. Update turns the
 * completion data into a percentage and texts, and like SetLabel it ends in Layout, which draws
 * the sector and measures the whole. Percentage and caption share are kept in members so that
 * Layout can be repeated without new data.
 */
#include "game/dialogs/collections/circular_progress_bar.h"

#include "base/text.h"
#include "engine/display/shape_drawer.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t maskLayer = 10;
constexpr float fullSize = 128, textGap = 4;

// The least that is done shows, and so does the least that is missing.
float ShownPercent(float progress)
{
    // A progress of 0.002 gives 0.2 and is shown as 1, and 0.998 gives 99.8 and is shown as 99.
    const float percent = std::clamp(progress, 0.f, 1.f) * 100;
    return percent <= 0 || percent >= 100 ? percent : std::clamp(percent, 1.f, 99.f);
}

}

CircularProgressBar::CircularProgressBar()
    : ring(engine::AddGraphic(*this, "CircleProgressBarBorder")),
      fill(New<engine::Drawable>("CircleProgressBarInner")),
      fillMask(New<engine::Drawable>())
{
    addChild(fillMask);
    addChild(fill);
    fillMask->SetMask(maskLayer);
    fill->SetMaskedBy(fillMask);
    percentText = engine::AddLabel(*this, "", "Zhavarr24", {.outlined = true});
    numbers = engine::AddLabel(*this, "", "Verdana14", {.color = CollectionColors::TextOrange});
    label = engine::AddLabel(*this, "", "Verdana14", {.width = fullSize, .align = "center"});
}

void CircularProgressBar::SetLabel(std::string_view caption)
{
    engine::ChangeText(*label, caption);
    Layout();
}

void CircularProgressBar::Update(const CompletionSummaryData& stat, float labelWidth)
{
    percent = ShownPercent(stat.Progress());
    // Rounding cannot turn unfinished progress into 100, as it was held to 99 before.
    engine::ChangeText(*percentText, base::Concat(std::int32_t(std::nearbyint(percent)), "%"));
    engine::ChangeText(*numbers, stat.ProgressString());
    labelShare = labelWidth;
    Layout();
}

void CircularProgressBar::Layout()
{
    const float scale = DataSummaryUtils::ElementScale(1), side = std::floor(fullSize * scale);
    DataSummaryUtils::ScaleFont(*percentText, "Zhavarr24");
    DataSummaryUtils::ScaleFont(*numbers, "Verdana14");
    DataSummaryUtils::ScaleFont(*label, "Verdana14");
    const float captionWidth = std::floor(side * labelShare);
    // A caption may be wider than the ring: with a side of 128 and a share of 1.5 it takes 192,
    // and the ring's middle moves to 96.
    size.x = std::max(side, captionWidth);
    const float middle = size.x / 2;
    // These three are placed by their middles and have to share scale and position, or the sector
    // would not fit the ring.
    for (engine::Drawable* const part : {ring.Get(), fill.Get(), fillMask.Get()}) {
        part->SetScale(scale);
        part->SetPosition({middle, side / 2});
    }
    // Clockwise from the top; a little wider than the ring.
    engine::ShapeDrawer::DrawSector(*fillMask, fullSize * 0.52, -90, percent * 3.6f - 90, 0, 10);
    percentText->SetPosition({middle - percentText->TextWidth() / 2, (side - percentText->TextHeight()) / 2});
    numbers->SetPosition({middle - numbers->TextWidth() / 2, side + textGap});
    label->SetTextAreaWidth(captionWidth);
    label->SetPosition({middle - captionWidth / 2, numbers->Y() + numbers->TextHeight()});
    // Without a caption the height ends below the numbers.
    size.y = label->Y() + (label->Text().empty() ? 0 : label->TextHeight());
}

}
