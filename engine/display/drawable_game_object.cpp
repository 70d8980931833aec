/*
 * Draws a scene object into a render texture and shows that texture as the node's sprite. A live
 * object is redrawn after each frame by a LiveView, while Active is set and the node is active in
 * the tree. A tagged picture is drawn when its producer answers and is shared through a cache.
 * Both ways start with Clear, which ends an earlier live view and drops the texture.
 */
#include "engine/display/drawable_game_object.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/ortho_render_texture_cam.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

namespace
{

struct TextureCache : base::Object, base::Singleton<TextureCache> {
    base::Dictionary<std::string, base::Ref<platform::RenderTexture>> textures;
};

}

// Updates live pictures. The frame manager keeps this object alive instead of the node.
class DrawableGameObject::LiveView : public base::Object
{
public:
    explicit LiveView(DrawableGameObject& node) : node(&node)
    {
        EnterFrameManager::Instance().AddPostFrame(this, base::Bind<&LiveView::Update>(this), FrameTime::Real);
    }
    void End() { EnterFrameManager::Instance().RemovePostFrame(this); }

private:
    void Update(float)
    {
        // Both references are weak: the updates end when the node or the scene object is gone, or
        // when the node has let go of the object.
        if (!node || !node->gameObj)
            End();
        else if (node->SceneObj().ActiveInTree())
            node->RenderLive();
    }

    base::Weak<DrawableGameObject> node;
};

void DrawableGameObject::Init(platform::SceneObject* object, std::int32_t width, std::int32_t height)
{
    Clear();
    texWidth = width;
    texHeight = height;
    gameObj = object;
    if (!object)
        return;
    renderTexture = base::New<platform::RenderTexture>(width, height);
    SetupSprite();
    // Draws the first picture now instead of after the frame. The texture must exist by then,
    // because RenderLive dereferences it.
    RenderLive();
    liveView = base::New<LiveView>(*this);
}

void DrawableGameObject::Init(
    std::string_view tag, std::int32_t width, std::int32_t height, const base::Callback<void(Answer)>& producer)
{
    Clear();
    texWidth = width;
    texHeight = height;
    // The tag chest at 64 by 32 gives chest_64_32. Offset, Zoom and Distance are not part of the
    // key, so the view of the first node applies to all that share the picture.
    std::string cacheKey = base::Concat(tag, "_", width, "_", height);
    auto& cache = TextureCache::Instance().textures;
    if (const auto* known = cache.Find(cacheKey)) {
        renderTexture = *known;
        SetupSprite();
        return;
    }
    // Transparent until the answer arrives. It updates all nodes that show the texture, even if this node has changed.
    renderTexture = base::New<platform::RenderTexture>(width, height);
    // Stored before the producer runs, so that another node with the same key shares this texture
    // instead of asking again while the answer is pending.
    cache.Add(std::move(cacheKey), renderTexture);
    SetupSprite();
    const base::Weak<platform::RenderTexture> picture = renderTexture;
    // Bound to the texture instead of the node. The view is copied here, so later changes to it
    // don't affect the picture.
    producer(base::Bind(renderTexture.Get(),
        [picture, offset = Offset, zoom = Zoom, distance = Distance](platform::SceneObject& object) {
            OrthoRenderTextureCam::Instance().RenderObject(object, *picture, offset, zoom, distance);
        }));
}

void DrawableGameObject::Clear()
{
    if (liveView)
        std::exchange(liveView, {})->End();
    gameObj = nullptr;
    if (std::exchange(renderTexture, {}))
        Sprite().ClearSequences();
}

void DrawableGameObject::SetupSprite()
{
    Sprite().SetSimpleBox(
        {0, 0, float(renderTexture->Width()), float(renderTexture->Height())}, renderTexture, {0, 1, 1, 1});
}

void DrawableGameObject::RenderLive()
{
    if (Active && gameObj)
        OrthoRenderTextureCam::Instance().RenderObject(*gameObj, *renderTexture, Offset, Zoom, Distance);
}

}
