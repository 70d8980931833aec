/*
 * Two-dimensional arithmetic in double precision that mixes freely with single-precision vectors,
 * since the conversions both ways are implicit. The operators take copies and return new vectors,
 * while Normalize works in place.
 */
#pragma once

#include "base/vector.h"

namespace engine
{

// A vector with double precision, convertible from and to Vector2.
struct VectorD {
    double x = 0;
    double y = 0;

    constexpr VectorD() = default;
    constexpr VectorD(double x, double y) : x(x), y(y) { }
    constexpr VectorD(base::Vector2 v) : x(v.x), y(v.y) { }
    // Narrowing loses digits: 16777217 becomes 16777216 as a float.
    constexpr operator base::Vector2() const { return {static_cast<float>(x), static_cast<float>(y)}; }

    friend constexpr VectorD operator+(VectorD a, VectorD b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr VectorD operator-(VectorD a, VectorD b) { return {a.x - b.x, a.y - b.y}; }
    constexpr VectorD operator-() const { return {-x, -y}; }
    friend constexpr VectorD operator*(VectorD v, double f) { return {v.x * f, v.y * f}; }
    friend constexpr VectorD operator*(double f, VectorD v) { return v * f; }
    friend constexpr VectorD operator/(VectorD v, double f) { return {v.x / f, v.y / f}; }
    friend constexpr double operator*(VectorD a, VectorD b) { return a.x * b.x + a.y * b.y; } // the dot product
    friend constexpr bool operator==(VectorD a, VectorD b) { return a.x == b.x && a.y == b.y; }

    double Length() const { return std::sqrt(LengthSqr()); }
    constexpr double LengthSqr() const { return x * x + y * y; }
    // The comparison is strict, so with an `err` of 0 not even identical vectors are equal.
    bool Equals(VectorD other, double err) const { return (*this - other).Length() < err; }

    // Scales to length 1. Vectors too short to have a direction are left unchanged.
    void Normalize() { *this = Normalized(); }
    VectorD Normalized() const
    {
        const double length = Length();
        // {3, 4} has length 5 and becomes {0.6, 0.8}. The limit also keeps a zero vector from
        // being divided by 0.
        return length > 1e-6 ? *this / length : *this;
    }
    // Left as seen with y pointing down: {1, 0} gives {0, -1}.
    constexpr VectorD PerpLeft() const { return {y, -x}; }
    constexpr VectorD PerpRight() const { return {-y, x}; }
};

}
