/*
 * Tests a small expression language: a text is compiled into an expression, which is then invoked
 * with a context that holds fields and functions by name. Hero fills such a context for several
 * tests; others supply values through a binder that is called with the name, or from JSON. A
 * failure gives an empty value and a warning, so tests that provoke one also take the warnings out
 * of the log and compare them. Compiled expressions are kept by their text, and some tests rely on
 * that.
 */
#include "base/json.h"
#include "base/log.h"
#include "base/memory.h"
#include "base/random.h"
#include "base/scoped.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using base::Log;
using base::Symbol;
using namespace base::literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace
{

constexpr double infinity = std::numeric_limits<double>::infinity();
constexpr double nan = std::numeric_limits<double>::quiet_NaN();

// a is 2, b is true, word is "12"; twice(x) doubles, count(…) tells how many arguments it got, tag(t) is true for
// human.
struct Hero : base::Object {
    // A missing argument or one that is no number counts as 0, so both twice() and twice(`3`) give
    // 0.
    MiniValue Twice(MiniParamList list) { return 2 * list.GetDoubleAtOrDefault(0, 0); }
    MiniValue Count(MiniParamList list) { return list.Count(); }
    MiniValue Tag(MiniParamList list) { return list.GetStringAt(0) == "human"_sym; }

    void Fill(MiniContext& context)
    {
        context.Write("a"_sym, 2);
        context.Write("b"_sym, true);
        context.Write("word"_sym, "12"_sym);
        context.Write("größe"_sym, 180);
        context.Write("twice"_sym, base::Bind<&Hero::Twice>(this));
        context.Write("count"_sym, base::Bind<&Hero::Count>(this));
        context.Write("tag"_sym, base::Bind<&Hero::Tag>(this));
    }
};

TEST(Expression, GivesWhatItSays)
{
    // Operators of equal rank go from left to right, and && ranks no higher than ||: "true || b &&
    // false" is (true || true) && false. A comparison can be compared again: in "3 > 2 > 1" the
    // first step gives true, which counts as 1, and 1 > 1 is false. Reading stops at the first
    // thing that continues no expression, so "a = 1" is just a.
    const struct {
        // Where letters are spelled as bytes, the literal is cut after the last of them. A hex
        // escape runs on over all hex digits that follow, so the e of größe or the 1 after ≥ would
        // be drawn into it.
        const char* text;
        // Compared as a MiniValue, for which NaN equals NaN, so the cases for min and max can
        // expect it. round goes to the even neighbour, 2 + 4 = 6 for 2.5 and 3.5, while as_int
        // cuts off the fraction.
        MiniValue value;
    } cases[] = {
        {"2 + 3 * 4", 14},
        {"(2 + 3) * 4", 20},
        {"10 - 4 - 3", 3},
        {"8 / 4 / 2", 1},
        {"1.5", 1.5},
        {"1.", 1},
        {"-2 * 3", -6},
        {"- -2", -2},
        {"-(1 - 3)", -2},
        {"!0", true},
        {"1 < 2 < 3", true},
        {"3 > 2 > 1", false},
        {"a>=2", true},
        {"a = 1", 2},
        {"1 2", 1},
        {"a $ nonsense", 2},
        {"true || b && false", false},
        {"b || nobody", true},
        {"0 && nobody", false},
        {"b && a", true},
        {"`hello world`", "hello world"_sym},
        {"`12` + 1", 13},
        {"`1,250.5` * 2", 2501},
        {"word * a", 24},
        {"` True ` && 1", true},
        {"1 == 1", true},
        {"true == 1", false},
        {"`1` == 1", false},
        {"`x` != `y`", true},
        {"(0/0) == (0/0)", true},
        {"0/0 >= 1", false},
        {"NaN == 0/0", true},
        {"1/0 == Infinity", true},
        {"as_int(2.9)", 2},
        {"as_int(0 - 2.9)", -2},
        {"as_int(10000000000)", 2147483647},
        {"as_int(1/0)", -2147483648.0},
        {"as_int(0/0)", 0},
        {"as_float(0.1)", 0.10000000149011612},
        {"as_bool(0.5)", true},
        {"pi", 3.1415927410125732},
        {"round(2.5) + round(3.5)", 6},
        {"round(-2.5)", -2},
        {"ceil(1.2) * 10 + floor(1.8)", 21},
        {"clamp(5, 10, 1)", 1},
        {"sign(0) + sign(-7)", -1},
        {"min(1, 0/0)", nan},
        {"max(0/0, 1)", nan},
        {"pow(2, 10) + sqrt(16)", 1028},
        {"abs(1, nobody)", 1},
        {"twice(a + 1) * 2", 12},
        {"twice()", 0},
        {"twice(`3`)", 0}, // nothing is converted for a function
        {"count(1, twice(2), a)", 3},
        {"tag(`human`) && !tag(`elf`)", true},
        {"\xC2\xA0gr\xC3\xB6\xC3\x9F"
         "e > 100",
            true},
        {"a\xE2\x89\xA5"
         "1",
            2}, // "≥" is no sign of ours
    };
    const auto hero = base::New<Hero>();
    MiniContext context;
    hero->Fill(context);
    for (const auto& [text, value] : cases)
        EXPECT_EQ(MiniEval::Compile(text)->Invoke(context), value)
            << text << " gave " << MiniEval::Compile(text)->Invoke(context).ToString();
}

TEST(Expression, TellsWhatItNeeds)
{
    // f stands here both as a function and as a field and is listed once. z is listed although the
    // 0 before it keeps it from being evaluated; the built-in abs is not.
    const auto expr = MiniEval::Compile("f(1, x) + f(3) + f + abs(1, y) + (0 && z)");
    std::vector<std::string_view> ids;
    for (const Symbol id : expr->Ids())
        ids.push_back(id.Text());
    EXPECT_THAT(ids, ElementsAre("f", "x", "y", "z"));
    // One list for each call of f. A literal appears with its value, while x, known only on
    // evaluation, is an empty value.
    EXPECT_THAT(*expr->GetParamsListsForFunctionIdentifier("f"_sym),
        ElementsAre(ElementsAre(MiniValue(1), MiniValue()), ElementsAre(MiniValue(3))));
    EXPECT_EQ(expr->GetParamsListsForFunctionIdentifier("x"_sym), nullptr);

    EXPECT_EQ(MiniEval::Compile(expr->OriginalExpression()), expr);
    // Delete takes the text out of what Compile keeps, so the next Compile makes a new expression
    // where the one before returned the same.
    MiniEval::Delete(expr);
    EXPECT_NE(MiniEval::Compile(expr->OriginalExpression()), expr);
}

TEST(Expression, FailsOnceInTheLogAndYieldsNothing)
{
    // Texts that cannot be parsed still compile to something that can be invoked, so both kinds of
    // failure show in the same way.
    const struct {
        const char* text;
        const char* message;
    } cases[] = {
        {"nobody + 1", "Error: A field with the id: nobody was not found in the context."},
        {"nobody(1)", "Error: A function with the id: nobody was not found in the context."},
        {"", "Error: A field with the id:  was not found in the context."},
        {"1 + )", "Error: A field with the id: ) was not found in the context."},
        {".5", "Error: A field with the id:  was not found in the context."},
        {"`abc` + 1", "Error: Cannot cast String to Double."},
        {"`inf` + 1", "Error: Cannot cast String to Double."},
        {"a && `abc`", "Error: Cannot cast String to Boolean."},
        {"pow(2)", "too few arguments"},
        {"sign(0/0)", "NaN has no sign"},
        {"max", "Error: Expected token [(], found token []."},
        {"sin 5", "Error: Expected token [(], found token [5]."},
        {"(1 + 2", "Error: Expected token [)], found token []."},
        {"tag(`human)", "Error: Expected token [`], found token []."},
    };
    const auto hero = base::New<Hero>();
    MiniContext context;
    hero->Fill(context);
    for (const auto& [text, message] : cases) {
        // Compile returns the same expression in each round, and it reports its failure once, so
        // three rounds leave one warning.
        for (int i = 0; i < 3; ++i) {
            const MiniValue result = MiniEval::Compile(text)->Invoke(context);
            EXPECT_TRUE(result.IsType(MiniValue::Type::None)) << text;
            EXPECT_FALSE(result);
            EXPECT_EQ(static_cast<int>(result), 0);
        }
        EXPECT_THAT(Log::TakeWarnings(), ElementsAre(HasSubstr(message))) << text;
    }
}

// Whatever the server sends: pieces of the language in any order, very deep and very long ones.
TEST(Expression, SurvivesAnyText)
{
    const auto hero = base::New<Hero>();
    MiniContext context;
    hero->Fill(context);
    const auto run = [&](const std::string& text) {
        const auto expr = MiniEval::Compile(text);
        const MiniValue result = expr->Invoke(context);
        // Otherwise each of the thousands of texts would stay among the kept expressions.
        MiniEval::Delete(expr);
        return result;
    };
    const std::string_view pieces[] = {"(", ")", ",", "!", "-", "+", "*", "/", ">", "<=", "==", "&&", "||", "`", "`x`",
        "1", "2.5", "a", "b", "twice", "count", "nobody", "min", "clamp", "rand", "as_int", " ", "\xC3", "$", "."};
    base::SeededRandom random(7);
    for (int i = 0; i < 30'000; ++i) {
        std::string text;
        for (int length = random.Next(0, 20); length > 0; --length)
            text += pieces[random.Next(0, std::size(pieces))];
        run(text);
    }

    const auto repeat = [](std::string_view piece, int times) {
        std::string text;
        while (times-- > 0)
            text += piece;
        return text;
    };
    EXPECT_EQ(run(repeat("(", 150) + "a" + repeat(")", 150)), MiniValue(2));
    // Length is no problem where depth is: 100,001 times a, which is 2, gives 200,002.
    EXPECT_EQ(run(repeat("a + ", 100'000) + "a"), MiniValue(200'002));
    EXPECT_EQ(run(repeat("a == 1 || ", 100'000) + "b"), MiniValue(true));
    EXPECT_EQ(run("count(" + repeat("a, ", 100'000) + "a)"), MiniValue(100'001));
    // Each piece opens one more level, so these are 100,000 levels deep. They have to give nothing
    // instead of using up the stack.
    for (const char* piece : {"(", "-", "!", "twice(", "min(1, ", "1 + (", "b && ("})
        EXPECT_EQ(run(repeat(piece, 100'000) + "a"), MiniValue()) << piece;
    Log::TakeWarnings({"Expression '"});
}

// An effect's amount may depend on another effect's, and that one on the first.
struct Circle : base::Object {
    // Evaluates the text that called it, in the same context, so without a stop it would never
    // return.
    MiniValue Again(MiniParamList) { return MiniEval::Eval("again() + again()", context); }
    MiniContext context;
};

TEST(Expression, EndsACircle)
{
    const auto circle = base::New<Circle>();
    circle->context.Write("again"_sym, base::Bind<&Circle::Again>(circle.Get()));
    MiniEval::Eval("again() + again()", circle->context);
    EXPECT_THAT(Log::TakeWarnings(), ElementsAre(HasSubstr("in a circle")));
    EXPECT_EQ(MiniEval::Eval("1 + 1", circle->context), 2);
}

TEST(Expression, AllocatesNothingOnceItIsWarm)
{
    const auto hero = base::New<Hero>();
    const auto expr = MiniEval::Compile("count(a, twice(a), word) > 2 && tag(`human`) && nobody");
    const auto evaluate = [&] {
        // Hero writes all its names when a is asked for. nobody stays unwritten, so each
        // evaluation also goes through the failure.
        return expr->InvokeWithPooledContext([&](MiniContext& context, Symbol id) {
            if (id == "a"_sym)
                hero->Fill(context);
        });
    };
    // The first run may allocate, as it fills the pool and logs the one warning. The 100 after it
    // may not.
    evaluate();
    const std::size_t before = base::Allocations();
    for (int i = 0; i < 100; ++i)
        evaluate();
    EXPECT_EQ(base::Allocations(), before);
    EXPECT_EQ(Log::TakeWarnings().size(), 1);
}

TEST(Expression, DrawsAnewEachTime)
{
    const base::Scoped drawing(base::EngineRandom(), base::SeededRandom(5));
    const auto expr = MiniEval::Compile("rand(1, 2) * 10");
    const MiniContext context;
    const double first = static_cast<double>(expr->Invoke(context));
    EXPECT_GE(first, 10);
    EXPECT_LE(first, 20);
    // The same compiled expression draws again; a result worked out once and kept would be equal
    // here.
    EXPECT_NE(first, static_cast<double>(expr->Invoke(context)));
}

TEST(Expression, IsServedByABinderAndByData)
{
    const auto data = base::Json::Parse(R"({"scale": "2.5", "on": true, "level": 9, "name": "x", "none": null})");
    // level is 4 from the binder, not the 9 in the data, and scale is a text that counts as 2.5.
    // With 7 for inner and 1 for true that is (4 * 2.5 + 7) * 1 = 17.
    const MiniValue result = MiniEval::Eval("(level * scale + inner) * on", [&](MiniContext& context, Symbol id) {
        if (id == "level"_sym)
            context.Write(id, 4);
        else if (id == "inner"_sym) // one evaluation inside another has a context of its own
            context.Write(id, MiniEval::Eval("level", [](MiniContext& other, Symbol level) {
                EXPECT_FALSE(other.Has(level));
                other.Write(level, 7);
            }));
        else
            MiniUtils::TryInitFieldFromDict(context, id, *data);
    });
    EXPECT_EQ(result, MiniValue(17));

    MiniContext context;
    context.Write("level"_sym, 0);
    // Fills in just what is absent, so level stays 0 although the data says 9. The text "x" is no
    // number and is left out, as is null.
    MiniUtils::TryInitFieldsFromDict(context, *MiniEval::Compile("level + on + name + none + missing"), *data);
    EXPECT_EQ(*context.FindField("level"_sym), MiniValue(0));
    EXPECT_EQ(*context.FindField("on"_sym), MiniValue(true));
    for (const Symbol absent : {"name"_sym, "none"_sym, "missing"_sym})
        EXPECT_FALSE(context.Has(absent)) << absent.Text();
}

TEST(Expression, BecomesWhatIsAskedFor)
{
    const MiniContext context;
    // Halves go to the even neighbour, 2.5 to 2 and 3.5 to 4, whereas GetIntAt below cuts 2.7 down
    // to 2.
    EXPECT_EQ(MiniEval::Eval<std::int32_t>("2.5", context), 2);
    EXPECT_EQ(MiniEval::Eval<std::int32_t>("3.5", context), 4);
    EXPECT_TRUE(MiniEval::Eval<bool>("0.1 / 1000000000000", context));
    EXPECT_FALSE(MiniEval::Eval<bool>("0/0", context));
    EXPECT_EQ(MiniEval::Eval("1/0", context), infinity);
    EXPECT_THAT(Log::TakeWarnings(), IsEmpty());
    // Infinity has no 32-bit value, so this gives 0 and a warning. The cast of -1e30 to 64 bits
    // stops at the smallest integer instead.
    EXPECT_EQ(MiniEval::Eval<std::int32_t>("1/0", context), 0);
    EXPECT_THAT(Log::TakeWarnings(), ElementsAre(HasSubstr("is no 32-bit integer")));

    EXPECT_EQ(static_cast<std::int64_t>(MiniValue(-1e30)), std::numeric_limits<std::int64_t>::min());
    EXPECT_TRUE(static_cast<bool>(MiniValue(nan)));
    const MiniValue arguments[] = {2.7, true, "x"_sym};
    const MiniParamList list(arguments);
    EXPECT_EQ(list.GetIntAt(0), 2);
    EXPECT_EQ(list.GetDoubleAtOrDefault(1, 5), 5);
    EXPECT_EQ(list.GetStringAtOrDefault(2, {}), "x"_sym);
    EXPECT_EQ(list.GetBoolAtOrDefault(3, true), true);
}

}
