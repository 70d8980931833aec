/*
 * Turns a list of gates into a title, up to three large cards and a grid of small ones. Init
 * filters, sorts and works out an area for each gate, but creates no cards; ShowPart then takes
 * cards from a shared pool for the areas in view and returns those that left it. `height` serves
 * as a cursor while Init places things from top to bottom, and ends up as the panel's full height.
 * After each Init, ShowPart has to be called before any card appears.
 */
#include "game/dialogs/timegate/time_gate_scroll_panel.h"

#include "base/sort_key.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/dialogs/timegate/time_gate_scroll_panel_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

using Items = engine::SharedPool<TimeGateScrollPanelItem>;

constexpr std::size_t featured = 3, inRow = 4;
// Full rows need 3 * 216 + 2 * 35 = 718 and 4 * 176 + 3 * 14 = 746 in width.
constexpr Vector2 featuredSize{216, 270}, itemSize{176, 212};
constexpr float featuredGap = 35, itemGap = 14, lineGap = 14, titleTop = 16;

bool Passes(const TimeGateData& gate, TGFilterMode filter)
{
    if (filter == TGFilterMode::None)
        return true;
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(gate.ValdrunID);
    // A hero that the handler doesn't know counts as neither owned nor unowned, so he appears only
    // without a filter.
    return hero && hero->Owned == (filter == TGFilterMode::Owned);
}

std::int32_t SortValue(const TimeGateData& gate, TGSortMode sort)
{
    // Alphabetical never gets here, as Sort handles it with a text key; the default serves Year.
    switch (sort) {
    case TGSortMode::Popular:
        return gate.Popularity;
    case TGSortMode::ItemLevel:
        return gate.ItemLevel;
    case TGSortMode::UntilEvent:
        return gate.EventTime;
    default:
        return gate.ValdrunID; // heroes are numbered by the year in which they came
    }
}

// Equal ones keep their order in both directions.
void Sort(std::vector<Ref<TimeGateData>>& gates, const TimeGateListOrder& by)
{
    // Takes any kind of key, since names give a text key and the rest a number. Descending uses
    // std::greater instead of reversing an ascending result, which would also turn equal ones
    // round.
    const auto sort = [&](const auto& key) {
        if (by.Order == TGOrderMode::Ascending)
            std::ranges::stable_sort(gates, std::less(), key);
        else
            std::ranges::stable_sort(gates, std::greater(), key);
    };
    if (by.Sort == TGSortMode::Alphabetical)
        sort([](const Ref<TimeGateData>& gate) { return base::SortKey(gate->ValdrunName()); });
    else
        sort([&](const Ref<TimeGateData>& gate) { return SortValue(*gate, by.Sort); });
}

struct HeaderText {
    Symbol key;
    std::string_view english;
};

}

TimeGateScrollPanel::TimeGateScrollPanel()
    : title(engine::AddLabel(*this, "", "Zhavarr22", {.at = {0, titleTop}, .align = "center", .outlined = true})),
      upperLine(engine::AddGraphic(*this, "RedUnderlineShort")),
      lowerLine(engine::AddGraphic(*this, "RedUnderlineShort")),
      message(engine::AddLabel(*this, game::Text("TIMEGATESCROLLPANEL_NO_VALDRUNS_TEXT"_sym, "No valdruns to show."),
          "Zhavarr20", {.align = "center"}))
{
}

void TimeGateScrollPanel::Init(const Gates& all, const TimeGateListOrder& by, float width)
{
    Gates gates, free;
    std::ranges::copy_if(
        all, std::back_inserter(gates), [&](const Ref<TimeGateData>& gate) { return Passes(*gate, by.Filter); });
    // Taken from `all`, not from the filtered list, so a filter can't hide that there is a free
    // weekend.
    std::ranges::copy_if(all, std::back_inserter(free), [](const Ref<TimeGateData>& gate) { return gate->Cost == 0; });
    Sort(gates, by);
    Sort(free, by);
    // On a free weekend the large ones are free, whoever is asked for.
    const bool isFreeWeekend = free.size() >= featured;
    Gates first = isFreeWeekend ? free : gates;
    // Only ever shrinks the list: with two gates it stays at two, where a plain resize to three
    // would add an empty Ref.
    first.resize(std::min(first.size(), featured));
    // Keeps a hero from being shown both large and small. Free gates beyond the first three stay
    // in the grid if they pass the filter.
    std::erase_if(gates, [&](const Ref<TimeGateData>& gate) {
        return std::ranges::any_of(
            first, [&](const Ref<TimeGateData>& large) { return large->ValdrunID == gate->ValdrunID; });
    });

    engine::ChangeText(*title,
        isFreeWeekend ? game::Text("TIMEGATESCROLLPANEL_FREE_WEEKEND_TEXT"_sym, "FREE WEEKEND VALDRUNS") : Title(by));
    for (const Ref<Drawable>& text : {title, message})
        text->SetTextAreaWidth(width);
    const float middle = std::floor(width / 2); // where the lines have their pivot
    // Needs the title's text and width to be set, since both affect its height. With a title 26
    // high, the line is at 16 + 26 + 14 = 56 and the cards start at 70.
    upperLine->SetPosition({middle, titleTop + title->TextHeight() + lineGap});
    height = upperLine->Y() + lineGap;
    message->SetPosition({0, height});
    message->SetVisible(first.empty());
    lowerLine->SetVisible(!gates.empty()); // between the large ones and the others
    // Cards go back to the pool before the places are dropped; otherwise they would remain
    // children of this panel with no place to return them from.
    for (Place& old : places)
        TakeItem(old);
    places.clear();
    if (!first.empty()) {
        PlaceItems(first, featured, featuredSize, width);
        // PlaceItems has already added a gap below the large cards. Starting at 70, they bring
        // `height` to 70 + 270 + 35 = 375, the line goes to 382 and the grid starts at 403.
        lowerLine->SetPosition({middle, height + lineGap / 2});
        height += 2 * lineGap;
    }
    PlaceItems(gates, inRow, itemSize, width);
}

// Row by row from `height` on.
void TimeGateScrollPanel::PlaceItems(
    std::span<const Ref<TimeGateData>> gates, std::size_t columns, Vector2 size, float width)
{
    const float gap = columns == featured ? featuredGap : itemGap;
    // Fewer than three large cards are centred as a group, while the grid always reckons with four
    // columns, so that a short last row starts at the left.
    const std::size_t inEachRow = std::min(columns, columns == featured ? gates.size() : columns);
    // The last card has no gap after it, hence the added `gap`. At a width of 760, three large
    // cards start at (760 - 753 + 35) / 2 = 21, and a single one at 272.
    const float left = std::floor((width - (size.x + gap) * float(inEachRow) + gap) / 2);
    // In the grid, the gate with index 5 gets column 1 of row 1.
    for (std::size_t i = 0; i < gates.size(); ++i)
        places.push_back({.gate = gates[i],
            .area = {left + (size.x + gap) * float(i % columns), height + (size.y + gap) * float(i / columns), size.x,
                size.y}});
    // Rounds up to whole rows: 5 gates in 4 columns take 2 rows, or 2 * (212 + 14) = 452. No gates
    // add nothing.
    height += (size.y + gap) * float((gates.size() + columns - 1) / columns);
}

void TimeGateScrollPanel::ShowPart(float top, float bottom)
{
    // An area that merely touches the edge is out of view: one that ends at 340 gets no card when
    // `top` is 340.
    const auto isInView = [&](const Place& place) { return place.area.y < bottom && place.area.Bottom() > top; };
    // Goes first, so that the cards given back here can be used again by the loop below.
    for (Place& place : places)
        if (!isInView(place))
            TakeItem(place);
    for (Place& place : places) {
        // Places that already have a card are left alone, so scrolling a little doesn't set up
        // visible cards anew.
        if (place.item || !isInView(place))
            continue;
        place.item = Items::Instance().GetNextObject();
        // Set each time, because a pooled card may have served another place or panel. OnSelected
        // therefore has to be assigned before ShowPart.
        place.item->OnSelected = OnSelected;
        place.item->Init(*place.gate, place.area.Size());
        place.item->SetPosition(place.area.Position());
        addChild(place.item);
    }
}

void TimeGateScrollPanel::TakeItem(Place& from)
{
    // Empties the place while taking its card, so a second call for the same place does nothing.
    if (const Ref<TimeGateScrollPanelItem> item = std::exchange(from.item, {})) {
        // Clears the selection, so the card doesn't come out of the pool still marked for its next
        // hero.
        item->OnGamepadSelectionChanged(false);
        item->RemoveFromParent();
        Items::Instance().ReturnObject(item);
    }
}

engine::IGamepadElement* TimeGateScrollPanel::FirstItem() const
{
    // Also null while the first place has no card, that is before ShowPart or when it is scrolled
    // out of view.
    return places.empty() ? nullptr : places.front().item.Get();
}

std::string TimeGateScrollPanel::Title(const TimeGateListOrder& by)
{
    // [filter][order]
    static const HeaderText popular[][2] = {{{"least_popular_valdruns"_sym, "LEAST POPULAR VALDRUNS"},
                                                {"most_popular_valdruns"_sym, "MOST POPULAR VALDRUNS"}},
        {{"least_popular_owned"_sym, "LEAST POPULAR OWNED VALDRUNS"},
            {"most_popular_owned"_sym, "MOST POPULAR OWNED VALDRUNS"}},
        {{"least_popular_unowned"_sym, "LEAST POPULAR UNOWNED VALDRUNS"},
            {"most_popular_unowned"_sym, "MOST POPULAR UNOWNED VALDRUNS"}}};
    static const HeaderText geared[][2] = {
        {{"least_geared_valdruns"_sym, "LEAST GEARED VALDRUNS"}, {"most_geared_valdruns"_sym, "MOST GEARED VALDRUNS"}},
        {{"least_geared_owned"_sym, "LEAST GEARED OWNED VALDRUNS"},
            {"most_geared_owned"_sym, "MOST GEARED OWNED VALDRUNS"}},
        {{"least_geared_unowned"_sym, "LEAST GEARED UNOWNED VALDRUNS"},
            {"most_geared_unowned"_sym, "MOST GEARED UNOWNED VALDRUNS"}}};
    static const HeaderText untilEvent[][2] = {{{"soonest_available_valdruns"_sym, "SOONEST AVAILABLE VALDRUNS"},
                                                   {"furthest_available_valdruns"_sym, "FURTHEST AVAILABLE VALDRUNS"}},
        {{"soonest_available_owned"_sym, "SOONEST AVAILABLE OWNED VALDRUNS"},
            {"furthest_available_owned"_sym, "FURTHEST AVAILABLE OWNED VALDRUNS"}},
        {{"soonest_available_unowned"_sym, "SOONEST AVAILABLE UNOWNED VALDRUNS"},
            {"furthest_available_unowned"_sym, "FURTHEST AVAILABLE UNOWNED VALDRUNS"}}};
    static const HeaderText year[] = {{"age_ascending_valdruns"_sym, "VALDRUNS AGE ASCENDING"},
        {"age_descending_valdruns"_sym, "VALDRUNS AGE DESCENDING"}};
    static const HeaderText alphabetical[][2]
        = {{{"alphabetical_ascending_valdruns"_sym, "VALDRUNS ALPHABETICAL ASCENDING"},
               {"alphabetical_descending_valdruns"_sym, "VALDRUNS ALPHABETICAL DESCENDING"}},
            {{"alphabetical_ascending_valdruns"_sym, "ALPHABETICAL ASCENDING VALDRUNS"},
                {"alphabetical_descending_valdruns"_sym, "ALPHABETICAL DESCENDING VALDRUNS"}}};
    // The enums' values serve as indices, so their order has to match the tables: Popular with
    // Unowned and Descending reads popular[2][1], "MOST POPULAR UNOWNED VALDRUNS".
    const auto filter = std::size_t(by.Filter), order = std::size_t(by.Order);
    // Year ignores the filter, and Alphabetical has one row for None and Owned together and
    // another for Unowned.
    const HeaderText& text = by.Sort == TGSortMode::Popular ? popular[filter][order]
        : by.Sort == TGSortMode::ItemLevel                  ? geared[filter][order]
        : by.Sort == TGSortMode::UntilEvent                 ? untilEvent[filter][order]
        : by.Sort == TGSortMode::Year                       ? year[order]
                                                            : alphabetical[by.Filter == TGFilterMode::Unowned][order];
    return game::Text(text.key, text.english);
}

}
