#include "game/dialogs/widgets/redistribute_dialog.h"

#include "engine/core/enter_frame_manager.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_redistribute_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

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
        "redistribute_id": 7, "hero_id": 1001, "time_remaining": 100, "rewards": [{"award_gems": 1000}]}}})";
    Logs = false;
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    UserRedistributeHandler& offers = UserData::Instance().RedistributeHandler();
    offers.ReadData(*Json::Parse(offer));
    std::string asked, answer{offer};
    const tests::ServerAnswers server([&](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    });
    const RedistributeDialog& dialog
        = GameDialogs::Instance().ShowRedistributeDialog(*offers.GetHeroRedistribute(1001));
    EXPECT_FALSE(dialog.Active()); // the offer may have changed
    server.Await([] { Pass(0.001f); });
    ASSERT_TRUE(dialog.Active());
    const engine::Drawable* const gems = FindText(*root, "x1,000");
    ASSERT_TRUE(gems);
    EXPECT_NEAR(gems->X() + gems->TextWidth(), 47, 1); // the box is 52 pixels wide

    answer = R"({"success": true, "okay": true})";
    engine::DrawableButton* const accept = FindButton(*root, "Redistribute");
    ASSERT_TRUE(accept);
    accept->Clicked();
    engine::DrawableButton* const yes = FindButton(*root, "Yes");
    ASSERT_TRUE(yes);
    yes->Clicked();
    server.Await([] { Pass(0.001f); });
    EXPECT_EQ(asked, "getredistributehero redistributehero ");
    EXPECT_FALSE(offers.GetHeroRedistribute(1001));
    EXPECT_TRUE(dialog.IsHiding() || !dialog.Active());
}

}
