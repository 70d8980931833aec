/*
 * Checks how journal entries become display texts and typed details. One row object reads entry
 * after entry, so whatever a new entry lacks has to be reset, and just the info block of its type
 * may be active. Entries that cannot be shown are marked by Skip.
 */
#include "game/defs/campaigns/play_history_def.h"

#include "base/log.h"
#include "base/text.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

struct HistoryTest : testing::Test {
    Ref<PlayHistoryDef> row = New<PlayHistoryDef>();

    void Read(std::string_view entry) { row->ReadData(Json::Parse(entry).value()); }
};

TEST_F(HistoryTest, KeepsNothingOfItsLastEntry)
{
    Read(R"({"type": 18, "play_history_id": 7, "history_date": "2021-03-05 15:07:09", "info": {"area_id": 5,
        "loot": [{"add_soft_currency": 4, "after": 10}, {"add_chest": 1, "count": 2}, {"add_chest": 1, "count": 1}]}})");
    EXPECT_EQ(row->DisplayDate, "Mar 5, 2021 3:07 PM") << "as long as no answer has told the server's time";
    EXPECT_EQ(row->DisplayString, "Area 5 Boss Loot");
    // The entry tells what was added and the amount after it, so the gems before are 10 - 4 = 6.
    EXPECT_TRUE(row->BossInfoInstance.Active && row->BossInfoInstance.BeforeGems == 6);
    // Two loot lines for chest 1 are added up, 2 + 1.
    EXPECT_EQ(row->BossInfoInstance.ChestIDToChestCount.Get(1), 3);
    // The same row now reads a buff entry without an id or a readable date. Buff 4 has no amounts
    // and is not listed.
    Read(
        R"({"type": 17, "history_date": "soon", "info": {"buff_use_details": {"3": {"before": 2, "after": 1}, "4": {}}}})");
    EXPECT_TRUE(!row->BossInfoInstance.Active && row->BuffInfoInstance.Active && row->DisplayString.empty());
    EXPECT_TRUE(row->DisplayDate == "soon" && row->PlayHistoryId == 0);
    EXPECT_EQ(row->BuffInfoInstance.BuffsBefore.Count(), 1u);
}

TEST_F(HistoryTest, ShowsAnUnreadableDateAsItIs)
{
    for (const std::string_view date : {"soon", "0000-00-00 00:00:00"}) {
        Read(base::Concat(R"({"type": 17, "history_date": ")", date, R"("})"));
        EXPECT_EQ(row->DisplayDate, date);
    }
    // Only the text shaped like a date is worth a warning, while "soon" is shown without one.
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre("no date: 0000-00-00 00:00:00"));
}

TEST_F(HistoryTest, LeavesOutWhatItDoesNotKnow)
{
    Read(R"({"type": 7})");
    EXPECT_TRUE(row->Skip());
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre("Unknown journal entry: 7"));
    // A welcome entry without the gold before has nothing to compare and is skipped, though its
    // type is known.
    Read(R"({"type": 19, "info": {"gold_after": 5}})");
    EXPECT_TRUE(row->Skip());
    Read(R"({"type": 19, "info": {"gold_before": 2.5, "gold_after": 3.5}})");
    // Halves go to the even neighbor, so 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_TRUE(!row->Skip() && row->WelcomeBackInstance.GoldBefore == 2 && row->WelcomeBackInstance.GoldAfter == 4);
}

TEST_F(HistoryTest, TrialsListTheirChangesInTwoForms)
{
    // Rewards come as a list or as dictionaries grouped by kind. Both must give two items in the
    // same order, with the chest change ahead of the stat change.
    for (const std::string_view rewards : {R"([{"after": 3}, {"after": 4}])",
             R"({"chest_changes": {"1": {"after": 3}}, "stat_changes": {"a": {"after": 4}}})"}) {
        Read(base::Concat(R"({"type": 37, "info": {"rewards": )", rewards, "}}"));
        ASSERT_EQ(row->TrialInfoInstance.Items.size(), 2u);
        EXPECT_EQ(row->TrialInfoInstance.Items[1].After, 4);
    }
}

TEST_F(HistoryTest, TellsWhyACodeFailed)
{
    Read(R"({"type": 6, "history_date": "x", "info": {"code": "ABC", "redeem_results": {"success": false}}})");
    EXPECT_EQ(row->DisplayString, "Redeemed Code ABC on x");
    Read(R"({"type": 6, "info": {"redeem_results": {"success": true, "loot_details": [
        {"chest_type_id": 2, "count": 3}, {"loot_item": "rare_chest"}]}}})");
    // Just the loot with a chest_type_id goes into the list of chests. The other is named from its
    // key, "rare_chest" as "Rare Chest", and counts as 1 when no count is given.
    EXPECT_EQ(row->RedeemInfoInstance.ChestIdsAndCounts.size(), 1u);
    EXPECT_TRUE(row->DisplayString.ends_with(" Recieved Rare Chest x1"));
}

}
