/*
 * Drives the formation save dialog through its buttons, text fields and gamepad input while a
 * scripted server answers. The fixture starts a battle with two heroes and feeds four saves to the
 * save handler; a test then opens the dialog, acts on what it finds in the display tree and
 * compares the handler's data, the shown texts and the recorded calls. Open has to run before
 * anything that uses the dialog pointer. The answer string can be changed between requests, and
 * time passes only when frames are played, so a request can be held open while more clicks arrive.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_button_prompt.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/dialogs/formation_save/formation_save_dialog.h"
#include "game/dialogs/formation_save/formation_save_dialog_item.h"
#include "game/dialogs/formation_save/formation_save_star.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/battle/call_monster.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

class FormationSaveDialogs : public BattleParty
{
protected:
    FormationSaveDialogs()
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
        MakeDialogLayers(*root);
        // The ids run in a different order from the one the dialog shows, and the two saves
        // without a star are named "Beta" and "alpha", so that a list left in data order, or
        // sorted by character code, would differ from the expected one. A favorite of 0 means no
        // star; the others count from 1.
        Saves().ReadData(*Json::Parse(R"({"formation_saves_v2_max": 9, "formation_saves_v2_campaign_id": 901,
            "formation_saves_v2": [
                {"formation_save_id": 1, "campaign_id": 901, "favorite": 0, "name": "Beta", "formation": [1001]},
                {"formation_save_id": 2, "campaign_id": 901, "favorite": 3, "name": "Three", "formation": [1001]},
                {"formation_save_id": 3, "campaign_id": 901, "favorite": 1, "name": "One", "formation": [-1, 1002]},
                {"formation_save_id": 4, "campaign_id": 901, "favorite": 0, "name": "alpha", "formation": [1001]}]})"));
    }

    UserInstanceFormationSaveHandler& Saves() const { return Party().FormationSaveHandler(); }
    void Open(bool saveMode, std::int32_t star = -1)
    {
        // The reference returned here is kept as a plain pointer for the rest of the test. The
        // second of frames that follows gives the dialog time to finish opening before it is
        // searched or clicked.
        dialog = &GameDialogs::Instance().ShowFormationSaveDialog(Party().Controller(), saveMode, star);
        Play(1);
    }
    static void Play(float seconds)
    {
        // Time advances in steps of a tenth of a second, so Play(0.1f) is exactly one frame and
        // Play(1) is ten. Released objects are swept after each frame rather than at the end, as
        // they would be in a running game loop.
        for (float t = 0; t < seconds; t += 0.1f) {
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
            base::Object::Sweep();
        }
    }
    template <class T>
    static void Find(engine::Drawable& in, std::vector<T*>& found)
    {
        // A hidden node ends the search for its whole subtree, so the tests see what a player
        // could see. Results are appended parent first and then in child order; callers rely on
        // that order when they take front() or an index, and must pass an empty vector if they
        // want fresh results.
        if (!in.Visible())
            return;
        if (auto* const one = dynamic_cast<T*>(&in))
            found.push_back(one);
        for (engine::Drawable* const child : in.GetAllChildren())
            Find(*child, found);
    }
    std::vector<std::string> Names() const
    {
        // The names come in display order because Find walks the children in order, which lets the
        // tests check sorting without knowing positions.
        std::vector<FormationSaveDialogItem*> items;
        Find(*dialog, items);
        std::vector<std::string> names;
        for (const FormationSaveDialogItem* const item : items)
            names.push_back(item->Def()->Name);
        return names;
    }
    void Click(std::string_view label)
    {
        // The search starts at the root and not at the dialog, so buttons of a confirmation on
        // another layer are found too. If several buttons share a label, the first in tree order
        // is clicked: "Load" therefore means the topmost save.
        std::vector<engine::DrawableButton*> buttons;
        Find(*root, buttons);
        const auto found = std::ranges::find_if(buttons,
            [&](engine::DrawableButton* button) { return button->GetText() && button->GetText()->Text() == label; });
        // A failed ASSERT leaves just this helper, which avoids dereferencing end(); the calling
        // test goes on.
        ASSERT_NE(found, buttons.end()) << label;
        (*found)->Clicked();
        Play(1);
    }

    FormationSaveDialog* dialog = nullptr;
    std::string calls;
    std::string answer = R"({"success": true, "formation_save_id": 7})";
    // Captures this and reads the answer at the moment a call is answered. Both strings are
    // declared before the server, so they are still alive when it is destroyed. Names are logged
    // with a trailing space, so two calls read "SaveFormation SaveFormation ".
    tests::ServerAnswers server{[this](std::string_view call) {
        calls += base::Concat(call, " ");
        return answer;
    }};
};

TEST_F(FormationSaveDialogs, ListFavouritesFirstAndBringOneBack)
{
    Open(false);
    // Starred saves come first by star number, 1 before 3, and the rest by name without regard to
    // case. The first Load button then belongs to "One", which is why save 3 is expected below.
    EXPECT_THAT(Names(), testing::ElementsAre("One", "Three", "alpha", "Beta"));
    Click("Load");
    EXPECT_FALSE(dialog->Active());
    EXPECT_EQ(Saves().MostRecentFormation(), Saves().GetFormationDef(3));
}

TEST_F(FormationSaveDialogs, SayWhyNothingIsLoadedUnderAttack)
{
    CallMonster(Party(), {.Health = 1e9, .At = {0, 500}}); // behind the heroes
    Open(false);
    Click("Load");
    EXPECT_TRUE(dialog->Active());
    // A refused load must not be remembered as the most recent formation either.
    EXPECT_FALSE(Saves().MostRecentFormation());
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Monsters have reached the formation"));
}

TEST_F(FormationSaveDialogs, SaveUnderATrimmedName)
{
    Open(true, 1);
    std::vector<FormationSaveStar*> stars;
    Find(*dialog, stars);
    // Star indices in the dialog count from 0 while favorite numbers count from 1: index 1 stands
    // for favorite 2, which is free, and index 2 for favorite 3, which the save "Three" holds.
    EXPECT_EQ(stars[1]->State(), FormationSaveStar::StarState::Selected);
    EXPECT_EQ(stars[2]->State(), FormationSaveStar::StarState::Occupied);
    std::vector<engine::TextField*> fields;
    Find(*dialog, fields);
    // Two spaces are trimmed to nothing, so this click sends no request; the call log checked at
    // the end would otherwise hold a third entry.
    fields.front()->SetText("  ");
    Click("Save");
    EXPECT_TRUE(dialog->Active()); // a name is wanted
    fields.front()->SetText(" Boss ");
    // The request itself succeeds but the save is refused. The dialog then has to stay open with
    // the typed text untouched, spaces included, so that the player can try again.
    answer = R"({"success": true, "okay": false})";
    // Clicks twice while the request is still pending and then lets it be answered. Two runs make
    // four clicks but two calls, which shows that the second click of a pair is ignored and that
    // saving is possible again after a refusal.
    const auto save = [this] {
        Click("Save");
        Click("Save"); // before the answer
        server.Await([] { Play(0.1f); });
        Play(1);
    };
    save();
    EXPECT_TRUE(dialog->Active() && fields.front()->Text() == " Boss ");
    answer = R"({"success": true, "formation_save_id": 7})";
    save();
    EXPECT_FALSE(dialog->Active());
    EXPECT_EQ(calls, "SaveFormation SaveFormation ");
    // The answer holds just an id, so name and star come from what was entered. The assertion
    // protects the dereference on the next line.
    ASSERT_TRUE(Saves().GetFavoriteFormation(2));
    EXPECT_EQ(Saves().GetFavoriteFormation(2)->Name, "Boss");
}

TEST_F(FormationSaveDialogs, SayThatThereIsNoRoom)
{
    Saves().ReadData(*base::Json::Parse(
        R"({"formation_saves_v2_max": 1, "formation_saves_v2": [{"formation_save_id": 1, "campaign_id": 901}]})"));
    // No name is typed in this test, so the dialog has to offer a usable one itself; a blank name
    // would stop the request for another reason than the one tested.
    Open(true, 1);
    Click("Save");
    EXPECT_TRUE(dialog->Active());
    EXPECT_TRUE(Shows(*dialog, "No room. Delete a save or overwrite one."));
    EXPECT_EQ(calls, "");
    Saves().ReadData(*base::Json::Parse(R"({"formation_saves_v2": []})")); // nobody knows how many fit
    Click("Save");
    server.Await([] { Play(0.1f); });
    EXPECT_EQ(calls, "SaveFormation ");
}

TEST_F(FormationSaveDialogs, AskBeforeASaveIsGone)
{
    Open(true);
    std::vector<FormationSaveDialogItem*> items;
    // The first item is "One" with id 3, the save whose presence is checked after each answer to
    // the question.
    Find(*dialog, items);
    std::vector<engine::DrawableButton*> buttons;
    Find(*items.front(), buttons);
    // The delete button is recognised by its red background. The iterator is used again after
    // Cancel, so cancelling must leave the list items in place.
    const auto bin = std::ranges::find_if(
        buttons, [](engine::DrawableButton* button) { return button->BackgroundGraphicName() == "Button_SimpleRed"; });
    (*bin)->Clicked();
    Play(1);
    Click("Cancel");
    EXPECT_TRUE(Saves().GetFormationDef(3));
    (*bin)->Clicked();
    Play(1);
    Click("Delete");
    EXPECT_FALSE(Saves().GetFormationDef(3));
    EXPECT_THAT(Names(), testing::ElementsAre("Three", "alpha", "Beta"));
}

TEST_F(FormationSaveDialogs, StopWritingANameWhenTheyClose)
{
    Open(false);
    std::vector<FormationSaveDialogItem*> items;
    Find(*dialog, items);
    std::vector<engine::DrawableButton*> buttons;
    Find(*items.front(), buttons);
    // Starts renaming. Buttons are taken in tree order, so adding one ahead of it in the item
    // would shift this index.
    buttons[1]->Clicked(); // beside the name
    std::vector<engine::TextField*> fields;
    Find(*dialog, fields);
    ASSERT_EQ(fields.size(), 1u);
    // A weak reference turns false once the field is destroyed, whereas the plain pointer in the
    // vector would dangle.
    const base::Weak<engine::TextField> field = fields.front();
    dialog->Hide();
    Play(1);
    EXPECT_FALSE(field); // else it would keep the keyboard
}

TEST_F(FormationSaveDialogs, HaveTheButtonRightOfTheNameForAGamepad)
{
    // The console setting is made before the dialog opens, so the dialog is already a console one
    // when it is shown.
    engine::EngineSettings::Instance().IsConsole = true;
    Open(true);
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    gamepad.PushOwner(*dialog);
    gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {1, 0});
    // The cast gives null both when nothing is selected and when the selection is not a button, so
    // one assertion covers both.
    const auto* const button = dynamic_cast<engine::DrawableButton*>(gamepad.SelectedElement());
    ASSERT_TRUE(button && button->GetText());
    EXPECT_EQ(button->GetText()->Text(), "Save");
}

TEST_F(FormationSaveDialogs, PromptToSwitchPanelsWhileThereAreSaves)
{
    engine::EngineSettings::Instance().IsConsole = true;
    Open(true);
    const auto isPrompted = [this] { return ShownTexts(*dialog).find("Switch between panels") != std::string::npos; };
    // The prompt is checked before each of the four removals, so it must survive down to the last
    // save and vanish with it.
    for (const std::int32_t save : {1, 2, 3, 4}) {
        EXPECT_TRUE(isPrompted());
        std::vector<FormationSaveDialogItem*> items;
        Find(*dialog, items);
        // The items are gathered anew in each round because a removal changes the list. The first
        // item merely carries the call: in round one it shows save 3 while save 1 is removed.
        items.front()->OnRemove(*Saves().GetFormationDef(save));
        server.Await([] { Play(0.1f); });
    }
    EXPECT_FALSE(isPrompted());
}

TEST_F(FormationSaveDialogs, GiveTheSelectedSaveAGamepadsButtons)
{
    engine::EngineSettings::Instance().IsConsole = true;
    Open(false);
    std::vector<FormationSaveDialogItem*> items;
    Find(*dialog, items);
    for (FormationSaveDialogItem* const item : items) {
        std::vector<engine::DrawableButtonPrompt*> prompts;
        Find(*item, prompts);
        // "One" and "Three" have a star and show two prompts; "alpha" and "Beta" have none and
        // show a third.
        EXPECT_EQ(prompts.size(), item->Def()->Favorite > 0 ? 2u : 3u) << "only a save without a star can get one";
    }
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    gamepad.PushOwner(*dialog);
    // Asks the gamepad manager each time instead of keeping the item, since renaming can rebuild
    // the list. An empty result means that no save is selected.
    const auto selected = [&] {
        const auto* const item = dynamic_cast<FormationSaveDialogItem*>(gamepad.SelectedElement());
        return item ? item->Def()->Name : "";
    };
    const auto press = [&](engine::GamepadButton button) {
        gamepad.ButtonPressed(button, engine::GamepadButtonMode::Down);
        Play(0.1f);
    };
    // Two steps lead from the first save, "One", past "Three" to "alpha".
    gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {1, 0});
    gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {1, 0});
    EXPECT_EQ(selected(), "alpha");
    press(engine::GamepadButton::RightBump);
    std::vector<engine::TextField*> fields;
    Find(*dialog, fields);
    ASSERT_EQ(fields.size(), 1u);
    fields.front()->SetText(" ");
    // While the name field is open this button confirms the name; once the field is gone the same
    // button loads the selected save, as the last lines show.
    press(engine::GamepadButton::A);
    EXPECT_EQ(calls, "") << "a name is wanted";
    fields.front()->SetText("Omega");
    answer = R"({"success": true, "formation_save_id": 4})";
    press(engine::GamepadButton::A);
    server.Await([] { Play(0.1f); });
    // The new name moves the save from before "Beta" to after it, and the selection has to follow
    // the save rather than stay at the old position.
    EXPECT_THAT(Names(), testing::ElementsAre("One", "Three", "Beta", "Omega"));
    EXPECT_EQ(selected(), "Omega");
    press(engine::GamepadButton::A);
    EXPECT_EQ(Saves().MostRecentFormation(), Saves().GetFormationDef(4));
}

}
