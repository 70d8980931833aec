#pragma once

#include "engine/core/tween.h"

namespace engine
{

// The tween of nearly every movement of the game.
class SimpleTween : public Tween<float>
{
public:
    using Tween<float>::Tween;

    static float CircEaseIn(float t, float b, float c, float d);
    static float CircEaseOut(float t, float b, float c, float d);
    // Overshoots by a tenth shortly before its end.
    static float SineWaveIn(float t, float b, float c, float d);

    // The curves that data may name: "linear", "quad_in", … "circ_out".
    static std::vector<std::string> TweenFunctionNames();
    static TweenFunction GetTweenFunctionByName(std::string_view name); // linear for any other
};

}
