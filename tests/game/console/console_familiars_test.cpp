/*
 * Walks the familiars page of the console menu with a simulated gamepad and checks which card is
 * selected and what the account's familiars end up doing. SetUp supplies the definitions; a test
 * that needs owned familiars then calls Own before it opens the page. From there Press and Push
 * steer while Play lets time pass, so that dialogs and lists can catch up before the next check.
 * The account is a singleton, so the page and the checks look at the same familiars.
 */
#include "game/battle/ostvars_game_controller.h"
#include "game/console/panels/familiars/console_familiar_card.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;
using Mode = ConsoleMenuMode;

namespace
{

// An account with two of three familiars, the first with two skins; one more is never sold.
class ConsoleFamiliars : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        Begin(
            R"({"familiar_defines": [{"id": 1, "name": "Hum", "graphic_id": 1}, {"id": 2, "name": "Latch", "graphic_id": 1},
                {"id": 3, "name": "Drip", "graphic_id": 1, "cost": {"soft_currency": 600}},
                {"id": 4, "name": "Secret", "graphic_id": 1, "properties": {"show_only_if_owned": true}}],
            "familiar_skin_defines": [{"id": 7, "name": "Red", "familiar_id": 1, "graphic_id": 1},
                {"id": 8, "name": "Blue", "familiar_id": 1, "graphic_id": 1}]})");
    }
    void Own(const char* familiars)
    {
        // The account is filled before the display loads its data, otherwise the display would
        // start from what was there earlier.
        UserData::Instance().FamiliarHandler().ReadData(*Json::Parse(familiars));
        FamiliarDisplay& shown = Party().Controller()->GetFamiliarDisplay();
        shown.LoadFamiliarData();
        shown.Init(false);
    }
    // The result is dereferenced unchecked, so the id has to be one that Own or AddFamiliar gave
    // to the account.
    static FamiliarDef& Mine(std::int32_t id) { return *UserData::Instance().FamiliarHandler().GetFamiliarByID(id); }
    // Gives an empty name if no familiar card is selected. The places of work are such cards too,
    // which is why "Player Attack" can be an answer.
    static std::string Chosen()
    {
        return Selected<ConsoleFamiliarCard>() ? Selected<ConsoleFamiliarCard>()->Name() : "";
    }
};

}

TEST_F(ConsoleFamiliars, TellsWhereTheyComeFrom)
{
    Open(Mode::Familiars);
    EXPECT_EQ(engine::GamepadManager::Instance().SelectedElement(), nullptr);
    EXPECT_TRUE(Shows(*root, "Unlock Familiars by reaching area 66 in any campaign!"));
    Press(GamepadButton::B);
    Play(1);
    // With this state completed the page lists familiars instead of telling how to unlock them.
    UserData::Instance().CompletedProtipTutorialStates.Add("familiars"_sym);
    Open(Mode::Familiars);
    EXPECT_EQ(Chosen(), "Hum") << "to be bought";
    EXPECT_FALSE(Shows(*root, "Secret"));
}

TEST_F(ConsoleFamiliars, GivesThemWork)
{
    Own(R"({"familiars": [{"familiar_id": 1}, {"familiar_id": 2}], "unlocked_familiar_skins": [7, 8]})");
    Open(Mode::Familiars);
    Press(GamepadButton::A);
    EXPECT_FALSE(Mine(1).IsAssigned()) << "that is done below";
    Push({0, -1});
    Play(0.5);
    EXPECT_EQ(Chosen(), "Player Attack");
    // Both rounds fill the same place. In the first nobody has work, so Hum is offered first; in
    // the second Hum is busy and Latch comes before him.
    for (const std::int32_t id : {1, 2}) {
        Press(GamepadButton::A);
        Play(1);
        EXPECT_EQ(Chosen(), id == 1 ? "Hum" : "Latch") << "those without work first";
        Press(GamepadButton::A);
        Play(1);
        EXPECT_EQ(Mine(id).Assignment, AssignmentType::Clicks);
        EXPECT_EQ(Chosen(), "Player Attack") << "the same place as before";
    }
    EXPECT_FALSE(Mine(1).IsAssigned()) << "the other one took the place";
    Push({0, 1});
    Play(0.5);
    Push({1, 0});
    EXPECT_EQ(Chosen(), "Latch");
    Press(GamepadButton::A);
    EXPECT_FALSE(Mine(2).IsAssigned());
}

TEST_F(ConsoleFamiliars, OffersThoseThatComeMeanwhile)
{
    Own(R"({"familiars": [{"familiar_id": 1}]})");
    Open(Mode::Familiars);
    Push({0, -1});
    Press(GamepadButton::A);
    Play(1);
    // Latch arrives while the choice is already open, so the open list has to take him in.
    UserData::Instance().FamiliarHandler().AddFamiliar(2);
    Play(0.1f);
    Push({1, 0});
    EXPECT_EQ(Chosen(), "Latch");
}

TEST_F(ConsoleFamiliars, ChangesSkins)
{
    Own(R"({"familiars": [{"familiar_id": 1}], "unlocked_familiar_skins": [7, 8]})");
    Open(Mode::Familiars);
    // X goes from skin to skin: 7, 8, then none, told as 0 because SkinDef is null, then 7 again.
    for (const std::int32_t skin : {7, 8, 0, 7}) {
        Press(GamepadButton::X);
        Play(0.1f);
        EXPECT_EQ(Mine(1).SkinDef ? Mine(1).SkinDef->ID : 0, skin);
    }
}
