/*
 * Renders one scene object with everything below it into a texture, by moving it to a reserved
 * layer for the length of one render call and then giving each part its former layer back.
 */
#include "engine/display/ortho_render_texture_cam.h"

#include "platform/graphics/camera_2d.h"

namespace engine
{

namespace
{

using Layers = std::vector<std::pair<platform::SceneObject*, int>>;

void Collect(platform::SceneObject& object, Layers& layers)
{
    layers.emplace_back(&object, object.Layer());
    for (platform::SceneObject* child = object.FirstChild(); child; child = child->NextSibling())
        Collect(*child, layers);
}

}

void OrthoRenderTextureCam::RenderObject(
    platform::SceneObject& object, platform::RenderTexture& target, base::Vector2 offset, float zoom, float distance)
{
    if (!(zoom > 0))
        return;
    const base::Vector3 place = object.WorldPosition();
    // Pixels per scene unit: a target 200 high with a zoom of 50 shows 100 units, so the scale is
    // 2.
    const float width = float(target.Width()), height = float(target.Height()), scale = height / (2 * zoom);
    const auto camera = base::New<platform::Camera2D>();
    camera->layers = 1u << Layer;
    camera->background = base::Color::Clear;
    camera->position.z = place.z - distance;
    camera->target = &target;
    camera->SetView(
        {(place.x + offset.x) * scale - width / 2, (place.y + offset.y) * scale - height / 2, width, height}, scale);

    Layers layers;
    // Must come before the layers are overwritten, since the parts may be on different ones.
    Collect(object, layers);
    object.SetLayerRecursively(Layer);
    camera->Render();
    for (const auto& [part, layer] : layers)
        part->SetLayer(layer);
}

}
