/*
 * Leads one refund offer through its dialog: the offer is read, shown, asked for again, explained
 * by gamepad tips and accepted. A scripted server notes each call's name and replies with what
 * `answer` holds at that moment, so the test swaps that string between steps. Waiting for a reply
 * runs tiny frames through Pass.
 */
#include "game/dialogs/widgets/redistribute_dialog.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_redistribute_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

void Pass(float seconds)
{
    engine::EnterFrameManager::Instance().EnterFrame(0, seconds);
    base::Object::Sweep();
}

TEST_F(BattleParty, HandsBackWhatWasSpentOnAHero)
{
    constexpr std::string_view offer = R"({"success": true, "okay": true, "redistribute_hero": {"1001": {
        "redistribute_id": 7, "hero_id": 1001, "time_remaining": 100, "rewards": [{"award_gems": 1000}],
        "feat_ids_to_remove": [{"unlock_hero_feat": 5}], "reward_breakdown": {"loot_12": [{"award_gems": 40}]}}}})";
    Logs = false;
    Define(R"({"hero_feat_defines": [{"id": 5, "hero_id": 1001, "name": "Oil"}],
        "loot_defines": [{"id": 12, "hero_id": 1001, "slot_id": 1, "rarity": 2, "name": "Hat", "effects": []}]})");
    Begin({.heroes = {{.id = 1001}},
        .account = R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 2, "enchant": 9}]})"});
    MakeDialogLayers(*root);
    UserRedistributeHandler& offers = UserData::Instance().RedistributeHandler();
    // The account already knows the offer before the dialog opens, and the same text serves as the
    // server's first answer.
    offers.ReadData(*Json::Parse(offer));
    std::string asked, answer{offer};
    const tests::ServerAnswers server([&](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    });
    RedistributeDialog& dialog = GameDialogs::Instance().ShowRedistributeDialog(*offers.GetHeroRedistribute(1001));
    EXPECT_FALSE(dialog.Active()); // the offer may have changed
    server.Await([] { Pass(0.001f); });
    ASSERT_TRUE(dialog.Active());
    const engine::Drawable* const gems = FindText(*root, "x1,000");
    ASSERT_TRUE(gems);
    EXPECT_NEAR(gems->X() + gems->TextWidth(), 47, 1); // the box is 52 pixels wide

    // What is lost and what changes tell more with Y.
    const engine::GamepadElements things = engine::GamepadManager::Instance().GetAllChildrenElements(dialog);
    ASSERT_GE(things.size(), 2u);
    // The worn hat has enchant 9, which is shown as Level 10. Beside it stands the hat at Level 1
    // with the 40 gems that reward_breakdown lists under loot_12.
    const std::string_view tips[]{"[OIL]", "[Level 10][HAT][Level 1][HAT][x40]"};
    for (std::size_t i = 0; i < std::size(tips); ++i) {
        things[i]->OnGamepadButton(engine::GamepadButton::Y, engine::GamepadButtonMode::Down);
        EXPECT_THAT(ShownTexts(*root), testing::HasSubstr(tips[i]));
        things[i]->OnGamepadSelectionChanged(false);
        EXPECT_THAT(ShownTexts(*root), testing::Not(testing::HasSubstr(tips[i])));
    }

    // Replaced before Yes is clicked, because the server's lambda reads `answer` when the call
    // arrives.
    answer = R"({"success": true, "okay": true})";
    engine::DrawableButton* const accept = FindButton(*root, "Redistribute");
    ASSERT_TRUE(accept);
    accept->Clicked();
    engine::DrawableButton* const yes = FindButton(*root, "Yes");
    ASSERT_TRUE(yes);
    yes->Clicked();
    server.Await([] { Pass(0.001f); });
    // Opening the dialog made the first call and Yes the second; the click on Redistribute alone
    // adds none.
    EXPECT_EQ(asked, "getredistributehero redistributehero ");
    EXPECT_FALSE(offers.GetHeroRedistribute(1001));
    // Closing may take some frames, so a dialog still on its way out counts as closed.
    EXPECT_TRUE(dialog.IsHiding() || !dialog.Active());
}

}
