/*
 * Converts, divides, rounds and compares Quads, and computes their powers and logarithms.
 * Conversions and rounding work on the bits: with an Exponent from -63 to -1, the lowest -Exponent
 * bits of the significand are the fraction and those above are the whole part. Powers and
 * logarithms use double for the significand and treat the exponent beside it, so operands may lie
 * far outside a double's range. Zero, infinity and NaN are sorted out first because these formulas
 * don't hold for them.
 */
#include "engine/foundation/quad.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/utils_number.h"

#include <bit>

namespace engine
{

using base::Concat;

namespace
{

constexpr double log10Of2 = 0.3010299956639812;

Quad PowerOfTen(std::int64_t exponent)
{
    return Quad::Pow(Quad::Scaled(10, 0), static_cast<double>(exponent));
}

}

Quad::operator double() const
{
    if (IsSpecial())
        return Exponent == zeroExponent ? 0
            : IsNaN(*this)              ? std::numeric_limits<double>::quiet_NaN()
            : IsNegativeInfinity(*this) ? -HUGE_VAL
                                        : HUGE_VAL;
    const std::uint64_t sign = SignificandBits & highestBit;
    // The leading 1 stands for 2^(Exponent + 63), and a double ends at 2^1023, hence 960.
    if (Exponent > 960)
        return sign ? -HUGE_VAL : HUGE_VAL;
    // A double's exponent field is biased by 1023; with the 63 above that makes 1086. The lowest
    // 11 bits are cut off, not rounded.
    if (Exponent >= -1085)
        return std::bit_cast<double>(
            sign | static_cast<std::uint64_t>(Exponent + 1086) << 52 | (SignificandBits >> 11 & ((1ull << 52) - 1)));
    if (Exponent < -1137)
        return 0;
    // Subnormal doubles count in steps of 2^-1074 and have no implicit 1, so the whole significand
    // is shifted into place. At -1137 just its top bit is left.
    return std::bit_cast<double>(sign | Significand() >> (-Exponent - 1074));
}

Quad::operator std::int64_t() const
{
    if (IsNaN(*this))
        throw QuadRangeError("Cannot cast NaN to 64-bit signed integer");
    if (IsInfinity(*this))
        throw QuadRangeError("Cannot cast infinity to 64-bit signed integer");
    // The lowest integer, -2^63, is the one value with this exponent that fits. It must be caught
    // before the range test.
    if (SignificandBits == highestBit && Exponent == 0)
        return std::numeric_limits<std::int64_t>::min();
    if (Exponent >= 0)
        throw QuadRangeError(Concat("Value too large to fit in 64-bit signed integer ", Utils::FormatBigNumber(*this)));
    if (Exponent < -63)
        return 0;
    // 5 is stored as 5 << 61 with Exponent -61, so shifting right by 61 gives 5 back.
    const auto magnitude = static_cast<std::int64_t>(Significand() >> -Exponent);
    return IsNegative() ? -magnitude : magnitude;
}

Quad::operator std::int32_t() const
{
    return base::ToInt32(static_cast<double>(*this));
}

Quad::operator std::uint64_t() const
{
    if (IsNaN(*this))
        throw QuadRangeError("Cannot cast NaN to 64-bit unsigned integer");
    if (IsInfinity(*this))
        throw QuadRangeError("Cannot cast infinity to 64-bit unsigned integer");
    if (IsNegative())
        throw QuadRangeError("Cannot convert negative value to ulong");
    // Exponent 0 still fits here, as the result may use all 64 bits.
    if (Exponent >= 1)
        throw QuadRangeError(
            Concat("Value too large to fit in 64-bit unsigned integer ", Utils::FormatBigNumber(*this)));
    return Exponent < -63 ? 0 : Significand() >> -Exponent;
}

// At least one is infinite or NaN, or the second is zero.
Quad Quad::SpecialSum(Quad a, Quad b)
{
    if (IsNaN(a) || IsNaN(b) || (IsInfinity(a) && IsInfinity(b) && a.Exponent != b.Exponent))
        return NaN;
    // If b isn't infinite, a is the answer: either it is infinite itself or b is zero.
    return IsInfinity(b) ? b : a;
}

Quad Quad::SpecialProduct(Quad a, Quad b)
{
    if (IsNaN(a) || IsNaN(b))
        return NaN;
    if (a == Zero || b == Zero)
        return IsInfinity(a) || IsInfinity(b) ? NaN : Zero;
    return (a.Rank() > 0) == (b.Rank() > 0) ? PositiveInfinity : NegativeInfinity;
}

Quad Quad::SpecialQuotient(Quad a, Quad b)
{
    if (IsNaN(a) || IsNaN(b) || (a == Zero && b == Zero) || (IsInfinity(a) && IsInfinity(b)))
        return NaN;
    if (a == Zero || IsInfinity(b))
        return Zero;
    // Zero has no sign, so the sign of the dividend alone decides.
    if (b == Zero)
        return a.Rank() > 0 ? PositiveInfinity : NegativeInfinity;
    return (a.Rank() > 0) == (b.Rank() > 0) ? PositiveInfinity : NegativeInfinity;
}

Quad operator/(Quad a, Quad b)
{
    if (a.IsSpecial() || b.IsSpecial())
        return Quad::SpecialQuotient(a, b);
    const std::uint64_t dividend = a.Significand(), divisor = b.Significand();
    // Either shift puts the quotient between 2^63 and 2^64, so its top bit is set and no
    // normalising is needed. For 1 / 3 the dividend's significand is smaller, so the shift is 64
    // and the exponent becomes -63 + 62 - 64 = -65.
    const int shift = dividend >= divisor ? 63 : 64;
    const auto quotient = static_cast<std::uint64_t>((static_cast<unsigned __int128>(dividend) << shift) / divisor);
    const std::uint64_t sign = (a.SignificandBits ^ b.SignificandBits) & Quad::highestBit;
    // -b.Exponent never overflows: the lowest values stand for what is special.
    return Quad::Bounded(sign | (quotient & ~Quad::highestBit), a.Exponent, -b.Exponent, -shift);
}

Quad operator%(Quad a, Quad b)
{
    if (Quad::IsInfinity(b))
        return Quad::IsInfinity(a) ? Quad::NaN : a;
    // The result takes the sign of a: -7 % 3 gives -7 - 3 * -2 = -1. A zero divisor ends in NaN
    // through the quotient.
    return a - b * Quad::Truncate(a / b);
}

std::int32_t Quad::CompareTo(Quad other) const
{
    // Gives NaN a fixed place, as sorting needs; the comparison operators answer false for it.
    if (IsNaN(*this))
        return IsNaN(other) ? 0 : -1;
    return IsNaN(other) ? 1 : Order(*this, other);
}

std::int32_t Quad::GetHashCode() const
{
    const auto fold
        = [](std::uint64_t v) { return static_cast<std::int32_t>(static_cast<std::uint32_t>(v ^ v >> 32)); };
    const std::int32_t he = fold(static_cast<std::uint64_t>(Exponent));
    // Swaps the halves of the exponent's hash before mixing. For 1, Exponent -63 folds to 62 and
    // the result is 62 << 16. The right shift is signed, so a negative he sets all upper bits.
    return fold(SignificandBits) ^ (static_cast<std::int32_t>(static_cast<std::uint32_t>(he) << 16) | he >> 16);
}

Quad Quad::Pow(Quad x, double y)
{
    if (x.IsSpecial()) {
        if (y == 1)
            return x;
        if (IsNaN(x) || std::isnan(y))
            return NaN;
        if (y == 0)
            return One;
        if (IsNegativeInfinity(x))
            return std::pow(-HUGE_VAL, y);
        if (IsPositiveInfinity(x))
            return y < 0 ? Zero : PositiveInfinity;
        return y < 0 ? PositiveInfinity : Zero;
    }
    if (std::isnan(y))
        return NaN;
    // With an infinite exponent it matters only how |x| compares to 1, so x may be cut to a range
    // that a double holds.
    if (std::isinf(y))
        return std::pow(std::clamp(static_cast<double>(x), -2.0, 2.0), y);
    if (y == 0)
        return One;
    if (x.IsNegative() && std::fmod(y, 1) != 0)
        return NaN;
    // The significand's power as a double, and the exponent's part beside it.
    const double exponent = (static_cast<double>(x.Exponent) + 63) * y;
    // With x = m × 2^e, the power is m^y × 2^(e × y). The whole part of e × y is added to the
    // exponent at the end and only its fraction goes through double. For the root of 8, e × y is
    // 1.5: 2^0.5 is computed, then doubled.
    const double power
        = std::pow(static_cast<double>(Raw(x.SignificandBits, -63)), y) * std::pow(2, std::fmod(exponent, 1));
    if (std::isinf(power) || power == 0) {
        // For a large y even the significand's power leaves the range of a double, so it is taken
        // in two stages. Abs is needed because y / 10 may not be whole, which would give NaN for a
        // negative x; an odd y restores the sign.
        const Quad result = Pow(Pow(Abs(x), y / 10), 10);
        return x.IsNegative() && std::fmod(y, 2) != 0 ? -result : result;
    }
    const Quad result = power;
    return Bounded(result.SignificandBits, result.Exponent, base::ToInt64(exponent), 0);
}

double Quad::Log2(Quad v)
{
    if (v.IsSpecial())
        return v == Zero ? -HUGE_VAL : IsPositiveInfinity(v) ? HUGE_VAL : std::numeric_limits<double>::quiet_NaN();
    if (v.IsNegative())
        return std::numeric_limits<double>::quiet_NaN();
    return std::log(static_cast<double>(v.Significand())) / std::log(2.0) + static_cast<double>(v.Exponent);
}

double Quad::Log10(Quad v)
{
    // Log2 answers zero, infinity, NaN and negative values for the other logarithms too.
    if (v.IsSpecial() || v.IsNegative())
        return Log2(v);
    return static_cast<double>(v.Exponent) * log10Of2 + std::log10(static_cast<double>(v.Significand()));
}

double Quad::Log(Quad v)
{
    if (v.IsSpecial() || v.IsNegative())
        return Log2(v);
    return static_cast<double>(v.Exponent) * 0.6931471805599453 + std::log(static_cast<double>(v.Significand()));
}

double Quad::Log(Quad v, double newBase)
{
    if (v.IsSpecial() || v.IsNegative())
        return Log2(v);
    return std::log(static_cast<double>(v.Significand())) / std::log(newBase)
        + std::log(2.0) / std::log(newBase) * static_cast<double>(v.Exponent);
}

Quad Quad::Truncate(Quad v)
{
    if (v.IsSpecial() || v.Exponent >= 0)
        return v;
    if (v.Exponent < -63)
        return Zero;
    // Clears the fraction bits. 2.5 has Exponent -62, and without its lowest 62 bits 2 remains.
    return Raw(v.SignificandBits & ~0ull << -v.Exponent, v.Exponent);
}

Quad Quad::Round(Quad v)
{
    if (v.IsSpecial() || v.Exponent >= 0)
        return v;
    const Quad away = v.IsNegative() ? NegativeOne : One;
    // Exponent -64 means from 0.5 up to 1, which rounds to 1; anything smaller rounds to 0.
    if (v.Exponent <= -64)
        return v.Exponent == -64 ? away : Zero;
    const Quad whole = Truncate(v);
    // Tests the highest fraction bit, which is worth a half. For 2.5 this is bit 61, so 2 becomes
    // 3, and -2.5 becomes -3.
    return v.SignificandBits >> (-v.Exponent - 1) & 1 ? whole + away : whole;
}

Quad Quad::Round(Quad v, std::int32_t decimals)
{
    const Quad scale = PowerOfTen(decimals);
    // Negative decimals round to tens, hundreds and so on.
    return Round(v * scale) / scale;
}

Quad Quad::Floor(Quad v)
{
    const Quad whole = Truncate(v);
    // Truncating moves negative values up, so only those with a fraction need a step down: -0.5
    // becomes 0, then -1.
    return v.IsFinite() && v.IsNegative() && whole != v ? whole - One : whole;
}

Quad Quad::Ceiling(Quad v)
{
    const Quad whole = Truncate(v);
    return v.IsFinite() && !v.IsNegative() && whole != v ? whole + One : whole;
}

Quad Quad::Fraction(Quad v)
{
    if (v.IsSpecial())
        return IsInfinity(v) ? NaN : v;
    if (v.Exponent >= 0)
        return Zero;
    if (v.Exponent < -63)
        return v;
    const std::uint64_t fraction = v.Significand() & ~(~0ull << -v.Exponent);
    if (fraction == 0)
        return Zero;
    // Moves the highest fraction bit to the top, where it becomes the implicit 1. The sign stays,
    // so -2.5 gives -0.5.
    const int n = nlz(fraction);
    return Raw((v.SignificandBits & highestBit) | ((fraction << n) & ~highestBit), v.Exponent - n);
}

std::int32_t Quad::Sign(Quad v)
{
    if (IsNaN(v))
        throw QuadRangeError("Cannot find the Sign of a Quad that is NaN");
    return v.Rank() > 0 ? 1 : v.Rank() < 0 ? -1 : 0;
}

Quad Quad::LimitSize(Quad limit, LimitMode mode, LimitBounds bounds) const
{
    // NaN fails both comparisons and is returned unchanged. With LimitBounds::Positive, negative
    // values have no limit.
    if (*this > limit)
        return mode == LimitMode::Cap ? limit : PositiveInfinity;
    if (bounds == LimitBounds::PositiveAndNegative && *this < -limit)
        return mode == LimitMode::Cap ? -limit : NegativeInfinity;
    return *this;
}

}
