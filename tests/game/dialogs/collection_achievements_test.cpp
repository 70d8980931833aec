/*
 * Tests the achievement pages of the collection: which rows are listed and in what order, how the
 * gamepad moves among them, and how hidden achievements are counted. The fixture defines four
 * achievements in two categories and lays out a panel with them. Tests then click buttons or move
 * the gamepad, and read the result back from the texts in the display tree or from the type of the
 * selected element. The summary handler keeps its own figures, so it is refreshed after the user's
 * data changes.
 */
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/lists/filter_display_item.h"
#include "game/dialogs/collections/achievement_header.h"
#include "game/dialogs/collections/collection_achievement_panel.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/achievement_summary_handler.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class CollectionAchievements : public BattleParty
{
protected:
    // Soup belongs to an event and Secret is hidden; the other two are plain. The achievements and
    // the party must be there before Layout, which gives the panel its rows.
    CollectionAchievements()
    {
        Logs = false;
        Define(R"({"achievement_defines": [
            {"id": 1, "name": "Soup", "requirements": "Resets>=1", "properties": {"category": "Fair", "for_event": 5}},
            {"id": 2, "name": "Kills", "requirements": "MonsterKills>=100", "properties": {"category": "Battle"}},
            {"id": 3, "name": "Bosses", "requirements": "BossKills>=10", "properties": {"category": "Battle"}},
            {"id": 4, "name": "Secret", "requirements": "Resets>=9",
                "properties": {"category": "Battle", "hidden": true}}]})");
        Begin({.heroes = {{.id = 1001}}});
        root->addChild(panel);
        panel->Layout(1260, 620);
    }

    // Does nothing if there is no such button, so a missing one shows up only in the check that
    // follows.
    void Click(std::string_view button)
    {
        if (engine::DrawableButton* const found = FindButton(*root, button))
            found->Clicked();
    }
    // The names of categories and achievements, from the first to the last.
    std::string Shown() const
    {
        // Sorts by height on the screen, then by name for rows of equal height, so the order in
        // the display tree doesn't matter. Each name is followed by a space, the last one too.
        std::vector<std::pair<std::int32_t, std::string>> found;
        Collect(*panel, found);
        std::ranges::sort(found);
        std::string names;
        for (const auto& [y, name] : found)
            names += name + " ";
        return names;
    }
    // Goes through the whole tree below the given element and compares complete texts, so a name
    // inside a longer text isn't found.
    static void Collect(const engine::Drawable& in, std::vector<std::pair<std::int32_t, std::string>>& found)
    {
        for (const char* const name : {"Fair", "Battle", "Soup", "Kills", "Bosses", "Secret"})
            if (in.Text() == name)
                found.emplace_back(in.ScreenY(), name);
        for (const engine::Drawable* const child : in.GetAllChildren())
            Collect(*child, found);
    }

    // Created before the constructor's body runs, and so before the achievements are defined.
    const Ref<CollectionAchievementPanel> panel = New<CollectionAchievementPanel>();
};

// Secret is missing even from the expanded list, because it is hidden and not yet unlocked. Bosses
// comes before Kills although it is defined after it.
TEST_F(CollectionAchievements, AreListedByCategory)
{
    EXPECT_EQ(Shown(), "Battle Fair "); // events come last
    Click("Expand All");
    EXPECT_EQ(Shown(), "Battle Bosses Kills Fair Soup ");
    Click("Collapse All");
    EXPECT_EQ(Shown(), "Battle Fair ");
}

TEST_F(CollectionAchievements, KeepTheGamepadOnTheCategoryItOpens)
{
    // The fixture has already laid the panel out once, so the switch to console needs a second
    // Layout to take effect.
    engine::EngineSettings::Instance().IsConsole = true;
    panel->Layout(1260, 620); // makes rows for gamepads
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    // ASSERT_TRUE leaves only this lambda, not the test, but it keeps a null element from being
    // used.
    const auto pressA = [](engine::IGamepadElement* element) {
        ASSERT_TRUE(element);
        element->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    };
    // The header must contain exactly one known name, "Fair". If nothing or something other than a
    // header is selected, the list stays empty and the answer is false.
    const auto isOnFair = [&] {
        const auto* const header = dynamic_cast<AchievementHeader*>(gamepad.SelectedElement());
        std::vector<std::pair<std::int32_t, std::string>> names;
        if (header)
            Collect(*header, names);
        return names.size() == 1 && names[0].second == "Fair";
    };
    for (engine::IGamepadElement* const element : gamepad.GetAllChildrenElements(*panel))
        if (dynamic_cast<engine::IGamepadElementOwner*>(element)) // enters the list
            pressA(element);
    // Moves on from Battle to Fair, the second of the two closed categories.
    gamepad.ShiftElement(1, false);
    ASSERT_TRUE(isOnFair());
    // The first press opens the category and the second closes it. The selection has to stay on
    // Fair both times, or the second press would go to another row.
    for (const char* const shown : {"Battle Fair Soup ", "Battle Fair "}) {
        pressA(gamepad.SelectedElement());
        EXPECT_EQ(Shown(), shown);
        EXPECT_TRUE(isOnFair());
    }
}

// The buttons stand on the right above the list, the filter to their left.
TEST_F(CollectionAchievements, LeadTheGamepadToTheButtonsOnlyUpwards)
{
    engine::EngineSettings::Instance().IsConsole = true;
    const auto header = New<HeaderBar>();
    const auto page = New<StatPanel>(*header);
    root->addChild(page);
    page->Layout(1260, 620);
    page->Init(*UserData::Instance().CompletionHandler().GetHandler<AchievementSummaryHandler>());
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    gamepad.PushOwner(*page);
    // Offers the movement to the page first and hands it to the manager only if the page doesn't
    // take it. The result names the kind of element that is then selected.
    const auto push = [&](float x, float y) {
        const Vector2 stick{x, y};
        if (!page->OnGamepadOwnerAxis(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, stick))
            gamepad.Moved(stick, false);
        const engine::IGamepadElement* const selected = gamepad.SelectedElement();
        return dynamic_cast<const AchievementHeader*>(selected)        ? "category"
            : dynamic_cast<const engine::FilterDisplayItem*>(selected) ? "filter"
            : dynamic_cast<const engine::DrawableButton*>(selected)    ? "button"
                                                                       : "other";
    };
    // Each push starts where the last one ended, so the order matters. Pushing right in the list
    // stays there instead of jumping to the buttons; the way leads up to the filter and then
    // right. Up from a button stays on the buttons, and down returns to the list.
    EXPECT_STREQ(push(1, 0), "category");
    EXPECT_STREQ(push(0, 1), "filter");
    EXPECT_STREQ(push(1, 0), "button");
    EXPECT_STREQ(push(0, 1), "button");
    EXPECT_STREQ(push(0, -1), "category");
    // The manager outlives the test, so the page pushed above is taken off again.
    gamepad.RemoveOwner(*page);
}

TEST_F(CollectionAchievements, CountHiddenOnesOnceTheyAreUnlocked)
{
    auto& handler = *UserData::Instance().CompletionHandler().GetHandler<AchievementSummaryHandler>();
    handler.Refresh();
    // Three of the four count, since Secret is hidden and still locked.
    EXPECT_EQ(handler.GetProgressString(false), "0/3");
    UserAchievementHandler& user = UserData::Instance().AchievementHandler();
    user.ResetActive();
    // The number is a set of bits with the id as position: 20 is 16 + 4, so bits 4 and 2 are set.
    user.ReadData(*Json::Parse(R"({"achievement": [20]})")); // 2 and 4
    user.InitActive();
    // Secret now counts both as done and in the total, which turns 0/3 into 2/4.
    handler.Refresh();
    EXPECT_EQ(handler.GetProgressString(false), "2/4");
    // The panel was laid out while Secret was still locked, yet expanding it must list the new
    // row.
    Click("Expand All");
    EXPECT_EQ(Shown(), "Battle Bosses Kills Secret Fair Soup ");
}

}
