#pragma once

#include "base/singleton.h"
#include "engine/display/forward.h"
#include "platform/graphics/render_texture.h"

namespace engine
{

// Provides textures for effects, and stops the effects of nodes that are no longer drawn.
class LiveEffectHandler : public base::Object, public base::Singleton<LiveEffectHandler>
{
public:
    static constexpr std::int32_t TexBaseSize
        = 128; // sizes are rounded up to multiples, so that textures can be shared

    static base::Vector2 GetTexSize(float leastWidth, float leastHeight);
    base::Ref<platform::RenderTexture> GetNewRenderTexture(base::Vector2 size);
    void ReturnTexture(platform::RenderTexture* texture);
    void CleanTextures(); // frees unused textures

    void AddLiveEffectSet(LiveEffectSet* set);
    void RemoveLiveEffectSet(LiveEffectSet* set);
    void PostUpdate(); // called after each drawn frame

    bool FrameIsSeen = true; // false: effects keep their last pictures, as in the frames of journeys

private:
    // One of the window's size takes 4 MB, and a blurred background needs three.
    static constexpr double longestIdle = 3; // seconds

    std::vector<base::Ref<platform::RenderTexture>> idle; // most recently returned last
    std::vector<base::Ref<LiveEffectSet>> active;
};

}
