/*
 * Manages what is laid over or drawn in place of a node's normal picture: live effects, a baked
 * image of its subtree, a given texture and custom meshes. Baking renders the node through its
 * effect set and gives the result to the sprite as a temporary frame, which stays until
 * RemoveBakedFrame. A custom mesh is built in order, with StartCustomMesh, then vertices, then
 * triangles that refer to them, then DoneCustomMesh.
 */
#include "engine/display/drawable_settings.h"
#include "engine/display/effects/bake_handler.h"
#include "engine/display/effects/live_effect_set.h"
#include "engine/display/effects/stock_effects.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

LiveEffectSet* Drawable::EnsureLiveEffects()
{
    // Null tells callers that effects are unavailable, even if a set was created earlier.
    if (settings->FastRenderMode || !EngineSettings::Instance().AllowLiveEffects)
        return nullptr;
    if (!liveEffects)
        liveEffects = base::New<LiveEffectSet>(*this);
    return liveEffects;
}

void Drawable::AddLiveEffect(LiveEffect* effect)
{
    AddLiveEffect(effect, NumLiveEffects());
}

void Drawable::AddLiveEffect(LiveEffect* effect, std::int32_t index)
{
    const bool isText = text && request;
    // Such text takes no effect except the one that fades it as a whole.
    if (isText && effect != flattenedAlphaEffect)
        return;
    // A null effect is ignored without creating a set for it.
    if (LiveEffectSet* set = effect ? EnsureLiveEffects() : nullptr)
        set->AddLiveEffect(effect, index);
}

void Drawable::RemoveLiveEffect(LiveEffect* effect)
{
    if (liveEffects && effect)
        liveEffects->RemoveLiveEffect(effect);
}

void Drawable::RemoveAllLiveEffects()
{
    // AllLiveEffects returns a copy of the list, so removing entries doesn't disturb the loop.
    for (LiveEffect* effect : AllLiveEffects())
        RemoveLiveEffect(effect);
}

void Drawable::RemoveAllEffectsOfType(const std::type_info& type)
{
    for (LiveEffect* effect : AllLiveEffects())
        if (typeid(*effect) == type)
            RemoveLiveEffect(effect);
}

std::vector<LiveEffect*> Drawable::AllLiveEffects() const
{
    if (!liveEffects)
        return {};
    return {liveEffects->LiveEffects().begin(), liveEffects->LiveEffects().end()};
}

std::int32_t Drawable::NumLiveEffects() const
{
    return liveEffects ? liveEffects->Count() : 0;
}

// --- One picture for the whole subtree

BakeInfo Drawable::GetBakedTexture(std::optional<bool> clipToScreen)
{
    Drawable* root = Root();
    if (!root || InUpdateLoop())
        return {};
    // The old picture has to go first, or it would be baked again in place of the node.
    RemoveBakedFrame();
    // Keeps the node alive while its tree is attached to the root and removed again.
    const base::Ref<Drawable> self = this;
    Drawable* top = this;
    while (top->parent)
        top = top->parent;
    const bool isDetached = top != root;
    // A detached tree is hung under the root for the bake only. Its topmost node is used, so that
    // the ancestors stay above this one.
    if (isDetached)
        root->addChild(top);
    BakeInfo info;
    if (SceneObj().ActiveInTree() && inherited->Alpha.RealValue() > 0) { // a hidden node can't be baked
        UpdateTransformsForCache();
        // A node without effects gets a set that lasts just for this bake.
        const base::Ref<LiveEffectSet> set = liveEffects ? liveEffects : base::New<LiveEffectSet>(*this);
        info = set->Bake(clipToScreen);
    }
    if (isDetached)
        root->removeChild(top);
    return info;
}

void Drawable::BakeLiveEffects(bool permanent, std::optional<bool> clipToScreen)
{
    if (settings->FastRenderMode || !EngineSettings::Instance().AllowLiveEffects || InUpdateLoop())
        return;
    if (text && request)
        return; // it would stand over its picture
    const BakeInfo info = GetBakedTexture(clipToScreen);
    // No picture came about, so children and effects are left as they are; an earlier baked frame
    // is gone by now.
    if (!info.OutputTexture)
        return;
    stop();
    // Only after the bake, since the picture is made from these children and effects.
    if (permanent) {
        RemoveAllChildren();
        RemoveAllLiveEffects();
    }
    sprite->SetTemporaryFrame(info.ScreenRect, SceneObj().World().Inverse(), info.OutputTexture, {0, 0, 1, 1},
        SimpleSprite::PictureOf::Itself);
}

void Drawable::RemoveBakedFrame()
{
    sprite->RemoveTemporaryFrame();
}

bool Drawable::HasTempFrame() const
{
    return sprite->HasTempFrame();
}

void Drawable::SetTexture(platform::Texture* texture, std::int32_t width, std::int32_t height)
{
    const base::Vector2 corner = LocalToGlobal({});
    // Turns a distance from the top into one from the bottom: on a screen 1080 high, a corner at y
    // 100 and a height of 50 give 930.
    const float bottom = float(EngineSettings::Instance().ScreenHeight) - corner.y - float(height);
    sprite->SetTemporaryFrame(
        {corner.x, bottom, float(width), float(height)}, SceneObj().World().Inverse(), texture, {0, 0, 1, 1});
}

void Drawable::AddUIBakeHandler()
{
    if (!bakeHandler)
        bakeHandler = base::New<BakeHandler>(*this);
}

void Drawable::AllowUIBake(bool allow)
{
    if (bakeHandler)
        bakeHandler->AllowBake(allow);
}

void Drawable::ChangeUnbakeableComponents(std::int32_t change)
{
    // Starts with this node and stops at the nearest handler, so handlers further up aren't told
    // from here.
    for (Drawable* node = this; node; node = node->parent)
        if (node->bakeHandler) {
            node->bakeHandler->ChangeUnbakeableChildren(change);
            return;
        }
}

// --- Custom meshes

struct Drawable::CustomMeshBuild : base::Object {
    // Their sizes set how many vertices and indices must be supplied.
    SimpleSprite::CustomMesh buffers;
    // Counts the vertices written so far, and is thus also the index of the next one.
    std::size_t vertices = 0;
    std::size_t indices = 0;
};

void Drawable::StartCustomMesh(std::int32_t vertices, std::int32_t triangles)
{
    // A mesh already under construction is kept, and the new call is ignored.
    if (customMesh || vertices < 0 || triangles < 0)
        return;
    customMesh = base::New<CustomMeshBuild>();
    customMesh->buffers = sprite->SizeForCustomMesh(vertices, triangles);
}

bool Drawable::Vertex(base::Vector2 position, base::Vector2 uv, const base::Color& color)
{
    // False means that no mesh was started or that it already has all its vertices.
    if (!customMesh || customMesh->vertices >= customMesh->buffers.vertices.size())
        return false;
    const std::size_t i = customMesh->vertices++;
    customMesh->buffers.vertices[i] = {position.x, position.y, 0};
    customMesh->buffers.uvs[i] = uv;
    customMesh->buffers.colors[i] = color;
    return true;
}

bool Drawable::Triangle(std::int32_t first, std::int32_t second, std::int32_t third)
{
    if (!customMesh || customMesh->indices + 3 > customMesh->buffers.indices.size())
        return false;
    // Corners must refer to vertices already added: after four of them, 0 to 3 are valid. A
    // refused triangle uses up no indices.
    if (std::min({first, second, third}) < 0 || std::size_t(std::max({first, second, third})) >= customMesh->vertices)
        return false;
    const auto place = customMesh->buffers.indices.subspan(customMesh->indices, 3);
    place[0] = first;
    place[1] = second;
    place[2] = third;
    customMesh->indices += 3;
    return true;
}

bool Drawable::DoneCustomMesh()
{
    // An incomplete mesh stays open, so the caller can add what is lacking and call again.
    if (!customMesh || customMesh->vertices < customMesh->buffers.vertices.size()
        || customMesh->indices < customMesh->buffers.indices.size())
        return false;
    // Ends the build, which lets StartCustomMesh begin another.
    customMesh = nullptr;
    sprite->RefreshMesh();
    return true;
}

}
