/*
 * Checks that the quest log shows just the goals the player follows and keeps up with them. Goals
 * are marked through the star toggle or straight in the account's handler for tracked challenges,
 * and the log takes them from there. Its height tells how much it shows, its texts tell the
 * progress. Run comes between a change and the next look, so the log has time to follow.
 */
#include "base/text.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/guide_quest_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/hud/notices/quest_log.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/stats/user_tracked_challenge_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

TEST_F(BattleParty, GoalsAreFollowedInTheQuestLog)
{
    Logs = false;
    std::string achievements;
    // Twelve goals that need 5, 10 and so on up to 60 kills, to fill the log beyond its 470 of
    // height.
    for (int id = 1; id <= 12; ++id)
        achievements += base::Concat(id > 1 ? "," : "", R"({"id": )", id,
            R"(, "name": "Hunter", "description": "Kill many monsters", "requirements": "MonsterKills>=)", 5 * id,
            R"(", "effect": "global_dps_multiplier_mult,10"})");
    Define(base::Concat(R"({"achievement_defines": [)", achievements, "]}"));
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    engine::DialogManager::Instance().SetTooltipLayer(*root);
    const auto log = New<QuestLog>(true, Callback<void()>(), 2, false);
    root->addChild(log);
    log->Init();
    log->Layout(390, 470, true);
    // The height with nothing followed, to which the log must return exactly at the end.
    const float empty = log->Height();
    EXPECT_EQ(log->Width(), 390);

    std::vector<TrackedGoal*> open;
    for (const auto& [id, achievement] : OstvarsGameDataSet::Instance().AchievementDefines())
        if (!achievement->IsComplete())
            open.push_back(achievement);
    // The lines below use the first two goals by index and need more to fill the log.
    ASSERT_GE(open.size(), 3u);
    const auto star = New<TrackChallengeToggle>();
    // One toggle serves for the goals in turn, with Init choosing which. A press turns the state
    // round, so a second click on the same goal stops following it.
    const auto click = [&star](TrackedGoal* goal) {
        star->Init(goal);
        star->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    };
    const UserTrackedChallengeHandler& tracked = UserData::Instance().TrackedChallengeHandler();
    click(open[0]);
    EXPECT_TRUE(tracked.IsGoalTracked(open[0]));
    EXPECT_EQ(star->TrackedState(), TrackChallengeToggle::State::Tracked);
    Run(0.2);
    const float one = log->Height();
    click(open[1]);
    Run(0.2);
    EXPECT_GT(log->Height(), one);
    // Starts at 2 because the first two are followed already and would be dropped by another
    // click.
    for (std::size_t i = 2; i < open.size(); ++i)
        click(open[i]);
    Run(0.2);
    // With this many goals the log has to stop growing at the height given to Layout.
    EXPECT_LE(log->Height(), 470);
    for (TrackedGoal* const goal : open)
        click(goal);
    EXPECT_FALSE(tracked.IsGoalTracked(open[0]));
    Run(0.2);
    EXPECT_EQ(log->Height(), empty);

    // The order may be chosen in another log.
    GameSettings::Instance().TrackedChallengeSortType = ChallengeSortType::RecentlyChanged;
    log->Init();
    EXPECT_NE(ShownTexts(*log).find("[Recently Updated]"), std::string::npos);
    log->Clear();
    TrackChallengeToggle::HideToolTip();
}

TEST_F(BattleParty, TheQuestLogFollowsGuideQuests)
{
    Logs = false;
    Define(R"({"collection_quest_defines": [
        {"collection_quest_id": 1, "code": "coats", "name": "Coats", "required_amount": 20}]})");
    Begin({.heroes = {{.id = 1001}}});
    GuideQuestHandler& quests = *GuideQuestHandler::Existing();
    // The goal is followed before the log exists, so Init has to pick up what is there already.
    UserData::Instance().TrackedChallengeHandler().TrackGoal(
        OstvarsGameDataSet::Instance().GetGuideQuestDefByID(1), true);
    const auto log = New<QuestLog>(true, Callback<void()>(), 2, false);
    root->addChild(log);
    log->Init();
    log->Layout(390, 470, true);
    // Feeds new progress to the handler as JSON and gives the log a moment before its texts are
    // read.
    const auto shownAfter = [&](std::string_view quest) {
        quests.ReadData(*Json::Parse(base::Concat(R"({"guidequest": [)", quest, "]}")));
        Run(0.2);
        return ShownTexts(*log);
    };
    EXPECT_NE(shownAfter(R"({"id": 1, "progress": 13})").find("13 / 20"), std::string::npos);
    // 24 is more than the 20 required. A finished quest is to say so.
    EXPECT_NE(shownAfter(R"({"id": 1, "progress": 24, "complete": 1})").find("Completed"), std::string::npos);
    log->Clear();
}
