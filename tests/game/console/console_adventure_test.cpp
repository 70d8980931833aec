/*
 * Drives the pages of the console menu, and the dialog that offers adventures at a place, with
 * simulated gamepad input. The outcome is read from the dialogs that are open, from the tree of
 * drawables and from the calls that reached the server. Input alone isn't enough for much of this:
 * a held button needs time played between down and up, and several displays catch up only after a
 * Play. The calls are collected in one string, which WasAsked empties when it looks.
 */
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/dialogs/request_dialogs.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_selector_row.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/collections/achievement_box.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/game/console/console_menu_world.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;
using engine::GamepadButton;
using engine::GamepadButtonMode;
using engine::GamepadManager;
using Mode = ConsoleMenuMode;

namespace
{

class ConsoleAdventure : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        // Adventure 52 is a variant of 51, which the filter for locked variants relies on. The
        // achievements fall into two categories, one in Road and three in Field, and the milestone
        // page is counted by that.
        Begin(R"({"campaign_defines": [{"id": 50, "name": "Lamps"}], "adventure_defines": [
                {"id": 51, "campaign_id": 50, "name": "Road", "description": "Long."},
                {"id": 52, "campaign_id": 50, "name": "Bell", "variant_adventure_id": 51},
                {"id": 54, "campaign_id": 50, "name": "Bog"}],
            "achievement_defines": [
                {"id": 1, "name": "First Boss", "requirements": "BossKills>=10", "properties": {"category": "Road"}},
                {"id": 2, "name": "First Burr", "requirements": "MonsterKills>=10",
                    "properties": {"category": "Field"}},
                {"id": 3, "name": "First Nut", "requirements": "Clicks>=10", "properties": {"category": "Field"}},
                {"id": 4, "name": "First Mile", "requirements": "Resets>=1", "properties": {"category": "Field"}}]})");
    }
    // The time has to pass between down and up, because the tests tell a short hold (0.8 seconds)
    // from one that is long enough (1.2).
    static void Hold(GamepadButton button, float seconds)
    {
        GamepadManager::Instance().ButtonPressed(button, GamepadButtonMode::Down);
        Play(seconds);
        GamepadManager::Instance().ButtonPressed(button, GamepadButtonMode::Up);
    }
    // Looks at a node's own alpha and goes into its children regardless, so a picture inside a
    // faded parent is still counted.
    static std::size_t Count(std::string_view graphic, const engine::Drawable& in)
    {
        std::size_t count = in.GraphicName() == graphic && in.Alpha() > 0;
        for (const engine::Drawable* const child : in.GetAllChildren())
            count += Count(graphic, *child);
        return count;
    }
    static std::size_t CountFocusFrames(const engine::Drawable& in) { return Count("UI_BorderGreenSelect", in); }
    // Plays small steps until the server is done, then searches what was asked since the last look
    // and forgets it. A second question about the same stretch finds nothing, so look once for
    // each step of a test.
    bool WasAsked(std::string_view call)
    {
        server.Await([] { Play(0.01f); });
        return std::exchange(asked, {}).find(call) != std::string::npos;
    }
};

}

TEST_F(ConsoleAdventure, IsCompletedByWhoHoldsA)
{
    const ConsoleModalMenuDialog& menu = Open(Mode::Adventure);
    Hold(GamepadButton::A, 0.8f);
    Play(1);
    EXPECT_FALSE(WasAsked("saveuserdetails"));
    // With a required area of 50 the same 1.2 seconds must do nothing. They succeed further down,
    // once the requirement is lifted, which shows that the area and not the length of the hold was
    // in the way.
    Party().Controller()->CurrentRules()->ForceResetArea = 50;
    Hold(GamepadButton::A, 1.2f);
    EXPECT_FALSE(WasAsked("saveuserdetails")) << "it has to go on until there";
    Party().Controller()->CurrentRules()->ForceResetArea.reset();
    Hold(GamepadButton::A, 1.2f);
    // Pressed after the adventure was ended: neither button may close the menu now.
    for (const GamepadButton button : {GamepadButton::Y, GamepadButton::B})
        Press(button);
    EXPECT_EQ(engine::DialogManager::Instance().GetTopDialog(), &menu) << "the results are on their way";
    EXPECT_TRUE(WasAsked("saveuserdetails"));
}

TEST_F(ConsoleAdventure, CanBeForcedToAnEnd)
{
    ConsoleModalMenuDialog& menu = Open(Mode::Adventure);
    // After this, B, Y, the bumper and Select neither close the menu nor turn its page.
    menu.ForceComplete();
    for (const GamepadButton button :
        {GamepadButton::B, GamepadButton::Y, GamepadButton::RightBump, GamepadButton::Select})
        Press(button);
    Play(1);
    EXPECT_EQ(engine::DialogManager::Instance().GetTopDialog(), &menu);
    EXPECT_EQ(menu.CurrentMode(), Mode::Adventure);
    // This requirement stops a normal completion in the test above. A forced end has to get past
    // it, or the player would be stuck in the menu.
    Party().Controller()->CurrentRules()->ForceResetArea = 50;
    Hold(GamepadButton::A, 1.2f);
    EXPECT_TRUE(WasAsked("saveuserdetails")) << "there is no other way out";
}

// It is the first page of the menu, which also opens while the server is silent.
TEST_F(ConsoleAdventure, DoesntKeepThePlayerWaitingForItsSmallMap)
{
    // Lets requests show their loading box, so that its absence below means something.
    engine::RequestBoxes::Install(New<engine::RequestDialogs>());
    Party().ObjectiveHandler().CurrentAdventure()->LocationID = 1;
    GameDialogs::Instance().ShowConsoleModalMenuDialog(Party().Controller(), Mode::Adventure);
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    // Looked for before WasAsked lets the server answer, as a box would stand there during the
    // wait.
    EXPECT_FALSE(dialogs.GetActiveDialog<engine::LoadingTextBox>(engine::UseLayer::DialogsOver));
    EXPECT_TRUE(WasAsked("getcampaigndetails"));
}

TEST_F(ConsoleAdventure, TicksItsObjectivesWhenTheyAreMet)
{
    const ConsoleModalMenuDialog& menu = Open(Mode::Adventure);
    EXPECT_EQ(Count("ConsoleBulletCross", menu), 1);
    // Changes the objective while the menu is already open, so the page has to notice it by itself
    // and swap the cross for the tick.
    Party().ObjectiveHandler().SetObjectiveCompletedLocal(true); // the battle goes on meanwhile
    Play(0.1f);
    EXPECT_EQ(Count("ConsoleBulletCross", menu), 0);
    EXPECT_EQ(Count("ConsoleCheckboxSelect", menu), 1);
}

TEST_F(ConsoleAdventure, HasMilestonesOnAPageOfTheirOwn)
{
    Open(Mode::Milestones);
    // The first entry has nothing to enter, so A leaves the selection in the list of pages; the
    // second leads into the achievements.
    Push({0, -1});
    Press(GamepadButton::A);
    EXPECT_TRUE(Selected<ConsoleSelectorRow>()) << "nothing is earned yet";
    Push({0, -1});
    Press(GamepadButton::A);
    ASSERT_TRUE(Selected<AchievementRow>());
    const auto count = [] { return GamepadManager::Instance().ActiveOwner()->GetAllGamepadElements().size(); };
    // Two categories and four achievements. Closing Field takes away its three (6 - 3 = 3), X
    // closes Road as well (2), and Y opens both again (6).
    EXPECT_EQ(count(), 6);
    const engine::IGamepadElement* const category = Selected<AchievementRow>();
    Push({0, -1});
    EXPECT_TRUE(Selected<AchievementBox>()) << "it stands below its category, at the side";
    Push({1, 0});
    // Field's three boxes stand in lines of two and one. From the second column there is nothing
    // straight below, and the stick has to settle for the box at the left instead of skipping the
    // line.
    Push({0, -1});
    EXPECT_TRUE(Selected<AchievementBox>()) << "the next line is shorter";
    Push({0, -1});
    EXPECT_FALSE(Selected<AchievementBox>());
    // Back over the two lines of boxes to the row of Field, the same way as down.
    for (std::int32_t i = 0; i < 3; ++i)
        Push({0, 1});
    EXPECT_EQ(Selected<AchievementRow>(), category);
    // Closing the category under the selection must not make its row jump.
    const float place = Selected<AchievementRow>()->Y();
    Press(GamepadButton::A); // closes the category
    EXPECT_EQ(count(), 3);
    EXPECT_EQ(Selected<AchievementRow>()->Y(), place);
    Press(GamepadButton::X);
    EXPECT_EQ(count(), 2);
    Press(GamepadButton::Y);
    EXPECT_EQ(count(), 6);
    Push({0, -1});
    const engine::IGamepadElement* const achievement = Selected<AchievementBox>();
    ASSERT_TRUE(achievement);
    Press(GamepadButton::B);
    EXPECT_TRUE(Selected<ConsoleSelectorRow>());
    Press(GamepadButton::A);
    // Compares the object itself, so the page must keep its boxes and its selection while the
    // player is in the list of pages.
    EXPECT_EQ(Selected<AchievementBox>(), achievement) << "the player comes back to where they were";
}

TEST_F(ConsoleAdventure, ShowsWhatBoostsTheParty)
{
    ConsoleModalMenuDialog& menu = Open(Mode::Buffs);
    EXPECT_TRUE(Shows(menu, "No buffs are currently active."));
    ActiveBuffsBar2& bar = Party().Screen()->GetUIController()->GetTopBar().ActiveBuffBar();
    // Added empty and filled in afterwards, so a menu that read the box just once, when it was
    // added, would miss its name.
    ActiveBuffBox& box = bar.AddBuffBox({});
    box.Init({.Name = "Soup"}); // after the bar has told of it
    Play(2);
    EXPECT_TRUE(Shows(menu, "Soup"));
    box.Init({.Name = "Soup", .EffectDescription = "2 bowls"}); // its ability has grown
    Play(2);
    EXPECT_TRUE(Shows(menu, "2 bowls"));
    // A removal has to show within 0.1 seconds, while changes inside a box were given two.
    bar.RemoveBuffBox(&box);
    Play(0.1f);
    EXPECT_FALSE(Shows(menu, "Soup"));
    EXPECT_TRUE(Shows(menu, "No buffs are currently active."));
}

TEST_F(ConsoleMenuWorld, ShowsWhatTheTrialsDoToTheParty)
{
    // Eve is the active player, at index 0, with hero 1001. That hero's trials_effect_id leads to
    // effect 900, whose description the page has to show.
    constexpr std::string_view account = R"({"trials_data": {"active_campaign_id": 7, "campaigns": [{"campaign_id": 7,
        "started": true, "ends_in": 60, "active_player_index": 0, "players": [{"name": "Eve", "hero_id": 1001}]}]}})";
    Begin(R"({"campaign_defines": [{"id": 25}], "adventure_defines": [{"id": 9001, "campaign_id": 25}],
            "hero_defines": [{"id": 1001, "properties": {"trials_effect_id": 900}}], "effect_defines": [{"id": 900,
                "effect_keys": [{"effect_string": "gold_multiplier_mult,100"}], "description": {"desc": "Twice the gold"}}]})",
        {.heroes = {{.id = 1001}}, .watched = true, .account = account});
    ConsoleModalMenuDialog& menu = Open(Mode::Buffs);
    const std::string shown = ShownTexts(menu);
    EXPECT_NE(shown.find("Twice the gold"), std::string::npos) << shown;
    // The same data once more. The texts must match to the letter, so an effect that was added
    // twice or lost would be noticed.
    UserData::Instance().TrialsHandler().ReadData(*Json::Parse(account));
    Play(0.1f);
    EXPECT_EQ(ShownTexts(menu), shown) << "news bring the same effects";
}

TEST_F(ConsoleAdventure, IsChosenAtItsPlace)
{
    // The user data goes into a copy, so the campaign in the shared data set isn't changed. The
    // copy must outlive the dialog's use of it, since the list below holds plain pointers to its
    // adventures.
    const Ref<CampaignDef> campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(50)->Copy();
    campaign->ReadUserData(*Json::Parse(R"({"available_adventure_ids": [51, 54], "locked_adventure_ids": [52]})"));
    std::vector<AdventureDef*> here;
    for (const Ref<AdventureDef>& adventure : campaign->Adventures())
        here.push_back(adventure);
    // The dialog is to open for a party that has no adventure at the moment.
    Party().ObjectiveHandler().EndAdventure();
    LocationAdventuresDialog& dialog
        = GameDialogs::Instance().ShowLocationAdventuresDialog(Party(), nullptr, here, true);
    Play(1);
    EXPECT_EQ(dialog.SelectedAdventure()->Name, "Road");
    Push({0, -1});
    EXPECT_EQ(dialog.SelectedAdventure()->Name, "Bell");
    // As long as the hold that sends the request for Bog further down, so the lock alone is what
    // stops it.
    Hold(GamepadButton::A, 1.2f);
    EXPECT_FALSE(WasAsked("setcurrentobjective")) << "it is locked";
    // Hides locked variants: Bell (52) leaves the list, the selection returns to Road, and the
    // next step down reaches Bog (54).
    Press(GamepadButton::X);
    EXPECT_TRUE(UserOptions::Instance().HideLockedVariants);
    EXPECT_EQ(dialog.SelectedAdventure()->Name, "Road");
    // The row that showed Bell may show another adventure now, so its frame has to go at once. The
    // frame of the new selection follows a moment later.
    EXPECT_EQ(CountFocusFrames(dialog), 0) << "rows are used again, for other adventures";
    Play(0.2f);
    EXPECT_EQ(CountFocusFrames(dialog), 1);
    Push({0, -1});
    EXPECT_EQ(dialog.SelectedAdventure()->Name, "Bog");

    bool mayClose = false;
    // Asked again at each attempt to close, so changing the variable is enough to let B through
    // later. Choosing an adventure doesn't depend on it.
    dialog.CanClose = base::Bind(&dialog, [&mayClose] { return mayClose; });
    Press(GamepadButton::B);
    EXPECT_FALSE(dialog.IsHiding());
    Hold(GamepadButton::A, 1.2f);
    EXPECT_TRUE(WasAsked("setcurrentobjective"));
    mayClose = true;
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(dialog.Active());
}

TEST_F(ConsoleAdventure, HasNoFiltersAtAPlaceWithoutAny)
{
    GameDialogs::Instance().ShowLocationAdventuresDialog(Party(), nullptr, {}, true);
    Play(1);
    // X and Y switch the filters elsewhere. The options are shared between places, so a press in
    // an empty list must not change what the player sees at the next one.
    Press(GamepadButton::X);
    Press(GamepadButton::Y);
    EXPECT_FALSE(UserOptions::Instance().HideLockedVariants);
    EXPECT_FALSE(UserOptions::Instance().HideCompletedVariants);
}
