/*
 * Shows a season's rewards as columns, one for each level, on the pages of a carousel. Init
 * gathers the definitions into levels in ascending order and gives them to the carousel, which
 * borrows its columns from a shared pool through LendColumn and gives them back through
 * ReturnColumn. The selection is kept here as a reward ID and pushed into the columns, because a
 * column lives only as long as its page is shown. Pages can't be placed before a size is known, so
 * the first Layout completes what an earlier Init began.
 */
#include "game/dialogs/seasons/season_reward_track_display.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/lists/carousel.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/season_reward_item.h"
#include "game/dialogs/seasons/season_reward_track_item.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

#include <map>

namespace game
{

namespace
{

// The line in each SeasonRewardTrackItem reaches half of gap past its column, so a change here
// needs one to lineOverlap there.
constexpr float besidePages = 60, gap = 12, dotSize = 14;
constexpr Vector2 arrowSize{38, 64};
constexpr std::int32_t maskLayer = 1, triggerSize = 32;

using Columns = engine::SharedPool<SeasonRewardTrackItem>;

}

SeasonRewardTrackDisplay::SeasonRewardTrackDisplay()
    : pages(New<engine::Carousel<SeasonRewardTrackItemData, SeasonRewardTrackItem>>(maskLayer))
{
    pages->Pane->DisplayItemSource
        = Bind(this, [this](const SeasonRewardTrackItemData& rewards) { return LendColumn(rewards); });
    pages->Pane->DisplayItemReturn = Bind<&SeasonRewardTrackDisplay::ReturnColumn>(this);
    pages->AddDots("Shop2PageButton");
    addChild(pages);
    if (!engine::IsConsole()) {
        pages->AddButtons();
        return;
    }
    // Left before right, as Layout places the triggers in this order.
    for (const engine::GamepadButton button :
        {engine::GamepadButton::LeftTrigger, engine::GamepadButton::RightTrigger}) {
        triggers.push_back(New<engine::ConsoleButton>());
        triggers.back()->Init(engine::ConsoleButtonData(button, "$", "Zhavarr20", triggerSize));
        addChild(triggers.back());
    }
}

// --- What there is

std::vector<const SeasonRewardDef*> SeasonRewardTrackDisplay::FindRewards() const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<const SeasonRewardDef*> found;
    if (track == Track::Normal) {
        std::ranges::copy(
            definitions.GetSeasonRewardDefsBySeasonIDAndTierID(seasonID, SeasonRewardTierDef::NormalRewardTrackTierID),
            std::back_inserter(found));
        return found;
    }
    // The handler decides how far ahead bonus rewards are shown. With a highest level of 30, a
    // reward for level 28 is listed and one for level 31 is not.
    const std::int32_t highest = UserData::Instance().SeasonsHandler().GetHighestLevelBonusRewardToShow(seasonID);
    // There is no count of tiers: the search ends at the first tier without definitions, so tier
    // IDs have to follow one another without a gap. That test comes before the filter, so a tier
    // whose rewards are all too high doesn't end it.
    for (std::int32_t tier = SeasonRewardTierDef::FirstBonusRewardTrackTierID;; ++tier) {
        const auto rewards = definitions.GetSeasonRewardDefsBySeasonIDAndTierID(seasonID, tier);
        if (rewards.empty())
            return found;
        std::ranges::copy_if(rewards, std::back_inserter(found),
            [highest](const SeasonRewardDef* reward) { return reward->RequiredLevel <= highest; });
    }
}

void SeasonRewardTrackDisplay::Init(std::int32_t season, Track shown)
{
    // Without this, the levels of the season shown before would stay in front of the new ones, and
    // its selection would stay too.
    Clear();
    seasonID = season;
    track = shown;
    // The map joins the free and the pass reward of a level and sorts by level. Free rewards for
    // levels 5 and 2 and a pass reward for 5 give two columns: 2 with Free alone, then 5 with
    // both. A second reward of the same level and kind replaces the first.
    std::map<std::int32_t, SeasonRewardTrackItemData> byLevel;
    for (const SeasonRewardDef* const reward : FindRewards()) {
        SeasonRewardTrackItemData& level = byLevel[reward->RequiredLevel];
        (reward->RequiresPass ? level.Pass : level.Free) = reward;
    }
    for (const auto& [level, rewards] : byLevel)
        levels.push_back(rewards);
    pages->Pane->SetItems(levels, SeasonRewardTrackItem::size.x, SeasonRewardTrackItem::size.y);
    if (size.x <= 0)
        return; // the first layout makes the pages
    // The size is known here, so Layout doesn't take this for its first run and leaves the choice
    // of the page to the next line.
    Layout(size.x, size.y);
    ShowFirstUnclaimed();
}

void SeasonRewardTrackDisplay::Clear()
{
    // Season and track are kept, so Refresh can still build the same rewards again.
    selectedReward = 0;
    levels.clear();
    pages->Pane->Clear();
}

void SeasonRewardTrackDisplay::Refresh()
{
    // Read before Init, which drops the selection and turns to the first unclaimed reward.
    const std::int32_t page = pages->Pane->GetPage(), selected = selectedReward;
    Init(seasonID, track);
    selectedReward = selected;
    pages->Pane->SetPage(page, true, false);
    // The columns were lent during Init while nothing was selected, so they have to be told again.
    ShowSelected();
}

// Looks only at what has been claimed, not at the player's level, so the result may be a reward
// still out of reach. A level with its free reward claimed and its pass reward open counts only
// for an owner of the pass. The pointer leads into levels and is valid until the next Init or
// Clear.
const SeasonRewardTrackItemData* SeasonRewardTrackDisplay::FindFirstUnclaimed() const
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const bool hasPass = seasons.HasSeasonPass(seasonID);
    const auto isOpen
        = [&](const SeasonRewardDef* reward) { return reward && !seasons.HasPurchasedReward(reward->ID); };
    const auto first = std::ranges::find_if(levels,
        [&](const SeasonRewardTrackItemData& level) { return isOpen(level.Free) || (hasPass && isOpen(level.Pass)); });
    return first == levels.end() ? nullptr : &*first;
}

void SeasonRewardTrackDisplay::ShowFirstUnclaimed()
{
    // With everything claimed the track opens at its end. A level that is on no page leaves the
    // page as it is.
    const SeasonRewardTrackItemData* const first = FindFirstUnclaimed();
    if (!first)
        pages->Pane->SetToLastPage(true, false);
    else if (const std::int32_t page = pages->Pane->FindPage(*first); page >= 0)
        pages->Pane->SetPage(page, true, false);
}

// --- Columns

Ref<SeasonRewardTrackItem> SeasonRewardTrackDisplay::LendColumn(const SeasonRewardTrackItemData& rewards)
{
    const Ref<SeasonRewardTrackItem> column = Columns::Instance().GetNextObject();
    // Init comes before SetSelected, which compares the rewards the tiles hold. The callback is
    // bound on each loan, as the pool is shared and the column may have served another track
    // before.
    column->Init(rewards);
    column->SetSelected(selectedReward);
    column->OnClick = Bind<&SeasonRewardTrackDisplay::Clicked>(this);
    return column;
}

void SeasonRewardTrackDisplay::ReturnColumn(SeasonRewardTrackItem* column)
{
    // Emptied and taken off its parent before the pool has it, since the next borrower may be
    // another display.
    column->Clear();
    column->RemoveFromParent();
    Columns::Instance().ReturnObject(column);
}

// --- Selection

void SeasonRewardTrackDisplay::Clicked(const SeasonRewardDef& reward)
{
    // A second click on the same reward does nothing, so OnSelected reports changes only.
    if (selectedReward == reward.ID)
        return;
    selectedReward = reward.ID;
    ShowSelected();
    OnSelected(reward);
}

void SeasonRewardTrackDisplay::ShowSelected()
{
    // Reaches the columns on the screen; the others get the selection when they are lent.
    for (SeasonRewardTrackItem* const column : pages->Pane->CurrentItemClips())
        column->SetSelected(selectedReward);
}

void SeasonRewardTrackDisplay::Select(std::int32_t rewardID)
{
    for (const SeasonRewardTrackItemData& level : levels)
        for (const SeasonRewardDef* const reward : {level.Free, level.Pass})
            if (reward && reward->ID == rewardID) {
                // The page is turned first, so that Clicked marks a column that is there. If the
                // reward was selected already, the page still turns but OnSelected stays silent.
                pages->Pane->SetPage(pages->Pane->FindPage(level), true, false);
                Clicked(*reward);
                return;
            }
}

// --- Layout

void SeasonRewardTrackDisplay::Layout(float width, float height)
{
    // Has to be read before size is overwritten.
    const bool isFirst = size.x <= 0;
    size = {width, height};
    // Room for an arrow or trigger is kept on both sides: a width of 1000 leaves 880 for the
    // columns.
    pages->Pane->Layout(width - 2 * besidePages, SeasonRewardTrackItem::size.y, {gap, 0});
    if (pages->Buttons)
        pages->Buttons->SetSize(arrowSize.x, arrowSize.y);
    pages->Dots->SetSize(dotSize);
    pages->Layout(width, height);
    // Centres each trigger in its side room. At a width of 1000 the left one stands at (60 - 32) /
    // 2 = 14 and the right one at 14 + 940 = 954, which leaves 14 beyond it too.
    float x = (besidePages - triggerSize) / 2;
    for (const Ref<engine::ConsoleButton>& trigger : triggers) {
        trigger->SetPosition({x, (SeasonRewardTrackItem::size.y - triggerSize) / 2});
        x += width - besidePages;
    }
    if (isFirst)
        ShowFirstUnclaimed();
}

// --- Gamepad

engine::GamepadElements SeasonRewardTrackDisplay::GetAllGamepadElements() const
{
    engine::GamepadElements elements;
    for (const SeasonRewardTrackItem* const column : pages->Pane->CurrentItemClips())
        std::ranges::copy(column->Tiles(), std::back_inserter(elements));
    return elements;
}

engine::IGamepadElement* SeasonRewardTrackDisplay::GetDefaultGamepadElement() const
{
    // Three choices in turn: the selected reward if it is on this page, then the first unclaimed
    // one, then the page's first tile. Tiles gives visible tiles only, and those have a reward, so
    // Reward needs no check here.
    const std::vector<SeasonRewardTrackItem*> columns = pages->Pane->CurrentItemClips();
    for (const SeasonRewardTrackItem* const column : columns)
        for (SeasonRewardItem* const tile : column->Tiles())
            if (tile->Reward()->ID == selectedReward)
                return tile;
    const SeasonRewardTrackItemData* const first = FindFirstUnclaimed();
    // The pass needs no test: FindFirstUnclaimed accepts a level for its pass reward alone only if
    // the player has the pass, and an open free reward comes first in Tiles.
    if (const SeasonRewardTrackItem* const column = first ? pages->Pane->FindItem(*first) : nullptr)
        for (SeasonRewardItem* const tile : column->Tiles())
            if (!UserData::Instance().SeasonsHandler().HasPurchasedReward(tile->Reward()->ID))
                return tile;
    return columns.empty() ? nullptr : columns.front()->Tiles().front();
}

bool SeasonRewardTrackDisplay::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return pages->OnGamepadOwnerAxis(axis, mode, stick);
}

void SeasonRewardTrackDisplay::TurnPage(bool right)
{
    // The page turns on every platform; only consoles go on, to move the gamepad's selection off
    // the page that has gone.
    if (!pages->Pane->ScrollDirection(right, false) || !engine::IsConsole())
        return;
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    SeasonRewardItem* const first = pages->Pane->CurrentItemClips().front()->Tiles().front();
    // The tile came with the new page, so it is added to the manager before it is selected.
    gamepads.AddElement(first);
    gamepads.SelectElement(first);
}

}
