/*
 * Shows how much equipment the player has found: rings, two blocks of figures, a bar for each
 * rarity, and a filtered list of heroes with what they wear. ShowProgress copies the statistics of
 * a LootSummaryHandler into the rings, bars and texts. The hero list doesn't depend on that call:
 * Refresh takes the heroes from the user's data, after Layout or when the filter panel calls it.
 * Layout stores the tile width and measures a spare tile before Refresh, because the list needs
 * both width and height. Pooled tiles are filled by FillTile.
 */
#include "game/dialogs/collections/collection_loot_panel.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/hero_loot_display.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/collections/summaries/loot_summary_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float leastTileWidth = 800, barHeight = 36, gap = 8, padding = 16;
constexpr float rim = 6; // of the texts' frame
constexpr std::int32_t filterWidth = 300;

// TitledSortFilters handles the other groups.
bool PassesFilter(const Hero& hero, Symbol group, Symbol value)
{
    // This has to come before the groups are told apart. Otherwise "all_slots_loot" would end up
    // in the last case below and mean partly equipped, and "all_rarities" would mean Epic.
    if (value.Text().starts_with("all_"))
        return true;
    const std::int32_t worn = hero.CountEquipSlotsFull();
    // What is neither all nor none is "loot_some_slots": something is worn, but not in every slot.
    if (group == "slot_status"_sym)
        return value == "loot_all_slots"_sym ? hero.IsFullyEquipped()
            : value == "loot_no_slots"_sym   ? worn == 0
                                             : worn > 0 && !hero.IsFullyEquipped();
    if (group == "min_all_slot_rarity"_sym) {
        // The choice is a lower bound on the hero's minimum rarity, so "min_rarity_rare" also
        // keeps a hero whose minimum is Epic. The comparison relies on the order of the Rarity
        // values.
        const Rarity least = value == "min_rarity_common"_sym ? Rarity::Common
            : value == "min_rarity_uncommon"_sym              ? Rarity::Uncommon
            : value == "min_rarity_rare"_sym                  ? Rarity::Rare
                                                              : Rarity::Epic;
        return hero.GetHeroMinLootRarity() >= least;
    }
    // Groups such as "hero_origin" depend on the hero's definition alone, not on what is worn.
    return TitledSortFilters::PassesFilter(hero.Def(), group, value);
}

// Cuts off the fraction instead of rounding: 12.9 is written as 12.
std::string Whole(double number)
{
    return engine::Utils::FormatNumber(std::int64_t(number));
}

}

// The frame takes the list by reference, so the list must stay declared before it in the class:
// members are built in that order. The filter is made last, in the body. Since tileWidth starts at
// 0, a Refresh before the first Layout does nothing.
CollectionLootPanel::CollectionLootPanel()
    : rings(New<ProgressRings>()),
      figuresFrame(New<SimpleSquare>()),
      list(New<engine::ConsoleScrollWindow<Hero*, HeroLootDisplay>>()),
      frame(New<ListFrame>(*list)),
      measured(New<HeroLootDisplay>())
{
    IsGamepadTraversible = true;
    addChild(rings);
    rings->Add("loot_owned"_sym, game::Text("collections_loot_found"_sym, "Equipment Found"));
    rings->Add("full_epic"_sym, game::Text("collections_loot_full_epic"_sym, "Valdruns with fully Epic Equipment"));
    rings->Add("full_legendary"_sym,
        game::Text("collections_loot_full_legendary"_sym, "Valdruns with fully Legendary Equipment"));
    addChild(figuresFrame);
    averages = engine::AddLabel(*this, "", "Verdana16");
    totals = engine::AddLabel(*this, "", "Verdana16", {.align = "right"});
    // The order here is also the order on screen, as LayoutFigures places the bars by their index.
    // A sixth bar would take the place left for the filter.
    for (const Rarity rarity : {Rarity::Common, Rarity::Uncommon, Rarity::Rare, Rarity::Epic, Rarity::Legendary}) {
        const auto bar = New<LabelledProgressBar>();
        const std::string caption = rarity == Rarity::Legendary
            ? game::Text("collections_loot_rarity_crafted"_sym, "Legendary Equipment Forged")
            : game::Text(
                  "collections_loot_rarity_found"_sym, "$rarity Equipment Found", {{"$rarity", GetRarityText(rarity)}});
        bar->ShowRaw = true;
        bar->Init({.Caption = caption + ":", .Font = "Verdana14", .Place = CaptionPlace::Left});
        addChild(bar);
        // The statistic is kept with its bar so that ShowProgress can look up the numbers without
        // knowing the rarities.
        rarityBars.emplace_back(LootSummaryHandler::StatOf(rarity), bar);
    }
    list->LendFromPool(Bind<&CollectionLootPanel::FillTile>(this));
    list->SnaplessScroll = true;
    list->Reactive = true;
    addChild(frame);
    filter = New<engine::FilterPanel>(TitledSortFilters::CommonHeroFilters(), TitledSortFilters::CommonHeroSorts(),
        Bind<&CollectionLootPanel::Refresh>(this), Bind<&CollectionLootPanel::Refresh>(this));
    // These come on top of the common hero filters. The first two groups are decided by
    // PassesFilter above, the origin by TitledSortFilters. The values must match the strings
    // tested there, and the first of each group begins with "all_" to let every hero pass.
    filter->AddFilters(
        {{"slot_status"_sym, {"all_slots_loot"_sym, "loot_all_slots"_sym, "loot_no_slots"_sym, "loot_some_slots"_sym}},
            {"min_all_slot_rarity"_sym,
                {"all_rarities"_sym, "min_rarity_common"_sym, "min_rarity_uncommon"_sym, "min_rarity_rare"_sym,
                    "min_rarity_epic"_sym}},
            {"hero_origin"_sym,
                {"all_heroes"_sym, "base_12"_sym, "evergreen"_sym, "non_core_evergreen"_sym, "event"_sym}}});
    addChild(filter);
}

// --- Figures

void CollectionLootPanel::ShowProgress(const LootSummaryHandler& loot)
{
    rings->Update(loot, true); // nothing of it is sold
    for (const auto& [stat, bar] : rarityBars)
        if (const CompletionSummaryData* const known = loot.GetProgressStat(stat, true))
            bar->Update(known->Completed, known->Total);
    WriteFigures(loot);
}

void CollectionLootPanel::WriteFigures(const LootSummaryHandler& loot)
{
    // The average is written as a number and then cut to a whole one to find its name: 2.8 takes
    // the name of the rarity with the value 2. An average of 0 gets the "N/A" text instead of a
    // rarity.
    const double rarity = loot.GetFigure("average_rarity"_sym);
    // Figures are doubles, even this hero ID, hence the cast. If no hero is found for it, the line
    // below shows "N/A" and 0.
    const Hero* const best
        = UserData::Instance().HeroHandler().GetHeroByID(std::int32_t(loot.GetFigure("highest_avg_ilevel_hero"_sym)));
    const std::string none = game::Text("not_applicable"_sym, "N/A"); // if nothing is worn
    const std::string lines[]{
        game::Text("collections_loot_desc_avg_rarity"_sym, "Average Equipment Rarity: $value ($name)",
            {{"$value", engine::Utils::FormatBigNumber(rarity)},
                {"$name", rarity > 0 ? GetRarityText(Rarity(std::int32_t(rarity))) : none}}),
        game::Text("collections_loot_desc_avg_ilvl"_sym, "Average Item Level: $value",
            {{"$value", engine::Utils::FormatBigNumber(loot.GetFigure("average_ilevel"_sym))}}),
        game::Text("collections_loot_desc_highest_ilvl"_sym, "Highest Item Level: $value",
            {{"$value", Whole(loot.GetFigure("highest_ilevel"_sym))}}),
        game::Text("collections_loot_desc_highest_ilvl_hero"_sym, "Highest Average Item Level Valdrun: $name ($value)",
            {{"$name", best ? best->Def().Name() : none}, {"$value", Whole(best ? best->GetAverageILevels() : 0)}}),
    };
    // Each block is a single label with line breaks, so LayoutFigures has just two texts to place.
    engine::ChangeText(*averages, base::Join(lines, "\n"));
    const std::string right[]{
        game::Text("collections_loot_desc_total_ilvl"_sym, "Total Item Levels: $value",
            {{"$value", Whole(loot.GetFigure("sum_ilevel"_sym))}}),
        game::Text("collections_loot_desc_highest_leg_lvl"_sym, "Highest Legendary Level: $value",
            {{"$value", Whole(loot.GetFigure("legendary_max_level"_sym))}}),
        game::Text("collections_loot_desc_total_leg_level"_sym, "Total Legendary Levels: $value",
            {{"$value", Whole(loot.GetFigure("legendary_levels"_sym))}}),
    };
    engine::ChangeText(*totals, base::Join(right, "\n"));
}

// --- Heroes

void CollectionLootPanel::Refresh()
{
    if (tileWidth <= 0)
        return;
    // Filters and sorts a vector of its own, since the heroes that don't pass are erased from it.
    const std::vector<Hero*> shown = TitledSortFilters::FilterSortItems(
        std::vector(UserData::Instance().HeroHandler().AvailableHeroes()), *filter,
        [](std::vector<Hero*>& heroes, const Dictionary<Symbol, Symbol>& selected) {
            // Each selected group removes heroes in turn, so those left have passed all of them.
            for (const auto& [group, value] : selected)
                std::erase_if(heroes, [&](const Hero* hero) { return !PassesFilter(*hero, group, value); });
        },
        [](std::vector<Hero*>& heroes, Symbol sort) {
            TitledSortFilters::DefaultHeroDefSortFunc(heroes, [](Hero* hero) { return &hero->Def(); }, sort);
        });
    // All tiles share the height of the measured one, which Layout has laid out at the same width.
    list->SetItems(shown, std::int32_t(tileWidth), std::int32_t(measured->Height()));
}

void CollectionLootPanel::FillTile(HeroLootDisplay& tile, Hero* const& hero) const
{
    tile.Init(*hero);
    tile.Layout(tileWidth);
}

// --- Layout

void CollectionLootPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    Rect area = rings->Layout(width, height);
    // Five bars in two columns make three rows with two gaps between them: 3 * 36 + 2 * 8 = 124 at
    // full size.
    const float figuresHeight = std::floor((3 * barHeight + 2 * gap) * scale);
    LayoutFigures({area.x, area.y, area.width, figuresHeight});
    // The top moves down by as much as the height shrinks, so the bottom edge stays where the
    // rings left it. At full size that is 124 + 16 = 140.
    area.y += figuresHeight + std::floor(padding * scale);
    area.height -= figuresHeight + std::floor(padding * scale);
    tileWidth = frame->Layout(area, leastTileWidth);
    // Must come before Refresh, which reads the height that results from this width.
    measured->Layout(tileWidth);
    filter->Layout(filterWidth);
    frame->PlaceAbove(filter);
    Refresh();
}

// The texts on the left, and the bars in two columns on the right. Their last place is the filter's.
void CollectionLootPanel::LayoutFigures(const Rect& area)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(padding * scale);
    // Two halves with an edge between them. For an area 1016 wide and an edge of 16, each half is
    // 500 and a bar is (500 - 16) / 2 = 242 wide. The bars start at 516 and 774, and the second
    // column ends at 1016 again.
    const float half = std::floor((area.width - edge) / 2);
    figuresFrame->SetSize(std::int32_t(half), std::int32_t(area.height));
    figuresFrame->SetPosition(area.Position());
    // Scaled before the row is placed, because the size of the texts depends on the font.
    for (engine::Drawable* const text : {averages.Get(), totals.Get()})
        DataSummaryUtils::ScaleFont(*text, "Verdana16");
    // The spring takes up the spare width and pushes the totals to the right. The inset leaves out
    // the padding and the rim of the frame.
    engine::Row(0, {averages, engine::Spring(), totals}, engine::Across::Start)
        .PlaceIn({area.x + edge + rim, area.y + edge, half - 2 * (edge + rim), area.height - 2 * edge});

    const float barWidth = std::floor((half - edge) / 2), left = area.x + half + edge;
    // The remainder gives the column and the quotient the row. The fifth bar, with index 4, goes
    // to the left of the third row, 88 below the top at full size, which leaves the place to its
    // right free.
    for (std::size_t i = 0; i < rarityBars.size(); ++i) {
        LabelledProgressBar& bar = *rarityBars[i].second;
        bar.SetSize(barWidth, barHeight * scale);
        bar.SetPosition(
            {left + float(i % 2) * (barWidth + edge), area.y + float(i / 2) * std::floor((barHeight + gap) * scale)});
    }
}

}
