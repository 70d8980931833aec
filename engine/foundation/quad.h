/*
 * Represents numbers as a 64-bit significand times a power of two. The significand is normalised
 * so that its top bit is 1; as that bit is known, its place in SignificandBits holds the sign.
 * Zero, the infinities and NaN occupy the four lowest exponents, so the arithmetic operators test
 * for them first and pass them to separate functions. Ordinary operands are combined as whole
 * significands, then normalised again, and Bounded turns an exponent out of range into zero or
 * infinity. This form gives each value one bit pattern, on which equality, ordering and hashing
 * rely.
 */
#pragma once

#include "base/hash.h"

#include <bit>
#include <stdexcept>

namespace engine
{

enum class QuadrupleStringFormat : std::uint8_t {
    ScientificApproximate,
    ScientificExact,
    HexExponential,
    DecimalExponential
};

// Thrown when a value can't be converted.
class QuadRangeError : public std::range_error
{
public:
    using std::range_error::range_error;
};

// A floating-point number for damage, gold and costs, which can exceed a double: 64 bits of significand and 64 of
// exponent. Results are identical on every machine, including truncation, because saved games and the server depend on
// it. Never allocates.
class Quad
{
public:
    std::uint64_t SignificandBits = 0; // bit 63 is the sign, the others are the fraction below an implicit 1
    // Power of two by which the significand, read as a 64-bit integer, is multiplied: 1 is 2^63 ×
    // 2^-63. The default marks zero.
    std::int64_t Exponent = zeroExponent;

    constexpr Quad() = default;
    constexpr Quad(std::uint64_t significandBits, std::int64_t exponent, std::nullptr_t)
        : SignificandBits(significandBits),
          Exponent(exponent)
    {
    }
    // Takes both fields unchecked. Bits of 0 mean a significand of 2^63, not zero; zero needs
    // zeroExponent. Special values must have bits of 0, or equality fails.
    static constexpr Quad Raw(std::uint64_t significandBits, std::int64_t exponent)
    {
        return {significandBits, exponent, nullptr};
    }
    // significand × 2^exponent
    static constexpr Quad Scaled(std::int64_t significand, std::int64_t exponent)
    {
        // Zero has no top bit to normalise, so it can't go through the steps below.
        if (significand == 0)
            return {};
        const std::uint64_t sign = significand < 0 ? highestBit : 0;
        // Negates as unsigned because the lowest std::int64_t has no positive counterpart.
        const std::uint64_t magnitude = sign ? 0 - static_cast<std::uint64_t>(significand) : significand;
        // For 10, which has four bits, n is 60: the significand becomes 10 << 60 and the exponent
        // drops by 60.
        const int n = nlz(magnitude);
        return Raw(sign | ((magnitude << n) & ~highestBit), exponent - n);
    }
    template <class T>
    requires std::is_integral_v<T>
    constexpr Quad(T value)
    {
        // Unsigned types go their own way, since values from 2^63 up would turn negative in
        // Scaled.
        if constexpr (std::is_signed_v<T>)
            *this = Scaled(value, 0);
        else if (value != 0) {
            const int n = nlz(value);
            *this = Raw((std::uint64_t(value) << n) & ~highestBit, -n);
        }
    }
    constexpr Quad(double value);

    explicit operator double() const;
    explicit operator float() const { return static_cast<float>(static_cast<double>(*this)); }
    // Truncates. 64-bit conversions throw QuadRangeError if the value doesn't fit; 32-bit ones are limited to their
    // range, and NaN becomes 0.
    explicit operator std::int64_t() const;
    explicit operator std::uint64_t() const;
    explicit operator std::int32_t() const;

    static const Quad Zero;
    static const Quad One;
    static const Quad NegativeOne;
    static const Quad PositiveInfinity;
    static const Quad NegativeInfinity;
    static const Quad NaN;
    static const Quad MaxValue;
    static const Quad MinValue;
    static const Quad Epsilon;

    friend Quad operator+(Quad a, Quad b)
    {
        // SpecialSum returns a unless b is infinite, so a zero on the left must be handled before
        // it.
        if (a.Exponent == zeroExponent)
            return b;
        if (a.IsSpecial() || b.IsSpecial())
            return SpecialSum(a, b);
        // With different signs the sum is a difference of magnitudes. Negating b gives both the
        // same sign, as SubtractMagnitudes expects.
        if ((a.SignificandBits ^ b.SignificandBits) & highestBit)
            return SubtractMagnitudes(a, -b);
        return AddMagnitudes(a, b);
    }
    friend Quad operator-(Quad a, Quad b)
    {
        if (a.Exponent == zeroExponent)
            return -b;
        if (a.IsSpecial() || b.IsSpecial())
            return SpecialSum(a, -b);
        if ((a.SignificandBits ^ b.SignificandBits) & highestBit)
            return AddMagnitudes(a, -b);
        return SubtractMagnitudes(a, b);
    }
    friend Quad operator*(Quad a, Quad b)
    {
        if (a.IsSpecial() || b.IsSpecial())
            return SpecialProduct(a, b);
        // Splits the significands into 32-bit halves. The implicit 1 is set in the upper half,
        // over the sign bit.
        const std::uint64_t ha = a.SignificandBits >> 32 | 1ull << 31, la = a.SignificandBits & lowWordMask;
        const std::uint64_t hb = b.SignificandBits >> 32 | 1ull << 31, lb = b.SignificandBits & lowWordMask;
        // Ignores the product of the lower halves and truncates each cross product separately.
        const std::uint64_t product = ha * hb + (lb * ha >> 32) + (hb * la >> 32);
        const std::uint64_t sign = (a.SignificandBits ^ b.SignificandBits) & highestBit;
        // The product of two normalised significands has its top bit at 63 or 62, so one shift at
        // most is needed. 3 × 3 gives 9 << 60 without a shift and the exponent -62 - 62 + 64 =
        // -60; 1 × 1 gives 2^62 and is shifted once.
        const int shift = product & highestBit ? 0 : 1;
        return Bounded(sign | ((product << shift) & ~highestBit), a.Exponent, b.Exponent, 64 - shift);
    }
    friend Quad operator/(Quad a, Quad b);
    friend Quad operator%(Quad a, Quad b);
    friend constexpr Quad operator-(Quad v)
    {
        // Ordinary numbers just flip the sign bit. The infinities have their sign in the exponent
        // and trade places, while zero and NaN have none and stay as they are.
        if (!v.IsSpecial())
            return Raw(v.SignificandBits ^ highestBit, v.Exponent);
        if (v.Exponent == infinityExponent)
            return Raw(0, negativeInfinityExponent);
        if (v.Exponent == negativeInfinityExponent)
            return Raw(0, infinityExponent);
        return v;
    }
    Quad& operator+=(Quad o) { return *this = *this + o; }
    Quad& operator-=(Quad o) { return *this = *this - o; }
    Quad& operator*=(Quad o) { return *this = *this * o; }
    Quad& operator/=(Quad o) { return *this = *this / o; }
    Quad& operator++() { return *this += One; }
    Quad& operator--() { return *this -= One; }
    // Multiplies by a power of two through the exponent alone. Bounded isn't applied, so the shift
    // must keep the exponent within its bounds.
    friend constexpr Quad operator<<(Quad v, std::int64_t shift)
    {
        return v.IsSpecial() ? v : Raw(v.SignificandBits, v.Exponent + shift);
    }
    friend constexpr Quad operator>>(Quad v, std::int64_t shift) { return v << -shift; }

    // Comparing the fields is enough because numbers are normalised and there is no negative zero.
    // NaN must be excluded, as it is unequal even to itself.
    friend constexpr bool operator==(Quad a, Quad b)
    {
        return a.SignificandBits == b.SignificandBits && a.Exponent == b.Exponent && a.Exponent != notANumberExponent;
    }
    // Order returns 2 for NaN, which matches none of these tests, so all four are false. For that
    // reason a >= b can't be written as !(a < b).
    friend constexpr bool operator>(Quad a, Quad b) { return Order(a, b) == 1; }
    friend constexpr bool operator<(Quad a, Quad b) { return Order(a, b) == -1; }
    friend constexpr bool operator>=(Quad a, Quad b) { return Order(a, b) == 0 || Order(a, b) == 1; }
    friend constexpr bool operator<=(Quad a, Quad b) { return Order(a, b) == 0 || Order(a, b) == -1; }
    // For sorting: NaN is below all other values.
    std::int32_t CompareTo(Quad other) const;
    std::int32_t GetHashCode() const;
    // Takes the upper half of the product's 64 bits, so the lower bits of the hash code affect the
    // whole result.
    std::size_t Hash() const { return static_cast<std::uint32_t>(GetHashCode()) * 0x9E3779B97F4A7C15u >> 32; }

    static Quad Pow(Quad value, double exponent);
    // A finite negative value gives NaN, because the exponent isn't whole.
    static Quad Sqrt(Quad value) { return Pow(value, 0.5); }
    static double Log2(Quad value);
    static double Log10(Quad value);
    static double Log(Quad value);
    static double Log(Quad value, double newBase);
    static Quad Truncate(Quad value);
    static Quad Round(Quad value); // halves away from zero
    static Quad Round(Quad value, std::int32_t decimals);
    static Quad Floor(Quad value);
    static Quad Ceiling(Quad value);
    static Quad Fraction(Quad value);
    // Clearing the sign bit does nothing for negative infinity, whose sign is in the exponent.
    static constexpr Quad Abs(Quad value)
    {
        return value.Exponent == negativeInfinityExponent ? Raw(0, infinityExponent)
                                                          : Raw(value.SignificandBits & ~highestBit, value.Exponent);
    }
    static std::int32_t Sign(Quad value); // throws QuadRangeError for NaN
    // NaN wins in either position: a is returned if it is NaN, and if b is, the comparison fails
    // and b is returned. Min and Clamp pass it on likewise.
    static Quad Max(Quad a, Quad b) { return IsNaN(a) || a > b ? a : b; }
    static Quad Min(Quad a, Quad b) { return IsNaN(a) || a < b ? a : b; }
    // If least is above most, the result is most, as Min comes last.
    static Quad Clamp(Quad value, Quad least, Quad most) { return Min(Max(value, least), most); }
    static Quad Clamp01(Quad value) { return Clamp(value, Zero, One); }
    static constexpr bool IsNaN(Quad v) { return v.Exponent == notANumberExponent; }
    static constexpr bool IsInfinity(Quad v) { return IsPositiveInfinity(v) || IsNegativeInfinity(v); }
    static constexpr bool IsPositiveInfinity(Quad v) { return v.Exponent == infinityExponent; }
    static constexpr bool IsNegativeInfinity(Quad v) { return v.Exponent == negativeInfinityExponent; }

    enum class LimitMode : std::uint8_t { Cap, SetToInfinity };
    enum class LimitBounds : std::uint8_t { Positive, PositiveAndNegative };
    Quad LimitSize(Quad limit, LimitMode mode, LimitBounds bounds) const;

    // Reads "1234", "1.5e30", "Infinity", "NaN" …; nothing for other texts.
    static std::optional<Quad> Parse(std::string_view text);
    // Converts a number, bool or text from an answer or saved game; null is 0.
    static std::optional<Quad> ConvertTo(const base::Json& value);
    // The format used in saved games.
    std::string ToString() const { return ToString(QuadrupleStringFormat::ScientificApproximate); }
    // A pattern such as "#,##0.##" formats the mantissa of the two scientific forms.
    std::string ToString(std::string_view pattern) const
    {
        return ToString(QuadrupleStringFormat::ScientificApproximate, pattern);
    }
    std::string ToString(const char* pattern) const { return ToString(std::string_view(pattern)); }
    std::string ToString(QuadrupleStringFormat format, std::string_view pattern = {}) const;
    // Always writes `decimalDigits` decimals: 1.23e03.
    std::string ToStringDecimalTrim(std::int32_t decimalDigits, std::int32_t minExponentDigits, bool round) const;

    // Zero counts as special in the arithmetic but is a finite number.
    bool IsFinite() const { return !IsSpecial() || Exponent == zeroExponent; }

private:
    // These four values must stay the lowest exponents, since IsSpecial finds them with a single
    // comparison.
    static constexpr std::int64_t zeroExponent = std::numeric_limits<std::int64_t>::min();
    static constexpr std::int64_t infinityExponent = zeroExponent + 1;
    static constexpr std::int64_t negativeInfinityExponent = zeroExponent + 2;
    static constexpr std::int64_t notANumberExponent = zeroExponent + 3;
    // The distance of 65 from both ends leaves room to add or subtract a shift of up to 64 without
    // overflow.
    static constexpr std::int64_t exponentLowerBound = zeroExponent + 65;
    static constexpr std::int64_t exponentUpperBound = std::numeric_limits<std::int64_t>::max() - 65;
    static constexpr std::uint64_t highestBit = 1ull << 63;
    static constexpr std::uint64_t lowWordMask = 0xFFFFFFFF;

    constexpr bool IsSpecial() const { return Exponent < zeroExponent + 4; }
    // Reads only the sign bit, which is 0 for negative infinity as well. Where special values can
    // occur, Rank gives the sign.
    constexpr bool IsNegative() const { return SignificandBits & highestBit; }
    // Puts the implicit 1 in place of the sign; it has no meaning for special values.
    constexpr std::uint64_t Significand() const { return SignificandBits | highestBit; }
    // __builtin_clzll is undefined for 0, so 0 is answered here.
    static constexpr int nlz(std::uint64_t v) { return v == 0 ? 64 : __builtin_clzll(v); }

    static Quad SpecialSum(Quad a, Quad b);
    static Quad SpecialProduct(Quad a, Quad b);
    static Quad SpecialQuotient(Quad a, Quad b);

    // Builds a number with the exponent a + b + more; becomes zero or infinite if out of range.
    static Quad Bounded(std::uint64_t bits, std::int64_t a, std::int64_t b, int more)
    {
        std::int64_t exponent;
        // Two exponents overflow only when they have the same sign, so the sign of a tells whether
        // the result is too small or too large.
        if (__builtin_add_overflow(a, b, &exponent) || __builtin_add_overflow(exponent, more, &exponent)) [[unlikely]]
            exponent = a < 0 ? exponentLowerBound - 1 : exponentUpperBound + 1;
        // Too small a number becomes plain zero and loses its sign; too large a one keeps it as
        // the kind of infinity.
        if (exponent < exponentLowerBound) [[unlikely]]
            return {};
        if (exponent > exponentUpperBound) [[unlikely]]
            return Raw(0, bits & highestBit ? negativeInfinityExponent : infinityExponent);
        return Raw(bits, exponent);
    }

    static Quad AddMagnitudes(Quad a, Quad b)
    {
        // The number with the smaller exponent is the one shifted right, so that both line up.
        if (a.Exponent < b.Exponent)
            std::swap(a, b);
        // Subtracts as unsigned, since exponents at opposite ends of the range are further apart
        // than std::int64_t can hold.
        const auto apart = static_cast<std::uint64_t>(a.Exponent) - static_cast<std::uint64_t>(b.Exponent);
        // Nothing of b would be left, and shifting by 64 or more is undefined.
        if (apart >= 64)
            return a;
        std::uint64_t sum;
        const std::uint64_t sign = a.SignificandBits & highestBit;
        if (!__builtin_add_overflow(a.Significand(), b.Significand() >> apart, &sum))
            return Raw(sign | (sum & ~highestBit), a.Exponent);
        // For 1 + 1 the sum of 2^63 and 2^63 wraps to 0; the carry and Exponent -62 make it 2.
        return Bounded(sign | sum >> 1, a.Exponent, 0, 1); // the carry becomes the implicit 1
    }

    static Quad SubtractMagnitudes(Quad a, Quad b)
    {
        std::uint64_t sign = a.SignificandBits & highestBit;
        // Both have the same sign here, so comparing the raw bits compares the magnitudes. The
        // smaller is taken from the larger, and a swap flips the sign: 3 - 5 becomes -(5 - 3).
        if (a.Exponent < b.Exponent || (a.Exponent == b.Exponent && a.SignificandBits < b.SignificandBits)) {
            std::swap(a, b);
            sign ^= highestBit;
        }
        const auto apart = static_cast<std::uint64_t>(a.Exponent) - static_cast<std::uint64_t>(b.Exponent);
        // Uses the computed sign, not that of a, because a may be the former b: 1 - 2^100 gives
        // -2^100.
        if (apart >= 64)
            return Raw(sign | (a.SignificandBits & ~highestBit), a.Exponent);
        const std::uint64_t difference = a.Significand() - (b.Significand() >> apart);
        // Equal magnitudes leave no top bit to normalise.
        if (difference == 0)
            return {};
        // Moves the top bit back up after cancellation. 5 - 3 leaves 1 << 62 at Exponent -61;
        // shifted once, it is 2^63 × 2^-62 = 2.
        const int n = nlz(difference);
        return Bounded(sign | ((difference << n) & ~highestBit), a.Exponent, 0, -n);
    }

    // Returns 1, 0 or -1; 2 if one of them is NaN.
    static constexpr int Order(Quad a, Quad b)
    {
        if (a.IsSpecial() || b.IsSpecial()) {
            if (IsNaN(a) || IsNaN(b))
                return 2;
            // At least one is special, so equal ranks mean that both are the same special value.
            const int ra = a.Rank(), rb = b.Rank();
            return ra > rb ? 1 : ra < rb ? -1 : 0;
        }
        if (a.IsNegative() != b.IsNegative())
            return a.IsNegative() ? -1 : 1;
        if (a.Exponent == b.Exponent && a.SignificandBits == b.SignificandBits)
            return 0;
        // A larger exponent means a larger magnitude whatever the fractions are, because both are
        // normalised. Among negative numbers the larger magnitude is the lesser value, so the
        // answer is reversed.
        const bool larger = a.Exponent != b.Exponent ? a.Exponent > b.Exponent : a.SignificandBits > b.SignificandBits;
        return larger != a.IsNegative() ? 1 : -1;
    }
    // Places all values but NaN on a scale: -2 and 2 for the infinities, -1 and 1 for ordinary
    // numbers, 0 for zero. Callers must rule out NaN first, which would get -2.
    constexpr int Rank() const
    {
        if (!IsSpecial())
            return IsNegative() ? -1 : 1;
        return Exponent == zeroExponent ? 0 : Exponent == infinityExponent ? 2 : -2;
    }

    std::string IntegerString(std::size_t digits) const;
    std::string ExactText() const;
    std::string ApproximateText() const;
};

// Constants of the class's own type can only be declared inside it, where it is still incomplete,
// and get their values here.
inline constexpr Quad Quad::Zero{};
inline constexpr Quad Quad::One = Quad::Raw(0, -63);
inline constexpr Quad Quad::NegativeOne = Quad::Raw(highestBit, -63);
inline constexpr Quad Quad::PositiveInfinity = Quad::Raw(0, infinityExponent);
inline constexpr Quad Quad::NegativeInfinity = Quad::Raw(0, negativeInfinityExponent);
inline constexpr Quad Quad::NaN = Quad::Raw(0, notANumberExponent);
// All 63 fraction bits are set. MinValue sets the sign bit too, which makes it the same magnitude
// below zero.
inline constexpr Quad Quad::MaxValue = Quad::Raw(~highestBit, exponentUpperBound);
inline constexpr Quad Quad::MinValue = Quad::Raw(~0ull, exponentUpperBound);
// The smallest positive value, not the gap between 1 and the next number.
inline constexpr Quad Quad::Epsilon = Quad::Raw(0, exponentLowerBound);

// Converts without loss, since 52 fraction bits fit into 63. They move up by 11, and the exponent
// field loses its bias of 1023 and the 63 places of the significand: 1.0 has the field 1023 and
// gets -63. Both zeros of a double become Zero, as no branch applies and the defaults stay.
constexpr Quad::Quad(double value)
{
    const auto bits = std::bit_cast<std::uint64_t>(value);
    const std::uint64_t sign = bits & highestBit, fraction = bits & ((1ull << 52) - 1);
    const auto exponent = static_cast<std::int64_t>(bits >> 52 & 2047);
    if (exponent == 2047)
        *this = fraction ? NaN : sign ? NegativeInfinity : PositiveInfinity;
    else if (exponent != 0)
        *this = Raw(sign | fraction << 11, exponent - 1086);
    else if (fraction != 0) {
        // Subnormal doubles have no implicit 1 and count in steps of 2^-1074, so they are
        // normalised like integers. The smallest has fraction 1, hence n is 63 and the exponent
        // -1137.
        const int n = nlz(fraction);
        *this = Raw(sign | ((fraction << n) & ~highestBit), -n - 1074);
    }
}

}
