#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/card_upgrade/card_upgrade_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class CardUpgrades : public BattleParty
{
protected:
    static void Play(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f) {
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
            base::Object::Sweep();
        }
    }
};

TEST_F(CardUpgrades, CanBeClosedAfterTheServerRefused)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001}}});
    MakeDialogLayers(*root);
    CardUpgradeDialog& dialog = GameDialogs::Instance().ShowCardUpgradeDialog(
        Party().Controller(), "Polish", "Rub it", "Use", CardUpgradeBGMode::None, nullptr, {}, "");
    Play(1);
    dialog.OnGamepadOwnerButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    EXPECT_TRUE(dialog.Waiting);
    EXPECT_FALSE(dialog.AllowClose);
    dialog.HandleLootAction(*base::Json::Parse(R"({"action": "gild_loot", "hero_id": 1001, "slot_id": 3})"));
    dialog.Answered(); // nobody wears that
    EXPECT_FALSE(dialog.Waiting);
    EXPECT_TRUE(dialog.AllowClose);
    dialog.Hide();
    Play(1);
    EXPECT_FALSE(dialog.Active());
}

}
