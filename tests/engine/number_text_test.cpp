/*
 * Checks how amounts are turned into short text for the screen and read back, mostly with tables
 * of values and the texts expected. Small amounts are written out, larger ones get three digits
 * and a symbol such as K, and those beyond the last symbol an exponent. Cultures, symbols and the
 * scientific style are set on Utils as a whole and not per call, so the formatting tests count on
 * starting from the defaults.
 */
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

TEST(FormatBigNumber, WritesAmountsAsThePlayerReadsThem)
{
    // Digits are cut, not rounded, once a symbol is used: 1999000 is 1.99M. Only a value as good
    // as at the next step goes up, as 1999999 does to 2.00M. Amounts written out are rounded, so
    // 1234.56 is 1,235.
    const std::pair<Quad, const char*> cases[] = {{0, "0"}, {5e-8, "0"}, {0.5, "0.5"}, {7, "7"}, {12.3456, "12.35"},
        {1234, "1,234"}, {1234.56, "1,235"}, {9999, "9,999"}, {10000, "10.0K"}, {12345, "12.3K"}, {15000, "15.0K"},
        {456000, "456K"}, {10200, "10.2K"}, {999999, "1.00M"}, {1500000, "1.50M"}, {1999000, "1.99M"},
        {1999999, "2.00M"}, {-1500, "-1,500"}, {-15000, "-15.0K"}, {-5e-8, "0"}, {1e66, "1.00c"}, {999e66, "999c"},
        {1.234e70, "1.23e70"}, {1.07e69, "1.07e69"}, {1.5e-5, "1.5E-05"}, {99.996, "100"}, {999.96, "1,000"},
        {Quad::Pow(10, 5000), "1.00e5000"}, {Quad::MaxValue, "INF"}, {Quad::NegativeInfinity, "-INF"},
        {Quad::NaN, "NaN"}};
    for (const auto& [number, text] : cases) {
        EXPECT_EQ(Utils::FormatBigNumber(number), text) << number.ToString();
        EXPECT_EQ(Utils::FormatBigNumber(number), text) << "kept";
    }
    // With 6 digits allowed in full, shortening starts at the seventh.
    EXPECT_EQ(Utils::FormatBigNumber(999999, false, 6), "999,999");
    EXPECT_EQ(Utils::FormatBigNumber(1000000, false, 6), "1.00M");
    EXPECT_EQ(Utils::FormatBigNumber(12.5, true), "13");
    for (int i = 1; i < 3000; ++i)
        ASSERT_EQ(Utils::FormatBigNumber(i), Utils::FormatNumber(i));
    // i = 100 stands for 1e12, or 1.00t. As digits are cut, a tiny error in the division could
    // show 1.14 in place of 1.15, so all 900 values are tried.
    for (int i = 100; i < 1000; ++i)
        ASSERT_EQ(Utils::FormatBigNumber(i * 1e10), base::FormatNumber(i / 100.0, "0.00") + "t");
}

TEST(FormatBigNumber, FollowsOptionsAndCultures)
{
    EXPECT_EQ(Utils::FormatBigNumber(12345), "12.3K");
    Utils::SetForceScientific(true);
    EXPECT_EQ(Utils::FormatBigNumber(12345), "1.23e04");
    // 99960 is 9.996e04: it is cut to 9.99, or rounded up to 1.00e05 when the second argument is
    // true.
    EXPECT_EQ(Utils::FormatBigNumber(99960), "9.99e04");
    EXPECT_EQ(Utils::FormatBigNumber(99960, true), "1.00e05");
    EXPECT_EQ(Utils::FormatBigNumber(1234), "1,234");
    Utils::SetForceScientific(false);
    EXPECT_EQ(Utils::FormatBigNumber(1234.5, false, 6, 6, 3, true), "1,234.5");
    Utils::SetDeviceCulture({",", "."});
    EXPECT_EQ(Utils::FormatBigNumber(1234.5, false, 6, 6, 3, true), "1.234,5");
    EXPECT_EQ(Utils::UnlocalizeFormattedBigNumber("1.234,5", true), "1,234.5");
    // This culture goes ahead of the device's: thousands are now parted by a blank, not by the
    // point set above.
    Utils::SetNumberFormattingCulture({",", " "});
    EXPECT_EQ(Utils::FormatBigNumber(12345), "12,3K");
    EXPECT_EQ(Utils::FormatBigNumber(1234), "1 234");
    EXPECT_EQ(Utils::FormatBigNumber(1.234e70), "1,23e70");
    EXPECT_EQ(Utils::FormatNumber(1234567), "1 234 567");
    EXPECT_EQ(Utils::FormatWithCommasOrBig(123456), "123 456");
    EXPECT_EQ(Utils::FormatNumber(3000000000), "3 000 000 000");
    EXPECT_EQ(Utils::FormatNumber(12.5, "0.##"), "12,5");
    std::array<std::string, Utils::NumberSymbolCount> symbols;
    // All steps but the last get the same word, and 25Tsd. is still read as thousands, the lowest
    // of them.
    symbols.fill("Tsd.");
    symbols.back() = "M";
    Utils::SetNumberSymbols(symbols);
    EXPECT_EQ(Utils::FormatBigNumber(12345), "12,3Tsd.");
    EXPECT_EQ(Utils::ParseBigNumberString("25Tsd."), Quad(25000));
    EXPECT_EQ(Utils::ParseBigNumberString("25M"), Quad(25e6)); // in a definition
}

TEST(NumberText, ReadsWritesAndWordsNumbers)
{
    // A comma parts groups of three digits even when the digits are fewer: 2,5K is 2 * 1000 + 5 =
    // 2005, times 1000.
    const std::pair<const char*, double> parsed[] = {{"25K", 25000}, {"1,500K", 1500000}, {"1,000", 1000}, {"100", 100},
        {"3B", 3e9}, {"1.5M", 1.5e6}, {"1,000,000", 1e6}, {"1.", 1}, {"1e30", 1e30}, {"2,5K", 2005000}};
    for (const auto& [text, value] : parsed)
        EXPECT_EQ(Utils::ParseBigNumberString(text), Quad(value)) << text;
    EXPECT_FALSE(Utils::ParseBigNumberString("x"));
    EXPECT_EQ(Utils::FormatBigNumber2(9999, 0, 4), "9,999");
    EXPECT_EQ(Utils::FormatBigNumber2(12345, 0, 4), "12.3K");
    EXPECT_EQ(Utils::FormatBigNumber2(999999, 0, 4), "1.00M");
    EXPECT_EQ(Utils::GetDigits(123456, 2, 3), 234);
    // The last digit decides, except that 11, 13 and 111 take th by their last two.
    const std::pair<int, const char*> suffixes[]
        = {{1, "st"}, {2, "nd"}, {3, "rd"}, {4, "th"}, {11, "th"}, {13, "th"}, {21, "st"}, {101, "st"}, {111, "th"}};
    for (const auto& [number, suffix] : suffixes)
        EXPECT_EQ(Utils::GetNumericSuffix(number), suffix) << number;
    EngineSettings::Instance().LanguageID = 2;
    EXPECT_EQ(Utils::GetNumericSuffix(1), "");
}

TEST(Comparison, KnowsItsWords)
{
    // Case doesn't matter here, but a blank in front does. With a word that isn't known,
    // MakeComparison is false.
    EXPECT_EQ(Utils::GetComparisonOp("Greater_Than"), Utils::ComparisonOp::GT);
    EXPECT_FALSE(Utils::GetComparisonOp(" >="));
    EXPECT_TRUE(Utils::MakeComparison(5, "lte", 5));
    EXPECT_FALSE(Utils::MakeComparison(5, "lt", 5));
    EXPECT_FALSE(Utils::MakeComparison(5, "x", 5));
    EXPECT_TRUE(Utils::MakeComparison(5, "<>", Quad::NaN));
}

}
