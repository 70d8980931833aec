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
    // First all of a frame take their places in the scene, then each is updated: its order must be found anew only
    // once.
    void Place();
    void Update(float timeElapsed);
    // A picture that the caller keeps.
    BakeInfo Bake(std::optional<bool> clipToScreen);

    bool CheckShouldBecomeInactive() const;
    void Deactivate();
    // While its node shows one picture for all that is below it, there is nothing to do.
    void TempDisable() { Deactivate(); }
    void TempEnable() { }

private:
    // A part of the screen, and the texture that shows it from its top left corner.
    struct View {
        base::Rect area; // logical
        base::Vector2 pixels; // size of the texture
        float scale; // pixels for each logical one
        base::Vector2 Size() const { return pixels / scale; }
    };
    static View ViewOf(const base::Rect& area, float scale);

    base::Rect ScreenRect(std::optional<bool> clipToScreen) const;
    // Into the first texture; the result is that which has the outcome.
    platform::RenderTexture* Compute(const View& view, float timeElapsed);
    void Show(const View& view, platform::RenderTexture* picture);
    void ReturnTextures();

    Drawable& owner;
    std::vector<base::Ref<LiveEffect>> liveEffects;
    std::array<base::Ref<platform::RenderTexture>, 3> textures;
    base::Ref<platform::SceneObject> replacement;
    base::Rect area; // of this frame
    bool active = false;
    std::uint64_t lastUpdateFrame = 0;
};

}
