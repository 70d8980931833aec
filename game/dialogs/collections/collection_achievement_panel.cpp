/*
 * Lists achievements under category headers that fold open and shut, narrowed by a filter. Layout
 * sets the box size and calls Refresh, which groups the achievements with FindCategories, drops
 * what the filter rejects and gives the list plain entries. LendRow turns an entry into a header
 * or a box. A change of the filter, a click on a header and the two buttons lead to Refresh too,
 * so the list is rebuilt from the user's data and the set of open category names.
 */
#include "game/dialogs/collections/collection_achievement_panel.h"

#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/collections/achievement_box.h"
#include "game/dialogs/collections/achievement_header.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/game_text.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float side = 24, top = 72, gap = 8;
constexpr float leastBoxWidth = 430, boxHeight = 150, headerHeight = 48;
constexpr std::int32_t filterWidth = 300;

bool IsUnlocked(const AchievementDef& achievement)
{
    return UserData::Instance().AchievementHandler().IsAchievementUnlocked(achievement.ID);
}

}

// Made afresh on each call of FindCategories. The achievements are those before filtering, because
// progress counts the whole category.
struct CollectionAchievementPanel::Category {
    Symbol name;
    // Taken from the achievement that started the category. It only orders the categories and
    // keeps those of events apart from the rest.
    std::int32_t event; // -1: none
    std::vector<AchievementDef*> achievements;
};

CollectionAchievementPanel::CollectionAchievementPanel()
    : list(New<engine::ConsoleScrollWindow<Entry, AchievementRow>>()),
      frame(New<ListFrame>(*list)),
      collapseButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("collapse_all"_sym, "Collapse All"))),
      expandButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("expand_all"_sym, "Expand All")))
{
    IsGamepadTraversible = true;
    // The list keeps entries, not rows: it borrows a row from LendRow and hands it back through
    // AchievementRow::Return.
    list->DisplayItemSource = Bind<&CollectionAchievementPanel::LendRow>(this);
    list->DisplayItemReturn = &AchievementRow::Return;
    addChild(frame);
    collapseButton->OnClick = Bind(this, [this] { SetAllOpen(false); });
    expandButton->OnClick = Bind(this, [this] { SetAllOpen(true); });
    filter = New<engine::FilterPanel>(
        engine::FilterGroups{
            {"achievement_source"_sym, {"all_sources"_sym, "source_event"_sym, "source_non_event"_sym}},
            {"achievement_status"_sym, {"all_locked_status"_sym, "status_complete"_sym, "status_in_progress"_sym}}},
        engine::SortKeys(), Bind<&CollectionAchievementPanel::Refresh>(this), nullptr);
    addChild(filter);
}

// --- Contents of the list

bool CollectionAchievementPanel::IsListed(const AchievementDef& achievement)
{
    return !achievement.Hidden() || IsUnlocked(achievement);
}

bool CollectionAchievementPanel::PassesFilter(const AchievementDef& achievement) const
{
    // Each comparison of two booleans serves both remaining choices. With "source_non_event" the
    // left side is false, so an achievement passes when it has no event; with "source_event" it
    // passes when it has one. The status works likewise.
    const Symbol source = filter->GetFilterStateByName("achievement_source"_sym);
    const Symbol status = filter->GetFilterStateByName("achievement_status"_sym);
    return (source == "all_sources"_sym || (source == "source_event"_sym) == achievement.GetEventID().has_value())
        && (status == "all_locked_status"_sym || (status == "status_complete"_sym) == IsUnlocked(achievement));
}

std::vector<CollectionAchievementPanel::Category> CollectionAchievementPanel::FindCategories() const
{
    std::vector<Category> found;
    for (const auto& [id, achievement] : OstvarsGameDataSet::Instance().AchievementDefines()) {
        if (!IsListed(*achievement))
            continue;
        const Symbol name(achievement->Category);
        const std::int32_t event = achievement->GetEventID().value_or(-1);
        // A name used both with and without an event gives two categories, so that event
        // achievements don't mix with permanent ones. Achievements of different events under one
        // name still share a category. Since open holds names only, two categories of the same
        // name open together.
        auto category = std::ranges::find_if(
            found, [&](const Category& each) { return each.name == name && (each.event < 0) == (event < 0); });
        if (category == found.end())
            category = found.insert(found.end(), {name, event, {}});
        category->achievements.push_back(achievement);
    }
    // Having no event counts as -1 and so comes first: events 12, -1, 7, -1 become -1, -1, 7, 12.
    // The sort is stable, so equal ones stay in the order in which they were found.
    std::ranges::stable_sort(found, {}, &Category::event);
    return found;
}

void CollectionAchievementPanel::Refresh()
{
    // Before the first Layout there is no width to give the boxes. Layout calls this again once
    // there is.
    if (boxSize.x <= 0)
        return;
    // Copied before Clear empties the list, so that the same entry can be selected again in the
    // new one.
    std::optional<Entry> selected; // with a gamepad
    for (const auto* const row : list->ScrollPane().Items())
        if (row->Clip() && row->Clip() == engine::GamepadManager::Instance().SelectedElement())
            selected = row->Data();
    list->Clear();
    for (const Category& category : FindCategories()) {
        // Counted before filtering, so the percentage in the header doesn't change with the
        // filter. In whole numbers, 1999 of 2000 gives 999 and thus 0.999, not 1. A category is
        // created together with its first achievement, so the division is never by zero.
        const auto done
            = std::ranges::count_if(category.achievements, [](AchievementDef* each) { return IsUnlocked(*each); });
        std::vector<AchievementDef*> shown = category.achievements;
        std::erase_if(shown, [this](const AchievementDef* each) { return !PassesFilter(*each); });
        if (shown.empty())
            continue;
        // Rounded down, so that only a complete category shows 100.0%
        const float progress = float(done * 1000 / std::ssize(category.achievements)) / 1000;
        list->AddHeader({category.name, nullptr, progress}, std::int32_t(frame->RowWidth()),
            std::int32_t(headerHeight * DataSummaryUtils::ElementScale(1)));
        // The header is added either way; only the boxes depend on the category being open.
        if (open.Contains(category.name))
            for (AchievementDef* const each : shown)
                list->AddItem({category.name, each}, std::int32_t(boxSize.x), std::int32_t(boxSize.y));
    }
    list->Refresh();
    // The new list may be shorter than the old one, which would leave the scroll position beyond
    // its end.
    list->ScrollPane().EnsureScrollPositionValid();
    if (selected)
        list->SelectNode([&selected](const Entry& entry) {
            // Progress is left out of the comparison, as it may have changed since the entry was
            // copied; the == of Entry would then miss it.
            return entry.achievement == selected->achievement && entry.category == selected->category;
        });
}

// --- Categories

void CollectionAchievementPanel::SetAllOpen(bool to)
{
    open.Clear();
    // Goes through the categories before filtering, so those that the filter hides now will be
    // open when they come back.
    if (to)
        for (const Category& category : FindCategories())
            open.Add(category.name);
    Refresh();
}

void CollectionAchievementPanel::Toggle(Symbol category)
{
    if (!open.Remove(category))
        open.Add(category);
    Refresh();
    // Selects the header, which is the entry without an achievement, so a gamepad stays on the
    // category just toggled.
    list->SelectNode([category](const Entry& entry) { return !entry.achievement && entry.category == category; });
}

// --- Rows

Ref<AchievementRow> CollectionAchievementPanel::LendRow(const Entry& entry)
{
    if (entry.achievement)
        return AchievementRow::LendBox(*entry.achievement, boxSize);
    const Ref<AchievementHeader> header = AchievementRow::LendHeader();
    header->Init(entry.category.Text(), entry.progress, AchievementHeader::Opened(open.Contains(entry.category)));
    // The category is copied into the callback, since entry is only a reference and the click
    // comes later.
    header->OnClick = Bind(this, [this, category = entry.category] { Toggle(category); });
    // Rounded down just as Refresh does when it reserves the height: at a scale of 0.7, 33.6
    // becomes 33 in both places.
    header->Layout(frame->RowWidth(), std::floor(headerHeight * DataSummaryUtils::ElementScale(1)));
    return header;
}

// --- Layout

void CollectionAchievementPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), margin = std::floor(side * scale);
    // The top is larger to leave room for the filter and buttons. At scale 1, a panel of 1000 by
    // 600 gives an area at 24, 72 that is 952 wide and 504 high.
    const Rect area{
        margin, std::floor(top * scale), float(width) - 2 * margin, float(height) - std::floor(top * scale) - margin};
    boxSize = {frame->Layout(area, leastBoxWidth), std::floor(boxHeight * scale)};
    // Comes before the buttons are sized, because they take over the filter's width and height.
    filter->Layout(filterWidth);
    for (engine::DrawableButton* const button : {collapseButton.Get(), expandButton.Get()})
        button->SetDimensions(std::int32_t(filter->Width()), std::int32_t(filter->Height()));
    frame->PlaceAbove(engine::Row(gap * scale, {filter, collapseButton, expandButton}));
    Refresh();
    list->SetScrollPercent(0, true);
}

}
