/*
 * Lists achievements under category headers that can be folded, filtered by what the dialog's tab
 * wants. Refresh is the centre: it walks the chains of goals, groups the shown ones by category
 * and fills the scroll window, which borrows its rows through LendRow. It does nothing until
 * Layout has set the box size, and it needs OnCounted to be set. Since it throws the old entries
 * away, callers that want to keep the gamepad's selection copy the selected entry first and look
 * for its equal afterwards.
 */
#include "game/dialogs/achievements/new_achievements_panel.h"

#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/collections/achievement_box.h"
#include "game/dialogs/collections/achievement_header.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_special_events.h"

namespace game
{

namespace
{

constexpr float leastBoxWidth = 360, boxHeight = 130, headerHeight = 44, gap = 8;
constexpr float updateTime = 3; // seconds
constexpr std::int32_t unlockSound = 19;

using Chains = Dictionary<Symbol, std::vector<AchievementDef*>>;

bool IsUnlocked(const AchievementDef& achievement)
{
    return UserData::Instance().AchievementHandler().IsAchievementUnlocked(achievement.ID);
}

// By statistic, the best known ones first, each from its smallest goal.
Chains FindChains()
{
    Chains chains;
    // Naming a key makes an empty chain, which puts these statistics ahead of those first met in
    // the definitions. A chain that stays empty adds nothing later.
    for (const char* const stat : {"recentlyUnlocked", "Clicks", "GoldGainedAcrossAllResets", "HighestGoldHoardedEver",
             "HighestAreaCompletedEver", "MonsterKills", "BossKills", "MostHeroesUnlocked",
             "TotalHeroLevelsAcrossAllResets", "TreasureChestsOpened", "RareChestsOpened", "Resets",
             "AchievementsUnlocked", "HighestDPSEver"})
        chains[Symbol(stat)];
    for (const auto& [id, achievement] : OstvarsGameDataSet::Instance().AchievementDefines())
        chains[achievement->AchievementStatName].push_back(achievement);
    // FindShown stops at the first locked goal, so it depends on ascending order. Equal goals keep
    // the order of their definitions.
    for (auto& [stat, chain] : chains)
        std::ranges::stable_sort(chain, {}, &AchievementDef::RequiredAchievementValue);
    return chains;
}

}

NewAchievementsPanel::NewAchievementsPanel() : list(New<engine::ConsoleScrollWindow<Entry, AchievementRow>>())
{
    IsGamepadTraversible = true;
    list->DisplayItemSource = Bind<&NewAchievementsPanel::LendRow>(this);
    list->DisplayItemReturn = &AchievementRow::Return;
    addChild(list);
    // Heard from construction on, so AchievementUnlocked can run before Init has set a controller.
    UserData::Instance().EventDispatcher().AchievementUnlocked.Add(
        Bind<&NewAchievementsPanel::AchievementUnlocked>(this));
}

void NewAchievementsPanel::Layout(std::int32_t width, std::int32_t height)
{
    // With 856 for the width and a scroll bar of 20, listWidth is 828. Then (828 + 8) / (360 + 8)
    // gives 2 columns, each box is 836 / 2 - 8 = 410 wide, and a header spans 418 * 2 - 8 = 828.
    // The extra gap is added because the last column has none after it.
    const float listWidth = float(width - list->ScrollBarWidth()) - gap;
    const auto columns = std::max(std::int32_t((listWidth + gap) / (leastBoxWidth + gap)), 1);
    boxSize = {std::floor((listWidth + gap) / float(columns)) - gap, boxHeight};
    headerWidth = (boxSize.x + gap) * float(columns) - gap;
    list->Layout(width, height, columns, {gap, gap});
    // Before Init there is nothing to show, and Init refreshes by itself.
    if (controller)
        Refresh();
}

void NewAchievementsPanel::Init(OstvarsGameController* of, Showing wanted)
{
    controller = of;
    showing = wanted;
    // A selection kept from the earlier contents may not exist under the new filter.
    kept.reset();
    Refresh();
    SetScrollToTop();
}

void NewAchievementsPanel::SetScrollToTop()
{
    list->SetScrollPercent(0, true);
}

// --- Contents of the list

std::int32_t NewAchievementsPanel::TotalAchievements()
{
    std::int32_t total = 0;
    // Hidden achievements count once they are unlocked, so the total can grow during play.
    for (const auto& [id, achievement] : OstvarsGameDataSet::Instance().AchievementDefines())
        total += !achievement->Hidden() || IsUnlocked(*achievement);
    return total;
}

double NewAchievementsPanel::GetDpsBoostFromEffect(std::string_view effect)
{
    // "global_dps_multiplier_mult,5" gives 5. Other effects, a different number of parts and an
    // unreadable number give 0.
    const auto parts = base::Split(effect, ",");
    const bool isOfDamage = parts.size() == 2 && parts[0] == "global_dps_multiplier_mult";
    return isOfDamage ? static_cast<double>(Quad::Parse(parts[1]).value_or(0)) : 0;
}

// Collects what the current filter shows and, in the same pass, the totals for OnCounted. The
// totals are taken before the loop ends a chain and regardless of the filter, so they are the same
// on each tab.
std::vector<AchievementDef*> NewAchievementsPanel::FindShown()
{
    std::vector<AchievementDef*> shown;
    std::int32_t completed = 0;
    double factor = 1;
    for (const auto& [stat, chain] : FindChains())
        for (AchievementDef* const achievement : chain) {
            const bool isUnlocked = IsUnlocked(*achievement), isOfEvent = achievement->GetEventID().has_value();
            // Events have a tab of their own and are kept out of the others. Outside of All, the
            // last comparison lets unlocked ones through for Unlocked and locked ones for the
            // remaining filter.
            const bool isWanted = showing == Showing::Events
                ? isOfEvent
                : !isOfEvent && (showing == Showing::All || (showing == Showing::Unlocked) == isUnlocked);
            if (isWanted && (isUnlocked || !achievement->Hidden()))
                shown.push_back(achievement);
            // Of the locked goals in a chain only the first is looked at. With goals of 10, 100
            // and 1000 and the first one unlocked, 10 and 100 are considered and 1000 is not.
            if (!isUnlocked)
                break;
            ++completed;
            // Bonuses multiply instead of adding up: 5 and 10 give 1.05 * 1.10 = 1.155, reported
            // as 15.5 percent.
            factor *= 1 + GetDpsBoostFromEffect(achievement->BaseEffectString) / 100;
        }
    OnCounted(completed, (factor - 1) * 100);
    return shown;
}

// The next event comes first, and of each the greatest goals.
void NewAchievementsPanel::SortEvents(std::vector<AchievementDef*>& events) const
{
    const std::int32_t next = UserData::Instance().SpecialEvents().NextEventId;
    // Rotating keeps the cyclic order: ids 3, 5, 7 with 5 as the next become 5, 7, 3. If no id is
    // large enough, the order stays as it is.
    const auto first = std::ranges::find_if(
        events, [&](const AchievementDef* achievement) { return achievement->GetEventID().value_or(-1) >= next; });
    if (first != events.end())
        std::ranges::rotate(events, first);
}

void NewAchievementsPanel::Refresh()
{
    // Layout hasn't run yet, so there is no width for the items.
    if (boxSize.x <= 0)
        return;
    std::vector<AchievementDef*> shown = FindShown();
    if (showing == Showing::Events)
        SortEvents(shown);
    Dictionary<std::string, std::vector<AchievementDef*>> byCategory;
    for (AchievementDef* const achievement : shown)
        byCategory[achievement->Category].push_back(achievement);
    std::vector<std::string> categories;
    for (const auto& [category, achievements] : byCategory)
        categories.push_back(category);
    // "Other" goes to the end, and the rest keep their order.
    std::ranges::stable_partition(categories, [](const std::string& category) { return category != "Other"; });

    const bool showsProgress = showing == Showing::All || showing == Showing::Events; // elsewhere it is all or nothing
    list->Clear();
    for (const std::string& category : categories) {
        std::vector<AchievementDef*>& achievements = byCategory[category];
        // The chains run from the smallest goal upwards, so reversing puts the greatest first.
        if (showing == Showing::Events)
            std::ranges::reverse(achievements);
        Entry header{category};
        if (showsProgress) {
            // Counted among the shown entries, not all definitions: a category with the single
            // chain 10, 100, 1000 and the first goal unlocked shows 1 of 2.
            header.completed = std::int32_t(
                std::ranges::count_if(achievements, [](const AchievementDef* each) { return IsUnlocked(*each); }));
            header.total = std::int32_t(achievements.size());
        }
        // The header is added for a collapsed category as well, since it is what opens it again.
        list->AddHeader(std::move(header), std::int32_t(headerWidth), std::int32_t(headerHeight));
        if (!collapsedCategories.Contains(KeyOf(category)))
            for (AchievementDef* const achievement : achievements)
                list->AddItem({category, achievement}, std::int32_t(boxSize.x), std::int32_t(boxSize.y));
    }
    list->Refresh();
    // The new contents may be shorter than the old, which can leave the scroll position beyond
    // their end.
    list->ScrollPane().EnsureScrollPositionValid();
}

// The sound is heard while the panel is hidden, too; Init fills it anew.
void NewAchievementsPanel::AchievementUnlocked()
{
    if (!controller)
        return;
    if (AttachedToRoot()) {
        // A copy, because Refresh clears the entries it was found in.
        const std::optional<Entry> selected = FindSelected();
        Refresh();
        if (selected)
            Select(*selected);
    }
    if (!controller->TutorialActive())
        engine::SoundPlayer::Instance().PlaySound(unlockSound, 0.5f);
}

void NewAchievementsPanel::Update(float elapsed)
{
    timeSinceUpdate += elapsed;
    if (timeSinceUpdate <= updateTime)
        return;
    timeSinceUpdate = 0;
    // Items without a clip and headers both fail the cast and are passed over.
    for (const auto* const entry : list->ScrollPane().Items())
        if (auto* const box = dynamic_cast<AchievementBox*>(entry->Clip()))
            box->UpdateProgress();
}

// --- Categories

std::string NewAchievementsPanel::KeyOf(std::string_view category) const
{
    // The filter is part of the key, as in "2_Other", so a category is collapsed on one tab
    // without being collapsed on the others.
    return base::Concat(std::int32_t(showing), "_", category);
}

void NewAchievementsPanel::Toggle(const std::string& category)
{
    // Remove tells whether the key was there; if not, the category was open and is collapsed now.
    if (!collapsedCategories.Remove(KeyOf(category)))
        collapsedCategories.Add(KeyOf(category));
    Refresh();
    list->SelectNode([&category](const Entry& entry) { return !entry.achievement && entry.category == category; });
}

void NewAchievementsPanel::SetCollapseAll(bool collapsed)
{
    std::optional<Entry> selected = FindSelected();
    // Each category has its header among the items even when collapsed, so this reaches all
    // categories of the tab. Repeating a key for each of its achievements does no harm.
    for (const auto* const entry : list->ScrollPane().Items())
        if (collapsed)
            collapsedCategories.Add(KeyOf(entry->Data().category));
        else
            collapsedCategories.Remove(KeyOf(entry->Data().category));
    Refresh();
    if (!selected)
        return;
    // The box is no longer in the list, so the selection moves to the header, which is the entry
    // of that category without an achievement.
    if (collapsed)
        selected->achievement = nullptr; // its category
    Select(*selected);
}

// --- Selection of a gamepad

std::optional<NewAchievementsPanel::Entry> NewAchievementsPanel::FindSelected() const
{
    // Items without a clip are skipped first; otherwise they would match when nothing is selected.
    for (const auto* const entry : list->ScrollPane().Items())
        if (entry->Clip() && entry->Clip() == engine::GamepadManager::Instance().SelectedElement())
            return entry->Data();
    return {};
}

void NewAchievementsPanel::Select(const Entry& wanted)
{
    const auto isWanted = [&](const Entry& entry) {
        return entry.achievement == wanted.achievement && entry.category == wanted.category;
    };
    // Brought into view before it is selected, as an item outside the view may have no clip yet.
    for (const auto* const entry : list->ScrollPane().Items())
        if (isWanted(entry->Data())) {
            list->CenterItem(entry->Data(), true);
            break;
        }
    list->SelectNode(isWanted);
}

void NewAchievementsPanel::KeepSelection()
{
    kept = FindSelected();
}

void NewAchievementsPanel::SelectKept()
{
    // What was kept stays kept, so it can be selected again until Init or the next KeepSelection.
    if (kept)
        Select(*kept);
}

// --- Rows

engine::GamepadElements NewAchievementsPanel::ShownRows() const
{
    const std::vector<AchievementRow*> rows = list->ShownRows();
    return {rows.begin(), rows.end()};
}

void NewAchievementsPanel::SelectBeside(bool next)
{
    const auto entries = list->ScrollPane().Items();
    const std::int32_t selected = SelectedIndex(), beside = selected + (next ? 1 : -1);
    // With nothing selected the index is -1 and the next one would be 0, so the first test is
    // needed to keep the selection from jumping to the top.
    if (selected >= 0 && beside >= 0 && beside < std::int32_t(entries.size()))
        SelectAt(beside);
}

// Picks, in the nearest line above or below, the last entry that doesn't start further right than
// the selected one. From a box in the second column this is the second box of that line, or the
// header if the line holds just that. Returns false if nothing is selected or there is no such
// line.
bool NewAchievementsPanel::SelectInNextLine(bool down)
{
    const auto entries = list->ScrollPane().Items();
    const std::int32_t selected = SelectedIndex();
    if (selected < 0)
        return false;
    const auto& from = *entries[std::size_t(selected)];
    std::int32_t found = -1;
    float line = 0;
    for (std::int32_t i = 0; i < std::int32_t(entries.size()); ++i) {
        const auto& entry = *entries[std::size_t(i)];
        const bool isBeyond = down ? entry.Y() > from.Y() : entry.Y() < from.Y();
        // Entries run from top to bottom. Going down, the line of the first match is the nearest,
        // so later lines are refused; going up, each later match is nearer and replaces the one
        // before.
        if (!isBeyond || entry.X() > from.X() || (down && found >= 0 && entry.Y() > line))
            continue;
        found = i;
        line = entry.Y();
    }
    if (found >= 0)
        SelectAt(found);
    return found >= 0;
}

std::int32_t NewAchievementsPanel::SelectedIndex() const
{
    const auto entries = list->ScrollPane().Items();
    const auto selected = std::ranges::find_if(entries, [](const auto* entry) {
        return entry->Clip() && entry->Clip() == engine::GamepadManager::Instance().SelectedElement();
    });
    return selected == entries.end() ? -1 : std::int32_t(selected - entries.begin());
}

// The index has to be valid; both callers check it.
void NewAchievementsPanel::SelectAt(std::int32_t index)
{
    const auto* const wanted = list->ScrollPane().Items()[std::size_t(index)];
    // Without a clip there is nothing to select, so the item is scrolled to first.
    if (!wanted->Clip())
        list->ScrollPane().ScrollToItemIndex(index);
    // Compared by address, which singles out this very item.
    list->SelectNode([&](const Entry& entry) { return &entry == &wanted->Data(); });
}

bool NewAchievementsPanel::ScrollByGamepad(Vector2 stick)
{
    return list->ScrollByGamepad(stick);
}

Ref<AchievementRow> NewAchievementsPanel::LendRow(const Entry& entry)
{
    if (entry.achievement) {
        const Ref<AchievementBox> box = AchievementRow::LendBox(*entry.achievement, boxSize);
        // A hidden achievement gets into the list only when it is unlocked, so this never meets
        // ShowLocked.
        if (entry.achievement->Hidden())
            box->HideEffect();
        if (!IsUnlocked(*entry.achievement))
            box->ShowLocked();
        return box;
    }
    const Ref<AchievementHeader> header = AchievementRow::LendHeader();
    header->Init(entry.category, {}, AchievementHeader::Opened(!collapsedCategories.Contains(KeyOf(entry.category))));
    // Refresh leaves the total at 0 on tabs where the amounts would say nothing.
    if (entry.total > 0)
        header->ShowAmounts(entry.completed, entry.total);
    // The category is copied into the callback, because Toggle refreshes the list and the entry
    // doesn't outlast that.
    header->OnClick = Bind(this, [this, category = entry.category] { Toggle(category); });
    header->Layout(headerWidth, headerHeight);
    return header;
}

}
