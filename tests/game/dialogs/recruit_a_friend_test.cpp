#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/defs/features/referral_reward_def.h"
#include "game/dialogs/account/recruit_a_friend_dialog.h"
#include "game/dialogs/account/referral_list_item.h"
#include "game/user/account/user_data.h"
#include "game/user/features/referral.h"
#include "game/user/features/user_referral_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

namespace game
{

using testing::HasSubstr;
using testing::Not;

class Recruits : public DialogScreen
{
protected:
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"ContainerBox3", "QuestBar_QuestProgressBar", "QuestBar_QuestProgressBorder"});
        row = New<ReferralListItem>();
        root->addChild(row);
    }
    // Sets up the same row again for each state, so nothing of the state before may remain. The
    // first reward has reached its goal with 1 of 1, the second stands at 3 of 5, and the caller's
    // text adds what was redeemed and claimed.
    std::string Row(std::string_view state)
    {
        const auto referral = New<Referral>();
        referral->ReadData(Json::Parse(base::Concat(R"({"id": 3, "created_by_me": true, "sent_to": "a@b.de",
            "code": "OVEN", "reward_progress": [[{"req": 1, "progress": 1}], [{"req": 5, "progress": 3}]], )",
                                           state, "}"))
                .value());
        row->Init(referral, Bind(listener.Get(), [this](Referral&) { listener->Confirmed(); }));
        row->Layout(760);
        return ShownTexts(*row);
    }

    Ref<ReferralListItem> row;
};

TEST_F(Recruits, ShowWhatIsToBeClaimed)
{
    // The first goal is reached, but an unused code has nothing to claim yet.
    EXPECT_THAT(Row(R"("code_redeemed": 0, "current_reward_index": 0, "reward_status": [0, 0])"),
        AllOf(HasSubstr("Unused"), Not(HasSubstr("Claim"))));
    EXPECT_THAT(Row(R"("code_redeemed": 1, "current_reward_index": 0, "reward_status": [0, 0])"),
        AllOf(HasSubstr("Claim"), HasSubstr("3 / 5"), Not(HasSubstr("Claimed"))));
    FindButton(*row, "Claim")->Clicked();
    EXPECT_EQ(listener->Take(), "confirmed ");
    // The button has to be the single element that a gamepad reaches in the row, and pressing it
    // must do the same as a click.
    const engine::GamepadElements reached = engine::GamepadManager::Instance().GetAllChildrenElements(*root);
    ASSERT_EQ(reached.size(), 1u);
    reached.front()->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    EXPECT_EQ(listener->Take(), "confirmed ");
    EXPECT_THAT(Row(R"("code_redeemed": 1, "current_reward_index": 1, "reward_status": [1, 0])"),
        AllOf(HasSubstr("Claimed"), HasSubstr("3 / 5")));
    // "Claimed" contains "Claim", so a search in the texts couldn't tell whether the button is
    // gone.
    EXPECT_EQ(FindButton(*row, "Claim"), nullptr);
    // An index of -1 means that no reward is left to claim, and the progress disappears with it.
    EXPECT_THAT(Row(R"("code_redeemed": 1, "current_reward_index": -1, "reward_status": [1, 1])"),
        AllOf(HasSubstr("Claimed"), Not(HasSubstr("3 / 5"))));
}

TEST_F(BattleParty, RewardsForFriendsAreClaimedOnce)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    std::string calls;
    // The callback writes into calls, which is declared first and so outlives the server.
    const tests::ServerAnswers server{[&calls](std::string_view call) {
        calls += base::Concat(call, " ");
        return R"({"success": true})";
    }};
    UserReferralHandler& handler = UserData::Instance().ReferralHandler();
    handler.ReadData(*Json::Parse(R"({"active_referrals": {"defines": [{"id": 1, "expiry_in_seconds": 5000}],
        "referral_data": [{"id": 3, "created_by_me": true, "sent_to": "a@b.de", "code_redeemed": 1,
            "current_reward_index": 0, "reward_status": [0, 0]}]}})"));
    RecruitAFriendDialog& dialog
        = GameDialogs::Instance().ShowReferralsDialog(*handler.RewardDefines().front(), nullptr);
    // Lets frames run during the wait, so that the dialog can take up the answers.
    const auto pass = [this] { Run(0.1); };
    server.Await(pass);
    engine::DrawableButton* const claim = FindButton(dialog, "Claim");
    ASSERT_TRUE(claim);
    claim->Clicked();
    // The answer to the first click is still to come, and this one must not send a second claim.
    claim->Clicked();
    server.Await(pass);
    EXPECT_EQ(calls, "getreferralstatus claimreferralrewards ");
    // With its reward claimed the dialog has to close without a further click.
    Run(2);
    EXPECT_FALSE(dialog.Active());
}

}
