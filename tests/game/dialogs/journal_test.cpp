/*
 * Checks the journal: how entries of the play history are put into words, how their pages are
 * fetched, and how the lists react to time, keys and a gamepad. Told turns one JSON entry into a
 * line of text without a dialog. JournalPages opens the real dialog against a server that hands
 * out the prepared pages in order, and counts the visible texts. Its pages have to be set before
 * the dialog opens, because the first request goes out before the loot tab is chosen.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_button.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_window_base.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/journal/journal_dialog.h"
#include "game/dialogs/journal/journal_entry.h"
#include "game/dialogs/journal/play_history_list_item.h"
#include "game/user/features/chest_loot_details.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

class Journal : public BattleParty
{
protected:
    Journal()
    {
        Logs = false;
        // These ids are what the entries below refer to: chest 1 and buff 3 get their names from
        // here, and area 2 is later given cinematic 5. Of its sequences, a single step has a text
        // to be retold.
        Define(R"({"chest_type_defines": [{"id": 1, "name": "Silver Chest", "graphic_id": 11}],
            "buff_defines": [{"id": 3, "name": "Soup", "graphic": 13}],
            "cinematics_defines": [{"id": 5, "details": [
                {"type": "end", "sequence": [{"type": "action"}, {"type": "npc", "name": "Miller", "text": "Boots off!"}]},
                {"type": "start", "sequence": [{"type": "action"}]}]}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
    }
};

// "Title | +3, x5>x7(+2) | number of cards"
std::string Told(std::string_view data)
{
    PlayHistoryDef entry;
    entry.ReadData(base::Json::Parse(data).value());
    const JournalEntry told = DescribeEntry(entry, nullptr);
    std::string text = told.Title + " |";
    // An icon with a second value is told as a change, such as "x5>x3(-2)", and one without it as
    // a mere gain, such as "+2".
    for (const PlayHistoryIconInfo& icon : told.Icons) {
        const ChangeTexts change = TextsOfChange(icon);
        text
            += " " + (icon.Value2 ? base::Concat(change.Before, ">", change.After, change.Difference) : GainText(icon));
    }
    return base::Concat(text, " | ", told.Loot.size());
}

}

TEST_F(Journal, TellsWhatHappened)
{
    // The type alone doesn't decide the wording: type 0 with a currency is a purchase, and without
    // one it is an opening. Currency amounts there are shortened, 12500 to "x12.5K", but their
    // difference of 500 is written out. A missing "before" counts as 0, so three chests after a
    // purchase give "0>x3(+3)". Chest 99 has no definition and gets no icon. The last two entries
    // can't be told and give an empty title without icons.
    const std::pair<std::string_view, std::string_view> cases[]{
        {R"({"type": 0, "history_date": "today", "info": {"chest_type_id": 1,
            "chests": {"before": 5, "used": 2, "after": 3}, "loot": [{"add_soft_currency": 5}]}})",
            "Opened 2 Silver Chests on today | x5>x3(-2) | 1"},
        {R"({"type": 0, "history_date": "today", "info": {"chest_type_id": 1, "chests": {"before": 0, "after": 5},
            "currency": {"type": "rubies", "before": 12500, "after": 12000}}})",
            "Performed Soft Currency Purchase on today | x12.5K>x12.0K(-500) 0>x5(+5) | 0"},
        {R"({"type": 1, "history_date": "today", "info": {"adventure_rewards": {"red_rubies_before": 12500,
            "total_red_rubies": 12550, "chest_changes": {"1": {"before": 2, "after": 4}, "99": {"after": 4}}}}})",
            "Reset on today | x12500>x12550(+50) +2 | 0"},
        {R"({"type": 3, "history_date": "today", "info": {"chest_inventory": {"after": {"1": 3}}}})",
            "Performed a purchase on today | 0>x3(+3) | 0"},
        {R"({"type": 11, "history_date": "today", "info": {"event_tokens": {"before": 9, "after": 9}}})",
            "Spent event tokens on today | x9>x9(0) | 0"},
        {R"({"type": 17, "history_date": "today", "info": {"buff_use_details": {"3": {"before": 2, "after": 1}}}})",
            "Used Buffs on today | x2>x1(-1) | 0"},
        {R"({"type": 18, "history_date": "today", "info": {"area_id": 5, "loot": [{"add_chest": 1, "count": 2}]}})",
            "Obtained Area 5 Boss Loot on today | +2 | 0"},
        {R"({"type": 28, "history_date": "today", "info": {"type": "gems", "before": 9, "after": 4, "count": 5}})",
            "Spent gems on today | x9>x4(-5) | 0"},
        {R"({"type": 28, "history_date": "today", "info": {"type": "favor", "before": 9, "after": 4, "count": 5}})",
            " on today | | 0"},
        {R"({"type": 20, "history_date": "today", "info": {"familiar": 77}})", " on today | | 0"},
    };
    for (const auto& [entry, told] : cases)
        EXPECT_EQ(Told(entry), told) << entry;
}

namespace
{

class JournalPages : public Journal
{
protected:
    // One frame, followed by a sweep of the objects released in it.
    static void Pass(float seconds)
    {
        engine::EnterFrameManager::Instance().EnterFrame(0, seconds);
        base::Object::Sweep();
    }
    void Play(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f)
            Pass(0.1f);
        // While it waits for answers, frames go on in steps of a millisecond, so that waiting
        // hardly advances the dialog's own timers.
        server.Await([] { Pass(0.001f); });
    }
    // Entries of these ids, the newest first.
    static std::string Entries(std::int32_t newest, std::int32_t oldest)
    {
        // Both ends are included. The id also serves as the seconds of the date and as the area,
        // so it has to have two digits and stay below 60 to give a valid time.
        std::string all;
        for (std::int32_t id = newest; id >= oldest; --id)
            all += base::Concat(all.empty() ? "" : ",", R"({"type": 18, "play_history_id": )", id,
                R"(, "history_date": "2021-03-05 15:07:)", id, R"(", "info": {"area_id": )", id, R"(, "loot": []}})");
        return all;
    }
    static std::int32_t Count(const engine::Drawable& in, std::string_view part)
    {
        // Counts nodes, not occurrences: a text that contains the part twice counts once.
        // Visibility is asked of each node by itself, and the search goes on below a hidden one.
        std::int32_t count = in.Text().find(part) != std::string::npos && in.Visible() ? 1 : 0;
        for (const engine::Drawable* const child : in.GetAllChildren())
            count += Count(*child, part);
        return count;
    }
    // Returns the first list found depth first; once there is one, the loop merely carries it
    // through.
    static engine::ScrollWindowBase* List(engine::Drawable& in)
    {
        auto* list = dynamic_cast<engine::ScrollWindowBase*>(&in);
        for (engine::Drawable* const child : in.GetAllChildren())
            list = list ? list : List(*child);
        return list;
    }
    // The label has to match exactly, unlike in Count, since "Loot" also occurs within longer
    // texts.
    static engine::DrawableButton* Button(engine::Drawable& in, std::string_view label)
    {
        if (auto* const button = dynamic_cast<engine::DrawableButton*>(&in);
            button && button->GetText() && button->GetText()->Text() == label)
            return button;
        for (engine::Drawable* const child : in.GetAllChildren())
            if (engine::DrawableButton* const found = Button(*child, label))
                return found;
        return nullptr;
    }

    // The answers to successive requests, as lists of entries. "failure" stands for an answer
    // without entries.
    std::vector<std::string> pages;
    std::size_t asked = 0;
    // Declared after the two members that its callback uses, so it is destroyed before them. A
    // request beyond the prepared pages gets an empty list, which tells the journal that it has
    // reached the end, and is still counted.
    tests::ServerAnswers server{[this](std::string_view) {
        const std::string entries = asked < pages.size() ? pages[asked] : "";
        ++asked;
        if (entries == "failure")
            return std::string(R"({"success": true})");
        return base::Concat(R"({"success": true, "entries": [)", entries, "]}");
    }};
};

}

// Without enough entries to scroll the next page is asked for at once.
TEST_F(JournalPages, ReadsOnUntilAnEmptyPage)
{
    // The pages overlap in entry 13, as they do when a new entry shifts the list between two
    // requests. Of the four entries received, three are to be shown.
    pages = {Entries(14, 13), Entries(13, 12)};
    JournalDialog& journal = GameDialogs::Instance().ShowJournalDialog(Party().Controller());
    Play(1);
    EXPECT_EQ(asked, 1u);
    Button(journal, "Loot")->Clicked();
    Play(1);
    // Two pages with entries and then an empty one make three requests; another second below
    // brings no fourth.
    EXPECT_EQ(asked, 3u);
    EXPECT_EQ(Count(journal, "Boss Loot"), 3);
    EXPECT_EQ(Count(journal, "unavailable"), 1);
    Play(1);
    EXPECT_EQ(asked, 3u);
}

TEST_F(JournalPages, AsksAgainAfterFailures)
{
    pages = {"failure", "failure", Entries(12, 11), "failure", Entries(11, 10)};
    JournalDialog& journal = GameDialogs::Instance().ShowJournalDialog(Party().Controller());
    Play(1);
    Button(journal, "Loot")->Clicked();
    Play(1);
    // The first request failed on opening and the second after the click. No third follows within
    // this second, so a retry has to wait.
    EXPECT_EQ(asked, 2u);
    for (const int known : {2, 3}) { // few enough not to scroll
        // Six seconds at once are enough for a retry. The first round gets 12 and 11 and then
        // fails again on reading on; the second gets 11 and 10, and as 11 is known, three are
        // shown.
        journal.Update(6);
        Play(1);
        EXPECT_EQ(Count(journal, "Boss Loot"), known);
    }
}

TEST_F(JournalPages, RetellsTheWayBehind)
{
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    // With level 3 as the highest available, area 2 lies behind the party and is told, while area
    // 3 is still ahead.
    campaign.SetHighestAvailableAreaLevel(3);
    campaign.CurrentObjective()->GetAreaByLevel(campaign, 2)->GetAreaDef().CinematicID = 5;
    JournalDialog& journal = GameDialogs::Instance().ShowJournalDialog(Party().Controller());
    Play(1);
    EXPECT_EQ(Count(journal, "Area 2"), 1);
    EXPECT_EQ(Count(journal, "Area 3"), 0);
    EXPECT_EQ(Count(journal, "Boots off!"), 1);

    Button(journal, "Loot")->Clicked();
    campaign.SetHighestAvailableAreaLevel(4); // the party plays on
    // Going to the other tab and back has to bring the journal up to date: area 3 is now behind
    // the party as well.
    Button(journal, "Journal")->Clicked();
    Play(1);
    EXPECT_EQ(Count(journal, "Area 3"), 1);
}

// Over its entries the list takes the keys by itself.
TEST_F(JournalPages, TakesKeysOverItsScrollBar)
{
    // Hides what is already open, so that the journal is the dialog that gets the key.
    engine::DialogManager::Instance().HideAllActiveDialogs();
    // 40 entries, enough for the list to scroll.
    pages = {Entries(59, 20)};
    JournalDialog& journal = GameDialogs::Instance().ShowJournalDialog(Party().Controller());
    Play(1);
    Button(journal, "Loot")->Clicked();
    Play(1);
    engine::ScrollWindowBase* const list = List(journal);
    ASSERT_TRUE(list && list->GetScrollPercent() == 1);
    // The bar gets a known width, so that the point 10 pixels in from its corner surely lies on it
    // and not on the entries.
    list->GetScrollBar().SetWidth(20);
    const engine::Rect bar = list->GetScrollBar().ScreenBounds();
    engine::MouseUpdater::Instance().MousePos = {bar.x + 10, bar.y + 10};
    // The key is pressed before the frame begins and reset after a single update, so the journal
    // sees it once and Play below runs without it.
    platform::InjectedInput::Press(platform::KeyCode::Home);
    platform::Input::BeginFrame();
    journal.Update(0.1f);
    platform::Input::Reset();
    Play(1);
    EXPECT_EQ(list->GetScrollPercent(), 0);
}

// A gamepad stays on the last card while the loot is shifted.
TEST_F(JournalPages, TellsOfTheLootThatIsNowSelected)
{
    PlayHistoryDef entry;
    entry.AwardedLootInstance.Active = true;
    // Each loot carries its place in the row as its number of further items, so the text "Plus 6
    // More" tells which loot the selected card shows.
    for (std::int32_t further = 1; further <= 7; ++further) {
        entry.AwardedLootInstance.Loot.push_back(base::New<ChestLootDetails>());
        entry.AwardedLootInstance.Loot.back()->ShowMoreLoot = further;
    }
    const auto row = base::New<PlayHistoryListItem>(entry, Party().Controller());
    root->addChild(row);
    row->Layout(600);
    row->LootCards().back()->OnGamepadSelectionChanged(true);
    EXPECT_EQ(Count(*root, "Plus 6 More"), 1);
    // Six cards are in view, and the last shows the sixth loot. After the shift by one the same
    // card shows the seventh, and its text has to follow without a new selection.
    row->ScrollLoot(1);
    EXPECT_EQ(Count(*root, "Plus 7 More"), 1);
}
