/*
 * Drives a stream of weeks and days through reads, passing time and votes, and checks what it
 * reports as active, locked or available. The stream holds weeks, a week holds its days and shop
 * items, and changes in a day reach listeners of its week. Time moves only when the tests call the
 * shared EnterFrameManager, so starts and ends come at known moments. Repeated reads go to the
 * same stream, because its objects have to survive them.
 */
#include "game/defs/features/stream_def.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_news_def.h"
#include "game/defs/features/stream_shop_item_def.h"
#include "game/defs/features/stream_week_def.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// Counts how often an event it is bound to has fired.
struct Watcher : base::Object {
    void Heard() { ++count; }
    int count = 0;
};

// Moves the timers on in one frame, however long; a step of 11 seconds crosses a start that is 10
// seconds away.
void Pass(float seconds)
{
    engine::EnterFrameManager::Instance().EnterFrame(0, 0); // new timers ignore their first pass
    engine::EnterFrameManager::Instance().EnterFrame(0, seconds);
}

// Gives each test a stream of its own. Read can be called again and again on it, each time
// updating the same object.
struct StreamTest : testing::Test {
    Ref<StreamDef> stream = New<StreamDef>();

    void Read(std::string_view text) { stream->ReadData(Json::Parse(text).value()); }
};

TEST_F(StreamTest, KeepsItsObjectsWhenItIsReadAgain)
{
    // Day 5 runs now for 60 seconds and day 6 starts when it ends, so one is active and the other
    // next. Of the two shop items, 9 is already bought.
    constexpr std::string_view data = R"({"available_votes": 1, "ends_in": 900, "weeks": {"2": {
        "days": {"5": {"ends_in": 60, "votes": [0, 0]}, "6": {"starts_in": 60, "ends_in": 120}},
        "shop_items": [{"stream_shop_item_id": 8}, {"stream_shop_item_id": 9}], "purchased_shop_items": [9]}},
        "news": [{"title": "a"}, {"title": "b"}]})";
    Read(data);
    StreamWeekDef* const week = stream->ActiveWeek();
    StreamDayDef* const day = stream->ActiveDay();
    // Item 9 is remembered by reference because a later read drops item 8 and moves it from place
    // 1 to place 0.
    const Ref<StreamShopItemDef> item = week->ShopItems[1];
    EXPECT_TRUE(week->Name == "Week 2" && day->Name == "Day 5" && stream->NextDay()->ID == 6);
    EXPECT_TRUE(item->Purchased() && !week->ShopItems[0]->Purchased());

    const auto watcher = New<Watcher>();
    week->OnRewardChanged.Add(Bind<&Watcher::Heard>(watcher));
    Read(data);
    // Day 5 comes without times here and keeps its old ones, so it stays active. Shop items are
    // matched by id, whereas news is updated by place: "c" overwrites "a", and "b" stays although
    // the new list is shorter.
    Read(R"({"ends_in": 900, "weeks": {"2": {"days": {"5": {"reward_is_available": true}},
        "shop_items": [{"stream_shop_item_id": 9}]}}, "news": [{"title": "c"}]})");
    EXPECT_EQ(stream->ActiveDay(), day) << "no new time leaves the old one";
    EXPECT_EQ(week->ShopItems[0], item);
    EXPECT_TRUE(stream->News[0]->Title == "c" && stream->News[1]->Title == "b");
    // A reward that becomes available through a read does not fire the event; claiming it does.
    EXPECT_EQ(watcher->count, 0);
    EXPECT_TRUE(stream->RewardAvailable());
    day->ClaimReward();
    EXPECT_EQ(watcher->count, 1) << "the week listens once to each day";
    EXPECT_FALSE(stream->RewardAvailable());
}

TEST_F(StreamTest, DaysStartAndEnd)
{
    // Weeks and days come as arrays here, so their places serve as keys, starting with 0. The
    // second week has no days and counts as locked.
    Read(R"({"weeks": [{"days": [{"starts_in": 10, "ends_in": 20}]}, {}]})");
    StreamWeekDef& week = *stream->Weeks.Get(0);
    StreamDayDef& day = *week.FirstDay();
    const auto watcher = New<Watcher>();
    week.OnLockedChanged.Add(Bind<&Watcher::Heard>(watcher));
    EXPECT_TRUE(week.Future() && week.Locked() && !week.Active() && !stream->ActiveDay());
    EXPECT_TRUE(stream->Weeks.Get(1)->Locked());
    // The start at 10 is passed by one second, which leaves 20 - 11 = 9 until the end.
    Pass(11);
    EXPECT_TRUE(day.Active() && week.Active() && stream->VoteAvailable());
    EXPECT_EQ(watcher->count, 1);
    EXPECT_EQ(day.TimeToDayEnds(), 9);
    // 21 seconds in total, just past the end at 20.
    Pass(10);
    EXPECT_TRUE(day.Past() && week.Past() && !stream->VoteAvailable());
}

TEST_F(StreamTest, AVoteCanBeTakenBack)
{
    Read(R"({"available_votes": 1, "weeks": {"1": {"days": {"1": {"ends_in": 60, "votes": [0, 0]}}}}})");
    StreamDayDef& day = *stream->ActiveDay();
    // Casting must change both sides, the stream's votes left (1 to 0) and the day's count for the
    // answer (0 to 1). Taking it back undoes both.
    stream->CastVote(*day.Week, day, 1);
    EXPECT_TRUE(stream->AvailableVotes() == 0 && !stream->VoteAvailable() && day.GetVoteIndexVotes(1) == 1);
    stream->UncastVote(*day.Week, day, 1);
    EXPECT_TRUE(stream->AvailableVotes() == 1 && stream->VoteAvailable() && !day.Voted());
    // Index 7 lies beyond the two votes of this day; casting it and asking for its text must still
    // work.
    day.CastVote(7);
    EXPECT_EQ(day.GetVoteIndexAnswer(7), "Answer 1");
}

TEST(StreamDayDef, TheFirstAnswerWinsATie)
{
    struct Case {
        int first, second, winner;
    };
    // At 50 to 50 the first answer wins and the second loses, so there is never a tie with two
    // winners.
    for (const Case& c : {Case{50, 50, 0}, Case{30, 70, 1}, Case{60, 40, 0}}) {
        const auto day = New<StreamDayDef>();
        // Built without its braces so that an end time can be added to the same fields below.
        const std::string record = base::Concat(R"("vote_1_percent": )", c.first, R"(, "vote_2_percent": )", c.second);
        day->ReadData(Json::Parse("{" + record + "}").value());
        for (int answer = 0; answer < 2; ++answer) {
            EXPECT_EQ(day->GetVoteIndexIsWinner(answer), answer == c.winner) << record;
            EXPECT_EQ(day->GetVoteIndexIsLoser(answer), answer != c.winner) << record;
        }
        // With an end 5 seconds away the day is still running, and neither answer may be called
        // winner or loser yet.
        day->ReadData(Json::Parse("{" + record + R"(, "ends_in": 5})").value());
        EXPECT_FALSE(day->GetVoteIndexIsWinner(c.winner) || day->GetVoteIndexIsLoser(1 - c.winner)) << "still open";
    }
}

}
