#pragma once

#include "engine/display/bake_info.h"
#include "engine/display/effects/live_effect.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

// The effects of one node. While it is active the node itself isn't drawn: a camera takes its picture, the effects
// change it, and a quad in the node's place shows the result. Nodes inside that have effects too are done before.
class LiveEffectSet : public base::Object
{
public:
    explicit LiveEffectSet(Drawable& owner);

    Drawable& Owner() const { return owner; }
    const std::vector<base::Ref<LiveEffect>>& LiveEffects() const { return liveEffects; }
    std::int32_t Count() const { return std::int32_t(liveEffects.size()); }

    void AddLiveEffect(LiveEffect* effect, std::int32_t index);
    void RemoveLiveEffect(LiveEffect* effect);
    void Update(float timeElapsed);
    // A picture that the caller keeps.
    BakeInfo Bake(std::optional<bool> clipToScreen);

    bool CheckShouldBecomeInactive() const;
    void Deactivate();
    // While its node shows one picture for all that is below it, there is nothing to do.
    void TempDisable() { Deactivate(); }
    void TempEnable() { }

private:
    base::Rect ScreenRect(std::optional<bool> clipToScreen) const;
    // Into the first texture; the result is that which has the outcome.
    platform::RenderTexture* Compute(const base::Rect& area, base::Vector2 size, float timeElapsed);
    void ShowOn(const base::Rect& area, base::Vector2 size, platform::RenderTexture* picture);
    void ReturnTextures();

    Drawable& owner;
    std::vector<base::Ref<LiveEffect>> liveEffects;
    std::array<base::Ref<platform::RenderTexture>, 3> textures;
    base::Ref<platform::SceneObject> replacement;
    bool active = false;
    std::uint64_t lastUpdateFrame = 0;
};

}
