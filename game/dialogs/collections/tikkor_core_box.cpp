/*
 * Measures what a core achieves and shows it in a row of the collection. A CoreRecord simulates
 * the flow of an owned core and merges the result with stored values, always keeping the higher
 * one. A TikkorCoreBox takes such a record in Init, which sets texts, bars and lock state, and
 * places its parts in Layout. Boxes only read the record, so Measure and ReadData have to come
 * before Init for the row to show their values.
 */
#include "game/dialogs/collections/tikkor_core_box.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_box_background.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/collections_buyable_origin_indicator.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/locked_chains.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

constexpr float padding = 16, barHeight = 18, barGap = 4; // at full size
constexpr float barsShare = 0.4f; // of the width

}

// --- What a core did. Its records never fall.

void CoreRecord::Measure()
{
    // Unlike the bests, this is counted anew on each call, from the base grid. Ids without a piece
    // define add nothing.
    Outputs = 0;
    for (const std::vector<std::int32_t>& row : Core->GridBase)
        for (const std::int32_t id : row)
            if (const TikkorPieceDef* const piece = OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(id))
                Outputs += piece->IsOutputPiece();
    // Without an owned core there is nothing to simulate; bests known from before stay.
    if (!Owned)
        return;
    std::int32_t maxed = 0, supercharged = 0;
    Quad total;
    for (const Ref<SimulatedTile>& tile : UserData::Instance().TikkorHandler().SimulateFlow(Owned, false))
        if (tile->IsOutput()) {
            // Compares by rank, so each class from Epic up counts as maxed.
            maxed += tile->CurrentRateClass() >= RateClass::Epic;
            supercharged += tile->CurrentRateClass() == RateClass::Supercharged;
            total += tile->InFlow;
        }
    // With a best of 3 and only 2 outputs maxed now, 3 stays, so rebuilding a core costs the
    // player nothing.
    MaxedOutputs = std::max(MaxedOutputs, maxed);
    SuperchargedOutputs = std::max(SuperchargedOutputs, supercharged);
    TotalOutput = Quad::Max(TotalOutput, total);
}

void CoreRecord::ReadData(const Json& record)
{
    // Merged like in Measure, so it does not matter which of the two runs first.
    MaxedOutputs = std::max(MaxedOutputs, SafeRead::Int(record, "m"_sym));
    SuperchargedOutputs = std::max(SuperchargedOutputs, SafeRead::Int(record, "s"_sym));
    TotalOutput = Quad::Max(TotalOutput, SafeRead::Quad(record, "t"_sym));
}

Json CoreRecord::SaveData() const
{
    // The keys have to match those in ReadData. The total goes out as text and comes back through
    // SafeRead::Quad.
    Json record;
    record.Set("m"_sym, MaxedOutputs);
    record.Set("s"_sym, SuperchargedOutputs);
    record.Set("t"_sym, TotalOutput.ToString());
    return record;
}

// --- Its box

TikkorCoreBox::TikkorCoreBox()
    : background(New<CollectionBoxBackground>(CollectionColors::BoxItemBlue, CollectionColors::BoxItemHighlightBlue)),
      chains(New<LockedChains>()),
      originIndicator(New<CollectionsBuyableOriginIndicator>())
{
    // Set before any Layout, which takes the flag's width to place the icon and the texts.
    background->FlagWidthRatio = 0.15f;
    addChild(background);
    icon = engine::AddIcon(*this, "", {});
    // The width of 1 is only a start; Layout gives both labels their real room.
    name = engine::AddLabel(*this, "", "Zhavarr24", {.width = 1});
    description
        = engine::AddLabel(*this, "", "Verdana14", {.width = 1, .color = CollectionColors::BoxItemHighlightBlue});
    for (Ref<LabelledProgressBar>& bar : bars) {
        bar = New<LabelledProgressBar>();
        addChild(bar);
    }
    // Added after the rest, so that chains and origin mark lie in front.
    addChild(chains);
    addChild(originIndicator);
}

// Fills the box from a record. Every part is set or hidden each time, since a pooled row may have
// shown another core.
void TikkorCoreBox::Init(const CoreRecord& record)
{
    const TikkorCoreDef& core = *record.Core;
    const bool isLocked = !record.Owned;
    SetGreyscale(isLocked);
    icon->Clear();
    if (core.GraphicID > 0)
        icon->SetGraphicByID(core.GraphicID);
    else
        icon->SetGraphicByName("Icon_TikkorCore");
    engine::ChangeText(*name, base::ToUpper(core.Name));
    // The braces around the level mark the part that gets the highlight colour.
    description->SetTextWithHighlightFormating(isLocked
            ? game::Text("collections_tikkor_core_locked"_sym, "Locked")
            : game::Text("collections_tikkor_power_level"_sym, "Max Total Power Level: $level",
                  {{"$level", base::Concat("{", engine::Utils::FormatBigNumber(record.TotalOutput), "}")}}),
        CollectionColors::TextOrange, "Verdana14");

    // With 8 outputs of which 6 are maxed the bar shows 0.75. A core without outputs gets full
    // bars, which also avoids a division by zero.
    const auto share
        = [&](std::int32_t outputs) { return record.Outputs > 0 ? float(outputs) / float(record.Outputs) : 1; };
    // Each threshold leads to one more level, so 9 of them make 10 levels, and level 4 fills 0.4
    // of the bar.
    const auto mostLevels = float(core.ExpThresholds.size() + 1);
    // A locked core has no owned data to ask, hence the check before the access.
    const float level = isLocked ? 0 : float(record.Owned->GetLevelInfo().Level) / mostLevels;
    const std::tuple<Symbol, std::string_view, float> shown[]{
        {"collections_tikkor_maxed_desc"_sym, "Maxed (Epic or higher) Outputs:", share(record.MaxedOutputs)},
        {"collections_tikkor_sc_desc"_sym, "Supercharged Outputs:", share(record.SuperchargedOutputs)},
        {"collections_tikkor_level_desc"_sym, "Core Level:", level}};
    // Goes by the number of bars, so the table above needs an entry for each of them, in their
    // order from top to bottom.
    for (std::size_t i = 0; i < bars.size(); ++i) {
        const auto& [key, english, fraction] = shown[i];
        bars[i]->SetVisible(!isLocked);
        bars[i]->Init({.Caption = game::Text(key, english),
            .Font = "Verdana12",
            .Place = CaptionPlace::Above,
            .Fraction = fraction});
    }
    chains->SetVisible(isLocked);
    // A wild offer matters only until the core is owned, and then goes before the premium mark. An
    // owned premium core still shows as premium.
    const bool isWildOffer = isLocked && core.InFlashSales;
    originIndicator->SetVisible(isWildOffer || core.IsPremium);
    originIndicator->Init(isWildOffer ? BuyableOrigin::WildOffer : BuyableOrigin::Premium);
}

void TikkorCoreBox::Layout(float width, float height)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(padding * scale);
    background->SetSize(std::int32_t(width), std::int32_t(height));
    const auto flag = float(background->FlagWidth());
    // The icon fits both the flag and half the height: a flag of 120, an edge of 16 and a height
    // of 160 allow 112 and 80, so it is 80 wide at x 22 and y 40.
    const float side = std::floor(std::min(flag - edge / 2, height / 2));
    icon->SetSize(side, side, 2);
    icon->SetPosition({std::floor((flag - side) / 2) + 2, std::floor((height - side) / 2)});

    // The bars stand at the right: at width 800 and scale 1 they are 320 wide and start at 464.
    const float barsWidth = std::floor(width * barsShare), barsX = width - barsWidth - edge;
    // Sized in a loop of their own, because the heights are added up next.
    for (const Ref<LabelledProgressBar>& bar : bars)
        bar->SetSize(barsWidth, barHeight * scale);
    // Starts one gap below zero, as there is one gap less than bars. Three bars of height 40 at
    // scale 1 make 128, and in a height of 160 they begin at 16.
    float rows = -barGap * scale;
    for (const Ref<LabelledProgressBar>& bar : bars)
        rows += bar->Height() + barGap * scale;
    float y = std::floor((height - rows) / 2);
    for (const Ref<LabelledProgressBar>& bar : bars) {
        bar->SetPosition({barsX, y});
        y += bar->Height() + barGap * scale;
    }

    // The texts get what lies between flag and bars: from 136 with a flag of 120, that leaves 464
    // - 16 - 136 = 312.
    const float textX = flag + edge;
    DataSummaryUtils::ScaleFont(*name, "Zhavarr24");
    DataSummaryUtils::ScaleFont(*description, "Verdana14");
    for (engine::Drawable* const text : {name.Get(), description.Get()})
        text->SetTextAreaWidth(std::max(barsX - edge - textX, 1.f));
    // Made after fonts and widths are set, as both change the height by which the words are
    // centred.
    const engine::Arrangement words = engine::Column(4, {name, description});
    words.PlaceAt({textX, std::floor((height - words.Size().y) / 2)});
    chains->SetPosition({edge / 2, edge / 2}); // the neighbours are near
    chains->Layout({width - edge, height - edge});
    originIndicator->SetPosition({edge / 2, edge / 2});
}

}
