#include "base/codec.h"
#include "base/number.h"
#include "base/random.h"
#include "base/text.h"

#include <gtest/gtest.h>

using namespace base;

namespace
{

TEST(Number, HasTheSameTextEverywhere)
{
    const std::pair<double, const char*> cases[] = {{0, "0"}, {-0.5, "-0.5"}, {1234.5, "1234.5"}, {0.1 + 0.2, "0.3"},
        {1e14, "100000000000000"}, {1e15, "1E+15"}, {0.0001, "0.0001"}, {0.00001, "1E-05"}, {-1.5e300, "-1.5E+300"},
        {999999999999999.9, "1E+15"}, {HUGE_VAL, "Infinity"}, {NAN, "NaN"}, {100, "100"}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(GeneralText(value), text);
    EXPECT_EQ(GeneralText(0.1f), "0.1");
    EXPECT_EQ(GeneralText(16777216.0f), "1.677722E+07");
}

TEST(Number, FollowsAPattern)
{
    struct Case {
        double value;
        const char* pattern;
        const char* text;
    };
    const Case cases[] = {{1234567, "#,##0", "1,234,567"}, {0, "#,##0", "0"}, {-1234.5, "#,##0", "-1,235"},
        {-0.4, "#,##0", "0"}, {5, "#,##0.00", "5.00"}, {999.999, "#,##0.00", "1,000.00"}, {12.344, "##0.00", "12.34"},
        {0.5, "#.##", ".5"}, {12.3, "0.##", "12.3"}, {0.05, "0.0", "0.1"}, {1234.5, "0.00e00", "1.23e03"},
        {9.999e9, "0.00e00", "1.00e10"}, {0.00012, "0.00e00", "1.20e-04"}, {7, "000", "007"}};
    for (const auto& [value, pattern, text] : cases)
        EXPECT_EQ(FormatNumber(value, pattern), text) << value << " as " << pattern;
    EXPECT_EQ(FormatNumber(1234.5, "#,##0.0", {",", "."}), "1.234,5");
}

TEST(Number, IsReadWholeOrNotAtAll)
{
    EXPECT_EQ(ParseInteger(" +12 "), 12);
    EXPECT_EQ(ParseInteger("-9223372036854775808"), std::numeric_limits<std::int64_t>::min());
    for (const char* text : {"", "12a", "9223372036854775808", "+-1", "1.0", "0x1"})
        EXPECT_FALSE(ParseInteger(text)) << text;
    EXPECT_EQ(ParseReal("1.5e3"), 1500);
    EXPECT_EQ(ParseReal("-infinity"), -HUGE_VAL);
    EXPECT_FALSE(ParseReal("1,5"));
    EXPECT_EQ(RoundEven(2.5), 2);
    EXPECT_EQ(RoundEven(-1.5), -2);
    EXPECT_EQ(ToInt32(1e20), std::numeric_limits<std::int32_t>::max());
    EXPECT_EQ(ToInt32(NAN), 0);
    EXPECT_EQ(ToInt32(-10.7), -10);
}

TEST(SeededRandom, RepeatsTheKnownNumbers)
{
    const std::pair<std::int32_t, std::array<std::int32_t, 3>> known[]
        = {{0, {1559595546, 1755192844, 1649316166}}, {1, {534011718, 237820880, 1002897798}},
            {-1, {534011718, 237820880, 1002897798}}, {12345, {143337951, 150666398, 1663795458}},
            {std::numeric_limits<std::int32_t>::min(), {1559595546, 1755192844, 1649316172}}};
    for (const auto& [seed, numbers] : known) {
        SeededRandom random(seed);
        for (const std::int32_t number : numbers)
            EXPECT_EQ(random.Next(), number) << seed;
    }
    SeededRandom random(3);
    for (int i = 0; i < 1000; ++i) {
        const std::int32_t drawn = random.Next(-3, 4);
        ASSERT_TRUE(drawn >= -3 && drawn < 4);
    }
}

TEST(Text, IsCutBetweenCharacters)
{
    const std::string text = "a\xC3\xA4\xF0\x9F\x98\x80z"; // a, a with dots, a face of two units, z
    EXPECT_EQ(CountUnits(text), 5u);
    EXPECT_EQ(FirstUnits(text, 2), "a\xC3\xA4");
    EXPECT_EQ(FirstUnits(text, 3), "a\xC3\xA4");
    EXPECT_EQ(FirstUnits(text, 9), text);
    EXPECT_TRUE(IsValidUtf8(text + "\xEF\xBF\xBD"));
    for (const char* broken : {"\xC3", "\xC0\x80", "\xED\xA0\x80", "\xF5\x80\x80\x80", "\x80"}) {
        EXPECT_FALSE(IsValidUtf8(broken));
        EXPECT_TRUE(IsValidUtf8(RepairUtf8(broken)));
    }
    EXPECT_EQ(Concat("hero ", 12, ':', -0.5, " ", 7u), "hero 12:-0.5 7");
    EXPECT_EQ(Split("a,,b", ",").size(), 3u);
    EXPECT_EQ(Replace("a{n}b{n}", "{n}", "1"), "a1b1");
}

TEST(Codec, ComesBackOrIsRefused)
{
    std::string data;
    for (int i = 0; i < 100000; ++i)
        data += static_cast<char>(i * 7919 % 1000 / 7);
    for (const Wrapping wrapping : {Wrapping::Zlib, Wrapping::Gzip}) {
        std::string packed = Deflate(AsBytes(data), 9, wrapping);
        EXPECT_EQ(Inflate(AsBytes(packed), data.size()), data);
        EXPECT_FALSE(Inflate(AsBytes(packed), data.size() - 1)) << "larger than allowed";
        EXPECT_FALSE(Inflate(AsBytes(packed + "x"), data.size()));
        EXPECT_FALSE(Inflate(AsBytes(packed.substr(0, packed.size() - 1)), data.size()));
        packed[packed.size() / 2] ^= 1;
        EXPECT_FALSE(Inflate(AsBytes(packed), data.size()));
    }
    for (std::size_t size = 0; size < 5; ++size)
        EXPECT_EQ(FromBase64(ToBase64(AsBytes(data.substr(10, size)))), data.substr(10, size));
    EXPECT_EQ(ToBase64(AsBytes("light w")), "bGlnaHQgdw==");
    for (const char* text : {"a", "ab=a", "a===", "ab c", "YR==", "YWJ="})
        EXPECT_FALSE(FromBase64(text)) << text;
    EXPECT_EQ(Md5(AsBytes("")), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Sha256(AsBytes("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(FromHex("00fF"), std::string("\0\xFF", 2));
    EXPECT_FALSE(FromHex("0g"));
    EXPECT_NE(NewGuid(), NewGuid());
    EXPECT_EQ(NewGuid().size(), 36u);
}

}
