/*
 * Keeps a pool of idle render textures and a list of the effect sets in use. Sets take textures by
 * exact size and return them after use; PostUpdate stops sets that weren't placed in the frame and
 * frees textures that stay idle.
 */
#include "engine/display/effects/live_effect_handler.h"

#include "engine/display/effects/live_effect_set.h"

namespace engine
{

base::Vector2 LiveEffectHandler::GetTexSize(float leastWidth, float leastHeight)
{
    const auto rounded = [](float size) {
        const float limit = float(platform::Texture::LargestSize());
        // A size of 300 becomes 384, unless the largest texture is smaller.
        return std::min(float(TexBaseSize) * std::ceil(size / float(TexBaseSize)), limit);
    };
    return {rounded(leastWidth), rounded(leastHeight)};
}

base::Ref<platform::RenderTexture> LiveEffectHandler::GetNewRenderTexture(base::Vector2 size)
{
    const int width = int(size.x), height = int(size.y);
    for (std::size_t i = idle.size(); i-- > 0;)
        if (idle[i]->Width() == width && idle[i]->Height() == height) {
            const base::Ref<platform::RenderTexture> found = idle[i];
            idle.erase(idle.begin() + std::ptrdiff_t(i));
            return found;
        }
    return base::New<platform::RenderTexture>(width, height);
}

void LiveEffectHandler::ReturnTexture(platform::RenderTexture* texture)
{
    // A texture listed twice could be handed to two users at once.
    if (!texture || std::find(idle.begin(), idle.end(), texture) != idle.end())
        return;
    idle.emplace_back(texture);
}

void LiveEffectHandler::CleanTextures()
{
    idle.clear();
}

void LiveEffectHandler::AddLiveEffectSet(LiveEffectSet* set)
{
    active.emplace_back(set);
}

void LiveEffectHandler::RemoveLiveEffectSet(LiveEffectSet* set)
{
    std::erase(active, set);
}

void LiveEffectHandler::PostUpdate()
{
    // Deactivate removes the set from `active`, so the loop needs a copy, which also keeps the
    // sets alive meanwhile.
    for (const base::Ref<LiveEffectSet>& set : std::vector(active))
        if (set->CheckShouldBecomeInactive())
            set->Deactivate();
    std::erase_if(idle, [](const auto& texture) { return texture->SecondsUnseen() > longestIdle; });
}

}
