/*
 * Opens the achievements dialog on a small set of achievements and checks which rows it lists in
 * each tab, how collapsing works and whether the gamepad selection survives a rebuilt list. The
 * fixture defines the achievements, starts a party, marks two as earned and only then shows the
 * dialog. The tests press buttons by name and read the result back from the texts on screen,
 * sorted by position. The last test builds a panel directly and drives it through the shared
 * GamepadManager.
 */
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/achievements/new_achievements_panel.h"
#include "game/dialogs/collections/achievement_box.h"
#include "game/dialogs/collections/achievement_header.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_special_events.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

namespace
{

// Sets up the dialog for each test and offers helpers that search the drawables under root by
// their text.
class AchievementsDialogTest : public BattleParty
{
protected:
    AchievementsDialogTest()
    {
        Logs = false;
        // The kill achievements are defined out of order, with the goals 1000, 10 and 100, so the
        // list has to sort them by goal to read First, Second, Third. Secret is hidden and asks
        // for the same count as Loose, which makes it the earlier step of that chain. Two
        // achievements belong to different events.
        Define(R"({"achievement_defines": [
            {"id": 1, "name": "Third", "requirements": "MonsterKills>=1000", "properties": {"category": "Battle"}},
            {"id": 2, "name": "First", "requirements": "MonsterKills>=10", "properties": {"category": "Battle"},
                "effect": "global_dps_multiplier_mult,10"},
            {"id": 3, "name": "Second", "requirements": "MonsterKills>=100", "properties": {"category": "Battle"}},
            {"id": 4, "name": "Secret", "requirements": "Clicks>=1", "properties": {"hidden": true}},
            {"id": 5, "name": "Loose", "requirements": "Clicks>=5"},
            {"id": 6, "name": "Boss", "requirements": "BossKills>=1", "properties": {"category": "Bosses"},
                "effect": "global_dps_multiplier_mult,20"},
            {"id": 7, "name": "Soup", "requirements": "Resets>=1", "properties": {"category": "Fair", "for_event": 5}},
            {"id": 8, "name": "Boots", "requirements": "GoldFinds>=1",
                "properties": {"category": "Fair", "for_event": 6}}]})");
        Begin({.heroes = {{.id = 1001}}});
        // Bit 2 and bit 6 stand for the achievements with ids 2 and 6, First and Boss. The dialog
        // is shown last, when the earned ones are already known.
        SetUnlocked(1 << 2 | 1 << 6);
        MakeDialogLayers(*root);
        GameDialogs::Instance().ShowAchievementsDialog(Party().Controller());
    }

    // Replaces the earned achievements with the given bits, where bit n is the achievement with id
    // n. The active state is reset before the new data is read and set up again after it.
    static void SetUnlocked(std::int32_t bits)
    {
        UserAchievementHandler& user = UserData::Instance().AchievementHandler();
        user.ResetActive();
        user.ReadData(*Json::Parse(base::Concat(R"({"achievement": [)", bits, "]}")));
        user.InitActive();
    }
    void Click(std::string_view button)
    {
        // Searches the whole tree under root. When the button is missing, the assertion leaves
        // just this helper, and the calling test goes on.
        engine::DrawableButton* const found = FindButton(*root, button);
        ASSERT_TRUE(found) << button;
        found->Clicked();
    }
    // The names of categories and achievements, from the first to the last.
    std::string Shown()
    {
        // Pairs are sorted by place first, so the names come in reading order whatever the order
        // of the children.
        std::vector<std::pair<std::int32_t, std::string>> found;
        Collect(*root, found);
        std::ranges::sort(found);
        std::string names;
        for (const auto& [place, name] : found)
            names += name + " ";
        return names;
    }
    static void Collect(engine::Drawable& in, std::vector<std::pair<std::int32_t, std::string>>& found)
    {
        // Texts not listed here are skipped, so a new achievement or category in the data has to
        // be added as well, or Shown will not mention it.
        constexpr std::string_view known[]{"Battle", "Bosses", "Fair", "Other", "First", "Second", "Third", "Secret",
            "Loose", "Boss", "Soup", "Boots"};
        // One number for the place on screen: y counts 2000 times as much as x, so a higher row
        // comes first and within a row the one further left, as long as x stays below 2000.
        if (std::ranges::find(known, in.Text()) != std::end(known))
            found.emplace_back(in.ScreenY() * 2000 + in.ScreenX(), in.Text());
        for (engine::Drawable* const child : in.GetAllChildren())
            Collect(*child, found);
    }
    // True if the drawable or anything below it has exactly this text; a part of a longer text
    // isn't enough.
    bool Says(engine::Drawable& in, std::string_view text)
    {
        return in.Text() == text
            || std::ranges::any_of(in.GetAllChildren(), [&](engine::Drawable* child) { return Says(*child, text); });
    }
};

}

TEST_F(AchievementsDialogTest, AreListedUpToTheNextOfEachChain)
{
    // First is earned and Second is the next goal, so Third, two steps away, isn't listed yet.
    EXPECT_EQ(Shown(), "Battle First Second Bosses Boss "); // the secret one hides the next clicks
    EXPECT_TRUE(Says(*root, "Completed 2/7"));
    EXPECT_TRUE(Says(*root, "Bonus 32% increase to all valdrun damage")); // 1.1 x 1.2
    // An effect on gold adds nothing to the damage bonus.
    EXPECT_EQ(NewAchievementsPanel::GetDpsBoostFromEffect("gold_multiplier_mult,10"), 0);
    // Searches the shown texts anew at each call, since switching tabs changes them.
    const auto hasBars = [this] { return ShownTexts(*root).find("Total Complete") != std::string::npos; };
    EXPECT_TRUE(hasBars());
    Click("Earned");
    EXPECT_FALSE(hasBars()) << "all of them would be full";
    EXPECT_EQ(Shown(), "Battle First Bosses Boss ");
    Click("In Progress");
    // Bosses is gone altogether: its one achievement is earned, and a category without rows gets
    // no header.
    EXPECT_EQ(Shown(), "Battle Second ");
    // Set before the tab is opened. Both event achievements are listed, also the one for event 5.
    UserData::Instance().SpecialEvents().NextEventId = 6;
    Click("Events");
    EXPECT_EQ(Shown(), "Fair Soup Boots ");
}

TEST_F(AchievementsDialogTest, CollapseInEachTabByItself)
{
    // Collapsing leaves just the headers, and only in the tab where it was pressed: Earned still
    // opens expanded, and going back to All finds it collapsed as before.
    Click("Collapse All");
    EXPECT_EQ(Shown(), "Battle Bosses ");
    Click("Earned");
    EXPECT_EQ(Shown(), "Battle First Bosses Boss ");
    Click("All");
    EXPECT_EQ(Shown(), "Battle Bosses ");
    Click("Expand All");
    EXPECT_EQ(Shown(), "Battle First Second Bosses Boss ");
}

TEST_F(AchievementsDialogTest, CollapseUnderTheGamepad)
{
    // Switched on before the panel is made, so the panel is built and filled with the setting in
    // place.
    engine::EngineSettings::Instance().IsConsole = true;
    const auto panel = New<NewAchievementsPanel>();
    root->addChild(panel);
    panel->Layout(800, 300);
    panel->Init(Party().Controller(), NewAchievementsPanel::Showing::All);
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    // The button press goes to those elements of the panel that own others, before any row gets
    // selected.
    for (engine::IGamepadElement* const list : gamepad.GetAllChildrenElements(*panel))
        if (dynamic_cast<engine::IGamepadElementOwner*>(list))
            list->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    // Rows are a mix of headers and boxes; the cast gives null for a box, which the condition then
    // skips.
    for (engine::IGamepadElement* const row : panel->ShownRows())
        if (auto* const header = dynamic_cast<AchievementHeader*>(row); header && Says(*header, "Bosses"))
            gamepad.SelectElement(header);
    for (const bool collapsed : {true, false}) {
        panel->SetCollapseAll(collapsed);
        // The selected element is fetched again after each change and checked by its text, because
        // the header may be another object once the rows are rebuilt.
        auto* const header = dynamic_cast<AchievementHeader*>(gamepad.SelectedElement());
        EXPECT_TRUE(header && Says(*header, "Bosses")) << collapsed;
    }

    // The loop above ended with the categories expanded, so the box for Boss is among the rows
    // again and can be selected.
    for (engine::IGamepadElement* const row : panel->ShownRows())
        if (auto* const box = dynamic_cast<AchievementBox*>(row); box && Says(*box, "Boss"))
            gamepad.SelectElement(box);
    // Earning achievement 3 makes Third the next goal, which adds a row above Boss. The user's
    // data is updated before the event is fired, so the panel finds the new state when it reacts.
    SetUnlocked(1 << 2 | 1 << 3 | 1 << 6);
    UserData::Instance().EventDispatcher().FireAchievementUnlocked(
        *OstvarsGameDataSet::Instance().AchievementDefines().Get(3));
    auto* const box = dynamic_cast<AchievementBox*>(gamepad.SelectedElement());
    EXPECT_TRUE(box && Says(*box, "Boss")) << "the third of the battles is listed before it now";
}
