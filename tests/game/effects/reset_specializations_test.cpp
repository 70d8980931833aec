/*
 * Plays the case in which a potion is activated twice before either use has got its hero. Inline
 * JSON defines the potion and two upgrades of one hero; UserActivateBuff then opens the selectors,
 * gamepad presses answer them, and frames are played after each step so that the dialogs can
 * react. Both selectors are open together, yet the two answers cost a single potion: the stock
 * goes from 5 to 4 and stays there.
 */
#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/dialogs/hero_selector/hero_selector_dialog.h"
#include "game/dialogs/widgets/pretty_message_box.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

// The chat can use a potion again while the first one still asks for its hero.
TEST_F(BattleParty, PotionsResetAHerosSpecializationsOnce)
{
    Logs = false;
    Define(R"({"buff_defines": [{"id": 6, "name": "Second Thoughts", "effect": "reset_specializations",
            "properties": {"wait_for_inventory_decrement": true}}],
        "upgrade_defines": [
            {"id": 9001, "hero_id": 1001, "required_level": 20, "default_enabled": 1, "specialization_name": "Wild"},
            {"id": 9002, "hero_id": 1001, "required_level": 20, "default_enabled": 1, "specialization_name": "Calm"}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    MakeDialogLayers(*root);
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.ReadData(*Json::Parse(R"({"buffs": [{"buff_id": 6, "inventory_amount": 5}]})"));
    Hero& hero = GetHero(1001);
    // Gives the hero a specialization to lose. Without it the later check for an empty list would
    // pass even if nothing had been reset.
    hero.UnlockUpgrade(9001, Party());
    const auto play = [] {
        for (int frame = 0; frame < 10; ++frame) {
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
            base::Object::Sweep();
        }
    };
    const auto use = [&] {
        potions.UserActivateBuff(*Party().Controller(), 6, true, 1, true);
        play();
    };
    const auto choose = [&] {
        // Presses A on each element that the selector lists, so the test needn't know which of
        // them stands for the hero. The message box that follows takes the confirming press.
        for (engine::IGamepadElement* const one :
            dialogs.GetActiveDialog<HeroSelectorDialog>()->GetAllGamepadElements())
            one->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        play();
        dialogs.GetActiveDialog<PrettyMessageBox>()->OnGamepadOwnerButton(
            engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        play();
    };

    use();
    use();
    ASSERT_EQ(dialogs.GetAllActiveDialogs("HeroSelectorDialog"_sym).size(), 2u);
    choose();
    EXPECT_TRUE(hero.GetChosenSpecializationUpgrades().empty());
    EXPECT_EQ(potions.GetInventoryAmount(6), 4);
    // This answers the second selector, when the hero has no specialization left to reset, so the
    // stock must remain at 4.
    choose();
    EXPECT_EQ(potions.GetInventoryAmount(6), 4);
}
