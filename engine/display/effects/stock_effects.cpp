/*
 * Hands the settings of the colour and swirl effects to their shaders. A constructor adds one
 * shader, and UpdateEffect copies the public fields into pass 0, so a changed field shows at the
 * next update. The swirl also chooses its own area: CalculateTargetScreenRect stores the centre
 * that UpdateEffect then turns into texture coordinates, so the area has to be computed first.
 */
#include "engine/display/effects/stock_effects.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

using namespace base::literals;

BasicTintEffect::BasicTintEffect()
{
    AddShader("Shaders/BasicTint");
}

void BasicTintEffect::UpdateEffect(float)
{
    const auto set = [this](base::Symbol name, const base::Vector3& v) { Pass(0).SetVector(name, {v.x, v.y, v.z, 0}); };
    Pass(0).SetColor("_Tint"_sym, Tint);
    set("_HSVPreMult"_sym, HSVPreMult);
    set("_HSVPreAdd"_sym, HSVPreAdd);
    set("_HSVPostMult"_sym, HSVPostMult);
    set("_HSVPostAdd"_sym, HSVPostAdd);
}

GreyscaleEffect::GreyscaleEffect()
{
    AddShader("Shaders/Greyscale");
}

void GreyscaleEffect::UpdateEffect(float)
{
    Pass(0).SetFloat("_Amount"_sym, Amount);
    Pass(0).SetVector("_Factor"_sym, {Greyscale.r, Greyscale.g, Greyscale.b, 0});
}

SwirlEffect::SwirlEffect()
{
    AddShader("Shaders/SwirlEffect");
}

// A square around the swirl, merged with the visible part of the node.
base::Rect SwirlEffect::CalculateTargetScreenRect(bool)
{
    if (OverrideBounds)
        return *OverrideBounds;
    const base::Vector2 screen = EngineSettings::Instance().ScreenSize();
    const base::Vector2 origin = Target()->LocalToGlobal({}) + Offset;
    // Keeps a far centre from stretching the area: with Radius 200 and a screen 1000 wide, x =
    // 5000 becomes 1200, where the swirl just touches the edge.
    frameGlobalOrigin
        = {std::clamp(origin.x, -Radius, screen.x + Radius), std::clamp(origin.y, -Radius, screen.y + Radius)};
    const base::Rect bounds = LiveEffect::CalculateTargetScreenRect(true);
    const base::Rect swirl{frameGlobalOrigin.x - Radius, frameGlobalOrigin.y - Radius, 2 * Radius, 2 * Radius};
    const base::Rect both = bounds.width > 0 ? swirl.Around(bounds) : swirl;
    // A square, because UpdateEffect passes a single radius, divided by the width of the texture;
    // at least 1, so that the side is not zero.
    const float side = std::max({1.f, both.width, both.height});
    return {both.x, both.y, side, side};
}

void SwirlEffect::UpdateEffect(float timeElapsed)
{
    const base::Vector2 center = ScreenSpaceToTexUV(frameGlobalOrigin);
    time += TimeScale * timeElapsed;
    Pass(0).SetFloat("_Radius"_sym, Radius / TextureSize().x);
    Pass(0).SetVector("_Center"_sym, {center.x, 1 - center.y, 0, 0}); // shaders have y up
    Pass(0).SetFloat("_Falloff"_sym, Falloff);
    Pass(0).SetFloat("_MaxRot"_sym, MaxRotation);
    Pass(0).SetFloat("_InputTime"_sym, time);
}

}
