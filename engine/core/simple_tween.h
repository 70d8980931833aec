#pragma once

#include "engine/core/tween.h"

namespace engine
{

// The tween used for most movements.
class SimpleTween : public Tween<float>
{
public:
    using Tween<float>::Tween;

    static float CircEaseIn(float t, float b, float c, float d);
    static float CircEaseOut(float t, float b, float c, float d);
    // Exceeds the end value by a tenth shortly before the end.
    static float SineWaveIn(float t, float b, float c, float d);

    // Names of the curves for use in data: "linear", "quad_in", … "circ_out".
    static std::vector<std::string> TweenFunctionNames();
    static TweenFunction GetTweenFunctionByName(std::string_view name); // linear for unknown names
};

}
