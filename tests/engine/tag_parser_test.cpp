/*
 * Checks an expression parser on two levels. Scribe is a visitor that writes down each call it
 * receives, so the returned text shows how operators were grouped and which arguments were read or
 * left as text. ExpectReadings runs tables of such texts through one Scribe. The TagParser tests
 * then build on the same grammar: Parse answers a condition for a set of tags, and Describe puts
 * it into words with the help of the installed TextDefines.
 */
#include "engine/core/text_defines.h"
#include "engine/core/util/parser.h"
#include "engine/core/util/tag_parser.h"

#include <gtest/gtest.h>
#include <stdexcept>

using namespace engine;
using namespace base::literals;
using base::Symbol;

namespace
{

// Writes down how it read an expression. Arguments of "f" stay text, those of "g" are read.
class Scribe : public TagVisitor<std::string, std::string>
{
public:
    std::string Evaluate(std::string_view name) override { return std::string(name); }
    // Decided by function name, so one text can mix both kinds: in "f(g(a,b), c )" the inner call
    // stays raw text, because f wants its arguments unread.
    bool ShouldEvaluateArgument(std::string_view function, std::int32_t) override { return function == "g"; }
    std::string Call(std::string_view function, std::span<const CallArgument<std::string>> arguments) override
    {
        std::string text(function);
        // Brackets or quotes show the kind, and they make empty arguments visible: "f(,)" becomes
        // f'''';.
        for (const auto& argument : arguments)
            text += argument.Type == CallArgumentType::Parsed ? "<" + argument.Parsed + ">"
                                                              : "'" + std::string(argument.Unparsed) + "'";
        return text + ";";
    }
    std::string Error() override { return "?"; }
    bool IsError(const std::string& value) override { return value == "?"; }
    std::string CombineInternal(char op, std::string a, std::string b) override { return "(" + a + op + b + ")"; }
    std::string UnaryInternal(char op, std::string value) override { return op + value; }
    std::string GetFinalValue(std::string value) override { return value; }
};

void ExpectReadings(const ParseParams& params, std::span<const std::pair<const char*, const char*>> cases)
{
    Scribe scribe;
    for (const auto& [text, reading] : cases)
        EXPECT_EQ(Parser::VisitWith(params, text, scribe), reading) << text;
}

TEST(Parser, ReadsExpressions)
{
    // Binary operators have no precedence and group from the left, so 2+3*4 is ((2+3)*4). A comma
    // makes an argument even with nothing behind it, while "f()" has none. In g(a,) the empty
    // argument is read and fails, yet the call itself stands.
    const std::pair<const char*, const char*> cases[] = {{"2+3*4", "((2+3)*4)"}, {"2*(3 + 4)", "(2*(3+4))"},
        {"--a", "--a"}, {"-a+b", "(-a+b)"}, {" ( (a) ) ", "a"}, {"a.b_1", "a.b_1"}, {"", "?"}, {"()", "?"}, {"a+", "?"},
        {"+a", "?"}, {"a b", "?"}, {"a)", "?"}, {"(a", "?"}, {"a,b", "?"}, {"f(a", "?"}, {"f()", "f;"}, {"f( )", "f;"},
        {"f (a,)", "f'a''';"}, {"f(,)", "f'''';"}, {"f(g(a,b), c )+1", "(f'g(a,b)''c';+1)"},
        {"g(f(a,b), 1+2)", "g<f'a''b';><(1+2)>;"}, {"g(a,)", "g<a><?>;"}};
    ExpectReadings(ParseParams("+*", "-"), cases);

    Scribe scribe;
    const ParseParams params("+*", "-");
    // A hundred thousand open brackets or prefixes have to end in the error value; a parser that
    // called itself for each letter without a limit would run out of stack here.
    for (const char* letter : {"(", "-"}) {
        std::string deep;
        for (int i = 0; i < 100000; ++i)
            deep += letter;
        EXPECT_EQ(Parser::VisitWith(params, deep + "a", scribe), "?");
    }
}

TEST(Parser, ReadsNamesOfSeveralWords)
{
    // With the third parameter set, blanks belong to names: a run of them shrinks to one, and
    // those before an operator are dropped.
    const std::pair<const char*, const char*> cases[]
        = {{"has tag  x | other y", "(has tag x|other y)"}, {"(a b)^c", "(a b^c)"}, {"a b (c)", "?"}};
    ExpectReadings(ParseParams("|^", "", true), cases);
}

TEST(Parser, RefusesLettersWithTwoMeanings)
{
    EXPECT_THROW(ParseParams("+-", "-"), std::invalid_argument);
    EXPECT_THROW(ParseParams("+(", "-"), std::invalid_argument);
}

TEST(TagParser, AnswersConditions)
{
    using Tags = base::Set<Symbol>;
    const Tags melee{"melee"_sym}, a{"a"_sym}, bc{"b"_sym, "c"_sym};
    struct {
        // A reference, so the named sets above have to outlive the table.
        const Tags& tags;
        const char* text;
        bool holds;
    } const cases[] = {{melee, "melee", true}, {melee, "!melee", false}, {melee, "ranged", false},
        {melee, "melee|ranged", true}, {melee, "Melee", false}, {a, "a|b^c", false}, {a, "a|(b^c)", true},
        {bc, "(a|b)^c", true}, {bc, "!(a|b)", false}, {bc, "!!b^!a", true}, {bc, "a|(a|(b^(a|(c^!a))))", true}};
    // Tried with both fallbacks, because a well-formed condition must not depend on it. For the
    // set {a}, "a|b^c" reads as (a|b)^c and fails for lack of c.
    for (const auto& c : cases)
        for (const bool fallback : {false, true})
            EXPECT_EQ(TagParser::Parse(c.text, c.tags, fallback), c.holds) << c.text;
    for (const char* faulty : {"", "a^", "^a", "a b", "(a", "f(a)"}) {
        EXPECT_TRUE(TagParser::Parse(faulty, a, true)) << faulty;
        EXPECT_FALSE(TagParser::Parse(faulty, a, false)) << faulty;
    }
}

struct GameTexts : TextDefines {
    // One key is the bare tag and the other carries "tag_"; the wording of "a^!b" below finds
    // both.
    base::Dictionary<Symbol, std::string> texts{{"a"_sym, "Alpha"}, {"tag_b"_sym, "Beta"}};
    const std::string* FindTextDefine(Symbol key) const override { return texts.Find(key); }
};

TEST(TagParser, WordsConditions)
{
    // Has to come before Install: without game texts the tag's own name is capitalised, afterwards
    // "a" gives Alpha.
    EXPECT_EQ(TagParser::Describe("a"), "A");
    TextDefines::Install(base::New<GameTexts>());
    const std::pair<const char*, const char*> cases[] = {{"a^!b", "Alpha and non-Beta"}, {"melee_hero", "MeleeHero"},
        {"(a|b)^c", "(Alpha or Beta) and C"}, {"", "some"}, {"a^", "some"}, {"a|()", "Alpha or ()"}};
    for (const auto& [text, words] : cases)
        EXPECT_EQ(TagParser::Describe(text), words) << text;
    EXPECT_EQ(TextDefines::Instance().GetTextDefineByKey("none"_sym, "None yet"), "None yet");
}

}
