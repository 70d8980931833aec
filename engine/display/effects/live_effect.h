#pragma once

#include "base/rect.h"
#include "engine/display/forward.h"
#include "platform/graphics/material.h"
#include "platform/graphics/texture.h"

namespace engine
{

// Changes how a node looks, with all that is below it: their picture goes through the effect's shaders each time it is
// drawn. Derived classes name their shaders when they are made and set the shaders' values in UpdateEffect.
//
// A node may have several effects; each gets the picture of the one before.
class LiveEffect : public base::Object
{
public:
    Drawable* Target() const { return target; }
    bool Active() const { return active; } // its node was drawn in the last frame

    // This part of the screen, whatever the node covers.
    std::optional<base::Rect> OverrideBounds;
    bool defaultClipToScreen = true;

    // What it needs of the screen: by default the node's bounds, in whole pixels, and the margins.
    virtual base::Rect CalculateTargetScreenRect(bool clipToScreen);

protected:
    // The result is the number of the pass.
    std::int32_t AddShader(std::string_view shader);
    platform::Material& Pass(std::int32_t pass) const { return *materials[std::size_t(pass)]; }

    virtual void StartEffect() { }
    virtual void StopEffect() { }
    virtual void UpdateEffect(float) { }
    // Just before a pass is computed, with the picture as it came to the effect. Textures of the shader that the
    // material isn't given are what the pass before has made.
    virtual void PassStarting(std::int32_t, platform::Material&, platform::Texture&) { }

    float texturePadLeft = 0;
    float texturePadRight = 0;
    float texturePadTop = 0;
    float texturePadBottom = 0;

    // Of this frame, for values that shaders want in their own measure: 0 … 1 over the texture.
    const base::Rect& FrameScreenSpace() const { return frameScreenSpace; } // y down
    const base::Vector2& TextureSize() const { return textureSize; }
    base::Vector2 ScreenSpaceToTexUV(base::Vector2 point) const
    {
        return {(point.x - frameScreenSpace.x) / textureSize.x, (point.y - frameScreenSpace.y) / textureSize.y};
    }

private:
    friend class LiveEffectSet;

    void Start();
    void Stop();

    std::vector<base::Ref<platform::Material>> materials;
    Drawable* target = nullptr; // its node holds it
    bool active = false;
    base::Rect frameScreenSpace;
    base::Vector2 textureSize;
};

}
