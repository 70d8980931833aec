/*
 * Shows the quests of one kind below a header, in a scrolling list that borrows its rows from a
 * pool. Init stores what to show and Layout the size; Fill then collects the rows and sets the
 * list, and FillRow dresses each borrowed item. Fill also runs when the header calls
 * OnShowCompleted. Later changes go straight to the shown rows through QuestChanged and
 * UpdateTimes, so the list isn't scrolled back.
 */
#include "game/dialogs/seasons/season_quests_display2.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/season_challenge_history_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_quest_item.h"
#include "game/dialogs/seasons/season_quests_header.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float margin = 12, gap = 8, rowHeight = 89;

}

SeasonQuestsDisplay2::SeasonQuestsDisplay2()
    : header(New<SeasonQuestsHeader>()),
      list(New<engine::ScrollWindow<Row, SeasonQuestItem>>(engine::ScrollWindowLook{.consoleShowWhenStill = true})),
      noQuests(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center", .color = SeasonColors::Pale})),
      untilNextQuests(*noQuests)
{
    header->SetPosition({margin + gap, margin});
    header->OnShowCompleted = Bind<&SeasonQuestsDisplay2::Fill>(this);
    addChild(header);
    list->LendFromPool(Bind<&SeasonQuestsDisplay2::FillRow>(this), [](SeasonQuestItem& item) { item.Clear(); });
    addChild(list);
    untilNextQuests.Format = &CountdownText::InWords;
}

void SeasonQuestsDisplay2::Init(std::int32_t season, const SeasonQuestTypeKey& shown)
{
    seasonID = season;
    kind = shown;
    header->Init(seasonID, kind);
    // Before the first Layout there is no size to fill; that Layout then shows the kind stored
    // here.
    if (size.x > 0)
        Layout(size.x, size.y);
}

bool SeasonQuestsDisplay2::HasColumns() const
{
    // Reads showsCompleted, so Fill has to set that before it asks for the columns.
    return !showsCompleted && (kind.Type == SeasonChallengeType::Weekly || kind.Type == SeasonChallengeType::Milestone);
}

void SeasonQuestsDisplay2::Layout(float width, float height)
{
    size = {width, height};
    // Fill starts the list below the header, so the header's height must be settled first.
    LayoutHeader();
    Fill();
}

void SeasonQuestsDisplay2::LayoutHeader()
{
    header->Layout(size.x - 2 * (margin + gap) - float(list->ScrollBarWidth()));
}

void SeasonQuestsDisplay2::Fill()
{
    showsCompleted = header->ShowsCompleted() || kind.IsCompletedBonusQuests();
    std::vector<Row> rows;
    if (showsCompleted) {
        for (const Ref<SeasonChallengeHistoryDef>& completed : SeasonQuests::FindCompleted(seasonID, kind))
            rows.push_back({SeasonQuests::FindQuest(*completed), completed});
    } else {
        for (const Ref<ChallengeDef>& quest : SeasonQuests::FindOffered(seasonID, kind))
            rows.push_back({quest});
    }
    const std::int32_t columns = HasColumns() ? 2 : 1;
    const float top = margin + header->Height(), room = size.x - 2 * margin;
    list->SetPosition({margin, top});
    list->Layout(std::int32_t(room), std::int32_t(size.y - top - margin), columns, {gap, gap});
    // With a width of 800 and a scroll bar of 16, room is 776 and forRows 752: one column is 752
    // wide, two are (752 - 8) / 2 = 372 each. rowSize must be ready before SetItems, as FillRow
    // lays out with it.
    const float forRows = room - float(list->ScrollBarWidth()) - gap;
    rowSize = {std::floor((forRows - gap * float(columns - 1)) / float(columns)), rowHeight};
    list->SetItems(rows, std::int32_t(rowSize.x), std::int32_t(rowSize.y));
    list->SetScrollPercent(0, true);
    ShowReasonForNone();
}

void SeasonQuestsDisplay2::FillRow(SeasonQuestItem& item, const Row& row)
{
    // The quest isn't null here: FindCompleted leaves out entries without one.
    if (row.completed)
        item.Init(*row.completed, *row.quest);
    else
        item.Init(*row.quest, HasColumns() ? SeasonQuestItem::Rewards::Hidden : SeasonQuestItem::Rewards::Shown);
    item.Layout(rowSize.x, rowSize.y);
}

void SeasonQuestsDisplay2::ShowReasonForNone()
{
    const bool isEmpty = !showsCompleted && kind.Type == SeasonChallengeType::Weekly && list->ItemCount() == 0;
    noQuests->SetVisible(isEmpty);
    // A countdown left running could overwrite the message set below.
    untilNextQuests.Stop();
    if (!isEmpty)
        return;
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const UserSeasonData* const season = seasons.GetUserSeasonData(seasonID);
    const bool isComing = season && seasonID == seasons.PreviewSeasonID;
    const std::int32_t next
        = isComing ? season->TimeToStart.TimeRemaining() : seasons.GetTimeToNextChallengeWeek(seasonID);
    const SeasonQuests::Progress count = SeasonQuests::Count(seasonID, kind.Type);
    noQuests->SetTextAreaWidth(std::floor(size.x * 0.9f));
    // With 30 of 40 done and 3600 seconds to the next week, the countdown shows; with 40 of 40, or
    // a negative time, the message does. A coming season skips the test, as a count of 0 of 0
    // would pass for completed.
    if (!isComing && (next < 0 || count.completed >= count.total))
        engine::ChangeText(*noQuests,
            game::Text(
                "seasonal_quests_completed_message"_sym, "You have completed all the available Seasonal Quests"));
    else
        untilNextQuests.Init(engine::SimpleTimeRemaining(next),
            game::Text("more_seasonal_quests_later_message"_sym, "Check back in $time for more Seasonal Quests"));
    // Half of the tenth that the text leaves free goes to its left: for a width of 800, the text
    // is 720 wide and starts at 40.
    noQuests->SetPosition({std::floor(size.x * 0.05f), 200});
}

void SeasonQuestsDisplay2::QuestChanged(const ChallengeDef& quest)
{
    // Other rows need nothing, since FillRow reads the quest when they are lent. The list isn't
    // filled anew, so a quest completed just now keeps its row.
    for (SeasonQuestItem* const item : list->ShownRows())
        if (item->Quest() == &quest) {
            item->Refresh();
            item->Layout(rowSize.x, rowSize.y);
        }
}

// When the day or week of the quests has ended, the time until they are read anew takes its place.
void SeasonQuestsDisplay2::UpdateTimes()
{
    header->Init(seasonID, kind);
    // Layout would also call Fill, which scrolls back to the top.
    LayoutHeader();
    for (SeasonQuestItem* const item : list->ShownRows())
        item->UpdateTimeLeft();
}

float SeasonQuestsDisplay2::ScrollPercent() const
{
    return list->GetScrollPercent();
}

void SeasonQuestsDisplay2::SetScrollPercent(float to, bool instant)
{
    list->SetScrollPercent(to, instant);
}

engine::GamepadElements SeasonQuestsDisplay2::GetAllGamepadElements() const
{
    const std::vector<SeasonQuestItem*> rows = list->ShownRows();
    return {rows.begin(), rows.end()};
}

engine::IGamepadElement* SeasonQuestsDisplay2::GetDefaultGamepadElement() const
{
    const std::vector<SeasonQuestItem*> rows = list->ShownRows();
    // Quests of the past have a null Quest(), so in their list the first shown row is taken;
    // without rows the result is null.
    const auto isOpen = [](const SeasonQuestItem* row) { return row->Quest() && !row->Quest()->Complete; };
    if (const auto open = std::ranges::find_if(rows, isOpen); open != rows.end())
        return *open;
    return rows.empty() ? nullptr : rows.front();
}

bool SeasonQuestsDisplay2::ScrollByGamepad(Vector2 stick)
{
    return list->ScrollByGamepad(stick);
}

}
