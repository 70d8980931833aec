/*
 * Checks how a tutorial script becomes steps: first which lines the conditions of a loop let
 * through, then how whole sections are read and ordered.
 */
#include "game/tutorial/tutorial_parser.h"

#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/tutorial/tutorial_state_def.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// Lines are separated by | on the way in and out, so a whole script fits into one row of the
// table.
std::string Filter(std::string_view script, std::int32_t loop)
{
    std::vector<std::string> lines;
    for (const std::string_view line : base::Split(script, "|"))
        lines.emplace_back(line);
    return base::Join(TutorialParser::FilterLines(lines, loop), "|");
}

}

TEST(TutorialParser, KeepsTheLinesOfEachLoop)
{
    constexpr struct {
        std::string_view script;
        // What is left in loop 0 and in loop 1.
        std::array<std::string_view, 2> loops;
    } cases[] = {
        {"a|#IF loop 1|b|#END|c", {"a|c", "a|b|c"}},
        {"#IF loop 1|b|#ELIF loop 0|c|#ELSE|d|#END", {"c", "b"}},
        {"#IF !loop 1|#IF loop 7|a|#END|b|#ELSE|c|#END", {"b|c", "c"}}, // the inner block ends the outer one
        {"#IF loop 0 THEN {\"name\": \"x\"}|#", {"{\"name\": \"x\"}|#", "#"}},
        {"#LIST|a|#IF loop 1 THEN b|c|#ENDLIST", {"a,|c", "a,|b,|c"}},
        {"#IF loop 1|a|#NEXT|#END|b|#NEXT", {"b|#NEXT", "a|#NEXT|b|#NEXT"}},
    };
    for (const auto& [script, loops] : cases)
        for (std::int32_t loop = 0; loop < 2; ++loop)
            EXPECT_EQ(Filter(script, loop), loops[std::size_t(loop)]) << script;
}

TEST(TutorialParser, RunsSectionsInTheOrderOfTheScript)
{
    const auto states = TutorialParser::Parse(R"(## a comment
        #SCRIPT
        keys
        nowhere
        hello
        #STATES hello
        {"name": "hello",
        "done_conditions": ["tutorial_closed"]}
        #NEXT
        {"name": "coins"}
        #STATES keys LOOP 2
        #IF loop 0 THEN {"name": "first"}
        #IF loop 1 THEN {"name": "second"}
        #STATES unused
        {"name": "unused"})");
    // Sections follow the list under #SCRIPT, not their place in the text. "keys" is read twice
    // because of LOOP 2, "nowhere" has no section and adds nothing, and "unused" isn't listed, so
    // it is left out.
    std::string names;
    for (const Ref<TutorialStateDef>& state : states)
        names += base::Concat(state->Index, state->Name, " ");
    EXPECT_EQ(names, "0first 1second 2hello 3coins ");
    // A section given twice and broken JSON both throw.
    EXPECT_THROW(TutorialParser::Parse("#STATES a\n#STATES a"), std::runtime_error);
    EXPECT_THROW(TutorialParser::Parse("#SCRIPT\na\n#STATES a\n{"), std::runtime_error);
}
