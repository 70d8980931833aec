/*
 * Shows a week as a list of rows on the left and the page of the chosen row on the right. Show
 * matches the rows to the week, decides which one to open and hands it to Choose, which clicks and
 * GoToDay use too. Choose fills only the page it makes visible and then places everything again.
 * The choice is kept as a number in chosen, so it outlasts Hide and the refilling of rows. The
 * week has to be set before Show.
 */
#include "game/dialogs/stream/stream_week_tab.h"

#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_challenges_panel.h"
#include "game/dialogs/stream/stream_day_panel.h"
#include "game/dialogs/stream/stream_selector.h"
#include "game/dialogs/stream/stream_shop_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Days have to have numbers above 0, because Choose tells them from the other pages that way, and
// 0 means that nothing is chosen yet.
constexpr std::int32_t shop = -1, challenges = -2; // where days have their numbers
constexpr float edge = 10, gap = 6, listShare = 0.22f;

}

StreamWeekTab::StreamWeekTab()
    : dayPanel(New<StreamDayPanel>()),
      challengesPanel(New<StreamChallengesPanel>()),
      shopPanel(New<StreamShopPanel>())
{
    addChild(dayPanel);
    addChild(challengesPanel);
    addChild(shopPanel);
}

void StreamWeekTab::Show()
{
    const bool hasChallenges = week->Stream->ChallengeSetID > 0;
    const std::size_t count = week->Days.Count() + (hasChallenges ? 2 : 1);
    while (selectors.size() < count) {
        selectors.push_back(New<StreamSelector>());
        selectors.back()->OnClick = Bind<&StreamWeekTab::Choose>(this);
        addChild(selectors.back());
    }
    // Surplus rows are really removed, not hidden, because NumberOf knows the shop by its being
    // the last one.
    while (selectors.size() > count) {
        selectors.back()->RemoveFromParent();
        selectors.pop_back();
    }
    std::size_t next = 0;
    for (const auto& [id, day] : week->Days)
        selectors[next++]->Init(*day);
    if (hasChallenges)
        selectors[next++]->Init(game::Text("weekly_challenges"_sym, "Weekly Challenges"));
    selectors[next]->Init(game::Text("reward_shop"_sym, "Reward Shop"));

    const StreamDayDef* const first = week->DefaultDay();
    // Both exchanges stand outside the condition below, so that the week and the day are
    // remembered even when the choice stays as it is.
    const bool isNew = std::exchange(shownWeek, week->ID) != week->ID;
    const std::int32_t today = first ? first->ID : 0;
    const bool isNextDay = std::exchange(shownToday, today) != today && chosen > 0;
    // The default day is opened at first. In an active week it is opened again when the week is
    // new, or when the default day has changed while a day was chosen. If it goes from 3 to 4, a
    // player on day 3 moves to 4, but one in the shop stays there.
    if (first && (chosen == 0 || (week->Active() && (isNew || isNextDay))))
        chosen = first->ID;
    const auto found = std::ranges::find_if(
        selectors, [this](const Ref<StreamSelector>& each) { return NumberOf(*each) == chosen; });
    // The chosen number may have no row in this week, for example the challenges when it has none.
    // The first row always exists, since the shop is always added.
    Choose(found == selectors.end() ? *selectors.front() : **found);
}

std::int32_t StreamWeekTab::NumberOf(const StreamSelector& selector) const
{
    // Without a day the row's place decides, so this holds only while the rows are filled. After
    // Hide every row but the last would count as challenges.
    return selector.Day() ? selector.Day()->ID : &selector == selectors.back() ? shop : challenges;
}

void StreamWeekTab::Hide()
{
    dayPanel->Clear();
    challengesPanel->Clear();
    for (const Ref<StreamSelector>& selector : selectors)
        selector->Clear();
}

void StreamWeekTab::Choose(StreamSelector& selector)
{
    for (const Ref<StreamSelector>& each : selectors)
        each->SetSelected(each == &selector);
    chosen = NumberOf(selector);
    dayPanel->SetVisible(chosen > 0);
    challengesPanel->SetVisible(chosen == challenges);
    shopPanel->SetVisible(chosen == shop);
    if (chosen == shop)
        shopPanel->Init(*week);
    else if (chosen == challenges)
        challengesPanel->Init(*week);
    else
        dayPanel->Init(*selector.Day());
    // The page may have other contents now, such as a different number of wares, so it has to be
    // laid out after it was filled.
    Place();
}

bool StreamWeekTab::ClaimReward()
{
    return dayPanel->Visible() && dayPanel->ClaimReward();
}

void StreamWeekTab::GoToDay(const StreamDayDef& day)
{
    // Days are compared by address, and one that isn't in the list leaves the choice as it is.
    for (const Ref<StreamSelector>& selector : selectors)
        if (selector->Day() == &day)
            return Choose(*selector);
}

engine::IGamepadElement* StreamWeekTab::GetDefaultGamepadElement() const
{
    for (const Ref<StreamSelector>& selector : selectors)
        if (NumberOf(*selector) == chosen)
            return selector;
    return nullptr;
}

engine::IGamepadElement* StreamWeekTab::FirstOfPage() const
{
    // Only the visible page is searched, so the gamepad can't land on a hidden one.
    engine::Drawable* page = dayPanel;
    if (chosen == shop)
        page = shopPanel;
    else if (chosen == challenges)
        page = challengesPanel;
    const engine::GamepadElements found = engine::GamepadManager::Instance().GetAllChildrenElements(*page);
    return found.empty() ? nullptr : found.front();
}

void StreamWeekTab::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    Place();
}

void StreamWeekTab::Place()
{
    // Choose can come before the first Layout. Without a width there is nothing to place, and
    // Layout does it later.
    if (size.x <= 0)
        return;
    const float list = std::floor(size.x * listShare), high = size.y - 2 * edge, left = 2 * edge + list;
    // The gap is added once because there is one fewer gap than rows: at a height of 600 nine rows
    // get 59 each and fill 579 of 580.
    const float each = std::floor((high + gap) / float(selectors.size())) - gap;
    float y = edge;
    for (const Ref<StreamSelector>& selector : selectors) {
        selector->SetPosition({edge, y});
        selector->Layout(list, each);
        y += each + gap;
    }
    for (engine::Drawable* const panel : std::initializer_list<engine::Drawable*>{dayPanel, challengesPanel, shopPanel})
        panel->SetPosition({left, edge});
    dayPanel->Layout(size.x - left - edge, high);
    challengesPanel->Layout(size.x - left - edge, high);
    shopPanel->Layout(size.x - left - edge, high);
}

}
