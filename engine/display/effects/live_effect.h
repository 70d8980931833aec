#pragma once

#include "base/rect.h"
#include "engine/display/forward.h"
#include "platform/graphics/material.h"
#include "platform/graphics/texture.h"

namespace engine
{

// Processes the picture of a node and its children with shaders, each time it is drawn. Derived classes add their
// shaders in the constructor and set the shaders' values in UpdateEffect.
//
// A node may have several effects; each gets the result of the one before.
class LiveEffect : public base::Object
{
public:
    Drawable* Target() const { return target; }
    bool Active() const { return active; } // whether its node was drawn in the last frame

    // Area of the screen to use instead of the node's.
    std::optional<base::Rect> OverrideBounds;
    bool defaultClipToScreen = true;

    // The area of the screen that it needs: by default the node's bounds in whole pixels, with margins.
    virtual base::Rect CalculateTargetScreenRect(bool clipToScreen);

protected:
    // Returns the index of the pass.
    std::int32_t AddShader(std::string_view shader);
    platform::Material& Pass(std::int32_t pass) const { return *materials[std::size_t(pass)]; }

    virtual void StartEffect() { }
    virtual void StopEffect() { }
    virtual void UpdateEffect(float) { }
    // Called before each pass with the effect's input picture. Textures that aren't set on the material contain the
    // result of the previous pass.
    virtual void PassStarting(std::int32_t, platform::Material&, platform::Texture&) { }

    float texturePadLeft = 0;
    float texturePadRight = 0;
    float texturePadTop = 0;
    float texturePadBottom = 0;
    // Most pixels of its picture for each logical pixel. A blurred one needs few, and is drawn faster.
    float detail = std::numeric_limits<float>::infinity();

    // Area of the current frame. Shaders use coordinates from 0 to 1 within it.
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
    Drawable* target = nullptr; // the node owns this effect
    bool active = false;
    base::Rect frameScreenSpace; // y down
    base::Vector2 textureSize;
};

}
