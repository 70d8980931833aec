#pragma once

#include "base/singleton.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

// Takes pictures of objects that stand in the scene, but not in the display tree.
class OrthoRenderTextureCam : public base::Object, public base::Singleton<OrthoRenderTextureCam>
{
public:
    static constexpr int Layer = 8; // nothing stays on it

    // The middle of the picture is the object's place and the offset; `zoom` is half of the height that it shows.
    void RenderObject(platform::SceneObject& object, platform::RenderTexture& target, base::Vector2 offset, float zoom,
        float distance);
};

}
