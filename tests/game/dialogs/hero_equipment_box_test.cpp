/*
 * Tests how widgets of the hero dialog react to clicks and presses without opening the dialog
 * itself. A test puts one widget straight on the root, binds its callbacks to a listener that
 * writes words to a log, and compares that log after the input. The fixture starts with hero 1001
 * alone and defines a second one, which the seat test adds to the player's heroes when it needs
 * her.
 */
#include "game/dialogs/hero/hero_equipment_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/hero/hero_dialog_swap_seat_panel.h"
#include "game/dialogs/hero/hero_info_upgrade_details.h"
#include "game/dialogs/hero/hero_upgrade_button_large.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class HeroWidgets : public BattleParty
{
protected:
    HeroWidgets()
    {
        Logs = false;
        // Ada is defined for seat 1, the seat whose occupant the last test checks. Being defined
        // does not make her available; the test has to add her first.
        Define(R"({"hero_defines": [{"id": 1004, "name": "Ada", "seat_id": 1, "base_cost": 10, "base_damage": 10,
            "base_health": 100, "base_attack_id": 3001, "cost_curves": {"1": 1}, "health_curves": {"1": 1}}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        MakeDialogLayers(*root);
    }

    struct Listener : base::Object {
        std::string log;
        // Returns the log and empties it in one step, so each check sees just what happened since
        // the previous one.
        std::string Take() { return std::exchange(log, {}); }
        void ItemClicked(LootDef& item) { log += item.Name + " "; }
        void Clicked() { log += "once "; }
        void DoubleClicked() { log += "twice "; }
    };
    Ref<Listener> listener = New<Listener>();
};

TEST_F(HeroWidgets, TellOfEquipmentBeforeTheyAreClicked)
{
    const auto ring = New<LootDef>();
    ring->ReadData(*Json::Parse(R"({"id": 9001, "name": "Ring", "hero_id": 1001, "slot_id": 1, "rarity": 4})"));
    const auto box = New<HeroEquipmentBox>();
    root->addChild(box);
    box->OnClick = Bind<&Listener::ItemClicked>(listener);
    const auto press = [&] { box->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down); };
    const struct {
        LootDef* item;
        bool owned;
        std::string_view log; // of two presses
    } cases[]{{nullptr, true, ""}, {ring, false, ""}, {ring, true, "Ring "}};
    // The first press on a selected box reports no click, whatever it holds; the second does so
    // for an item that is owned. An empty box and an item not owned stay silent both times.
    for (const auto& [item, owned, log] : cases) {
        box->Init(item, owned);
        EXPECT_EQ(box->IsEmpty(), !item);
        press();
        EXPECT_EQ(listener->Take(), "");
        press();
        EXPECT_EQ(listener->Take(), log);
        // Ends the selection, so that the first press of the next case counts as a first press
        // again.
        box->OnGamepadSelectionChanged(false);
    }
}

TEST_F(HeroWidgets, TellSingleFromDoubleClicksOnUpgrades)
{
    Hero& hero = GetHero(1001);
    const auto upgrade = New<UpgradeDef>();
    upgrade->ReadData(*Json::Parse(R"({"id": 1, "hero_id": 1001, "effect": "hero_dps_multiplier_mult,100"})"));
    const auto button = New<HeroUpgradeButtonLarge>(*hero.Controller());
    root->addChild(button);
    button->OnClick = Bind<&Listener::Clicked>(listener);
    button->OnDoubleClick = Bind<&Listener::DoubleClicked>(listener);
    button->Init(hero, *upgrade);
    button->SetPurchaseButtonState(0);
    // The clickable part is expected to be the first child. If the order of children changes, the
    // cast may give null and the clicks below would fail.
    auto* const face = dynamic_cast<engine::DrawableButton*>(button->getChildAt(0));
    for (int i = 0; i < 3; ++i)
        face->Clicked();
    // Without time in between, the first click is single and each of the next two counts as
    // double. After a second has passed the count starts over, so the last click is single again.
    EXPECT_EQ(listener->Take(), "once twice twice ");
    Run(1);
    face->Clicked();
    EXPECT_EQ(listener->Take(), "once ");
}

TEST_F(HeroWidgets, SellAnUpgradeOnce)
{
    Hero& hero = GetHero(1001);
    const auto upgrade = New<UpgradeDef>();
    upgrade->ReadData(*Json::Parse(
        R"({"id": 1, "hero_id": 1001, "name": "Whetstone", "effect": "hero_dps_multiplier_mult,100", "cost": 10})"));
    // Runs after the data and before Init, so the box is given a definition that has finished
    // loading.
    upgrade->AllDataLoaded();
    const auto box = New<HeroInfoUpgradeDetails>();
    root->addChild(box);
    box->Init(*upgrade, hero, *hero.Controller(), Bind<&Listener::Clicked>(listener));
    for (int i = 0; i < 2; ++i) {
        // Enabling the button by hand removes the price as a reason for a refused second click;
        // what is left is the box's own guard against selling twice.
        box->BuyButton().SetEnabled(true); // as if it could be paid again at once
        box->BuyButton().Clicked();
    }
    EXPECT_EQ(listener->Take(), "once ");
    // The callback merely writes to the log and buys nothing, so the purchase is marked by hand.
    // The box takes notice of it at the next update.
    upgrade->IsPurchased = true;
    box->UpdateDetails(0);
    EXPECT_FALSE(FindButton(*box, ""));
}

TEST_F(HeroWidgets, SeatAnotherHero)
{
    // The hero has to be added before GetHero can look her up.
    UserData::Instance().HeroHandler().AddHero(1004);
    Hero &seated = GetHero(1001), &other = GetHero(1004);
    const auto panel = New<HeroDialogSwapSeatPanel>();
    root->addChild(panel);
    Hero* const candidates[]{&seated, &other};
    panel->Show(*seated.Controller(), seated, candidates);
    engine::DrawableButton* const swap = FindButton(*panel, "Swap");
    ASSERT_TRUE(swap); // for the other one: who is seated isn't in the list
    // Enabled by hand so that the click does not depend on whether a swap would be allowed at this
    // moment.
    swap->SetEnabled(true);
    swap->Clicked();
    // The panel removes itself after the swap. The local reference keeps it alive long enough to
    // be asked.
    EXPECT_FALSE(panel->HasParent());
    EXPECT_EQ(Party().HeroHandler().GetHeroInSeat(1), &other);
}

}
