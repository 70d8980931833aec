/*
 * Drives challenge progress by gem events and checks what two handlers make of it: one keeps the
 * challenge sets with their stats and saves them, the other keeps the list of goals that the
 * player follows. The fixture defines one set, reads the account's progress for it and then sets
 * up the tracking. Spent gems raise a challenge's stat, and when a tracked challenge is complete,
 * the next one takes its place in the list. A change is given to one save only, unless that save
 * is reported as failed.
 */
#include "game/app/game_settings.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/user/stats/user_tracked_challenge_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// A season with three milestone quests of one tier; the first two are offered.
struct AccountsChallenges : BattleParty {
    AccountsChallenges()
    {
        Define(R"({"challenge_set_defines": [{"id": 7, "start_seconds": -10, "end_seconds": 9000, "details":
            {"season_id": 3, "challenges": [
                {"challenge_id": 1011, "user_stat": "a", "ref_stat": "GemsSpent", "goal": 50, "milestone": true},
                {"challenge_id": 1012, "user_stat": "b", "ref_stat": "GemsSpent", "goal": 90, "milestone": true},
                {"challenge_id": 1013, "user_stat": "c", "ref_stat": "GemsSpent", "goal": 90, "milestone": true}]}}]})");
        Begin({.heroes = {{.id = 1001}}});
        GameSettings::Instance().SeasonsEnabled = true;
        Account().StatHandler().Resets = 1;
        Account().EventDispatcher().GameActive = true;
        // Stat a starts at 10 of 50, so 40 more gems complete 1011. 1013 isn't among the offered
        // ones.
        Account().ChallengeHandler().ReadData(*Json::Parse(R"({"challenge_sets": [{"challenge_set_id": 99},
            {"challenge_set_id": 7, "next_daily_quest_seconds": 500, "user_data":
                {"stats": {"a": 10}, "available_milestone_challenges": [1011, 1012]}}]})"));
        Account().TrackedChallengeHandler().Setup();
    }
    static UserData& Account() { return UserData::Instance(); }
    // Works only while set 7 is loaded, so not after a read that leaves it out.
    static ChallengeDef* Challenge(std::int32_t id)
    {
        return Account().ChallengeHandler().GetChallengeSetByID(7)->GetChallegeDefByID(id);
    }
};

}

TEST_F(AccountsChallenges, AreSavedAfterAChange)
{
    UserChallengeHandler& handler = Account().ChallengeHandler();
    ASSERT_EQ(handler.ActiveChallengeSets().size(), 1u); // the other isn't known
    const auto save = [&handler] {
        Json data;
        handler.AddSaveData(data, false);
        return data;
    };
    // Reading isn't a change, so there is nothing to save yet.
    EXPECT_TRUE(save().IsNothing());
    Account().EventDispatcher().FireGemsSpent(5);
    const Json saved = save();
    const Json& entry = saved["challenge_sets"_sym].Items().front();
    EXPECT_TRUE(entry["challenge_set_id"_sym] == Json(7));
    EXPECT_EQ(Quad::ConvertTo(entry["user_data"_sym]["stats"_sym]["a"_sym]), Quad(15));
    // A failed save puts the change back, so the next one carries the same data. Taking it once
    // uses it up again.
    handler.SaveFailed();
    EXPECT_TRUE(save() == saved);
    EXPECT_TRUE(save().IsNothing());
    // Data without any sets removes those that were loaded.
    handler.ReadData(Json());
    EXPECT_TRUE(handler.ActiveChallengeSets().empty());
}

TEST_F(AccountsChallenges, FollowEachOtherBeforeTheServerOffersThem)
{
    ChallengeSet& set = *Account().ChallengeHandler().GetChallengeSetByID(7);
    // From here only 1011 is offered, so the gems below reach beyond what is open.
    set.UpdateAvailableMilestonelChallenges(std::initializer_list<std::int32_t>{1011});
    UserTrackedChallengeHandler& tracked = Account().TrackedChallengeHandler();
    tracked.TrackGoal(Challenge(1011), true);
    Account().EventDispatcher().FireGemsSpent(135); // 40 complete the first, 90 the second
    for (const std::int32_t offered : {1012, 1013}) // one answer tells of both
        set.UpdateAvailableMilestonelChallenges({&offered, 1});
    // Of the 135 gems, 40 and 90 are used up by the first two, which leaves 5 for the third.
    EXPECT_EQ(Challenge(1013)->UserStatValue(), 5);
    EXPECT_TRUE(Challenge(1012)->Complete && !Challenge(1012)->IsActive());
    std::vector<TrackedGoal*> goals;
    // The tracking has moved on twice, from 1011 by way of 1012, though only the first was chosen.
    tracked.GetTrackedGoals(goals);
    EXPECT_EQ(goals, std::vector<TrackedGoal*>{Challenge(1013)});
}

TEST_F(AccountsChallenges, AreTracked)
{
    UserTrackedChallengeHandler& tracked = Account().TrackedChallengeHandler();
    ChallengeDef* const first = Challenge(1011);
    // Tracking a goal a second time returns false, and so does a list that holds no new one.
    EXPECT_TRUE(tracked.TrackGoal(first, true) && !tracked.TrackGoal(first, true) && tracked.IsGoalTracked(first));
    EXPECT_FALSE(tracked.TrackGoals(std::initializer_list<ChallengeDef*>{first}));
    // Takes the stat from 10 to 30, short of the goal of 50, so 1011 stays tracked.
    Account().EventDispatcher().FireGemsSpent(20);
    EXPECT_LT(tracked.CompareGoals(*first, *Challenge(1012)), 0); // the first has changed, the other isn't tracked

    Json saved;
    tracked.AddSaveData(saved, false);
    EXPECT_EQ(saved["tracked_challenge_data"_sym].Write(), R"([{"challenge_set_id":7,"challenges":[1011]}])");
    const Json details = *Json::Parse(R"({"tracked_challenge_details": {"tracked_challenges": []}})");
    tracked.SaveFailed();
    tracked.ReadData(details); // what wasn't saved counts
    EXPECT_TRUE(tracked.IsGoalTracked(first));

    // Its follower takes its place.
    first->SetUserStatValue(50);
    // The value is at its goal, and this event makes the handler put 1012 in the place of 1011,
    // which moves to the recently completed ones.
    Account().EventDispatcher().FireChallengeCompleted(*first);
    std::vector<TrackedGoal*> goals, completed;
    tracked.GetTrackedGoals(goals);
    tracked.GetRecentlyCompletedGoals(completed, 60);
    EXPECT_EQ(goals, std::vector<TrackedGoal*>{Challenge(1012)});
    EXPECT_EQ(completed, std::vector<TrackedGoal*>{first});
    Account().EventDispatcher().FireChallengeSetsReloaded();
    // Emptied first, so that the goal from the call above can't be left in it.
    completed.clear();
    tracked.GetRecentlyCompletedGoals(completed, 60);
    EXPECT_TRUE(completed.empty());

    // This save isn't reported as failed, so nothing is waiting any more, and the empty list that
    // is read next replaces the tracked goals.
    tracked.AddSaveData(saved, false);
    tracked.ReadData(details);
    EXPECT_FALSE(tracked.IsGoalTracked(Challenge(1012)));
}
