/*
 * Reads what the server tells of each hero's time gates, counts the heroes with a record as
 * progress and shows a summary above a sortable list of boxes. ReadData fills the map by hero id,
 * InitStatPanel adds it up for the summary, and Fill joins it with the available guest heroes for
 * the list. PopulateStatPanel makes the parts and so has to come first. LayoutStatPanel settles
 * the box size that Fill and FillBox depend on.
 */
#include "game/dialogs/collections/summaries/timegate_summary_handler.h"

#include "base/number.h"
#include "base/sort_key.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/single_sort.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/dialogs/collections/text_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

constexpr float margin = 24, leastBoxWidth = 400, boxHeight = 150; // at full size
// In whole pixels and not scaled, unlike the sizes above; it is only an upper limit.
constexpr std::int32_t sortWidth = 300;

// The heroes that may have time gates.
std::vector<HeroDef*> GuestHeroes()
{
    // Only heroes available to the user count, so this number can change with the user's data.
    std::vector<HeroDef*> guests;
    for (const Hero* const hero : UserData::Instance().HeroHandler().AvailableHeroes())
        if (!hero->Def().IsEvergreen())
            guests.push_back(&hero->Def());
    return guests;
}

// The largest first, as filters expect it.
void SortGates(std::vector<TimegateData>& gates, Symbol by)
{
    // The sorts are stable, so gates with equal keys keep the order they came in. The key
    // "sort_type_age" has no branch of its own: it ends in the last one, where the highest hero id
    // comes first.
    if (by == "name"_sym)
        std::ranges::stable_sort(
            gates, std::greater(), [](const TimegateData& data) { return base::SortKey(data.Hero->Name()); });
    else if (by == "sort_timegate_count"_sym)
        std::ranges::stable_sort(gates, std::greater(), &TimegateData::TimegatesOpened);
    else
        std::ranges::stable_sort(gates, std::greater(), [](const TimegateData& data) { return data.Hero->ID; });
}

}

TimegateSummaryHandler::TimegateSummaryHandler() : DataSummaryHandler(StatType::Server) { }

std::string TimegateSummaryHandler::PanelName() const
{
    return Text("collections_timegate_panel_name"_sym, "Time Gates Completed");
}

std::string TimegateSummaryHandler::ShortName() const
{
    return Text("collections_timegate_short_name"_sym, "Time Gates");
}

std::string TimegateSummaryHandler::Description() const
{
    return Text("collections_timegate_desc"_sym, "$amount Time Gate Progress");
}

SummaryBoxLook TimegateSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21808};
}

void TimegateSummaryHandler::ReadData(const Json& all)
{
    Clear();
    // Anything but a dictionary is passed over, and the stat below is added all the same.
    if (const auto* const told = all["timegate"_sym].AsDictionary())
        for (const auto& [key, record] : *told) {
            // The keys are hero ids written as text: "17" becomes 17. A key that is no number
            // becomes 0, and a record is kept only if a hero has the resulting id.
            const auto id = std::int32_t(base::ParseInteger(key.Text()).value_or(0));
            if (HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id))
                dataByHero[id] = {hero, SafeRead::Int(record, "c"_sym), SafeRead::Int(record, "a"_sym),
                    SafeRead::Int(record, "g"_sym), SafeRead::Int(record, "s"_sym)};
        }
    // Counts heroes, not gates: a hero with 30 opened gates adds one, like a hero with a single
    // one.
    AddProgressStat(
        "timegates_opened"_sym, {}, std::int32_t(dataByHero.size()), std::int32_t(GuestHeroes().size()), false);
}

// --- Its page

void TimegateSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // Made once and kept by the handler, so the chosen sorting outlasts the page.
    if (!summary) {
        summary = New<TextBox>();
        list = New<engine::ConsoleScrollWindow<TimegateData, ValdrunTimegateBox>>();
        list->LendFromPool(Bind<&TimegateSummaryHandler::FillBox>(this));
        list->SnaplessScroll = true;
        list->Reactive = true;
        frame = New<ListFrame>(*list);
        // A change of sorting calls Fill directly, which needs no new layout as the box size
        // stays.
        sort = New<engine::SingleSort>(engine::SortKeys{"sort_type_age"_sym, "name"_sym, "sort_timegate_count"_sym},
            Bind<&TimegateSummaryHandler::Fill>(this));
    }
    // The list names its type because the three parts are Refs of different classes and need a
    // common pointer.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{summary, frame, sort})
        panel.addChild(part);
}

// Adds up all heroes for the summary. The area is a maximum and the rest are sums: areas 50 and
// 120 with 2 and 3 gold chests give area 120 and 5 chests.
void TimegateSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    TimegateData sum;
    for (const auto& [id, data] : dataByHero) {
        sum.TimegatesOpened += data.TimegatesOpened;
        sum.HighestArea = std::max(sum.HighestArea, data.HighestArea);
        sum.GoldChests += data.GoldChests;
        sum.SilverChests += data.SilverChests;
    }
    const auto marked = [](std::int32_t value) {
        return engine::Drawable::WithColor(CollectionColors::TextOrange, base::Concat(value));
    };
    summary->SetBody(
        base::Join(std::vector{Text("collections_timegate_total_gates_opened"_sym, "Total Time Gates Opened: $count",
                                   {{"$count", marked(sum.TimegatesOpened)}}),
                       Text("collections_timegate_min_one_opened"_sym,
                           "Valdruns With At Least One Time Gate Opened: $count/$total",
                           {{"$count", marked(std::int32_t(dataByHero.size()))},
                               {"$total", marked(std::int32_t(GuestHeroes().size()))}}),
                       Text("collections_timegate_total_highest_area"_sym, "Highest Area Reached: $area",
                           {{"$area", marked(sum.HighestArea)}}),
                       Text("collections_timegate_total_gold_chest"_sym, "Total Gold Chests Obtained: $count",
                           {{"$count", marked(sum.GoldChests)}}),
                       Text("collections_timegate_total_silver_chest"_sym, "Total Silver Chests Obtained: $count",
                           {{"$count", marked(sum.SilverChests)}})},
            "\n"));
}

// The summary goes first, as its height decides where the list begins. At scale 1 in 1000 by 800,
// it is 500 wide at x 250 and y 12. If it is 150 high, the list starts at 186 and has 952 by 590.
void TimegateSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(margin * scale);
    summary->Layout(std::floor(float(width) / 2));
    summary->SetPosition({std::floor((float(width) - summary->Width()) / 2), edge / 2});
    const float top = std::floor(summary->Y() + summary->Height() + edge);
    boxSize = {frame->Layout({edge, top, float(width) - 2 * edge, float(height) - top - edge}, leastBoxWidth),
        std::floor(boxHeight * scale)};
    // The centred summary leaves a quarter of the width on each side. A width of 1000 gives 250 -
    // 24 = 226, while one of 2000 would give 476 and is held at 300.
    sort->Layout(std::min(sortWidth, std::int32_t(float(width) / 4 - edge))); // beside the summary
    frame->PlaceAbove(sort);
    // Last, because it needs the box size set above.
    Fill();
}

void TimegateSummaryHandler::Fill()
{
    // A change of sorting could call this before the page has a layout; LayoutStatPanel calls it
    // again once there is a size.
    if (boxSize.x <= 0)
        return;
    std::vector<TimegateData> gates;
    // Starts from the heroes and not from the records, so a guest without any gate still gets a
    // box, with nothing but the hero filled in.
    for (HeroDef* const hero : GuestHeroes()) {
        const auto known = dataByHero.find(hero->ID);
        gates.push_back(known == dataByHero.end() ? TimegateData{hero} : known->second);
    }
    list->SetItems(TitledSortFilters::FilterSortItems(
                       std::move(gates), *sort, [](auto&, const auto&) { }, SortGates),
        std::int32_t(boxSize.x), std::int32_t(boxSize.y));
}

void TimegateSummaryHandler::FillBox(ValdrunTimegateBox& box, const TimegateData& data) const
{
    // Boxes come from a pool and may have shown another hero, so both content and size are set
    // each time.
    box.Init(data);
    box.Layout(boxSize.x, boxSize.y);
}

}
