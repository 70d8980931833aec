#pragma once

#include <cmath>

// Easing curves from 0 to 1, for effects that calculate their own progress. Nothing in the game uses them yet: it
// takes the curves of SimpleTween.
namespace engine::EasingFunctions
{

constexpr float PI = 3.1415927f;
constexpr float HALF_PI = 1.5707964f;

inline float Power(float x, int exponent)
{
    return exponent == 1 ? x : x * Power(x, exponent - 1);
}

inline float EaseLinear(float x)
{
    return x;
}
inline float EaseInSine(float x)
{
    return 1 - std::cos(x * HALF_PI);
}
inline float EaseOutSine(float x)
{
    return std::sin(x * HALF_PI);
}
inline float EaseInQuad(float x)
{
    return Power(x, 2);
}
inline float EaseOutQuad(float x)
{
    return 1 - Power(1 - x, 2);
}
inline float EaseInCubic(float x)
{
    return Power(x, 3);
}
inline float EaseOutCubic(float x)
{
    return 1 - Power(1 - x, 3);
}
inline float EaseInQuart(float x)
{
    return Power(x, 4);
}
inline float EaseOutQuart(float x)
{
    return 1 - Power(1 - x, 4);
}
inline float EaseInQuint(float x)
{
    return Power(x, 5);
}
inline float EaseOutQuint(float x)
{
    return 1 - Power(1 - x, 5);
}
inline float EaseInExpo(float x)
{
    return x == 0 ? 0 : std::pow(2.0f, 10 * x - 10);
}
// Goes from 1 to 0.
inline float EaseOutExpo(float x)
{
    return x == 1 ? 0 : std::pow(2.0f, -10 * x);
}

}
