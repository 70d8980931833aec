/*
 * Drives the dialogs that spend potions on worn cards, from the question of whose things are meant
 * to the closing of the last dialog. Potions, cards and inventories come from inline JSON. A test
 * then either opens a dialog directly through GameDialogs or goes through UserActivateBuff, where
 * the potion's properties and the worn loot decide what appears. Dialogs need frames to come and
 * go, so time has to be played between a step and the check of its result. User data and the
 * dialog manager are singletons, so a later use meets whatever an earlier one left open or
 * waiting.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/card_upgrade/card_upgrade_dialog.h"
#include "game/dialogs/card_upgrade/multi_card_upgrade_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero_selector/hero_selector_dialog.h"
#include "game/dialogs/widgets/pretty_message_box.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_loot_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/console/console_menu_world.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class CardUpgrades : public BattleParty
{
protected:
    // Runs the frame loop in steps of 0.1 seconds, so Play(1) makes ten frames. Sweep follows each
    // frame, so a raw pointer to a dialog shouldn't be relied on after the dialog was hidden and
    // time has passed.
    static void Play(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f) {
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
            base::Object::Sweep();
        }
    }
};

// Confirming locks the dialog: Waiting is set and AllowClose is cleared until an answer arrives.
// The answer here names slot 3 of a hero who was given no loot, and the dialog must unlock all the
// same, or the player could never leave it.
TEST_F(CardUpgrades, CanBeClosedAfterTheServerRefused)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    CardUpgradeDialog& dialog
        = GameDialogs::Instance().ShowCardUpgradeDialog(Party().Controller(), "Polish", "Rub it", "Use", "");
    Play(1);
    dialog.OnGamepadOwnerButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    EXPECT_TRUE(dialog.Waiting);
    EXPECT_FALSE(dialog.AllowClose);
    dialog.HandleLootAction(*base::Json::Parse(R"({"action": "gild_loot", "hero_id": 1001, "slot_id": 3})"));
    dialog.Answered(); // nobody wears that
    EXPECT_FALSE(dialog.Waiting);
    EXPECT_TRUE(dialog.AllowClose);
    // Hide only starts the closing; the dialog counts as inactive after some frames.
    dialog.Hide();
    Play(1);
    EXPECT_FALSE(dialog.Active());
}

// Here the buttons go through Press instead of straight to the dialog, so the test also covers
// which element has the gamepad when the dialog opens. A must reach the button and start the wait,
// and B must close the dialog once the answer is in.
TEST_F(ConsoleMenuWorld, UsesAPotionForARandomThing)
{
    Begin(R"({"loot_defines": [{"id": 12, "hero_id": 1001, "slot_id": 1, "rarity": 2, "effects": []}]})");
    CardUpgradeDialog& dialog
        = GameDialogs::Instance().ShowCardUpgradeDialog(Party().Controller(), "Polish", "Rub it", "Use", "");
    Play(1);
    Press(engine::GamepadButton::A);
    EXPECT_TRUE(dialog.Waiting) << "the card above the button does nothing";
    dialog.Answered();
    Press(engine::GamepadButton::B);
    Play(1);
    EXPECT_FALSE(dialog.Active());
}

// With 173 potions in the inventory, the slider must take large counts without losing the odd rest
// at the end.
TEST_F(CardUpgrades, KeepALargeCountForTheNextUse)
{
    Logs = false;
    Define(R"({"buff_defines": [{"id": 4, "name": "Hour", "effect": "level_up_loot,5", "rarity": 3,
        "tags": ["blacksmithing_contract"], "properties": {"show_slot": true, "can_upgrade_multiple": true}}]})");
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    GameSettings::Instance().UseMoreBlacksmithContracts = true;
    GameSettings::Instance().ShowMoreBlacksmithContracts = true;
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.ReadData(*Json::Parse(R"({"buffs": [{"buff_id": 4, "inventory_amount": 173}]})"));
    MultiCardUpgradeDialog& dialog = GameDialogs::Instance().ShowMultiCardUpgradeDialog(Party().Controller(), "", "",
        "", "", *OstvarsGameDataSet::Instance().GetBuffDefByID(4), GetHero(1001), {}, {}, {});
    // 51 falls back to 50 and 151 to 150, so large counts move in steps, while 200 is cut to 173,
    // the whole inventory, although that is on no step. Only the first pair names its type; the
    // braced ones after it take it over.
    for (const auto& [wanted, offered] : {std::pair(30, 30), {50, 50}, {51, 50}, {150, 150}, {151, 150}, {200, 173}}) {
        dialog.SetCount(wanted);
        EXPECT_EQ(dialog.SliderValue(), offered) << wanted;
    }
    dialog.Hide();
    Play(1);
}

// However the potion is used: the chat has a command for it.
TEST_F(CardUpgrades, AskWhoseThingsTheyChangeOnlyIfSomebodyWearsThem)
{
    // The potion has select_slot, so using it asks for a hero first. The card is only defined
    // here; nobody wears it until the loot is read further down.
    Define(R"({"buff_defines": [{"id": 5, "name": "Polish", "effect": "shiny_loot,1", "rarity": 4,
            "tags": ["apply_shiny"], "properties": {"server_call": true, "select_slot": true}}],
        "loot_defines": [{"id": 12, "hero_id": 1001, "slot_id": 1, "rarity": 2, "effects": []}]})");
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    UserData& user = UserData::Instance();
    user.BuffHandler().ReadData(*Json::Parse(R"({"buffs": [{"buff_id": 5, "inventory_amount": 2}]})"));
    // Plays a second after each use, so that a dialog it asks for is open when the test looks for
    // it.
    const auto use = [&] {
        user.BuffHandler().UserActivateBuff(*Party().Controller(), 5, true, 1, true);
        Play(1);
    };
    use();
    EXPECT_FALSE(dialogs.GetActiveDialog<HeroSelectorDialog>());
    // Without worn loot there is nothing to choose from, so a message takes the place of the
    // selector.
    PrettyMessageBox* const reason = dialogs.GetActiveDialog<PrettyMessageBox>();
    ASSERT_TRUE(reason);
    // The message has to be gone before the next uses, because the last check expects none to be
    // open.
    reason->Leave();
    Play(1);
    user.LootHandler().ReadData(*Json::Parse(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 2}]})"));
    use();
    use(); // the chat uses it again before the player has answered
    EXPECT_EQ(dialogs.GetAllActiveDialogs("HeroSelectorDialog"_sym).size(), 1u);
    EXPECT_FALSE(dialogs.GetActiveDialog<PrettyMessageBox>());
}

// The chat doesn't wait for the player.
TEST_F(CardUpgrades, AskOneAfterTheOther)
{
    // Builds one card for each of the slots 1 to 6, with ids 11 to 16, and lets the hero wear all
    // of them. The comma goes before every entry but the first, which keeps the joined lists valid
    // JSON.
    std::string defines, worn;
    for (std::int32_t slot = 1; slot <= 6; ++slot) {
        defines += base::Concat(slot > 1 ? "," : "", R"({"hero_id": 1001, "rarity": 2, "effects": [], "id": )",
            10 + slot, R"(, "slot_id": )", slot, "}");
        worn += base::Concat(slot > 1 ? "," : "", R"({"hero_id": 1001, "rarity": 2, "slot_id": )", slot, "}");
    }
    Define(base::Concat(R"({"buff_defines": [
        {"id": 4, "name": "Hour", "effect": "level_up_loot,5", "rarity": 3, "tags": ["blacksmithing_contract"],
            "properties": {"server_call": true, "show_slot": true}},
        {"id": 5, "name": "Polish", "effect": "shiny_loot,1", "rarity": 4, "tags": ["apply_shiny"],
            "properties": {"server_call": true, "select_slot": true}}], "loot_defines": [)",
        defines, "]}"));
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    UserData& user = UserData::Instance();
    user.LootHandler().ReadData(*Json::Parse(base::Concat(R"({"loot": [)", worn, "]}")));
    user.BuffHandler().ReadData(
        *Json::Parse(R"({"buffs": [{"buff_id": 4, "inventory_amount": 9}, {"buff_id": 5, "inventory_amount": 9}]})"));
    // Each use is followed by a second of play, so uses made in a row arrive while the earlier
    // dialog is already open.
    const auto use = [&](std::int32_t id) {
        user.BuffHandler().UserActivateBuff(*Party().Controller(), id, true, 1, true);
        Play(1);
    };
    // Looks the selector up anew on each call, since a hidden one may have been replaced by that
    // of the next potion.
    const auto selector = [&] { return dialogs.GetActiveDialog<HeroSelectorDialog>(); };
    // Presses A on every element of the selector, which spares the test from knowing which one is
    // the hero. The result is null if no upgrade dialog opened, so callers assert it. A selector
    // must be open beforehand.
    const auto choose = [&] {
        for (engine::IGamepadElement* const hero : selector()->GetAllGamepadElements())
            hero->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        Play(1);
        return dialogs.GetActiveDialog<MultiCardUpgradeDialog>();
    };

    // Three uses lead to one selector. The two of potion 4 are added up, which is why the slider
    // starts at 2 after the choice, and potion 5 waits for its turn.
    use(4);
    use(4);
    use(5);
    EXPECT_EQ(dialogs.GetAllActiveDialogs("HeroSelectorDialog"_sym).size(), 1u);
    MultiCardUpgradeDialog* upgrade = choose();
    ASSERT_TRUE(upgrade);
    EXPECT_EQ(upgrade->SliderValue(), 2);
    // A further use of the same potion raises the count in the open dialog from 2 to 3 instead of
    // queuing another question.
    use(4);
    EXPECT_EQ(upgrade->SliderValue(), 3);
    EXPECT_TRUE(dynamic_cast<engine::DrawableButton*>(upgrade->GetDefaultGamepadElement())) << "a card uses nothing";
    upgrade->Hide();
    Play(1);
    // The selector stays open beneath the upgrade dialog, so both have to be hidden before the
    // waiting potion 5 gets its own selector.
    selector()->Hide();
    Play(1);
    ASSERT_TRUE(selector());
    upgrade = choose();
    ASSERT_TRUE(upgrade);
    EXPECT_TRUE(Shows(*upgrade, "Polish"));
    upgrade->Hide();
    Play(1);
    selector()->Hide();
    Play(1);
    EXPECT_FALSE(selector());

    // Closing the selector without choosing a hero drops the waiting potion 5 too, unlike above,
    // where a choice had been made.
    use(4);
    use(5);
    selector()->Hide(); // without an answer
    Play(1);
    EXPECT_FALSE(selector());

    // A use during the closing must still get its selector, but must not bring back potion 5,
    // which was waiting when the player declined. Hiding the new selector therefore leaves none.
    use(4);
    use(5);
    selector()->Hide();
    use(4); // while it slides away
    ASSERT_TRUE(selector());
    selector()->Hide();
    Play(1);
    EXPECT_FALSE(selector()); // the other one was called off
}

TEST_F(CardUpgrades, OfAnyThingWaitForThoseOfAnotherPotion)
{
    // Neither potion has select_slot, so no hero is asked for and the upgrade dialog opens at
    // once. They share one effect and differ in id and name, so the name on the dialog tells whose
    // turn it is.
    Define(R"({"buff_defines": [
            {"id": 6, "name": "Polish", "effect": "random_shiny,1", "properties": {"server_call": true}},
            {"id": 7, "name": "Wax", "effect": "random_shiny,1", "properties": {"server_call": true}}],
        "loot_defines": [{"id": 12, "hero_id": 1001, "slot_id": 1, "rarity": 2, "effects": []}]})");
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    UserData& user = UserData::Instance();
    user.LootHandler().ReadData(*Json::Parse(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 2}]})"));
    user.BuffHandler().ReadData(
        *Json::Parse(R"({"buffs": [{"buff_id": 6, "inventory_amount": 9}, {"buff_id": 7, "inventory_amount": 9}]})"));
    // The second use of 6 gets no dialog of its own: one for Polish and one for Wax are all that
    // appear.
    for (const std::int32_t id : {6, 6, 7}) {
        user.BuffHandler().UserActivateBuff(*Party().Controller(), id, true, 1, true);
        Play(1);
    }
    for (const std::string_view potion : {"Polish", "Wax"}) {
        auto* const dialog = engine::DialogManager::Instance().GetActiveDialog<CardUpgradeDialog>();
        ASSERT_TRUE(dialog) << potion;
        EXPECT_TRUE(Shows(*dialog, potion));
        // With OnConfirm emptied, pressing A only starts the wait, and Answered ends it by hand so
        // that the dialog can be hidden. The second of play then lets the next potion's dialog
        // open.
        dialog->OnConfirm = {};
        dialog->OnGamepadOwnerButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        dialog->Answered();
        dialog->Hide();
        Play(1);
    }
    EXPECT_FALSE(engine::DialogManager::Instance().GetActiveDialog<CardUpgradeDialog>());
}

}
