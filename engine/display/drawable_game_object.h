#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

// Shows an object of the scene that isn't in the display tree: live, or as a picture shared by all nodes with the same
// tag and size.
// Nothing in the game makes one yet.
class DrawableGameObject : public Drawable
{
public:
    DrawableGameObject() = default;
    DrawableGameObject(platform::SceneObject* object, std::int32_t width, std::int32_t height)
    {
        Init(object, width, height);
    }

    void Init(platform::SceneObject* object, std::int32_t width, std::int32_t height);
    // Called once for each tag and size; it answers when the object is ready. Set the view before.
    using Answer = base::Callback<void(platform::SceneObject&)>;
    void Init(
        std::string_view tag, std::int32_t width, std::int32_t height, const base::Callback<void(Answer)>& producer);
    void Clear();
    bool HasSprite() const { return renderTexture != nullptr; }

    bool Active = true; // updates the picture continuously
    float Zoom = 1; // half the visible height
    float Distance = 1;
    base::Vector2 Offset;

    float Width() const override { return float(texWidth); }
    float Height() const override { return float(texHeight); }

private:
    class LiveView;

    void SetupSprite();
    void RenderLive();

    base::Ref<platform::RenderTexture> renderTexture;
    base::Weak<platform::SceneObject> gameObj;
    base::Ref<LiveView> liveView;
    std::int32_t texWidth = 0;
    std::int32_t texHeight = 0;
};

}
