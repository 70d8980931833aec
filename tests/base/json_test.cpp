/*
 * Parses texts, writes them back and compares, since a value that was written must read back as
 * equal. Around that it checks refusals with their error messages, conversions to C++ types, and
 * copies that stay independent although they share their contents. Large and randomly damaged
 * texts go through the same Parse as the small examples, so they must follow the same rules.
 */
#include "base/json.h"
#include "base/text.h"

#include <gtest/gtest.h>
#include <random>

using namespace base;

namespace
{

// A pointer is no bool.
static_assert(!std::is_constructible_v<Json, const Json*>);

TEST(Json, ReadsAndWritesItsText)
{
    // The text that is read, and the text that is written.
    const std::pair<const char*, const char*> cases[] = {
        {"{}", "{}"},
        {" [ 1 , -2.5e3 , true , null , \"\\u00e4\\n\\\"\" ] ", "[1,-2500.0,true,null,\"\xC3\xA4\\n\\\"\"]"},
        {R"({"b":{"x":[]},"a":1,"17":2})", R"({"b":{"x":[]},"a":1,"17":2})"},
        {R"({"a":1,"b":2,"a":3})", R"({"a":3,"b":2})"},
        {"9223372036854775807", "9223372036854775807"},
        {"[9223372036854775808, 1e999, -1e999]", R"(["9223372036854775808","1e999","-1e999"])"},
        {"0.1", "0.1"},
        {"3.0", "3.0"},
        {R"("\ud83d\ude00 \ud83d")", "\"\xF0\x9F\x98\x80 \xEF\xBF\xBD\""},
        {R"(["\ud83d"])", "[\"\xEF\xBF\xBD\"]"},
        {"[\"\xFF\xC3\"]", "[\"\xEF\xBF\xBD\xEF\xBF\xBD\"]"},
        {"\xEF\xBB\xBF[1]", "[1]"},
        {R"({"\ud83d":1,"x\u0000\"y":2})", "{\"\xEF\xBF\xBD\":1,\"x\\u0000\\\"y\":2}"},
    };
    for (const auto& [text, written] : cases) {
        std::string error;
        const auto value = Json::Parse(text, &error);
        ASSERT_TRUE(value) << text << ": " << error;
        EXPECT_EQ(value->Write(), written);
        // This also holds where reading changed something: 1e999 fits no number and becomes a
        // text, and that text must then stay as it is.
        EXPECT_EQ(*Json::Parse(value->Write()), *value);
    }
}

TEST(Json, RefusesWhatIsNone)
{
    for (const char* text : {"", " ", "{", "[1,]", "[1 2]", "{\"a\"}", "{\"a\":1,}", "[01]", "[1.]", "[.5]", "[+1]",
             "[nul]", "[\"a]", "[1]x", "tru", "\"a", "[\"\\x\"]", "{1:2}", "[1]]", "[\"a\":1]", "\"a\"b\""}) {
        std::string error;
        EXPECT_FALSE(Json::Parse(text, &error)) << text;
        EXPECT_NE(error, "") << text;
    }
    // Nesting this deep must end in a refusal, not in an exhausted stack.
    EXPECT_FALSE(Json::Parse(std::string(100000, '[')));
    // These brackets are balanced, so only the depth of 300 can be the reason for the refusal.
    EXPECT_FALSE(Json::Parse(std::string(300, '[') + std::string(300, ']')));
}

// Their members are read on several threads.
TEST(Json, ReadsLargeTextsLikeSmallOnes)
{
    // The text holds what could mislead a search for the ends of members: closing brackets inside
    // a string, an escaped letter in a key, and empty and nested values.
    const std::string small = R"("a":[1,{"b":"\u00e4"}],"t\u0061ble":{"x":null},"n":-1.5,"s":"]}","e":[],"a":2)";
    std::string more = ",\"more\":[";
    // At 25 bytes an entry, the list alone takes five million bytes.
    constexpr std::size_t count = 200'000;
    for (std::size_t i = 0; i < count; ++i)
        more += "{\"id\":17,\"name\":\"Ember\"},";
    const auto value = Json::Parse("{" + small + more + "0] }");
    ASSERT_TRUE(value);
    Json rest = *value;
    // The extra item is the 0 that follows the comma of the last entry.
    EXPECT_EQ((*value)["more"].Items().size(), count + 1);
    // Removing the long list from the copy leaves just the small members, which must be the same
    // as when they are parsed alone.
    rest.AsDictionary()->Remove("more"_sym);
    EXPECT_EQ(rest.Write(), Json::Parse("{" + small + "}")->Write());

    // Each ending puts the mistake behind the long list, so the error has to be noticed even after
    // millions of good bytes.
    for (const char* end :
        {"0]", "0}]", "0]}}", "0],}", "0],\"x\":[1,]}", "0],\"x\":tru}", "0],\"x\"}", "0],\"x\":[}]}"}) {
        std::string error;
        EXPECT_FALSE(Json::Parse("{" + small + more + end, &error)) << end;
        EXPECT_NE(error, "");
    }
}

TEST(Json, SurvivesAnyBytes)
{
    // The fixed seed gives the same damaged texts in each run.
    std::mt19937 random(7);
    const std::string good
        = R"({"heroes":[{"id":1,"name":"M\u00e4rta","dps":"1.5e30","tags":["a","b"]},null,-1.5e-3],"x":{"1":true}})";
    for (int round = 0; round < 20000; ++round) {
        std::string text = good;
        for (unsigned changes = random() % 4 + 1; changes > 0; --changes) {
            const std::size_t at = random() % text.size();
            // These are mostly characters that steer the parser, and two bytes that are not valid
            // UTF-8 by themselves.
            static constexpr std::string_view telling = "{}[]\",:\\0e-u\xFF\xC3 ";
            if (random() % 3 == 0)
                text.erase(at, random() % 5);
            else
                text[at] = telling[random() % telling.size()];
            // The next change takes a remainder by the size, which must not be zero.
            if (text.empty())
                break;
        }
        // Refusing a damaged text is fine. If it is accepted, both sides are optionals, so a
        // written text that cannot be read again fails too.
        if (const auto value = Json::Parse(text)) {
            ASSERT_EQ(Json::Parse(value->Write()), value) << text;
        }
    }
}

template <class T>
std::optional<T> Converted(const char* text)
{
    // The text must be valid JSON, because the result of Parse is used without a check. An empty
    // result therefore means that the conversion was refused.
    return Json::Parse(text)->As<T>();
}

TEST(Json, ConvertsWhatIsSurelyMeantAndNothingElse)
{
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4. A text may have spaces
    // around it but must be a whole number, so "12.0" is refused below.
    for (const auto& [text, integer] :
        {std::pair{"2.5", 2}, {"3.5", 4}, {"-2.5", -2}, {"2.6", 3}, {"true", 1}, {R"("12")", 12}, {R"(" -7 ")", -7}})
        EXPECT_EQ(Converted<int>(text), integer) << text;
    for (const char* text : {"3000000000", "1e300", R"("12.0")", R"("1e3")", R"("true")", "[]", "{}", "null", R"("")"})
        EXPECT_FALSE(Converted<int>(text)) << text;
    EXPECT_EQ(Converted<std::int64_t>("9223372036854775807"), std::numeric_limits<std::int64_t>::max());
    EXPECT_FALSE(Converted<std::int64_t>("9223372036854775807.0")) << "rounded, it is one too many";
    EXPECT_EQ(Converted<std::uint64_t>("18446744073709551615"), std::numeric_limits<std::uint64_t>::max());
    // A double holds 1e19 exactly, and it is below the limit of about 1.8e19.
    EXPECT_EQ(Converted<std::uint64_t>("1e19"), 10000000000000000000u);
    EXPECT_FALSE(Converted<std::uint64_t>("-1"));
    EXPECT_FALSE(Converted<std::int8_t>("-129"));

    EXPECT_EQ(Converted<double>(R"("1,234.5")"), 1234.5);
    EXPECT_EQ(Converted<double>("true"), 1.0);
    EXPECT_EQ(Converted<float>("0.1"), 0.1f);
    for (const char* text : {R"("1.5x")", R"("0.5,3")", R"(",5")"})
        EXPECT_FALSE(Converted<double>(text)) << text;

    // A text must spell the word, in either case, while a number counts as true unless it is zero.
    // So the number 2 converts, but the text "1" does not.
    EXPECT_EQ(Converted<bool>(R"(" TRUE ")"), true);
    EXPECT_EQ(Converted<bool>("0.0"), false);
    EXPECT_EQ(Converted<bool>("2"), true);
    EXPECT_FALSE(Converted<bool>(R"("1")"));

    EXPECT_EQ(Converted<std::string>("7"), "7");
    EXPECT_EQ(Converted<std::string>("1e300"), "1E+300");
    EXPECT_FALSE(Converted<std::string>("[]"));

    const Json data = *Json::Parse(R"({"bad":"x","good":5})");
    // The fallback's type decides what is converted to, and it is returned both for a missing
    // member and for one that does not convert.
    EXPECT_EQ(data.Read("bad"_sym, 3), 3);
    EXPECT_EQ(data.Read("good"_sym, 3), 5);
    EXPECT_EQ(data.Read("none"_sym, std::string("-")), "-");
    // A missing member reads as nothing, which can itself be indexed, so a chain of lookups needs
    // no checks between.
    EXPECT_TRUE(data["none"_sym]["deeper"_sym].IsNothing());
}

TEST(Json, KeepsTextsOfAnyLengthThroughCopiesAndMoves)
{
    Json all;
    for (std::size_t size = 0; size < 40; ++size)
        all.Append(std::string(size, static_cast<char>('a' + size % 26)));
    Json copy = all;
    const Json moved = std::move(copy);
    copy = moved;
    // The element must survive the release of the list it lies in. Item 20 is made of the letter
    // 20 places after a, which is u.
    copy = (*copy.AsList())[20]; // a part of what it replaces
    EXPECT_EQ(copy.AsText(), std::string(20, 'u'));
    for (std::size_t size = 0; size < 40; ++size)
        EXPECT_EQ((*moved.AsList())[size].AsText(), std::string(size, static_cast<char>('a' + size % 26)));
    EXPECT_EQ(moved, all);
    EXPECT_FALSE(Json(5).AsText());
}

// Copies share what is in them, but nobody notices.
TEST(Json, ACopyKeepsWhatItHad)
{
    const std::string text = R"({"list":[1,{"x":[2]}],"y":3})";
    Json value = *Json::Parse(text);
    const Json before = value;
    const Json& part = before["list"_sym];
    value.Set("y"_sym, 4);
    Json::List& list = *value.AsDictionary()->Find("list"_sym)->AsList();
    // This copy is made while a reference for writing into the list is already out. Writes through
    // that reference must still not show up here.
    const Json between = value;
    list[1].Set("x"_sym, 5);
    // The list receives the value as it is now, so no cycle arises, and Write comes to an end.
    list.push_back(value);
    value.Set("self"_sym, value);
    EXPECT_EQ(before.Write(), text);
    EXPECT_EQ(part.Write(), R"([1,{"x":[2]}])");
    EXPECT_EQ(between.Write(), R"({"list":[1,{"x":[2]}],"y":4})");
    const std::string inner = R"({"list":[1,{"x":5}],"y":4})";
    // The closing brace is left off, so that the same text serves once as the open outer value and
    // once, closed, as its member "self".
    const std::string changed = Concat(R"({"list":[1,{"x":5},)", inner, R"(],"y":4)");
    EXPECT_EQ(value.Write(), Concat(changed, ",\"self\":", changed, "}}"));
}

TEST(Json, KeysThatAreNoNamesFillNoTableOfSymbols)
{
    Json data;
    const std::uint32_t before = Symbol::Total();
    for (int i = 0; i < 100; ++i)
        data.Set(Concat(990000 + i), i);
    // This comes before the lookup below that makes a Symbol from such a key.
    EXPECT_EQ(Symbol::Total(), before);
    EXPECT_EQ(data["990007"].To(0), 7);
    // An entry set by its text is found by the equal symbol too.
    EXPECT_EQ(data[Symbol("990008")].To(0), 8);
    EXPECT_FALSE(data.Has("990"_sym));
}

TEST(Json, WritesNoBrokenText)
{
    Json data;
    data.Set("name"_sym, "\xC3\"\x01");
    data.Set("real"_sym, HUGE_VAL);
    // The incomplete byte becomes the replacement character, the quote and the control byte are
    // escaped, and infinity becomes a text because JSON has no number for it.
    EXPECT_EQ(data.Write(), "{\"name\":\"\xEF\xBF\xBD\\\"\\u0001\",\"real\":\"Infinity\"}");
}

}
