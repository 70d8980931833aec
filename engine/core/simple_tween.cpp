/*
 * Computes easing curves and finds curves by name. A curve takes the time t, the start value b,
 * the change c and the duration d. Both lookups read the same table, so a new entry there is
 * listed and found at once.
 */
#include "engine/core/simple_tween.h"

namespace engine
{

namespace
{

constexpr std::pair<const char*, SimpleTween::TweenFunction> curves[] = {{"linear", &SimpleTween::EaseLinear},
    {"quad_in", &SimpleTween::QuadEaseIn}, {"quad_out", &SimpleTween::QuadEaseOut},
    {"quad_in_out", &SimpleTween::QuadEaseInOut}, {"strong_in", &SimpleTween::StrongEaseIn},
    {"strong_out", &SimpleTween::StrongEaseOut}, {"strong_in_out", &SimpleTween::StrongEaseInOut},
    {"circ_in", &SimpleTween::CircEaseIn}, {"circ_out", &SimpleTween::CircEaseOut}};

}

float SimpleTween::CircEaseIn(float t, float b, float c, float d)
{
    t /= d;
    return c * (1 - std::sqrt(1 - t * t)) + b;
}

float SimpleTween::CircEaseOut(float t, float b, float c, float d)
{
    // Shifts the share of time to -1…0, so that the root rises from 0 to 1.
    t = t / d - 1;
    return c * std::sqrt(1 - t * t) + b;
}

float SimpleTween::SineWaveIn(float t, float b, float c, float d)
{
    const double x = 1.4 * (t / d - 0.774);
    // The factor is about -0.07 at t = 0, 1.1 at 0.774 of d and 0.9999 at the end.
    return static_cast<float>(c * (1.1 - x * x) + b);
}

std::vector<std::string> SimpleTween::TweenFunctionNames()
{
    std::vector<std::string> names;
    for (const auto& [name, curve] : curves)
        names.push_back(name);
    return names;
}

SimpleTween::TweenFunction SimpleTween::GetTweenFunctionByName(std::string_view wanted)
{
    for (const auto& [name, curve] : curves)
        if (name == wanted)
            return curve;
    return &EaseLinear;
}

}
