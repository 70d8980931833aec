/*
 * Runs the page of all heroes: rings, a filtered list of boxes, average equipment figures and a
 * bar for each year. ShowProgress refreshes the numbers, while Refresh rebuilds the list, both
 * when the filter or the sorting changes and at the end of Layout. The list then calls FillRow for
 * its boxes, which leaves their content to the owner's FillBox, so that callback has to be set
 * before the first Layout. Gamepad input comes in through ButtonPressed and StickMoved, which
 * return true only if they used it.
 */
#include "game/dialogs/collections/collection_heroes_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/battle/heroes/hero.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/multi_stage_fire_bar.h"
#include "game/dialogs/collections/progress_bar_list_box.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/summaries/event_overview_handler.h"
#include "game/dialogs/collections/summaries/hero_bench_summary_handler.h"
#include "game/dialogs/collections/summaries/hero_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

// The gap is taken from the years' side: of 1600 pixels at full scale the heroes get 1024 and the
// years 552.
constexpr float heroesShare = 0.64f; // of the width; the years take the rest
// Sizes on a large screen. Small screens scale them down.
constexpr float gap = 24, leastBoxWidth = 330, boxHeight = 150, headHeight = 70;
constexpr Vector2 rarityBarSize{226, 32};
constexpr std::int32_t filterWidth = 300;

// Lets the shared filters and sorts, which look at definitions, work on a list of summaries.
HeroDef* DefinitionOf(HeroSummaryHandler* const& summary)
{
    return &summary->GetHero().Def();
}

// The entry of a list that is closest to the gamepad's selection, or the list itself if it is empty.
bool SelectClosestIn(engine::Drawable& list)
{
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    engine::GamepadElements entries = gamepad.GetAllChildrenElements(list);
    // The scroll window's own focus element is among the children. It goes when there is anything
    // else to select, as it could otherwise be the closest, but stays when it is alone, so that an
    // empty list can still be reached.
    if (entries.size() > 1)
        std::erase_if(
            entries, [](const auto* element) { return dynamic_cast<const engine::ConsoleScrollFocus*>(element); });
    // Needs a current selection, which StickMoved checks before it calls. Squared distances give
    // the same order as real ones, without the root.
    const Vector2 from = engine::GamepadUtils::GetElementRect(*gamepad.SelectedElement()).Center();
    const auto closest = std::ranges::min_element(entries, {}, [from](engine::IGamepadElement* entry) {
        return (engine::GamepadUtils::GetElementRect(*entry).Center() - from).SquareLength();
    });
    return closest != entries.end() && gamepad.SelectElement(*closest);
}

}

// The frame is built from the list, and members are initialised in the order of their declaration,
// so the list has to stay declared before the frame.
CollectionHeroesPanel::CollectionHeroesPanel(HeroBenchSummaryHandler& heroes)
    : heroes(heroes),
      rings(New<ProgressRings>()),
      list(New<engine::ConsoleScrollWindow<HeroSummaryHandler*, SummaryBoxItem>>()),
      frame(New<ListFrame>(*list)),
      rarityBar(New<MultiStageFireBar>()),
      years(New<ProgressBarListBox>())
{
    IsGamepadTraversible = true;
    addChild(rings);
    rings->Add("valdruns_unlocked"_sym, game::Text("collections_hero_bench_unlocked_desc"_sym, "Valdruns Unlocked"));
    rings->Add("heroes_full_epic"_sym,
        game::Text("collections_hero_bench_full_epic_desc"_sym, "Valdruns with fully Epic Equipment"));
    rings->Add("evergreen_valdruns_unlocked"_sym,
        game::Text("collections_hero_bench_evergreens_unlocked_desc"_sym, "Evergreen Valdruns Unlocked"));
    rings->Add("valdruns_recruited"_sym,
        game::Text("collections_hero_bench_events_unlocked_desc"_sym, "Event Valdruns Unlocked"));
    list->LendFromPool(Bind<&CollectionHeroesPanel::FillRow>(this));
    addChild(frame);
    title = engine::AddLabel(
        *this, game::Text("collections_hero_bench_title"_sym, "VALDRUNS"), "Zhavarr32", {.outlined = true});
    itemLevel = engine::AddLabel(*this, "", "Verdana16", {.color = CollectionColors::BoxItemHighlightBlue});
    rarityCaption
        = engine::AddLabel(*this, game::Text("collections_hero_avg_rarity_desc"_sym, "Average Equipment Rarity:"),
            "Verdana13", {.color = CollectionColors::BoxItemHighlightBlue});
    addChild(rarityBar);
    years->ShowRaw = true;
    addChild(years);
    // Both callbacks are the same, since a new filter and a new sorting alike rebuild the whole
    // list.
    filter = New<engine::FilterPanel>(TitledSortFilters::CommonHeroFilters(), TitledSortFilters::CommonHeroSorts(),
        Bind<&CollectionHeroesPanel::Refresh>(this), Bind<&CollectionHeroesPanel::Refresh>(this));
    filter->AddFilters({{"owned_status"_sym, {"all_heroes"_sym, "status_owned"_sym, "status_unowned"_sym}},
        {"hero_origin"_sym,
            {"all_heroes"_sym, "base_12"_sym, "evergreen"_sym, "non_core_evergreen"_sym, "event"_sym}}});
    filter->ConsoleButtonActivated = true;
    addChild(filter);
}

// --- Progress

void CollectionHeroesPanel::ShowProgress()
{
    rings->Update(heroes, true); // nothing of it is sold
    // The number for event heroes comes from another handler than the rest, so its ring is set
    // separately. If that handler or its stat is missing, this step is left out.
    if (const auto* const events = UserData::Instance().CompletionHandler().GetHandler<EventOverviewHandler>())
        if (const CompletionSummaryData* const recruited = events->GetProgressStat("valdruns_recruited"_sym, true))
            rings->Show("valdruns_recruited"_sym, *recruited);
    engine::ChangeText(
        *itemLevel, DataSummaryUtils::AverageItemLevelText(std::int32_t(heroes.GetFigure("all_loot_avg_ilevel"_sym))));
    rarityBar->SetRarity(float(heroes.GetFigure("all_loot_avg_rarity"_sym)));
    years->SetItems(YearBars());
}

std::vector<ProgressBarData> CollectionHeroesPanel::YearBars() const
{
    std::vector<ProgressBarData> bars;
    // Adds a bar if the stat exists and tells whether it did, which is what ends the loop over the
    // years. With stats for years 1 to 3, the call for year 4 returns false and the loop stops
    // there, so a year missing in between would also hide those after it. The evergreen bar may be
    // absent without any effect on the years.
    const auto add = [&](Symbol stat, std::string caption) {
        const CompletionSummaryData* const known = heroes.GetProgressStat(stat, true);
        if (known)
            bars.push_back({.Caption = std::move(caption),
                .Place = CaptionPlace::Above,
                .Completed = known->Completed,
                .Total = known->Total});
        return known != nullptr;
    };
    add("evergreen_valdruns_unlocked"_sym,
        game::Text("collections_hero_bench_evergreens_unlocked_desc"_sym, "Evergreen Valdruns Unlocked:"));
    for (std::int32_t year = 1; add(HeroBenchSummaryHandler::StatOfYear(year),
             game::Text(
                 "collections_hero_bench_year_unlocked_desc"_sym, "Year $year Valdruns Unlocked:", {{"$year", year}}));
        ++year) { }
    return bars;
}

// --- Heroes

// The line below their names tells what they are sorted by.
void CollectionHeroesPanel::Refresh()
{
    // The filter may call before the page has been laid out, when there is no box size yet.
    // Nothing is lost, as Layout calls this again at its end.
    if (boxSize.x <= 0)
        return;
    using Line = HeroSummaryHandler::DescriptionType;
    const Symbol sort = filter->SelectedSort();
    const Line line = sort == "sort_type_age"_sym ? Line::ReleaseDate
        : sort == "sort_type_slot"_sym            ? Line::Slot
                                                  : Line::None;
    const std::vector<HeroSummaryHandler*> shown
        = TitledSortFilters::FilterSortFromFilterDisplayItem(heroes.Heroes(), *filter, &DefinitionOf);
    // The line is stored in the summaries and has to be set before the list gets them, or boxes
    // filled by SetItems could still show the old one. Heroes that are filtered out keep theirs
    // until they are shown again.
    for (HeroSummaryHandler* const hero : shown)
        hero->SetDescriptionType(line);
    list->SetItems(shown, std::int32_t(boxSize.x), std::int32_t(boxSize.y));
}

bool CollectionHeroesPanel::ButtonPressed(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::X || mode != engine::GamepadButtonMode::Down)
        return false;
    filter->Expand();
    return true;
}

// Right leads from the last column to the years, and left back. The filter above is closer.
bool CollectionHeroesPanel::StickMoved(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    const engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    engine::IGamepadElement* const selected = gamepad.SelectedElement();
    // One impulse of the stick makes one move. Without a selection there is no place to measure
    // from.
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse || !selected)
        return false;
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    const auto isIn = [selected](const engine::GamepadElements& entries) {
        return std::ranges::find(entries, selected) != entries.end();
    };
    // The selection moves only if it was among the years; otherwise false leaves the stick to
    // others.
    if (direction == engine::AxisDirection::Left)
        return isIn(gamepad.GetAllChildrenElements(*years)) && SelectClosestIn(*frame);
    const engine::GamepadElements shown = gamepad.GetAllChildrenElements(*frame);
    if (direction != engine::AxisDirection::Right || !isIn(shown))
        return false;
    const Rect area = engine::GamepadUtils::GetElementRect(*selected);
    // A box is in the last column if no other begins at or beyond its right edge. With boxes 330
    // wide at 0 and 354, the first ends at 330 and has a neighbour, so the stick is left alone.
    // The second ends at 684 with nothing beyond, and the selection goes over to the years.
    const bool isLast = std::ranges::none_of(shown,
        [&](engine::IGamepadElement* other) { return engine::GamepadUtils::GetElementRect(*other).x >= area.Right(); });
    return isLast && SelectClosestIn(*years);
}

void CollectionHeroesPanel::FillRow(SummaryBoxItem& box, HeroSummaryHandler* const& hero)
{
    // The owner fills the box before it is laid out, so the layout works with the content of this
    // hero.
    FillBox(box, *hero);
    box.Layout(std::int32_t(boxSize.x), std::int32_t(boxSize.y));
}

// --- Layout

void CollectionHeroesPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), space = std::floor(gap * scale);
    const Rect area = rings->Layout(width, height);
    const float heroesWidth = std::floor(heroesShare * area.width);
    boxSize = {frame->Layout({area.x, area.y, heroesWidth, area.height}, leastBoxWidth, headHeight),
        std::floor(boxHeight * scale)};
    // Fonts, bar and filter get their sizes before the row in the head is arranged, since it is
    // built from them. The springs take up the spare width between its parts.
    DataSummaryUtils::ScaleFont(*title, "Zhavarr32");
    DataSummaryUtils::ScaleFont(*itemLevel, "Verdana16");
    DataSummaryUtils::ScaleFont(*rarityCaption, "Verdana13");
    rarityBar->Layout(std::int32_t(rarityBarSize.x * scale), std::int32_t(rarityBarSize.y * scale));
    filter->Layout(filterWidth);
    frame->PlaceInHead(engine::Row(0,
        {title, engine::Spring(), itemLevel, engine::Spring(),
            engine::Column(4, {rarityCaption, rarityBar}, engine::Across::Middle), engine::Spring(), filter}));
    years->SetPosition({area.x + heroesWidth + space, area.y});
    years->Layout(std::int32_t(area.width - heroesWidth - space), std::int32_t(area.height));
    Refresh();
}

}
