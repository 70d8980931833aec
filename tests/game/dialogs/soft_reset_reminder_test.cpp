/*
 * Checks the two dialogs around ending an adventure: the reminder, which offers to complete or
 * continue, and the warning, which lists objectives and rewards. The fixture defines an adventure
 * with one visible and one hidden reward, begins a party and feeds its objective handler from the
 * account data. Most warning tests first alter the current adventure, then open the dialog from
 * freshly generated reset info and search the texts on screen.
 */
#include "engine/display/drawable_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/dialogs/features/soft_reset_reminder_dialog.h"
#include "game/dialogs/features/soft_reset_warning_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

class ResetReminder : public BattleParty
{
protected:
    ResetReminder()
    {
        Logs = false;
        // The amounts differ so that a text search can tell the rewards apart: 50 may be shown, 77
        // is hidden. The definition has to be in place before Begin and ReadData refer to the
        // adventure.
        Define(R"({"adventure_defines": [{"id": 9001, "rewards": [{"reward": "red_rubies", "amount": 50},
            {"reward": "reset_currency", "amount": 77, "show_in_display": false}]}]})");
        const Start start{.heroes = {{.id = 1001}}, .watched = true};
        Begin(start);
        Party().ObjectiveHandler().ReadData(Account(start)["details"_sym]["game_instances"_sym].Items().front());
        MakeDialogLayers(*root);
        controller = Party().Controller();
    }
    // Opens the reminder for the current adventure. The callback counts in confirmed, so a test
    // can tell Complete, which raises it, from Continue, which leaves it alone.
    engine::Dialog& Open()
    {
        return GameDialogs::Instance().ShowSoftResetReminderDialog(
            controller, *controller->ActiveCampaign().GetAdventureDef(), Bind(controller, [this] { ++confirmed; }));
    }

    OstvarsGameController* controller = nullptr;
    std::int32_t confirmed = 0;
};

TEST_F(ResetReminder, CompletesOrGoesOn)
{
    controller->ActiveCampaign().SetHighestAvailableAreaLevel(2000);
    ASSERT_TRUE(Open().Active());
    FindButton(*root, "Continue")->Clicked();
    Run(2);
    EXPECT_EQ(confirmed, 0);
    EXPECT_TRUE(controller->GetTutorialEvents().WasResetReminderDismissed);
    // The dismissal noted above does not keep a direct call from opening the reminder again.
    Open();
    FindButton(*root, "Complete")->Clicked();
    EXPECT_EQ(confirmed, 1);
}

TEST_F(ResetReminder, TheQuestionShowsOnlyRewardsThatAreMeantToBeSeen)
{
    OpenDialog<SoftResetWarningDialog>(
        engine::UseLayer::Dialogs, Party(), *Party().ResetHandler().GenerateCurrentResetInfo(), nullptr, false);
    Run(1);
    // The x keeps the reward amount apart from the 50 in the objective's area number.
    EXPECT_THAT(ShownTexts(*root), testing::AllOf(testing::HasSubstr("x50"), testing::Not(testing::HasSubstr("77"))));
}

TEST_F(ResetReminder, TheQuestionNamesTheObjectivesThoughAllRewardsAreHidden)
{
    // The flags are changed on the shared reward objects before the reset info is generated.
    // Rewards that are merely hidden must not be taken for claimed ones, so the objective has to
    // stay.
    for (const Ref<AdventureRewardData>& reward : Party().ObjectiveHandler().CurrentAdventure()->Rewards(&Party()))
        reward->ShowInDisplay = false;
    OpenDialog<SoftResetWarningDialog>(
        engine::UseLayer::Dialogs, Party(), *Party().ResetHandler().GenerateCurrentResetInfo(), nullptr, false);
    Run(1);
    EXPECT_THAT(ShownTexts(*root),
        testing::AllOf(testing::HasSubstr("[Complete Area 50]"), testing::Not(testing::HasSubstr("Already Claimed"))));
}

TEST_F(ResetReminder, TheQuestionNamesNoObjectivesOfAnAdventureWithoutRewards)
{
    // The objective for area 50 is still in this data, so its text must be missing because there
    // are no rewards, not because there is no objective.
    Party().ObjectiveHandler().CurrentAdventure()->ReadData(
        *Json::Parse(R"({"id": 9001, "objectives": [{"condition": "complete_area", "area": 50}]})"));
    OpenDialog<SoftResetWarningDialog>(
        engine::UseLayer::Dialogs, Party(), *Party().ResetHandler().GenerateCurrentResetInfo(), nullptr, false);
    Run(1);
    EXPECT_THAT(ShownTexts(*root), testing::Not(testing::HasSubstr("Complete Area 50")));
}

TEST_F(ResetReminder, TheQuestionIsAskedOnlyOnce)
{
    // Four calls must leave one dialog. It ends up not closable although the first and last calls
    // are unforced: a forced call counts even when the question is already open, and a later
    // unforced one does not undo it.
    for (const bool force : {false, true, true, false}) // the last area may end while the player reads
        Party().ResetHandler().ShowSoftResetWarningDialog(force);
    const auto open = engine::DialogManager::Instance().GetAllActiveDialogs("SoftResetWarningDialog"_sym);
    ASSERT_EQ(open.size(), 1u);
    EXPECT_FALSE(open.front()->AllowClose);
}

TEST_F(ResetReminder, TheQuestionSaysWhenNothingIsLeftToWin)
{
    // With the adventure completed before, the claimed notice takes the place of the objective.
    Party().ObjectiveHandler().CurrentAdventure()->ServerPreviouslyCompleted = true;
    OpenDialog<SoftResetWarningDialog>(
        engine::UseLayer::Dialogs, Party(), *Party().ResetHandler().GenerateCurrentResetInfo(), nullptr, false);
    Run(1);
    EXPECT_THAT(ShownTexts(*root),
        testing::AllOf(testing::HasSubstr("Already Claimed"), testing::Not(testing::HasSubstr("Complete Area 50"))));
}

}
