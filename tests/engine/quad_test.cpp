/*
 * Checks Quad, a number with a 64-bit significand and a separate wide exponent, along with its
 * text forms, its helpers and BigNumber. Expected values are given either as raw bits, where the
 * last bit matters, or as doubles, where a double can hold the result. Results too large or too
 * small for a double are compared through Log10. Arithmetic cuts surplus bits instead of rounding
 * them, so many expected values lie slightly below the mathematical ones.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/big_number.h"
#include "engine/foundation/quad_helpers.h"

#include <gtest/gtest.h>
#include <random>

using engine::Quad;
using Format = engine::QuadrupleStringFormat;

namespace
{

// The leading bit of a significand is always 1, so its place holds the sign. Raw(bits, e) stands
// for (2^63 + the low 63 bits) * 2^e: Raw(2^61, -60) is 8 + 2 = 10, and Raw(sign, -63) is -1.
constexpr std::uint64_t sign = 1ull << 63;
const Quad inf = Quad::PositiveInfinity, nan = Quad::NaN, zero, one = 1;

// As ==, but NaN is itself.
bool Same(Quad a, Quad b)
{
    return a == b || (Quad::IsNaN(a) && Quad::IsNaN(b));
}
// Converts both sides to Quad, so a result can be compared directly with one computed in doubles.
#define EXPECT_SAME(a, b) EXPECT_PRED2(Same, Quad(a), Quad(b))

TEST(Quad, HasOneFormForEachValue)
{
    EXPECT_EQ(Quad(10), Quad::Raw(1ull << 61, -60));
    EXPECT_EQ(Quad(-1), Quad::Raw(sign, -63));
    EXPECT_EQ(Quad(std::numeric_limits<std::int64_t>::min()), Quad::Raw(sign, 0));
    EXPECT_EQ(Quad(~0ull), Quad::Raw(~sign, 0));
    EXPECT_EQ(Quad(-0.0), zero);
    EXPECT_EQ(Quad(1.5), Quad::Raw(1ull << 62, -63));
    // The fixed seed gives the same values on every run. A double has 53 significant bits and fits
    // a Quad whole, so the way there and back must be exact. NaN is skipped because it doesn't
    // equal itself.
    std::mt19937_64 random(1);
    for (int i = 0; i < 10000; ++i) {
        double value;
        const std::uint64_t bits = random();
        std::memcpy(&value, &bits, sizeof value);
        if (!std::isnan(value)) {
            ASSERT_EQ(static_cast<double>(Quad(value)), value);
        }
    }
    EXPECT_EQ(static_cast<double>(Quad(5e-324)), 5e-324);
}

TEST(Quad, CutsItsResults)
{
    // The weight of the lowest bit at 1. Adding it gives the next Quad, while half of it, 2^-64,
    // is cut off.
    const Quad step = Quad::Raw(0, -126); // 2^-63
    EXPECT_EQ(one + one, Quad::Raw(0, -62));
    EXPECT_EQ(one + step, Quad::Raw(1, -63));
    EXPECT_EQ(one + Quad::Raw(0, -127), one);
    EXPECT_EQ((one + step) * one, one) << "a product's lowest bit is lost";
    const Quad third = one / 3;
    EXPECT_EQ(third, Quad::Raw(0xAAAAAAAAAAAAAAAA & ~sign, -65));
    // A third is 0xAAAAAAAAAAAAAAAA * 2^-65. Three times that would fit 64 bits as 2^64 - 1, but
    // the product also loses its lowest bit, which leaves 2^64 - 2.
    EXPECT_EQ(third * 3, Quad::Raw((0 - 2ull) & ~sign, -64));
    EXPECT_EQ(static_cast<double>(one / 10), 0.09999999999999999);
    EXPECT_EQ(Quad(5) - 3, Quad(2));
    EXPECT_EQ(Quad(3) - 5, Quad(-2));
    EXPECT_EQ(Quad(-3) - -3, zero);
    EXPECT_EQ(Quad(-7) + 3, Quad(-4));
    // Overflow ends in an infinity of the right sign, underflow in zero.
    EXPECT_EQ(Quad::MaxValue + Quad::MaxValue, inf);
    EXPECT_EQ(Quad::MinValue * 2, -inf);
    EXPECT_EQ(Quad::Epsilon / 2, zero);
    EXPECT_EQ(Quad::MaxValue * Quad::MaxValue, inf);
    EXPECT_EQ(Quad::Epsilon * Quad::Epsilon, zero);
}

TEST(Quad, FollowsTheTablesOfSpecialValues)
{
    // The two arrays run in parallel, so the arithmetic of doubles supplies the expected result
    // for each pair.
    const Quad kinds[] = {zero, inf, -inf, nan, 2, -3};
    const double doubles[] = {0, HUGE_VAL, -HUGE_VAL, NAN, 2, -3};
    for (int i = 0; i < 6; ++i)
        for (int k = 0; k < 6; ++k) {
            const Quad a = kinds[i], b = kinds[k];
            const double x = doubles[i], y = doubles[k];
            EXPECT_EQ(a.IsFinite(), std::isfinite(x));
            EXPECT_SAME(a + b, x + y);
            EXPECT_SAME(a - b, x - y);
            EXPECT_SAME(a * b, x * y);
            if (i < 4 || k < 4) { // the quotient of two finite ones is cut, not rounded
                EXPECT_SAME(a / b, x / y);
            }
            EXPECT_EQ(a < b, x < y);
            EXPECT_EQ(a <= b, x <= y);
            EXPECT_EQ(a > b, x > y);
            EXPECT_EQ(a >= b, x >= y);
            EXPECT_EQ(a == b, x == y);
        }
    // Unlike the operators, CompareTo gives a full order: NaN equals itself and comes before
    // everything else, even negative infinity.
    EXPECT_EQ(nan.CompareTo(nan), 0);
    EXPECT_EQ(nan.CompareTo(-inf), -1);
    EXPECT_EQ(one.CompareTo(nan), 1);
}

TEST(Quad, ConvertsToIntegersOrSaysWhyNot)
{
    // Casts cut towards zero. -2^63 still fits, while 2^63 is one too large.
    EXPECT_EQ(static_cast<std::int64_t>(Quad(-1.9)), -1);
    EXPECT_EQ(static_cast<std::int64_t>(Quad::Raw(sign, 0)), std::numeric_limits<std::int64_t>::min());
    EXPECT_EQ(static_cast<std::uint64_t>(Quad(~0ull)), ~0ull);
    for (const Quad value : {inf, nan, Quad(1ull << 63)})
        EXPECT_THROW((void)static_cast<std::int64_t>(value), engine::QuadRangeError);
    // Even -0.5 is refused, though cutting it would give 0. Raw(0, 1) is 2^64, one above the
    // largest value.
    for (const Quad value : {inf, nan, Quad(-0.5), Quad::Raw(0, 1)})
        EXPECT_THROW((void)static_cast<std::uint64_t>(value), engine::QuadRangeError);

    constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max(), least = -most - 1;
    // The cast to 32 bits doesn't throw: values out of range stop at the nearest limit and NaN
    // becomes 0. The power of -10 is odd and thus negative, and far beyond a double.
    for (const auto& [value, whole] : {std::pair(Quad(2.9), 2), {Quad(-2.9), -2}, {Quad(3e9), most}, {inf, most},
             {Quad::Pow(-10, 401), least}, {nan, 0}})
        EXPECT_EQ(static_cast<std::int32_t>(value), whole) << value.ToString();
    EXPECT_EQ(static_cast<float>(Quad(0.5)), 0.5f);
}

TEST(Quad, RoundsAndTakesRemainders)
{
    struct Case {
        double value, round, floor, ceiling, truncate, fraction;
    };
    // Halves round away from zero: 2.5 gives 3 and -2.5 gives -3. The fraction keeps the sign of
    // the value, and 1e30 has no bits left for one.
    for (const Case c : {Case{2.5, 3, 2, 3, 2, .5}, {-2.5, -3, -3, -2, -2, -.5}, {.5, 1, 0, 1, 0, .5},
             {-.5, -1, -1, 0, 0, -.5}, {.25, 0, 0, 1, 0, .25}, {-1.25, -1, -2, -1, -1, -.25}, {7, 7, 7, 7, 7, 0},
             {1e30, 1e30, 1e30, 1e30, 1e30, 0}}) {
        EXPECT_EQ(Quad::Round(c.value), c.round) << c.value;
        EXPECT_EQ(Quad::Floor(c.value), c.floor) << c.value;
        EXPECT_EQ(Quad::Ceiling(c.value), c.ceiling) << c.value;
        EXPECT_EQ(Quad::Truncate(c.value), c.truncate) << c.value;
        EXPECT_EQ(Quad::Fraction(c.value), c.fraction) << c.value;
    }
    EXPECT_SAME(Quad::Fraction(inf), nan);
    EXPECT_EQ(Quad(7) % 3, one);
    // The remainder takes the sign of the dividend.
    EXPECT_EQ(Quad(-7) % 3, -one);
    EXPECT_EQ(Quad(7) % inf, Quad(7));
    EXPECT_SAME(Quad(7) % 0, nan);
    EXPECT_THROW(Quad::Sign(nan), engine::QuadRangeError);
    EXPECT_EQ(Quad::Sign(-inf), -1);
    EXPECT_SAME(Quad::Max(nan, 1), nan);
    EXPECT_SAME(Quad::Min(1, nan), nan);
    // A limit on the positive side leaves -5 alone. With both sides limited, its size of 5 exceeds
    // 3, and it becomes an infinity with its own sign.
    EXPECT_EQ(Quad(-5).LimitSize(3, Quad::LimitMode::Cap, Quad::LimitBounds::Positive), Quad(-5));
    EXPECT_EQ(Quad(-5).LimitSize(3, Quad::LimitMode::SetToInfinity, Quad::LimitBounds::PositiveAndNegative), -inf);
}

TEST(Quad, RaisesToPowersFarBeyondDoubles)
{
    EXPECT_EQ(Quad::Pow(-2, 3), Quad(-8));
    EXPECT_SAME(Quad::Pow(-8, 1.0 / 3), nan);
    EXPECT_EQ(Quad::Pow(zero, -1), inf);
    EXPECT_EQ(Quad::Pow(inf, -2), zero);
    // Differs from std::pow, which gives 1 for an exponent of 0 even when the base is NaN.
    EXPECT_SAME(Quad::Pow(nan, 0), nan);
    EXPECT_EQ(Quad::Pow(5, 0), one);
    EXPECT_EQ(Quad::Pow(0.5, HUGE_VAL), zero);
    EXPECT_EQ(Quad::Pow(one, HUGE_VAL), one);
    for (const double exponent : {3180.5, 5000.0, -3180.5}) // the first one's significand only just fits a double
        EXPECT_NEAR(Quad::Log10(Quad::Pow(10, exponent)), exponent, 1e-9);
    EXPECT_NEAR(Quad::Log10(Quad::Pow(10, -5000)), -5000, 1e-9);
    // The odd power of a negative base is negative, so it is negated before the logarithm.
    EXPECT_NEAR(Quad::Log10(-Quad::Pow(-1.9, 3001)), 3001 * std::log10(1.9), 1e-9);
    EXPECT_EQ(Quad::Pow(10, 1e300), inf);
    EXPECT_EQ(Quad::Pow(10, -1e300), zero);
}

TEST(Quad, WritesItsFourForms)
{
    // The hex form writes its exponent in hex too: 1 is 2^63 * 2^-63, and 63 is 3f. The scientific
    // form shows what its own arithmetic cuts: 1234.5 is held exactly, as the hex digits 9a5 show,
    // yet is written as 1.234499999999999999875e3.
    struct Case {
        Quad value;
        const char *approximate, *exact, *hex, *decimal;
    };
    for (const Case& c :
        {Case{zero, "0", "0", "0", "0"}, {1, "1", "1e00", "8000000000000000*2^-3f", "9223372036854775808*2^-63"},
            {-1, "-1", "-1e00", "-8000000000000000*2^-3f", "-9223372036854775808*2^-63"},
            {0.5, "0.5", "5.0e-1", "8000000000000000*2^-40", "9223372036854775808*2^-64"},
            {1234.5, "1234.5", "1.234499999999999999875e3", "9a50000000000000*2^-35", "11119387479977754624*2^-53"},
            {1e15, "1E+15", "1e15", "e35fa931a0000000*2^-e", "16384000000000000000*2^-14"},
            {0.001, "0.001", "1.00000000000000002081668171172168513294e-3", "83126e978d4fe000*2^-49",
                "9444732965739290624*2^-73"},
            {Quad::Raw(0, 1), "1.84467440737096E+19", "1.8446744073709551615e19", "8000000000000000*2^1",
                "9223372036854775808*2^1"},
            {Quad::Raw(sign, 1000), "-9.88292252477049E319", "-9.8829225247710262803e319", "-8000000000000000*2^3e8",
                "-9223372036854775808*2^1000"},
            {-inf, "-Infinity", "-Infinity", "-Infinity", "-Infinity"}, {nan, "NaN", "NaN", "NaN", "NaN"}}) {
        EXPECT_EQ(c.value.ToString(), c.approximate);
        EXPECT_EQ(c.value.ToString(Format::ScientificExact), c.exact);
        EXPECT_EQ(c.value.ToString(Format::HexExponential), c.hex);
        EXPECT_EQ(c.value.ToString(Format::DecimalExponential), c.decimal);
    }
}

TEST(Quad, ShapesItsDigitsByAPattern)
{
    struct Case {
        double value;
        const char *pattern, *text;
    };
    for (const Case& c : {Case{1234567.891, "###,###.##", "1,234,567.89"}, {5, "0.00", "5.00"}, {0.999, "#.##", "1.00"},
             {1.5e20, "###,###", "2E+20"}, {0.5, "#.##", ".5"}, {5, "0,000", "0,005"}, {1234.5, "#,##0", "1,235"}})
        EXPECT_EQ(Quad(c.value).ToString(c.pattern), c.text) << c.value << " as " << c.pattern;
    // A pattern it can't use isn't an error: the number is written in the plain form and a warning
    // is logged.
    EXPECT_EQ(Quad(5).ToString("abc"), "5");
    EXPECT_EQ(base::Log::TakeWarnings(), std::vector<std::string>{"Unexpected Quad.ToString formatStr: abc"});
    EXPECT_EQ(Quad(1234.5).ToStringDecimalTrim(2, 2, true), "1.23e03");
    // Rounding can carry into a new digit: 9.996 becomes 10.00, so the exponent has to rise by
    // one. Without rounding it stays 9.99.
    EXPECT_EQ(Quad(9.996).ToStringDecimalTrim(2, 2, true), "1.00e01");
    EXPECT_EQ(Quad(0.09996).ToStringDecimalTrim(2, 2, true), "1.00e-01");
    EXPECT_EQ(Quad(9.996).ToStringDecimalTrim(2, 2, false), "9.99");
    EXPECT_EQ(Quad(1).ToStringDecimalTrim(2, 2, true), "1.00");
    EXPECT_TRUE(Quad::Parse("3e999999999999")->ToStringDecimalTrim(0, 2, true).ends_with("e999999999999"));
    EXPECT_TRUE(Quad::Epsilon.ToString(Format::ScientificExact).find("e-277") != std::string::npos);
}

TEST(Quad, ReadsWhatItAndTheServerWrite)
{
    EXPECT_EQ(Quad::Parse("1e3"), Quad(1000));
    // Scaling by a power of ten isn't exact here: the result lies 2^-55 above 1.5.
    EXPECT_EQ(Quad::Parse("1.5"), Quad(1.5) + Quad::Raw(0, -118));
    // The 23 digits don't fit 64 bits, so the expected value is put together from the first five
    // and the other eighteen.
    EXPECT_EQ(Quad::Parse("12345678901234567890123"), Quad(12345ull) * Quad::Pow(10, 18) + Quad(678901234567890123ull));
    EXPECT_EQ(Quad::Parse("inf"), inf);
    EXPECT_EQ(Quad::Parse("-infinity"), -inf);
    EXPECT_EQ(Quad::Parse(""), zero);
    EXPECT_TRUE(Quad::IsNaN(*Quad::Parse("nan")));
    EXPECT_NEAR(Quad::Log10(*Quad::Parse("1e3005")), 3005, 1e-9);
    // The word for infinity must be in lower case, separators aren't accepted, and an exponent
    // that exceeds 64 bits fails instead of giving infinity.
    for (const char* text : {"-INF", "12a", "1,000", "1e", "1.2.3", "--1", "1e99999999999999999999"})
        EXPECT_FALSE(Quad::Parse(text)) << text;
    // The plain form keeps about 15 digits, so reading it back is compared by ratio with a small
    // tolerance.
    for (const Quad value : {Quad(1e15), Quad::Raw(0, 1000), Quad(-0.001)})
        EXPECT_NEAR(static_cast<double>(*Quad::Parse(value.ToString()) / value), 1, 1e-11);
    EXPECT_EQ(base::Concat("gold_mult,", Quad(2.5), ",", Quad(3) * 2), "gold_mult,2.5,6");
}

TEST(QuadHelpers, AddUp)
{
    using namespace engine::QuadHelpers;
    const std::vector<Quad> amounts{1, 2, 6};
    EXPECT_EQ(Sum(amounts), Quad(9));
    EXPECT_EQ(Sum(amounts, [](Quad amount) { return amount * 2; }), Quad(18));
    const std::pair<int, Quad> rates[] = {{1, 4}, {2, 0.5}};
    // Sum takes a function or a pointer to a member to get the amount out of each item.
    EXPECT_EQ(Sum(rates, &std::pair<int, Quad>::second), Quad(4.5));
    EXPECT_EQ(Average(amounts), Quad(3));
    // With no amounts there is no average, rather than a division by zero.
    EXPECT_FALSE(Average(std::vector<Quad>()));
}

TEST(BigNumber, KeepsOneDigitBeforeThePoint)
{
    using engine::BigNumber;
    EXPECT_EQ(BigNumber(1234.5).ToString(), "1.2345e3");
    EXPECT_EQ((BigNumber(-0.5) * 3).ToString(), "-1.5e0");
    EXPECT_EQ((BigNumber(7) + 3000).ToString(), "3.007e3");
    EXPECT_EQ((BigNumber(1e30) - 5).ToString(), "1e30");
    EXPECT_EQ((BigNumber(5) - 5).ToString(), "0e0");
    // A zero must not hold the exponent at 0, or the sum would read 0.02e0.
    EXPECT_EQ((BigNumber(0) + 0.02).ToString(), "2e-2");
}

}
