#pragma once

#include "base/singleton.h"
#include "engine/display/forward.h"
#include "platform/graphics/render_texture.h"

namespace engine
{

// Lends textures to effects, and ends the effects of nodes that are no longer drawn.
class LiveEffectHandler : public base::Object, public base::Singleton<LiveEffectHandler>
{
public:
    static constexpr std::int32_t TexBaseSize = 128; // sizes are multiples, so that many share a texture

    static base::Vector2 GetTexSize(float leastWidth, float leastHeight);
    base::Ref<platform::RenderTexture> GetNewRenderTexture(base::Vector2 size);
    void ReturnTexture(platform::RenderTexture* texture);
    void CleanTextures(); // forgets those that nobody has

    void AddLiveEffectSet(LiveEffectSet* set);
    void RemoveLiveEffectSet(LiveEffectSet* set);
    void PostUpdate(); // after each frame that was drawn

private:
    static constexpr std::size_t mostIdle = 24;

    std::vector<base::Ref<platform::RenderTexture>> idle; // the last returned at the end
    std::vector<base::Ref<LiveEffectSet>> active;
};

}
