/*
 * Keeps a row of circular bars, each under a symbol, centres it at the top of a page and reports
 * the room below. Add makes the rings and has to come first, since the other methods only walk
 * through those that exist.
 */
#include "game/dialogs/collections/progress_rings.h"

#include "engine/ui/kit.h"
#include "game/dialogs/collections/circular_progress_bar.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

namespace
{

constexpr float gap = 64, pageMargin = 24; // at full size
constexpr float captionWidth = 1.2f; // as part of a ring's

}

ProgressRings::ProgressRings()
{
    IsGamepadTraversible = true;
}

void ProgressRings::Add(Symbol stat, std::string_view caption)
{
    const auto ring = New<CircularProgressBar>();
    ring->SetLabel(caption);
    addChild(ring);
    rings.emplace_back(stat, ring);
}

void ProgressRings::Update(const DataSummaryHandler& category, bool premium)
{
    for (const auto& [stat, ring] : rings) {
        const CompletionSummaryData* const known = category.GetProgressStat(stat, premium);
        // Default data overwrites the figures of an earlier Update, so a ring never keeps another
        // category's numbers.
        Show(stat, known ? *known : CompletionSummaryData());
    }
}

void ProgressRings::Show(Symbol stat, const CompletionSummaryData& progress)
{
    // A symbol without a ring is ignored.
    for (const auto& [key, ring] : rings)
        if (key == stat)
            ring->Update(progress, captionWidth);
}

Rect ProgressRings::Layout(std::int32_t pageWidth, std::int32_t pageHeight)
{
    // The rings need their sizes before the row is arranged from them.
    for (const auto& [stat, ring] : rings)
        ring->Layout();
    const float scale = DataSummaryUtils::ElementScale(1), margin = std::floor(pageMargin * scale);
    std::vector<engine::Arrangement> parts;
    for (engine::Drawable* const part : GetAllChildren())
        parts.emplace_back(part);
    const engine::Arrangement row = engine::Row(std::floor(gap * scale), std::move(parts), engine::Across::Start);
    row.PlaceAt({std::floor((float(pageWidth) - row.Size().x) / 2), 0});
    const float top = std::floor(row.Size().y) + margin;
    // At scale 1, a page of 1000 by 600 with a row 150 high gives top 174 and leaves 952 by 402.
    return {margin, top, float(pageWidth) - 2 * margin, float(pageHeight) - top - margin};
}

}
