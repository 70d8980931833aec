/*
 * Drives the dialogs around automation cores through their buttons and checks what reaches the
 * account and the server: buying a core, saving its settings, editing a potion's area and giving a
 * core to a party. The Cores fixture stands in for the server; it notes the calls in asked and
 * replies with what answer holds, so a test sets answer first and then lets the reply in with
 * AwaitAnswers. A purchase changes the balance at once and is corrected by the reply, which is why
 * balances are checked on both sides of the wait.
 */
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/gui_manager.h"
#include "engine/display/ortho_camera.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/dialogs/automation/settings/tikkor_auto_config_dialog.h"
#include "game/dialogs/automation/tikkor_core_choice.h"
#include "game/dialogs/automation/tikkor_core_select_box.h"
#include "game/dialogs/automation/tikkor_shop_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_data.h"
#include "platform/input/gui.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// An account with the core 1, which serves party 1, and 1000 gems. Another core costs 400.
class Cores : public BattleParty
{
protected:
    Cores()
    {
        Logs = false;
        Define(
            R"({"tikkor_core_defines": [{"id": 1, "core_id": 1, "properties": {"name": "Egg"}, "cost": {"chests": 3}},
            {"id": 2, "core_id": 2, "properties": {"name": "Clock"}, "cost": {"gems": 400}}],
            "buff_defines": [{"id": 7, "name": "Ale", "duration": 600}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        handler.ReadData(
            *Json::Parse(R"({"tikkor_saves": {"1": {"core_id": 1, "instance_id": 1, "area_goal": 100}}})"));
        UserData::Instance().SetRedRubies(1000);
    }

    // The free function has to be named in full, because this member hides it.
    void Click(std::string_view name) { game::Click(*root, name); }
    void AwaitAnswers() { server.Await(); }
    void Buy()
    {
        Click("buy Clock");
        Click("Yes");
    }

    UserTikkorHandler& handler = UserData::Instance().TikkorHandler();
    std::string asked;
    std::string answer;
    // Declared after asked and answer, which its callback uses. Members are destroyed in reverse
    // order, so the server goes before the strings do.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    }};
};

// The price is taken at once, 1000 - 400 = 600, and a second purchase is turned down while the
// first is under way. The denial gives the 400 back and puts the core on sale again.
TEST_F(Cores, ArePaidOnceAndNotWhenRefused)
{
    answer = R"({"success": true, "okay": false})";
    GameDialogs::Instance().ShowTikkorShopDialog(Party().Controller());
    EXPECT_FALSE(FindButton(*root, "buy Egg")); // the player has it
    Buy();
    EXPECT_EQ(UserData::Instance().RedRubies(), 600);
    EXPECT_FALSE(handler.PurchaseTikkorCore(2, TikkorCostType::Gems, 400)); // a second click
    AwaitAnswers();
    EXPECT_EQ(UserData::Instance().RedRubies(), 1000);
    EXPECT_TRUE(FindButton(*root, "buy Clock"));

    // The answer tells of all cores, as they were saved last.
    answer = R"({"success": true, "okay": true, "price": 350, "tikkor_saves": {"1": {"core_id": 1, "instance_id": 1},
        "2": {"core_id": 2}}})";
    // Experience and target area change here while the reply is due. Its record of core 1 has
    // neither, so the reply may add core 2 but must not put older values over core 1.
    handler.AddTikkorExpToCore(1, 7);
    EXPECT_TRUE(handler.PurchaseTikkorCore(2, TikkorCostType::Gems, 400));
    handler.GetTikkorCoreData(1)->SetTargetArea(75);
    AwaitAnswers();
    EXPECT_TRUE(handler.GetTikkorCoreData(1)->Simulated && handler.GetTikkorCoreData(1)->ExpTotal == 7);
    EXPECT_EQ(handler.GetTikkorCoreData(1)->TargetArea(), 75);
    // The reply names a price of 350 where 400 was taken, so 50 come back: 600 + 50.
    EXPECT_EQ(UserData::Instance().RedRubies(), 650) << "it was shown for 400";
    EXPECT_FALSE(FindButton(*root, "buy Clock")); // the open list has heard of it
}

TEST_F(Cores, AreSavedWhenTheirSettingsClose)
{
    answer = R"({"success": true, "okay": true})";
    TikkorAutoConfigDialog& settings = GameDialogs::Instance().ShowTikkorAutoDialog(Party().Controller(), 1);
    Click("50");
    EXPECT_EQ(handler.GetTikkorCoreData(1)->TargetArea(), 50);
    AwaitAnswers();
    // Forgets what was asked so far, so that the comparison below sees just the one save that
    // closing sends.
    asked.clear();
    settings.Hide(true);
    AwaitAnswers();
    EXPECT_EQ(asked, "savetikkor ");
}

TEST_F(Cores, ForgetAPotionWhoseAreaWasJustWritten)
{
    engine::EngineSettings::Instance().Default2DCamera = New<engine::OrthoCamera>();
    // A reference to the live table, so the checks below see what the dialog writes into it.
    const auto& potions = handler.GetTikkorCoreData(1)->Buffs;
    handler.GetTikkorCoreData(1)->Buffs[7] = 33;
    GameDialogs::Instance().ShowTikkorAutoDialog(Party().Controller(), 1);
    engine::Drawable* const number = FindText(*root, "33");
    ASSERT_TRUE(number);
    const auto write = [](engine::TextField& field, std::string_view area) {
        field.Activate();
        platform::Gui::Run([] { engine::GUIManager::Instance().GUIEvent(); });
        field.SetText(area);
    };
    engine::TextField* field = nullptr;
    // The text found may lie deep inside the field, so the walk goes up through the parents to the
    // nearest text field.
    for (engine::Drawable* node = number; node && !field; node = node->Parent())
        field = dynamic_cast<engine::TextField*>(node);
    ASSERT_TRUE(field);
    write(*field, "45");
    field->Deactivate();
    EXPECT_EQ(potions.Get(7), 45);
    // The 60 isn't stored yet when the potion is removed. Leaving the field afterwards must not
    // bring entry 7 back.
    write(*field, "60");
    Click("remove Ale"); // the button hears of the click before the field does
    field->Deactivate();
    EXPECT_TRUE(potions.IsEmpty());
}

TEST_F(Cores, AreChosenForAParty)
{
    handler.ReadData(*Json::Parse(R"({"tikkor_saves": {"2": {"core_id": 2, "instance_id": 2}}})"));
    const auto party = New<UserInstanceData>(1);
    const auto box = New<TikkorCoreSelectBox>();
    root->addChild(box);
    std::string told;
    // Notes the core before the party: "2→1 " gives core 2 to party 1, and "1→-1 " leaves core 1
    // without one.
    box->OnCoreSwapped
        = Bind(box, [&](std::int32_t to, std::int32_t core) { told += base::Concat(core, "→", to, " "); });
    box->Init(*party);
    box->UpdateCoreID(1);
    box->Layout(130, 60);
    // The places are core 1, core 2 and none. The list has to close after a choice even while the
    // question about another party's core is still open.
    const auto choose = [&](std::size_t place) {
        box->SwapClick();
        dynamic_cast<TikkorCoreChoice&>(*box->GetAllGamepadElements()[place])
            .OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        EXPECT_FALSE(box->IsShowingChoices());
    };
    choose(0); // the one that it has
    EXPECT_EQ(told, "");
    choose(2); // none
    EXPECT_EQ(told, "1→-1 ");
    choose(1); // serves another party
    EXPECT_EQ(told, "1→-1 ");
    Click("Yes");
    EXPECT_EQ(told, "1→-1 2→1 ");
}

}
