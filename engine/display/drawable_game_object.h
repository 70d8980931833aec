#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

// Shows something that stands in the scene outside the display tree: live, or as one picture that all nodes with the
// same tag and size share.
class DrawableGameObject : public Drawable
{
public:
    DrawableGameObject() = default;
    DrawableGameObject(platform::SceneObject* object, std::int32_t width, std::int32_t height)
    {
        Init(object, width, height);
    }

    void Init(platform::SceneObject* object, std::int32_t width, std::int32_t height);
    // The producer is asked once for each tag and size; it answers when it has the object. How that is looked at is set
    // before.
    using Answer = base::Callback<void(platform::SceneObject&)>;
    void Init(
        std::string_view tag, std::int32_t width, std::int32_t height, const base::Callback<void(Answer)>& producer);
    void Clear();
    bool HasSprite() const { return renderTexture != nullptr; }

    bool Active = true; // live pictures follow the object
    float Zoom = 1; // half of the height that is shown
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
