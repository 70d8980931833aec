#pragma once

#include "base/number.h"
#include "base/text.h"

namespace engine
{

// A decimal number with a mantissa from 1 to below 10 and a power of ten. Nothing in the game makes one yet.
class BigNumber
{
public:
    static constexpr std::int32_t SigFigs = 18; // smaller terms of a sum are ignored beyond this many digits

    template <class T>
    requires std::is_arithmetic_v<T>
    BigNumber(T value) : BigNumber(static_cast<double>(value), 0)
    {
    }

    std::int64_t Power() const { return power; }
    std::string ToString() const { return base::Concat(base::GeneralText(baseNum), "e", power); }

    friend BigNumber operator*(BigNumber a, BigNumber b) { return {a.baseNum * b.baseNum, a.power + b.power}; }
    friend BigNumber operator+(BigNumber a, BigNumber b)
    {
        if (a.baseNum == 0 || (b.baseNum != 0 && a.power < b.power))
            std::swap(a, b);
        if (b.baseNum == 0 || a.power - b.power > SigFigs)
            return a;
        return {a.baseNum + b.baseNum * std::pow(10, static_cast<double>(b.power - a.power)), a.power};
    }
    friend BigNumber operator-(BigNumber a, BigNumber b) { return a + -b; }
    friend BigNumber operator-(BigNumber n)
    {
        n.baseNum = -n.baseNum;
        return n;
    }

private:
    BigNumber(double mantissa, std::int64_t ten) : baseNum(mantissa), power(ten)
    {
        if (baseNum == 0 || !std::isfinite(baseNum))
            return;
        if (const double places = std::floor(std::log10(std::abs(baseNum))); places != 0) {
            baseNum /= std::pow(10, places);
            power += static_cast<std::int64_t>(places);
        }
    }

    double baseNum;
    std::int64_t power;
};

}
