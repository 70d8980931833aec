#pragma once

#include "engine/display/bake_info.h"
#include "engine/display/effects/live_effect.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

// The effects of one node. While it is active a camera renders the node into a texture, the effects process it, and a
// quad shows the result in the node's place. Inner nodes with effects are processed first.
class LiveEffectSet : public base::Object
{
public:
    explicit LiveEffectSet(Drawable& owner);

    Drawable& Owner() const { return owner; }
    const std::vector<base::Ref<LiveEffect>>& LiveEffects() const { return liveEffects; }
    std::int32_t Count() const { return std::int32_t(liveEffects.size()); }

    void AddLiveEffect(LiveEffect* effect, std::int32_t index);
    void RemoveLiveEffect(LiveEffect* effect);
    // Places the quad in the scene. Called for all sets before the first update, so that the drawing order is computed
    // only once.
    void Place();
    void Update(float timeElapsed);
    // Returns a picture that the caller keeps.
    BakeInfo Bake(std::optional<bool> clipToScreen);

    bool CheckShouldBecomeInactive() const;
    void Deactivate();
    void NodeEnds(); // the handler, and whoever made the effects, may keep them longer
    // Stops the effects while the node is shown as a baked picture.
    void TempDisable() { Deactivate(); }
    void TempEnable() { }

private:
    // An area of the screen with the texture that shows it from its top left corner.
    struct View {
        base::Rect area; // in logical pixels
        base::Vector2 pixels; // size of the texture
        float scale; // pixels per logical pixel
        base::Vector2 Size() const { return pixels / scale; }
    };
    static View ViewOf(const base::Rect& area, float scale);

    base::Rect ScreenRect(std::optional<bool> clipToScreen) const;
    // Renders into the first texture and returns the texture with the result.
    platform::RenderTexture* Compute(const View& view, float timeElapsed);
    void Show(const View& view, platform::RenderTexture* picture);
    void ReturnTextures();

    Drawable& owner;
    std::vector<base::Ref<LiveEffect>> liveEffects;
    std::array<base::Ref<platform::RenderTexture>, 3> textures;
    base::Ref<platform::SceneObject> replacement;
    base::Rect area; // in the current frame
    bool active = false;
    std::uint64_t lastUpdateFrame = 0;
};

}
