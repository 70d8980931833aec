/*
 * Bakes a node into a texture and shows it on a flat quad at the place on the screen where a point
 * of the 3D world appears. SetClip registers an update after each frame, which projects the point,
 * scales the quad by distance, sets its drawing order and renews the texture as NeedsRecache
 * demands. Clear ends the updates and releases the node and the camera.
 */
#include "engine/display/drawable_world_attachment.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/bake_info.h"
#include "engine/display/material_cache.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/mesh.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

namespace
{

constexpr float nearest = 0.0001f; // smallest distance before the viewer
constexpr std::int32_t behindTheInterface = 1 << 17, stepsPerUnit = 100;

}

DrawableWorldAttachment::DrawableWorldAttachment()
    : holder(base::New<Drawable>()),
      picture(base::New<platform::SceneObject>("DrawableWorldAttachment"))
{
    picture->SetActive(false);
}

void DrawableWorldAttachment::SetClip(Drawable* to, WorldCamera* camera)
{
    // Removes the previous node and its post-frame entry before the new ones are added.
    Clear();
    clip = to;
    worldCamera = camera;
    if (clip)
        holder->addChild(clip);
    EnterFrameManager::Instance().AddPostFrame(this, base::Bind(this, [this](float) { Update(); }));
}

void DrawableWorldAttachment::Clear()
{
    EnterFrameManager::Instance().RemovePostFrame(this);
    picture->SetActive(false);
    picture->SetMaterial(nullptr);
    if (clip)
        holder->removeChild(clip);
    clip = nullptr;
    worldCamera = nullptr;
}

void DrawableWorldAttachment::Update()
{
    const float screenHeight = float(EngineSettings::Instance().ScreenHeight);
    const float distance = worldCamera ? worldCamera->DistanceTo(Position) : 0;
    // Without a camera the distance is 0, so this also returns before the camera is used below.
    if (!clip || distance < nearest || distance + DepthOffset < nearest) {
        picture->SetActive(false);
        return;
    }
    // If a world unit covers 50 screen pixels at this distance and 100 are requested, the scale is
    // 0.5.
    const float scale = worldCamera->PixelsPerUnit(distance, screenHeight) / RequestedPixelsPerWorldUnit;
    if (NeedsRecache.value_or(true) && std::min(scale, MaxScale) >= 0.000001f)
        TakePicture();
    else
        picture->SetActive(picture->GetMaterial() != nullptr); // it may have been behind the viewer
    const base::Vector2 middle = base::Vector2{float(EngineSettings::Instance().ScreenWidth), screenHeight} / 2;
    picture->SetLocal(worldCamera->Project(Position, screenHeight) + middle, 0, {scale, scale, 1});
    // A distance of 5 without an offset gives 131072 + 500 = 131572. The cap keeps the added part
    // at 131071 or less, so a far object can't overflow the integer.
    picture->SetSortKey(behindTheInterface
        + std::int32_t(std::min((distance + DepthOffset) * stepsPerUnit, float(behindTheInterface - 1))));
}

// In the node's pixels, relative to its position.
void DrawableWorldAttachment::TakePicture()
{
    const BakeInfo baked = holder->GetBakedTexture(false);
    picture->SetActive(baked.OutputTexture != nullptr);
    if (!baked.OutputTexture)
        return;
    // Tests whether there is a value, not what it is: a request for one picture becomes false,
    // while an empty NeedsRecache stays empty and renews the picture each frame. A failed bake has
    // returned above, so its request remains for the next frame.
    if (NeedsRecache)
        NeedsRecache = false;
    const base::Vector2 corner = Drawable::Root()->LocalToGlobal({});
    const float left = baked.ScreenRect.x - corner.x, right = left + baked.ScreenRect.width;
    const float bottom = baked.ScreenRect.y + corner.y - float(EngineSettings::Instance().ScreenHeight);
    const float top = bottom + baked.ScreenRect.height;
    platform::Mesh& mesh = picture->OwnMesh();
    mesh.SetVertices(std::array<base::Vector3, 4>{{{left, top}, {left, bottom}, {right, bottom}, {right, top}}});
    mesh.SetUVs(std::array<base::Vector2, 4>{{{0, 1}, {0, 0}, {1, 0}, {1, 1}}});
    // The corners run top left, bottom left, bottom right, top right, in the same order as the
    // UVs. The two triangles share the diagonal between corners 1 and 3.
    mesh.SetIndices(std::array{0, 3, 1, 3, 2, 1});
    MaterialParameters parameters;
    parameters.Texture = baked.OutputTexture;
    picture->SetMaterial(MaterialCache::Instance().MakeMaterial(parameters));
}

}
