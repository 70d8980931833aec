/*
 * Float vectors with two and three components, passed by value, with their arithmetic, lengths and
 * products. The compound operators build on the plain ones and the lengths on SquareLength; what
 * needs no square root is constexpr. Equality means nearness, so it isn't transitive and doesn't
 * suit hashing or sorting.
 */
#pragma once

#include "base/forward.h"

namespace base
{

// Vectors that differ by less than 0.00001 are equal.
struct Vector2 {
    float x = 0;
    float y = 0;

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    // Multiplies component by component, as for scaling; Dot gives the scalar product.
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }
    constexpr float SquareLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquareLength()); }
    // A vector of length 1, or zero for a zero vector.
    Vector2 Normalized() const
    {
        const float length = Length();
        // Shorter vectors count as zero, in line with operator==, which also avoids dividing by
        // almost nothing.
        return length > 1e-5f ? *this / length : Vector2();
    }
    // Compares squares to save the root: 1e-10 is 1e-5 squared. With x of 0, 0.000008 and
    // 0.000016, neighbours are equal but the ends aren't.
    friend constexpr bool operator==(Vector2 a, Vector2 b) { return (a - b).SquareLength() < 1e-10f; }
};

constexpr Vector2 operator*(float f, Vector2 v)
{
    return v * f;
}
constexpr float Dot(Vector2 a, Vector2 b)
{
    return a.x * b.x + a.y * b.y;
}
inline float Distance(Vector2 a, Vector2 b)
{
    return (a - b).Length();
}
// Linear interpolation; t is limited to 0 … 1.
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t)
{
    return a + (b - a) * std::clamp(t, 0.0f, 1.0f);
}

struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) { }
    // Converts implicitly, so a Vector2 fits wherever a Vector3 is expected, with z = 0. The way
    // back drops z and has to be written out as XY().
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) { }
    constexpr Vector2 XY() const { return {x, y}; }

    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    constexpr float SquareLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquareLength()); }
    Vector3 Normalized() const
    {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector3();
    }
    friend constexpr bool operator==(Vector3 a, Vector3 b) { return (a - b).SquareLength() < 1e-10f; }
};

constexpr Vector3 operator*(float f, Vector3 v)
{
    return v * f;
}
constexpr float Dot(Vector3 a, Vector3 b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vector3 Cross(Vector3 a, Vector3 b)
{
    // The order of the arguments sets the sign: x cross y is (0, 0, 1), y cross x is (0, 0, -1).
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

}
