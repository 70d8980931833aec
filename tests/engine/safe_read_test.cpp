/*
 * Puts Json values of every shape under a key and checks what SafeRead makes of them: the
 * converted value, the caller's fallback, or an empty result, and whether a warning goes to the
 * log. Texts are parsed by Read, the getter is called, and base::Log::TakeWarnings then returns
 * the warnings and empties the log. That log is shared by all reads, so a check sees everything
 * logged since the last take, and the order of reads and takes matters. Describe turns whole
 * dictionaries into one text, so that they can be compared at once.
 */
#include "base/log.h"
#include "engine/foundation/safe_read.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace base::literals;
using base::Json;
using testing::ElementsAre;

namespace
{

// A literal that can't be parsed fails the test with the parser's message, and an empty Json is
// returned so that the caller can still run on.
Json Read(std::string_view text)
{
    std::string error;
    auto value = Json::Parse(text, &error);
    EXPECT_TRUE(value) << error;
    return value.value_or(Json());
}

constexpr std::int32_t notRead = -99; // the fallback; then the log tells the key

TEST(SafeRead, ConvertsNumbersBoolsAndTextsIntoOneAnother)
{
    // Each row is read by four getters. A half goes to the even neighbour, so 2.5 gives 2 and 3.5
    // gives 4. A whole number that doesn't fit the type is refused, not cut: 2147483648 is one too
    // many for Int but is read by UInt.
    struct {
        const char* value;
        std::int32_t asInt;
        // 7 is the fallback of the unsigned read, so a row with 7 here also expects a warning;
        // that is why no row may convert to a real 7.
        std::uint32_t asUInt;
        double asDouble;
        int asBool; // 2 where it is none
    } const cases[] = {
        {"2.5", 2, 2, 2.5, 1},
        {"3.5", 4, 4, 3.5, 1},
        {"-2.5", -2, 7, -2.5, 1},
        {"\"12\"", 12, 12, 12, 2},
        {"\" -7 \"", -7, 7, -7, 2},
        {"true", 1, 1, 1, 1},
        {"null", 0, 0, 0, 0},
        {"0.0", 0, 0, 0, 0},
        {"\"12.0\"", notRead, 7, 12, 2},
        {"\"1,234.5\"", notRead, 7, 1234.5, 2},
        {"\"2.5e3\"", notRead, 7, 2500, 2},
        {"2147483648", notRead, 2147483648, 2147483648, 1},
        {"4294967296", notRead, 7, 4294967296, 1},
        {"1e300", notRead, 7, 1e300, 1},
        {"\" TRUE \"", notRead, 7, notRead, 1},
        {"\"yes\"", notRead, 7, notRead, 2},
        {"[1]", notRead, 7, notRead, 2},
        {"{}", notRead, 7, notRead, 2},
    };
    for (const auto& c : cases) {
        Json data;
        data.Set("gold"_sym, Read(c.value));
        const std::vector<std::string> warning = {"Key gold not read"}, none;
        // The log is emptied after each getter, as the same value may be refused by one and read
        // by the next: "12.0" is no Int, yet Double reads 12.
        EXPECT_EQ(SafeRead::Int(data, "gold"_sym, notRead), c.asInt) << c.value;
        EXPECT_EQ(base::Log::TakeWarnings(), c.asInt == notRead ? warning : none) << c.value;
        EXPECT_EQ(SafeRead::UInt(data, "gold"_sym, 7), c.asUInt) << c.value;
        EXPECT_EQ(base::Log::TakeWarnings(), c.asUInt == 7 ? warning : none) << c.value;
        EXPECT_EQ(SafeRead::Double(data, "gold"_sym, notRead), c.asDouble) << c.value;
        EXPECT_EQ(base::Log::TakeWarnings(), c.asDouble == notRead ? warning : none) << c.value;
        // Bool is read with both fallbacks. A value that is no bool, marked 2, must give back
        // false first and true next, which leaves two warnings for the single take below.
        EXPECT_EQ(SafeRead::Bool(data, "gold"_sym, false), c.asBool == 1) << c.value;
        EXPECT_EQ(SafeRead::Bool(data, "gold"_sym, true), c.asBool != 0) << c.value;
        EXPECT_EQ(base::Log::TakeWarnings().size(), c.asBool == 2 ? 2 : 0) << c.value;
    }
}

TEST(SafeRead, MissesKeysWithoutAWord)
{
    const Json list = Read("[1]"), data = Read(R"({"null": null})");
    // Three ways to have no such key: a list, which has no keys at all, a dictionary that lacks
    // it, and a null pointer. Each gives the fallback or an empty result.
    for (const JsonSource from : {JsonSource(list), JsonSource(data), JsonSource(static_cast<const Json*>(nullptr))}) {
        EXPECT_EQ(SafeRead::Int(from, "gold"_sym, 5), 5);
        EXPECT_EQ(SafeRead::NullableInt(from, "gold"_sym), std::nullopt);
        EXPECT_EQ(SafeRead::GetString(from, "gold"_sym, "x"), "x");
        EXPECT_EQ(SafeRead::Quad(from, "gold"_sym, 3), Quad(3));
        // The single fallback 2 stands for both ends of the range.
        EXPECT_EQ(SafeRead::IntRangeNoTag(from, "gold"_sym, 2), std::pair(2, 2));
        EXPECT_EQ(SafeRead::DoubleRangeRef(from, "gold"_sym), std::nullopt);
        EXPECT_EQ(SafeRead::GetRect(from, "gold"_sym, {1, 2, 3, 4}), (base::Rect{1, 2, 3, 4}));
        EXPECT_TRUE(SafeRead::ListInt(from, "gold"_sym, "one"_sym).empty());
        EXPECT_TRUE(SafeRead::ListObject(from, "gold"_sym).empty());
    }
    // A key that is there with null counts as 0; only a missing key gives no value.
    EXPECT_EQ(SafeRead::NullableInt(data, "null"_sym), 0);
}

TEST(SafeRead, ReadsTextsOnlyFromTexts)
{
    const Json data = Read(R"({"a": "x", "n": null, "five": 5, "yes": true})");
    EXPECT_EQ(SafeRead::GetString(data, "a"_sym), "x");
    EXPECT_EQ(SafeRead::GetSymbol(data, "a"_sym), "x"_sym);
    // Null is read as an empty text and the fallback is not used, while FindString reports it as
    // no text.
    EXPECT_EQ(SafeRead::GetString(data, "n"_sym, "fallback"), "");
    EXPECT_EQ(SafeRead::FindString(data, "n"_sym), std::nullopt);
    // The number 5 is not turned into "5". This read accounts for the one warning taken next.
    EXPECT_EQ(SafeRead::GetString(data, "five"_sym, "fallback"), "fallback");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    EXPECT_TRUE(SafeRead::IsBool(data, "yes"_sym));
    EXPECT_FALSE(SafeRead::IsBool(data, "five"_sym) || SafeRead::IsBool(data, "n"_sym));
}

TEST(SafeRead, ReadsBigNumbersExactly)
{
    const Json data = Read(
        R"({"real": 1e300, "whole": 123456789012345678, "text": "1.5e400", "bool": true, "null": null, "word": "x"})");
    EXPECT_EQ(SafeRead::Quad(data, "real"_sym), Quad(1e300));
    // A detour through double would show here: at this size doubles are 16 apart, and the number
    // would become 123456789012345680. The text in the next check is beyond the range of double
    // altogether.
    EXPECT_EQ(SafeRead::Quad(data, "whole"_sym), Quad(123456789012345678));
    EXPECT_EQ(SafeRead::Quad(data, "text"_sym), Quad::Parse("1.5e400"));
    // Quad is stricter than Int and Double, which take true as 1 and null as 0: here both give the
    // fallback and a warning.
    for (const base::Symbol key : {"bool"_sym, "null"_sym, "word"_sym}) {
        EXPECT_EQ(SafeRead::Quad(data, key, 7), Quad(7));
        EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    }
}

TEST(SafeRead, RoundsReals)
{
    // Out of range, the signed result is 0 above and the smallest number below. A negative value
    // read as unsigned matches the signed result modulo 2^32: -1 gives 4294967295, and -1e12, held
    // at -2147483648 first, gives 2147483648.
    struct {
        double value;
        std::int32_t rounded;
        std::uint32_t unsignedRounded;
    } const cases[] = {{2147483648, 0, 2147483648}, {-0.5, 0, 0}, {2.5, 2, 2}, {3.5, 4, 4},
        {-1e12, std::numeric_limits<std::int32_t>::min(), 2147483648}, {-1, -1, 4294967295}, {4294967296, 0, 0}};
    for (const auto& c : cases) {
        Json data;
        data.Set("x"_sym, c.value);
        EXPECT_EQ(SafeRead::DoubleRounded(data, "x"_sym), c.rounded) << c.value;
        EXPECT_EQ(SafeRead::DoubleRoundedUInt(data, "x"_sym), c.unsignedRounded) << c.value;
    }
}

TEST(SafeRead, ReadsRanges)
{
    // A lone number is both ends of its range and null is 0 to 0. A text needs exactly two numbers
    // that fit an int, with blanks allowed around them; otherwise the fallback 9 fills both ends.
    const std::pair<const char*, std::pair<int, int>> cases[] = {{"\"3,7\"", {3, 7}}, {"\" 3 , 7 \"", {3, 7}},
        {"5", {5, 5}}, {"null", {0, 0}}, {"\"5\"", {9, 9}}, {"{}", {9, 9}}, {"\"3,x\"", {9, 9}}, {"\"1,2,3\"", {9, 9}},
        {"\"3,\"", {9, 9}}, {"\"1,5000000000\"", {9, 9}}};
    for (const auto& [value, range] : cases) {
        Json data;
        data.Set("x"_sym, Read(value));
        EXPECT_EQ(SafeRead::IntRangeNoTag(data, "x"_sym, 9), range) << value;
    }
    // The log was not emptied inside the loop, so this covers all rows: malformed texts fall back
    // without a warning.
    EXPECT_EQ(base::Log::TakeWarnings(), std::vector<std::string>{"Key x not read"}); // the dictionary
    // The key with "_range" is looked at first. A text there decides even if it is malformed, so
    // "life" gives the fallback 9 and not 5; a number there is passed over, so "size" gives 4.
    const Json data = Read(R"({"speed_range": "1.5,2", "speed": 4, "size_range": 3, "size": 4, "life_range": "1",
        "life": 5, "mult": [0.5, 2]})");
    EXPECT_EQ(SafeRead::DoubleRange(data, "speed"_sym), std::pair(1.5, 2.0));
    EXPECT_EQ(SafeRead::FloatRange(data, "size"_sym), std::pair(4.0f, 4.0f));
    EXPECT_EQ(SafeRead::DoubleRange(data, "life"_sym, 9), std::pair(9.0, 9.0));
    EXPECT_EQ(SafeRead::DoubleRangeRef(data, "mult"_sym), std::nullopt);
    EXPECT_EQ(base::Log::TakeWarnings(), std::vector<std::string>{"Key mult not read"});
}

TEST(SafeRead, ReadsLists)
{
    const Json data = Read(R"({"mixed": [1, "2", 3.5, "x", null], "texts": ["a", 1, null], "one": 7, "word": "x",
        "records": [{"a": 1}, 5, null, [1]], "nested": [[1, 2], [3, "x"], [4]], "gap": [[1], null, [2]]})");
    const auto warning = ElementsAre("Key mixed not read");
    // An entry that can't be converted is left out with a warning and the rest is kept; null stays
    // as 0, and 3.5 is rounded to 4.
    EXPECT_THAT(SafeRead::ListInt(data, "mixed"_sym), ElementsAre(1, 2, 4, 0));
    EXPECT_THAT(base::Log::TakeWarnings(), warning);
    EXPECT_THAT(SafeRead::ListString(data, "texts"_sym), ElementsAre("a", ""));
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre("Key texts not read"));
    // The list "ones" is missing, so the single value under the second key becomes a list of one.
    EXPECT_THAT(SafeRead::ListInt(data, "ones"_sym, "one"_sym), ElementsAre(7));
    EXPECT_THAT(SafeRead::ListInt(data, "one"_sym), ElementsAre()); // a number alone is no list
    EXPECT_TRUE(SafeRead::Lists(data, "ones"_sym, 7, "one"_sym));
    EXPECT_FALSE(SafeRead::Lists(data, "one"_sym, 7));
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre());
    // The value under the second key is at fault, but the warning names the first.
    EXPECT_THAT(SafeRead::ListInt(data, "words"_sym, "word"_sym), ElementsAre());
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre("Key words not read"));

    // Two of the four entries remain, and one warning covers the whole call.
    const auto records = SafeRead::ListDictStrObj(data, "records"_sym);
    ASSERT_EQ(records.size(), 2u);
    EXPECT_EQ(SafeRead::Int(records[0], "a"_sym), 1);
    EXPECT_EQ(SafeRead::Int(records[1], "a"_sym), 0);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);

    // Unlike a flat list, a list of lists ends at the first inner list that can't be read in full:
    // [4] comes after [3, "x"] and is lost. A null in between ends it too.
    EXPECT_THAT(SafeRead::ListListInt(data, "nested"_sym), ElementsAre(ElementsAre(1, 2)));
    EXPECT_THAT(SafeRead::ListListInt(data, "gap"_sym), ElementsAre(ElementsAre(1)));
    EXPECT_EQ(base::Log::TakeWarnings().size(), 2u);
}

// Writes a dictionary as Json text, with number keys turned into texts. It starts from an empty
// dictionary, so that nothing read is written as "{}".
template <class K, class V>
std::string Describe(const base::Dictionary<K, V>& dictionary)
{
    Json json = Json::Dictionary();
    for (const auto& [key, value] : dictionary) {
        std::string name;
        if constexpr (std::is_integral_v<K>)
            name = std::to_string(key);
        else
            name = key.Text();
        // These entries are pointers that are followed here, so none may be null and the Json they
        // point to must still exist.
        if constexpr (std::is_same_v<V, const Json*>)
            json.Set(name, *value);
        else if constexpr (std::is_same_v<V, std::vector<std::int32_t>>)
            json.Set(name, Json::List(value.begin(), value.end()));
        else
            json.Set(name, value);
    }
    return json.Write();
}

TEST(SafeRead, ReadsDictionaries)
{
    const Json data = Read(R"({"keys": {"1": "a", "b": "c", "01": "d"}, "list": ["a", "b"], "number": 5,
        "broken": {"1": 5, "2": "x"}, "sound": {"1": 5, "2": "6"}, "lists": {"1": [1, 2], "9": 3, "2": [3, "x"], "3": [4]},
        "texts": {"a": "x", "b": 5, "c": null}, "records": {"2": {"a": 1}, "k": {}, "3": {}}})");
    // The read is an argument and thus done before the log is taken, so the warnings compared are
    // those of that read.
    const auto check = [](const std::string& read, const char* expected, const std::vector<std::string>& warnings) {
        EXPECT_EQ(read, expected);
        EXPECT_EQ(base::Log::TakeWarnings(), warnings) << expected;
    };
    // "b" is no number and is skipped without a warning. "1" and "01" are the same key, and the
    // later value wins.
    check(Describe(SafeRead::DictIntObj(data, "keys"_sym)), R"({"1":"d"})", {});
    check(Describe(SafeRead::DictIntObj(data, "list"_sym)), R"({"0":"a","1":"b"})", {});
    check(Describe(SafeRead::DictIntObj(data, "none"_sym)), "{}", {"Key none not read"});
    // In a dictionary with number keys, an absent 9 falls back without a warning, while 2, which
    // is there but holds "x", is logged under its number.
    const JsonsByInt byInt = SafeRead::DictIntObj(data, "broken"_sym);
    EXPECT_EQ(SafeRead::Int(byInt, 1), 5);
    EXPECT_EQ(SafeRead::UInt(byInt, 9, 7), 7u);
    EXPECT_EQ(SafeRead::NullableInt(byInt, 9), std::nullopt);
    EXPECT_EQ(SafeRead::NullableInt(byInt, 2), std::nullopt);
    EXPECT_EQ(base::Log::TakeWarnings(), std::vector<std::string>{"Key 2 not read"});
    check(SafeRead::DictStrObj(data, "none"_sym).Write(), "{}", {"Key none not read"});
    check(SafeRead::DictStrObj(data, "number"_sym).Write(), "{}", {});
    check(Describe(SafeRead::DictIntInt(data, "sound"_sym)), R"({"1":5,"2":6})", {});
    // One value that can't be converted empties the whole result, although "1": 5 is sound.
    check(Describe(SafeRead::DictIntInt(data, "broken"_sym)), "{}", {"Key broken not read"});
    check(Describe(SafeRead::DictStrDouble(data, "broken"_sym)), "{}", {"Key broken not read"});
    // Entry "3" is sound but follows ones that are not, and is lost: what was read before them is
    // kept.
    check(Describe(SafeRead::DictIntListInt(data, "lists"_sym)), R"({"1":[1,2]})", {"Key lists not read"});
    check(Describe(SafeRead::DictStrListInt(data, "lists"_sym)), R"({"1":[1,2]})", {"Key lists not read"});
    check(Describe(SafeRead::DictStrStr(data, "texts"_sym)), R"({"a":"x","b":"","c":""})", {"Key b not read"});
    // A key that is no number ends the reading here with a warning, where DictIntObj just skips
    // it.
    check(Describe(SafeRead::DictIntDictStrObj(data, "records"_sym)), R"({"2":{"a":1}})", {"Key records not read"});
    check(Describe(SafeRead::DictStrDictStrObj(data, "sound"_sym)), R"({"1":{},"2":{}})", {});
}

TEST(SafeRead, ReadsColorsPointsAndRectangles)
{
    using base::Color;
    const Color fallback{0.1f, 0.2f, 0.3f, 0.4f};
    // Two hex digits make a channel, so 80 is 128 / 255. Channels above 1 are kept as they are,
    // and with five numbers the fourth no longer counts as alpha, which becomes 1.
    const std::pair<const char*, Color> colors[] = {{"\"#FF000080\"", {1, 0, 0, 128 / 255.0f}},
        {"\"#f00\"", {1, 0, 0, 1}}, {"[1, 0, 0]", {1, 0, 0, 1}}, {"[1, 0, 0, 0.5]", {1, 0, 0, 0.5f}},
        {"[1, 0, 0, 0.5, 9]", {1, 0, 0, 1}}, {R"({"r": 1, "g": 2, "b": 0, "a": 0.5})", {1, 2, 0, 0.5f}},
        {"\"red\"", fallback}, {"\"#GG0000\"", fallback}, {"[1, 0]", fallback}, {"5", fallback}};
    for (const auto& [value, color] : colors) {
        Json data;
        data.Set("c"_sym, Read(value));
        EXPECT_EQ(SafeRead::Color(data, "c"_sym, fallback), color) << value;
    }
    const Json data = Read(R"({"list": [1, 2.5, 3], "short": [1], "named": {"x": 1, "y": 2},
        "labelled": {"x": 1, "y": 2, "label": "a"}, "rect": {"x": 1, "y": 2.5, "width": 3}, "number": 5})");
    // Vector2 takes the first two of three numbers; a list that is too short gives the fallback.
    EXPECT_EQ(SafeRead::Vector2(data, "list"_sym), (base::Vector2{1, 2.5f}));
    EXPECT_EQ(SafeRead::Vector3(data, "list"_sym), base::Vector3(1, 2.5f, 3));
    EXPECT_EQ(SafeRead::Vector2(data, "named"_sym), (base::Vector2{1, 2}));
    EXPECT_EQ(SafeRead::Vector2(data, "short"_sym, {7, 8}), (base::Vector2{7, 8}));
    // PairFloat doesn't take x and y by name, as Vector2 does.
    EXPECT_EQ(SafeRead::PairFloat(data, "named"_sym, {7, 8}), std::pair(7.0f, 8.0f));
    // A side that is missing becomes 0, not the fallback's 9. Even a value that is no rectangle
    // gives an empty one.
    EXPECT_EQ(SafeRead::GetRect(data, "rect"_sym, {9, 9, 9, 9}), (base::Rect{1, 2.5f, 3, 0}));
    EXPECT_EQ(SafeRead::RectInt(data, "rect"_sym), (base::Rect{1, 2, 3, 0}));
    EXPECT_EQ(SafeRead::GetRect(data, "number"_sym, {9, 9, 9, 9}), base::Rect());
    // Nothing has emptied the log since the test began, so this holds for the colours that fell
    // back as well.
    EXPECT_TRUE(base::Log::TakeWarnings().empty());
    EXPECT_EQ(SafeRead::Vector2(data, "labelled"_sym, {7, 8}), (base::Vector2{7, 8}));
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

}
