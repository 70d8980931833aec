/*
 * Shows one favor with its name, campaign and earned amount, and below them a progress bar for
 * each tier of blessings. Init fills the texts and makes the bars anew, and Layout arranges them
 * in two columns under the head. HeightFor works out the matching height from the number of tiers
 * alone, so both have to use the same constants and the same rows.
 */
#include "game/dialogs/collections/favour_summary_list_item.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float padding = 16, iconSize = 72, headHeight = 2 * padding + iconSize;
// The head is 2 * 16 + 72 = 104 high, and each row of bars takes 26 + 24 + 10 = 60.
constexpr float barHeight = 26, captionHeight = 24, barGap = 10, barRow = barHeight + captionHeight + barGap;

}

// Sums the tiers into one total; without tiers both numbers keep their initial values.
CompletionSummaryData FavorBlessings::All() const
{
    CompletionSummaryData all;
    for (const auto& [tier, part] : Tiers) {
        all.Completed += part.Completed;
        all.Total += part.Total;
    }
    return all;
}

FavourSummaryListItem::FavourSummaryListItem() : background(New<SimpleSquare>())
{
    addChild(background);
    icon = engine::AddIcon(*this, "", {iconSize, iconSize});
    name = engine::AddLabel(*this, "", "Zhavarr24");
    campaign = engine::AddLabel(*this, "", "Verdana14", {.color = CollectionColors::BoxItemHighlightBlue});
    earned = engine::AddLabel(*this, "", "Verdana16");
}

void FavourSummaryListItem::Init(const FavorBlessings& blessings)
{
    // The favor is read at once, so the pointer has to be set.
    const ResetCurrencyDef& favor = *blessings.Favor;
    icon->Clear();
    // The outlined picture is preferred; an id of 0 or less means there is none, and the plain one
    // is used.
    icon->SetGraphicByID(favor.OutlinedGraphicID > 0 ? favor.OutlinedGraphicID : favor.GraphicID);
    engine::ChangeText(*name, favor.ShortName);
    engine::ChangeText(*campaign,
        base::Concat("- ",
            game::Text(
                "collections_blessing_desc"_sym, "Favor from $campaignName", {{"$campaignName", favor.CampaignName}})));
    // The braces around the amount mark it for the highlight formatting, which is given the orange
    // colour.
    earned->SetTextWithHighlightFormating(
        game::Text("collections_blessing_favor_earned_desc"_sym, "Total Favor Earned: $amount",
            {{"$amount", base::Concat("{", engine::Utils::FormatBigNumber(favor.AmountEarned), "}")}}),
        CollectionColors::TextOrange, "Verdana16");
    // Bars of an earlier Init leave the display before the list lets go of them, so they do not
    // pile up behind the new ones.
    for (const Ref<LabelledProgressBar>& bar : bars)
        bar->RemoveFromParent();
    bars.clear();
    // The map is sorted by tier, so the bars come in rising order and Layout can place them by
    // index.
    for (const auto& [tier, part] : blessings.Tiers) {
        const Ref<LabelledProgressBar> bar = bars.emplace_back(New<LabelledProgressBar>());
        addChild(bar);
        bar->ShowRaw = true;
        bar->Init({.Caption = game::Text("collections_blessing_blessing_tier_desc"_sym,
                       "Tier $tier Blessings Purchased:", {{"$tier", tier}}),
            .Font = "Verdana14",
            .Place = CaptionPlace::Above,
            .Completed = part.Completed,
            .Total = part.Total});
    }
}

float FavourSummaryListItem::HeightFor(std::size_t tiers)
{
    // An odd last bar still needs a whole row: 3 tiers give (3 + 1) / 2 = 2 rows, and at full size
    // 104 + 120 + 8 = 232. No tiers leave 112.
    return std::floor((headHeight + float((tiers + 1) / 2) * barRow + padding / 2) * DataSummaryUtils::ElementScale(1));
}

void FavourSummaryListItem::Layout(float width, float height)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(padding * scale);
    const float side = std::floor(iconSize * scale);
    background->SetSize(std::int32_t(width), std::int32_t(height));
    icon->SetSize(side, side, 2);
    icon->SetPosition({edge, edge});
    DataSummaryUtils::ScaleFont(*name, "Zhavarr24");
    DataSummaryUtils::ScaleFont(*campaign, "Verdana14");
    DataSummaryUtils::ScaleFont(*earned, "Verdana16");
    const engine::Arrangement words = engine::Column(2, {engine::Row(12 * scale, {name, campaign}), earned});
    words.PlaceAt({2 * edge + side, edge + std::floor((side - words.Size().y) / 2)});

    // Three edges are taken off, at the left, between the columns and at the right. A width of 648
    // at full size gives bars of 300, at 16 and 332.
    const float barWidth = std::floor((width - 3 * edge) / 2);
    for (std::size_t i = 0; i < bars.size(); ++i) {
        bars[i]->SetSize(barWidth, barHeight * scale);
        // Even indices go left and odd ones right. Bar 3 is in the right column of the second row,
        // at 104 + 60 = 164 at full size.
        bars[i]->SetPosition(
            {edge + float(i % 2) * (barWidth + edge), std::floor((headHeight + float(i / 2) * barRow) * scale)});
    }
}

}
