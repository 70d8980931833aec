/*
 * Reads tutorial steps from JSON and checks what the definition makes of them: trees of start and
 * done conditions, blockers, the close button, whether the step is offered on consoles and where
 * its box stands. Trees are turned into text by Describe so that a table can hold the expected
 * ones.
 */
#include "game/tutorial/tutorial_state_def.h"

#include "base/scoped.h"
#include "engine/foundation/engine_settings.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

TutorialStateDef Read(std::string_view details)
{
    TutorialStateDef state;
    state.Name = "step";
    state.ReadFrom(*Json::Parse(details));
    return state;
}

// "and(a or(b !c))"
std::string Describe(const ConditionTree& tree)
{
    const auto children = [&] {
        std::string all;
        for (const ConditionTree& child : tree.Children)
            all += (all.empty() ? "" : " ") + Describe(child);
        return all;
    };
    switch (tree.Is) {
    case ConditionTree::Kind::And:
        return "and(" + children() + ")";
    case ConditionTree::Kind::Or:
        return "or(" + children() + ")";
    case ConditionTree::Kind::Not:
        // A negation has one child, so no brackets are needed; a doubled one shows as !!b.
        return "!" + children();
    case ConditionTree::Kind::Leaf:
        break;
    }
    std::string leaf(tree.Leaf.Name.Text());
    for (const std::string& parameter : tree.Leaf.Params)
        leaf += "," + parameter;
    return leaf;
}

}

TEST(TutorialStateDef, JoinsWhatItsButtonsMeanToItsConditions)
{
    // Closing the tutorial is joined as an alternative. A list means "and", so it becomes one
    // branch of a new "or": or(tutorial_closed and(a)). Where the conditions are an "or" already,
    // tutorial_closed is added to it.
    constexpr struct {
        std::string_view details, start, done;
    } cases[] = {
        {R"({"start_conditions": "gold,5", "done_conditions": ["a,1,2", {"or": ["b", "!c"]}]})", "gold,5",
            "and(a,1,2 or(b !c))"},
        {R"({"done_conditions": {"not": "!b"}})", "", "!!b"},
        {R"({"done_conditions": {"unknown": 1}})", "", ""},
        {R"({"finish_on_close_button": false})", "", "tutorial_closed"},
        {R"({"finish_on_close_button": 3, "done_conditions": ["a"]})", "", "or(tutorial_closed and(a))"},
        {R"({"finish_on_close_button": true, "done_conditions": {"or": ["a"]}})", "", "or(a tutorial_closed)"},
        {R"({"will_manually_complete": true, "start_conditions": "a"})", "and(state_not_started_before,step a)", ""},
    };
    for (const auto& [details, start, done] : cases) {
        const TutorialStateDef state = Read(details);
        EXPECT_EQ(state.StartConditions ? Describe(*state.StartConditions) : "", start) << details;
        EXPECT_EQ(state.DoneConditions ? Describe(*state.DoneConditions) : "", done) << details;
    }
}

TEST(TutorialStateDef, ReadsWhatItBlocksAndWhenItMayBeClosed)
{
    using enum BlockerMode;
    // "ui" gives Top and Bottom, and the unknown "moon" is passed over.
    EXPECT_EQ(Read(R"({"blocker_mode": "ui,formation,moon"})").Blockers, (std::vector{Top, Bottom, Formation}));
    EXPECT_FALSE(Read(R"({"blocker_delay": 2})").BlockerDelay);
    const TutorialStateDef later = Read(R"({"show_close_button": 5, "formation_arrows": "1,2,3"})");
    EXPECT_TRUE(later.ShowCloseButton);
    EXPECT_EQ(later.CloseButtonWaitTimer, 5);
    // Numbers are taken in pairs; the 3 has no partner and is dropped.
    EXPECT_EQ(later.FormationArrows, (std::vector{std::pair(1, 2)}));
    EXPECT_FALSE(Read(R"({"show_close_button": true})").CloseButtonWaitTimer);
}

TEST(TutorialStateDef, LeavesOutOnConsolesWhatIsAboutTheMouse)
{
    constexpr std::string_view click = R"({"dialog_text": "Click.", "console_text": ""})",
                               silent = R"({"arrow_target": "coin"})";
    EXPECT_TRUE(Read(click).IsOffered && Read(silent).IsOffered);
    // IsOffered is worked out while reading, so both steps are read again after the switch.
    const base::Scoped console(engine::EngineSettings::Instance().IsConsole, true);
    EXPECT_FALSE(Read(click).IsOffered);
    EXPECT_TRUE(Read(silent).IsOffered);
}

TEST(TutorialStateDef, PlacesItsBox)
{
    using Axis = PositionElement::Axis;
    constexpr struct {
        std::string_view text;
        Axis axis;
        double place; // of a box of 200 on a screen of 1000
    } cases[] = {
        {"30", Axis::X, 30},
        {"-30", Axis::X, 770},
        {"2", Axis::X, 5},
        {"0%", Axis::X, 5},
        {"50%", Axis::X, 400},
        {"100%", Axis::X, 795},
        {"center:20", Axis::X, 520},
        {"center:-20", Axis::X, 280},
        {"bottom_ui:30", Axis::X, 30},
        {"bottom_ui:-10", Axis::Y, 790},
        {"nonsense", Axis::X, 5},
    };
    // A negative place counts from the far edge: 1000 - 200 - 30 = 770. 50% centres the box, 500 -
    // 100 = 400, and center:-20 puts it wholly left of the middle, 500 - 20 - 200 = 280. Results
    // are held between 5 and 795.
    for (const auto& [text, axis, place] : cases)
        EXPECT_EQ(PositionElement::Parse(text, axis).GetPosition(1000, 5, 795, 200, nullptr), place) << text;
}
