/*
 * Pins down the small value types and text helpers: numbers, random numbers, dates, colours, UTF-8
 * and encodings. Most tests run a table of inputs with their expected results, followed by inputs
 * that must be refused. Where a conversion has a way back, values are also sent there and back.
 * Tests that touch state of the whole process, such as the time zone or the engine's random
 * numbers, put it back.
 */
#include "base/clock.h"
#include "base/codec.h"
#include "base/color.h"
#include "base/date.h"
#include "base/number.h"
#include "base/random.h"
#include "base/scoped.h"
#include "base/text.h"

#include <gtest/gtest.h>
#include <set>

using namespace base;

namespace
{

TEST(Number, HasTheSameTextEverywhere)
{
    // Fifteen digits are kept, so 0.1 + 0.2 gives 0.3, and 999999999999999.9 rounds up to 1E+15.
    // From there on, and below 0.0001, the text has an exponent.
    const std::pair<double, const char*> cases[] = {{0, "0"}, {-0.5, "-0.5"}, {1234.5, "1234.5"}, {0.1 + 0.2, "0.3"},
        {1e14, "100000000000000"}, {1e15, "1E+15"}, {0.0001, "0.0001"}, {0.00001, "1E-05"}, {-1.5e300, "-1.5E+300"},
        {999999999999999.9, "1E+15"}, {HUGE_VAL, "Infinity"}, {NAN, "NaN"}, {100, "100"}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(GeneralText(value), text);
    EXPECT_EQ(GeneralText(0.1f), "0.1");
    // A float keeps seven digits, so 16777216 is rounded to 1.677722E+07.
    EXPECT_EQ(GeneralText(16777216.0f), "1.677722E+07");
}

TEST(Number, FollowsAPattern)
{
    struct Case {
        double value;
        const char* pattern;
        const char* text;
    };
    // Halves round away from zero, and a result that rounds to zero loses its minus sign. A #
    // leaves out a digit that is not needed, so 0.5 gives ".5". Rounding can carry into the
    // exponent: 9.999e9 becomes 1.00e10.
    const Case cases[] = {{1234567, "#,##0", "1,234,567"}, {0, "#,##0", "0"}, {-1234.5, "#,##0", "-1,235"},
        {-0.4, "#,##0", "0"}, {5, "#,##0.00", "5.00"}, {999.999, "#,##0.00", "1,000.00"}, {12.344, "##0.00", "12.34"},
        {0.5, "#.##", ".5"}, {12.3, "0.##", "12.3"}, {0.05, "0.0", "0.1"}, {1234.5, "0.00e00", "1.23e03"},
        {9.999e9, "0.00e00", "1.00e10"}, {0.00012, "0.00e00", "1.20e-04"}, {7, "000", "007"}};
    for (const auto& [value, pattern, text] : cases)
        EXPECT_EQ(FormatNumber(value, pattern), text) << value << " as " << pattern;
    // The first mark is for decimals and the second separates the thousands.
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
    EXPECT_EQ(ParseReal("+.5"), 0.5);
    EXPECT_TRUE(std::isnan(ParseReal("NaN").value_or(0)));
    // The C library's strtod would take "inf", "nan(1)" and "0x10", so these guard against simply
    // passing its answer on.
    for (const char* text : {"", "-", "1,5", "inf", "-nan", "nan(1)", "0x10", "1e", "1e999", "+-1"})
        EXPECT_FALSE(ParseReal(text)) << text;
    EXPECT_EQ(RoundEven(2.5), 2);
    EXPECT_EQ(RoundEven(-1.5), -2);
    // What does not fit is held at the nearest limit, NaN becomes 0, and fractions are cut towards
    // zero.
    EXPECT_EQ(ToInt32(1e20), std::numeric_limits<std::int32_t>::max());
    EXPECT_EQ(ToInt32(NAN), 0);
    EXPECT_EQ(ToInt32(-10.7), -10);
    EXPECT_EQ(HexText(255, 4), "00FF");
    EXPECT_EQ(ParseHex("fF"), 255u);
    // The last text has 17 digits, one more than 64 bits can hold.
    for (const char* text : {"", "0x1", "-1", " 1", "g", "10000000000000000"})
        EXPECT_FALSE(ParseHex(text)) << text;
}

TEST(SeededRandom, RepeatsTheKnownNumbers)
{
    // The sign of a seed does not matter, so 1 and -1 agree. The least integer has no positive
    // counterpart and needs a row of its own.
    const std::pair<std::int32_t, std::array<std::int32_t, 3>> known[]
        = {{0, {1559595546, 1755192844, 1649316166}}, {1, {534011718, 237820880, 1002897798}},
            {-1, {534011718, 237820880, 1002897798}}, {12345, {143337951, 150666398, 1663795458}},
            {std::numeric_limits<std::int32_t>::min(), {1559595546, 1755192844, 1649316172}}};
    for (const auto& [seed, numbers] : known) {
        SeededRandom random(seed);
        for (const std::int32_t number : numbers)
            EXPECT_EQ(random.Next(), number) << seed;
    }
}

TEST(SeededRandom, StaysWithinItsBounds)
{
    SeededRandom random(3);
    std::set<std::int32_t> drawn;
    for (int i = 0; i < 1000; ++i)
        drawn.insert(random.Next(-3, 4));
    // The lower bound can be drawn and the upper one cannot.
    EXPECT_EQ(drawn, (std::set<std::int32_t>{-3, -2, -1, 0, 1, 2, 3}));
    constexpr auto least = std::numeric_limits<std::int32_t>::min(), most = std::numeric_limits<std::int32_t>::max();
    bool negative = false, positive = false;
    for (int i = 0; i < 100; ++i) {
        // The distance between these bounds does not fit in 32 signed bits. Numbers of both signs
        // show that it did not overflow into a narrower range.
        const std::int32_t any = random.Next(least, most);
        negative |= any < 0;
        positive |= any > 0;
        // Equal bounds leave no number between them, and the bound itself is returned.
        ASSERT_EQ(random.Next(5, 5), 5);
        const float part = random.NextFloat(-1, 2);
        ASSERT_TRUE(part >= -1 && part <= 2);
    }
    EXPECT_TRUE(negative && positive);
}

TEST(SeededRandom, IsBorrowedWithoutATrace)
{
    EngineRandom() = SeededRandom(9);
    SeededRandom expected(9);
    {
        // The engine's generator is replaced until the scope ends. The number drawn inside must
        // not advance the original, which then continues with its own first number.
        const Scoped drawing(EngineRandom(), SeededRandom(1));
        EXPECT_EQ(EngineRandom().Next(), 534011718);
    }
    EXPECT_EQ(EngineRandom().Next(), expected.Next());
}

TEST(Date, GoesToSecondsAndBack)
{
    EXPECT_EQ((Date{1970, 1, 1}.ToSeconds()), 0);
    EXPECT_EQ((Date{2000, 2, 29, 23, 59, 59}.ToSeconds()), 951868799);
    // The step is 37 seconds short of 37 days, so the time of day shifts from one date to the next
    // as well.
    for (std::int64_t seconds = -62135596800; seconds < 253402300800; seconds += 86399 * 37) {
        const Date date = Date::FromSeconds(seconds);
        ASSERT_TRUE(date.IsValid());
        ASSERT_EQ(date.ToSeconds(), seconds);
    }
    // Seconds too far away for a date give the default one.
    EXPECT_EQ(Date::FromSeconds(std::numeric_limits<std::int64_t>::min()), Date());
    EXPECT_EQ((Date{2024, 12, 31, 23, 0, 0} + 3600), (Date{2025, 1, 1}));
    for (const Date& none : {Date{2023, 2, 29}, Date{2024, 13, 1}, Date{2024, 4, 31}, Date{0, 1, 1}, Date{1, 1, 1, 24}})
        EXPECT_FALSE(none.IsValid());
}

TEST(Date, FollowsAPattern)
{
    const Date date{2026, 3, 7, 0, 5, 9};
    // Midnight is hour 12 on the twelve-hour clock, so "h:mm tt" gives 12:05 AM where "H:m" gives
    // 0:5.
    const std::pair<const char*, const char*> cases[]
        = {{"yyyy-MM-dd HH:mm", "2026-03-07 00:05"}, {"MMM d, yyyy h:mm tt", "Mar 7, 2026 12:05 AM"},
            {"dddd, MMMM d, yyyy", "Saturday, March 7, 2026"}, {"ddd yy H:m:s", "Sat 26 0:5:9"}};
    for (const auto& [pattern, text] : cases)
        EXPECT_EQ(date.Format(pattern), text);
    EXPECT_EQ((Date{2026, 3, 7, 12}.Format("hh tt")), "12 PM");
    EXPECT_EQ((Date{2026, 3, 7, 23}.Format("hh tt")), "11 PM");
}

TEST(Clock, KnowsSummerTime)
{
    const char* const before = std::getenv("TZ");
    // The text is copied because setenv may invalidate the pointer. The pointer itself is later
    // asked only whether the variable was set at all.
    const std::string kept = before ? before : "";
    // The zone is spelled out by its rules: one hour ahead of UTC, and two from the last Sunday of
    // March to the last Sunday of October. In this notation the minus sign means east.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    EXPECT_EQ(Clock::LocalOffset((Date{2026, 1, 15}.ToSeconds())), 3600);
    EXPECT_EQ(Clock::LocalOffset((Date{2026, 7, 15}.ToSeconds())), 7200);
    before ? setenv("TZ", kept.c_str(), 1) : unsetenv("TZ");
    // The C library has to read the restored variable again, or later tests would keep this zone.
    tzset();
}

TEST(Color, IsReadFromItsDigits)
{
    // A single digit is doubled, so 8 stands for 0x88, which is 136.
    EXPECT_EQ(Color::Parse("#F08"), (Color{1, 0, 136.0f / 255}));
    EXPECT_EQ(Color::Parse("#f080"), (Color{1, 0, 136.0f / 255, 0}));
    EXPECT_EQ(Color::Parse("#102030"), Color::FromHex(0x102030));
    EXPECT_EQ(Color::Parse("#10203040"), Color::FromHex(0x102030, 64.0f / 255));
    for (const char* text : {"", "#", "red", "102030", "#12345", "#1234567", "#12345g", "#-12345", "#123456789"})
        EXPECT_FALSE(Color::Parse(text)) << text;
    // Half of 255 is 127.5 and rounds to 128, which is 80 in hex. The other two parts are held to
    // the range from 0 to 1 first.
    EXPECT_EQ((Color{0.5f, 2, -1}.HexDigits()), "80FF00");
}

TEST(Color, TurnsIntoHueAndBack)
{
    const Color::Hsv green = Color{0, 0.5f, 0}.ToHsv();
    // The hue is a fraction of a full turn, with green a third of the way round.
    EXPECT_FLOAT_EQ(green.h, 1.0f / 3);
    EXPECT_EQ(green.s, 1);
    EXPECT_EQ(green.v, 0.5f);
    SeededRandom random(5);
    for (int i = 0; i < 1000; ++i) {
        // Blue goes up to 2, so colours brighter than 1 must come back without being cut.
        const Color color{random.NextFloat(0, 1), random.NextFloat(0, 1), random.NextFloat(0, 2)};
        const Color back = Color::FromHsv(color.ToHsv());
        ASSERT_NEAR(back.r, color.r, 1e-5);
        ASSERT_NEAR(back.g, color.g, 1e-5);
        ASSERT_NEAR(back.b, color.b, 1e-5);
    }
    // A grey has no hue of its own and must still return unchanged. Opacity is not part of Hsv and
    // is handed over separately.
    EXPECT_EQ(Color::FromHsv(Color{0.3f, 0.3f, 0.3f}.ToHsv(), 0.5f), (Color{0.3f, 0.3f, 0.3f, 0.5f}));
}

TEST(Text, IsCutBetweenCharacters)
{
    const std::string text = "a\xC3\xA4\xF0\x9F\x98\x80z"; // a, a with dots, a face of two units, z
    // Units are those of UTF-16: 1 + 1 + 2 + 1.
    EXPECT_EQ(CountUnits(text), 5u);
    EXPECT_EQ(FirstUnits(text, 2), "a\xC3\xA4");
    // The third unit would be half of the face, so the cut falls before it.
    EXPECT_EQ(FirstUnits(text, 3), "a\xC3\xA4");
    EXPECT_EQ(FirstUnits(text, 9), text);
    EXPECT_TRUE(IsValidUtf8(text + "\xEF\xBF\xBD"));
    // In order: a sequence cut short, an overlong form, a surrogate, a value beyond Unicode, and a
    // continuation byte without a start.
    for (const char* broken : {"\xC3", "\xC0\x80", "\xED\xA0\x80", "\xF5\x80\x80\x80", "\x80"}) {
        EXPECT_FALSE(IsValidUtf8(broken));
        EXPECT_TRUE(IsValidUtf8(RepairUtf8(broken)));
    }
    EXPECT_EQ(Concat("hero ", 12, ':', -0.5, " ", 7u), "hero 12:-0.5 7");
    EXPECT_EQ(Join(Split("a,,b", ","), "; "), "a; ; b");
    EXPECT_EQ(Join(std::vector<std::string>(), ","), "");
    EXPECT_EQ(Replace("a{n}b{n}", "{n}", "1"), "a1b1");
}

TEST(Text, HasCapitalsInEveryLanguageOfTheGame)
{
    // Characters without a single capital stay as they are. The division sign lies among the small
    // letters, and the last letter's capital is far from the usual distance, so a fixed offset
    // would fail for both.
    const std::pair<const char*, const char*> cases[]
        = {{"z\u00fcge 1\u00df", "Z\u00dcGE 1\u00df"}, {"\u0153uvre \u00e7a \u00f1", "\u0152UVRE \u00c7A \u00d1"},
            {"\u043f\u0440\u0438\u0432\u0435\u0442 \u0451", "\u041f\u0420\u0418\u0412\u0415\u0422 \u0401"},
            {"\u4f60\u597d \u00f7", "\u4f60\u597d \u00f7"}, {"\u0142\u017c\u00ff", "\u0141\u017b\u0178"}};
    for (const auto& [small, large] : cases) {
        EXPECT_EQ(ToUpper(small), large);
        EXPECT_EQ(ToLower(large), small);
    }
    EXPECT_TRUE(EqualsIgnoringCase("True", "tRUE"));
    // The brackets differ by 32, just as small letters and capitals do, but they are no letters.
    EXPECT_FALSE(EqualsIgnoringCase("a[", "A{"));
}

TEST(Codec, ComesBackOrIsRefused)
{
    std::string data;
    // The bytes repeat after 1000, so there is something to compress.
    for (int i = 0; i < 100000; ++i)
        data += static_cast<char>(i * 7919 % 1000 / 7);
    for (const Wrapping wrapping : {Wrapping::Zlib, Wrapping::Gzip, Wrapping::None}) {
        std::string packed = Deflate(AsBytes(data), 9, wrapping);
        EXPECT_EQ(Inflate(AsBytes(packed), data.size(), wrapping), data);
        EXPECT_FALSE(Inflate(AsBytes(packed), data.size() - 1, wrapping)) << "larger than allowed";
        // Neither a byte too many nor a byte too few is accepted.
        EXPECT_FALSE(Inflate(AsBytes(packed + "x"), data.size(), wrapping));
        EXPECT_FALSE(Inflate(AsBytes(packed.substr(0, packed.size() - 1)), data.size(), wrapping));
        packed[packed.size() / 2] ^= 1;
        // Without a wrapping there is no checksum, so damaged data may still inflate to something.
        // It must only not pass for the original.
        EXPECT_NE(Inflate(AsBytes(packed), data.size(), wrapping), data);
    }
    // Sizes 0 to 4 go through each case of padding.
    for (std::size_t size = 0; size < 5; ++size)
        EXPECT_EQ(FromBase64(ToBase64(AsBytes(data.substr(10, size)))), data.substr(10, size));
    EXPECT_EQ(ToBase64(AsBytes("light w")), "bGlnaHQgdw==");
    // The last two have proper padding but set bits that decoding would drop, so a second spelling
    // of the same bytes is refused.
    for (const char* text : {"a", "ab=a", "a===", "ab c", "YR==", "YWJ="})
        EXPECT_FALSE(FromBase64(text)) << text;
    EXPECT_EQ(Md5(AsBytes("")), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Sha256(AsBytes("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    // The length is given because the first byte is zero and would end the text.
    EXPECT_EQ(FromHex("00fF"), std::string("\0\xFF", 2));
    EXPECT_FALSE(FromHex("0g"));
    EXPECT_NE(NewGuid(), NewGuid());
    EXPECT_EQ(NewGuid().size(), 36u);
}

TEST(Codec, KnowsPasswordsAndSignatures)
{
    const std::string digest = PasswordDigest("lamp oil");
    EXPECT_EQ(digest.find("lamp"), std::string::npos);
    // The same password gives another digest each time, so digests cannot be compared directly and
    // IsPassword has to do it.
    EXPECT_NE(digest, PasswordDigest("lamp oil"));
    EXPECT_TRUE(IsPassword("lamp oil", digest));
    EXPECT_FALSE(IsPassword("Lamp oil", digest));
    // An empty digest matches no password, not even the empty one.
    EXPECT_FALSE(IsPassword("", ""));

    // The second example of RFC 8032.
    const std::string key = *FromHex("3d4017c3e843895a92b70aa74d1b7ebc9c982ccf2ec4968cc0cd55f12af4660c"),
                      signature = *FromHex("92a009a9f0d4cab8720e820b5f642540a2b27b5416503f8fb3762223ebdb69da"
                                           "085ac1e43e15996e458f3613d0f11d8c387b2eaeb4302aeeb00d291612bb0c00");
    EXPECT_TRUE(IsSigned(AsBytes("r"), AsBytes(signature), AsBytes(key)));
    EXPECT_FALSE(IsSigned(AsBytes("s"), AsBytes(signature), AsBytes(key)));
    // An empty signature or key is answered with false, like a wrong one.
    EXPECT_FALSE(IsSigned(AsBytes("r"), {}, AsBytes(key)));
    EXPECT_FALSE(IsSigned(AsBytes("r"), AsBytes(signature), {}));
}

}
