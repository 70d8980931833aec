/*
 * Holds the materials of an effect, one per pass, and its on and off state. Start and Stop call
 * the hooks of derived classes only when the state really changes, so they may be called every
 * frame.
 */
#include "engine/display/effects/live_effect.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/shader.h"

namespace engine
{

std::int32_t LiveEffect::AddShader(std::string_view shader)
{
    const platform::Shader* found = platform::Shader::Find(shader);
    if (!found)
        base::Log::Error(base::Concat("there is no shader ", shader));
    // An unknown shader still gets a material, so the pass indices stay in step with the calls.
    materials.push_back(base::New<platform::Material>(found ? found : platform::Shader::Find("Unlit/SpriteShaderB")));
    return std::int32_t(materials.size()) - 1;
}

void LiveEffect::Start()
{
    if (!std::exchange(active, true))
        StartEffect();
}

void LiveEffect::Stop()
{
    if (std::exchange(active, false))
        StopEffect();
}

base::Rect LiveEffect::CalculateTargetScreenRect(bool clipToScreen)
{
    if (OverrideBounds)
        return *OverrideBounds;
    const base::Rect bounds = target->ScreenBounds();
    // Rounds outwards after padding: 10.4 to 20.2 with pads of 2 becomes 8 to 23.
    float left = std::floor(bounds.x - texturePadLeft), top = std::floor(bounds.y - texturePadTop);
    float right = std::ceil(bounds.Right() + texturePadRight), bottom = std::ceil(bounds.Bottom() + texturePadBottom);
    if (clipToScreen) {
        const base::Rect screen = EngineSettings::Instance().ScreenRect();
        left = std::max(left, screen.x);
        top = std::max(top, screen.y);
        right = std::min(right, screen.Right());
        bottom = std::min(bottom, screen.Bottom());
    }
    // A node outside the screen gets a size of zero, not a negative one.
    return {left, top, std::max(0.f, right - left), std::max(0.f, bottom - top)};
}

}
