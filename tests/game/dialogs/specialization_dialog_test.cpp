/*
 * Covers choosing a hero's specialization, from the layout of a single card to the dialog's answer
 * by mouse or gamepad. The tests define upgrades as JSON, begin a party and fetch the upgrades
 * from hero 1001. Dialogs opened directly report the choice through a callback into a local
 * variable, while the test of repeated questions lets the hero raise them and reads the result
 * from him. Time has to be run between steps, since dialogs appear, accept input and close over
 * time.
 */
#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/dialogs/features/specialization_option.h"
#include "game/dialogs/open_dialog.h"
#include "tests/game/console/console_menu_world.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

TEST_F(BattleParty, SpecializationsAreChosenOnce)
{
    Logs = false;
    Define(R"({"upgrade_defines": [
        {"id": 30, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Lamp",
            "effect": "health_mult,100"},
        {"id": 12, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Door",
            "effect": "health_mult,100"},
        {"id": 20, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Key",
            "effect": "health_mult,100"}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    MakeDialogLayers(*root);
    std::vector<UpgradeDef*> choices;
    // Handed over out of order on purpose: the dialog must show Door (12), Key (20), Lamp (30).
    for (const std::int32_t id : {30, 12, 20})
        choices.push_back(GetHero(1001).UpgradeById(Party(), id));
    std::vector<std::int32_t> chosen;
    engine::Dialog& dialog = OpenDialog<SpecializationDialog>(engine::UseLayer::Dialogs, choices,
        Bind(Party().Controller(), [&](UpgradeDef* upgrade) { chosen.push_back(upgrade->ID); }), Party().Controller());
    // The dialog is still open and must not depend on the caller's list, so the list is emptied
    // before any time runs.
    choices.clear();
    Run(2);
    const std::string texts = ShownTexts(dialog);
    EXPECT_LT(texts.find("Door"), texts.find("Key"));
    EXPECT_LT(texts.find("Key"), texts.find("Lamp"));
    // A missing Lamp would give npos, the largest value, and pass the comparison above. A missing
    // Door or Key already fails one of the two.
    EXPECT_NE(texts.find("Lamp"), std::string::npos);
    EXPECT_TRUE(dialog.GetDefaultGamepadElement()); // A chooses it
    engine::DrawableButton* const select = FindButton(dialog, "Select");
    // The second click comes before any time has run, while the dialog is still closing. The
    // choice must be reported once, and it is 12 because the first card found is Door.
    select->Clicked();
    select->Clicked();
    EXPECT_EQ(chosen, std::vector{12});
    Run(2);
    EXPECT_FALSE(dialog.Active());
}

TEST_F(BattleParty, LongTextsOfASpecializationStayOnItsCard)
{
    Logs = false;
    std::string text;
    // 75 times six characters makes a description of 450, enough to need many lines.
    for (int i = 0; i < 75; ++i)
        text += "lamps ";
    // The raw string ends just inside the opening quote of the description, and the last piece
    // closes it. The text goes in unescaped, which works because it holds just letters and spaces.
    Define(base::Concat(R"({"upgrade_defines": [{"id": 12, "hero_id": 1001, "default_enabled": 1, "required_level": 60,
        "specialization_name": "Door", "effect": "health_mult,100", "specialization_description": ")",
        text, "\"}]}"));
    Begin({.heroes = {{.id = 1001}}});
    for (const bool isConsole : {false, true}) {
        engine::EngineSettings::Instance().IsConsole = isConsole; // its card has no button
        const auto card = New<SpecializationOption>();
        root->addChild(card);
        card->Init(*GetHero(1001).UpgradeById(Party(), 12), Bind(Party().Controller(), [](UpgradeDef&) { }), nullptr);
        // Texts must end above the select button, or above the card's lower edge where there is
        // none. TextHeight is used so that what counts is the text itself.
        const float bottom = isConsole ? card->Height() : card->SelectButton().Y();
        for (const engine::Drawable* const part : card->GetAllChildren())
            if (part->HasText() && !part->Text().empty())
                EXPECT_LE(part->Y() + part->TextHeight(), bottom) << part->Text();
    }
}

// Viewers may level a hero while his choice is open, so that it comes up again.
TEST_F(BattleParty, OneAnswerIsEnoughForASpecializationThatCameUpTwice)
{
    Logs = false;
    Define(R"({"upgrade_defines": [
        {"id": 12, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Door"},
        {"id": 20, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Key"},
        {"id": 30, "hero_id": 1001, "default_enabled": 1, "required_level": 80, "specialization_name": "Lamp"},
        {"id": 31, "hero_id": 1001, "default_enabled": 1, "required_level": 80, "specialization_name": "Oil"}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}, .watched = true});
    MakeDialogLayers(*root);
    Hero& hero = GetHero(1001);
    hero.SetLevel(Party(), 80);
    // Each pass covers 21 levels from 60, so 60 to 80, and takes in both pairs of upgrades. Two
    // passes raise the same questions twice.
    for (std::int32_t i = 0; i < 2; ++i)
        hero.AddUpgradesInLevelRange(60, 21, false);
    // Names each open dialog by its texts, in the order the manager returns them; one without Door
    // counts as Lamp.
    const auto questions = [] {
        std::string all;
        for (const engine::Dialog* open :
            engine::DialogManager::Instance().GetAllActiveDialogs("SpecializationDialog"_sym))
            all += ShownTexts(*open).find("Door") != std::string::npos ? "Door " : "Lamp ";
        return all;
    };
    // The level 80 question is not open yet; it waits until the one for level 60 is answered.
    ASSERT_EQ(questions(), "Door Door ");
    Run(1);
    FindButton(*engine::DialogManager::Instance().GetActiveDialog<SpecializationDialog>(), "Select")->Clicked();
    Run(2);
    // One answer has closed both Door dialogs and let the next question through once, and the hero
    // holds a single choice rather than two.
    EXPECT_EQ(questions(), "Lamp ");
    EXPECT_EQ(hero.GetChosenSpecializationUpgrades().size(), 1u);
}

TEST_F(ConsoleMenuWorld, SpecializationsIgnorePressesMeantForTheBattle)
{
    Begin(R"({"upgrade_defines": [{"id": 12, "hero_id": 1001, "default_enabled": 1, "required_level": 60,
        "specialization_name": "Door", "effect": "health_mult,100"}]})");
    const std::vector<UpgradeDef*> choices{GetHero(1001).UpgradeById(Party(), 12)};
    // No upgrade here has the id 0, so 0 means that nothing was chosen.
    std::int32_t chosen = 0;
    engine::Dialog& dialog = OpenDialog<SpecializationDialog>(engine::UseLayer::Dialogs, choices,
        Bind(Party().Controller(), [&](UpgradeDef* upgrade) { chosen = upgrade->ID; }), Party().Controller());
    // After 0.6 seconds the dialog is up but not yet taking buttons, and the hidden bottom menu
    // shows that. A must not choose and B must not close it, as a player may still be pressing
    // them for the battle.
    Play(0.6f);
    EXPECT_FALSE(dialog.BottomContextMenu()->Visible());
    for (const engine::GamepadButton button : {engine::GamepadButton::A, engine::GamepadButton::B})
        Press(button);
    EXPECT_TRUE(chosen == 0 && !dialog.IsHiding());
    // With 0.4 seconds more the menu is visible, and the same A press now chooses 12.
    Play(0.4f);
    EXPECT_TRUE(dialog.BottomContextMenu()->Visible());
    Press(engine::GamepadButton::A);
    EXPECT_EQ(chosen, 12);
    Play(1);
}
