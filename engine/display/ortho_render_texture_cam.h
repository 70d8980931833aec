#pragma once

#include "base/singleton.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

// Takes pictures of scene objects that aren't in the display tree.
// Nothing in the game makes one yet.
class OrthoRenderTextureCam : public base::Object, public base::Singleton<OrthoRenderTextureCam>
{
public:
    static constexpr int Layer = 8; // used only while rendering

    // The picture is centred on the object's position plus the offset; `zoom` is half the visible height.
    void RenderObject(platform::SceneObject& object, platform::RenderTexture& target, base::Vector2 offset, float zoom,
        float distance);
};

}
