/*
 * Draws a node into a texture, runs the shader passes of its effects over it and shows the result
 * on a quad. In a frame Place comes first and finds the area; Update then has Compute make the
 * picture and Show put it on the quad. Bake uses the same Compute, but gives the picture to its
 * caller. Between frames the first texture slot keeps the shown picture, while the others go back
 * to LiveEffectHandler. Deactivate undoes what Place and Show set up, and a later Place starts it
 * again.
 */
#include "engine/display/effects/live_effect_set.h"

#include "engine/display/effects/live_effect_handler.h"
#include "engine/display/material_cache.h"
#include "engine/display/node/drawable.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/camera_2d.h"
#include "platform/graphics/graphics.h"
#include "platform/graphics/mesh.h"

namespace engine
{

using platform::RenderTexture;

namespace
{

// Largest side of a baked picture in pixels. Larger ones are baked with less detail.
constexpr float largestBaked = 4096;

// Screen pixels per logical pixel.
float ScreenPixels()
{
    const OrthoCamera* camera = EngineSettings::Instance().Default2DCamera;
    return camera ? camera->Scale() : 1;
}

}

LiveEffectSet::LiveEffectSet(Drawable& owner)
    : owner(owner),
      replacement(base::New<platform::SceneObject>("live_effect"))
{
    replacement->SetActive(false);
}

void LiveEffectSet::AddLiveEffect(LiveEffect* effect, std::int32_t index)
{
    if (effect->target == &owner)
        return;
    // Keeps the effect alive while its former node lets go of it.
    const base::Ref<LiveEffect> added = effect;
    owner.RemoveBakedFrame();
    if (effect->target)
        effect->target->RemoveLiveEffect(effect);
    effect->target = &owner;
    // Clamped only now, because an index past the end means last and a negative one means first.
    index = std::clamp(index, 0, Count());
    liveEffects.insert(liveEffects.begin() + index, added);
}

void LiveEffectSet::RemoveLiveEffect(LiveEffect* effect)
{
    if (effect->target != &owner)
        return;
    // Erasing may drop the last other reference, but the effect is still needed for Stop below.
    const base::Ref<LiveEffect> removed = effect;
    owner.RemoveBakedFrame();
    std::erase(liveEffects, effect);
    effect->Stop();
    effect->target = nullptr;
    if (liveEffects.empty())
        Deactivate();
}

// The area needed by all effects.
base::Rect LiveEffectSet::ScreenRect(std::optional<bool> clipToScreen) const
{
    base::Rect all;
    for (const base::Ref<LiveEffect>& effect : liveEffects) {
        const base::Rect one = effect->CalculateTargetScreenRect(clipToScreen.value_or(effect->defaultClipToScreen));
        // The first area is taken as it is. Joining it with the empty rectangle would stretch the
        // result to the screen's origin.
        if (one.width > 0 && one.height > 0)
            all = all.width > 0 ? all.Around(one) : one;
    }
    return all;
}

// Rounds the area outwards to whole screen pixels, so that the picture is as sharp as the original.
LiveEffectSet::View LiveEffectSet::ViewOf(const base::Rect& area, float scale)
{
    // Absorbs float errors, so that an edge at 100.004 ends at pixel 100 and doesn't take in
    // another one.
    constexpr float rounding = 0.01f;
    const auto down = [&](float at) { return std::floor(at * scale + rounding); };
    const auto up = [&](float at) { return std::ceil(at * scale - rounding); };
    const float screenHeight = float(EngineSettings::Instance().ScreenHeight); // pixels are counted from the bottom
    // At scale 1.5 an area from 10 to 31 covers pixels 15 to 47, since 46.5 is rounded up. The
    // result is at least one pixel wide.
    const float left = down(area.x), right = std::max(up(area.Right()), left + 1);
    // Flips the y axis: on a screen 720 high at scale 1, an area from 100 to 150 lies between 570
    // and 620.
    const float bottom = down(screenHeight - area.Bottom()), top = std::max(up(screenHeight - area.y), bottom + 1);
    const base::Vector2 pixels{right - left, top - bottom};
    return {{left / scale, screenHeight - top / scale, pixels.x / scale, pixels.y / scale}, pixels, scale};
}

void LiveEffectSet::Place()
{
    // Recorded even if the area turns out empty, so that a node which is placed but not visible
    // isn't taken for one that is no longer drawn.
    lastUpdateFrame = Drawable::FrameCounter();
    area = ScreenRect({});
    if (area.width <= 0 || area.height <= 0) {
        replacement->SetActive(false);
        return;
    }
    // Registers the set only on the first placement; Deactivate reverses both steps.
    if (!std::exchange(active, true)) {
        LiveEffectHandler::Instance().AddLiveEffectSet(this);
        owner.SceneObj().SetCaptured(true);
    }
    const platform::SceneObject& object = owner.SceneObj();
    // Copied on each placement, since the node's parent, order or layer may have changed since the
    // last one.
    replacement->SetParent(object.Parent());
    replacement->SetSortKey(object.SortKey());
    replacement->SetLayer(object.Layer());
    replacement->OwnMesh();
    replacement->SetActive(true);
}

void LiveEffectSet::Update(float timeElapsed)
{
    // In an unseen frame the quad simply keeps its last picture.
    if (!replacement->ActiveSelf() || !LiveEffectHandler::Instance().FrameIsSeen)
        return;
    float detail = 0;
    // The most demanding effect decides. A blur content with little detail must not make the
    // picture coarse for a sharp effect on the same node.
    for (const base::Ref<LiveEffect>& effect : liveEffects)
        detail = std::max(detail, effect->detail);
    View view = ViewOf(area, std::min(detail, ScreenPixels()));
    const base::Vector2 size = LiveEffectHandler::GetTexSize(view.pixels.x, view.pixels.y);
    // Replaces a texture by a smaller one only if much less is needed.
    const auto fits = [&](const RenderTexture& texture) {
        const float width = float(texture.Width()), height = float(texture.Height());
        // A 512 by 512 texture is kept for 384 by 256, but replaced for 256 by 256, where neither
        // side needs more than half. This avoids swapping textures whenever a node's size wavers.
        return size.x <= width && size.y <= height && (size.x * 2 > width || size.y * 2 > height);
    };
    if (textures[0] && !fits(*textures[0]))
        ReturnTextures();
    // The picture fills the whole texture, which may be larger than the area. The top left corner
    // stays in place and the surplus lies to the right and below.
    view.pixels = textures[0] ? base::Vector2{float(textures[0]->Width()), float(textures[0]->Height())} : size;
    RenderTexture* const picture = Compute(view, timeElapsed);
    Show(view, picture);
    // The next set may use the others.
    std::swap(textures[0], *std::ranges::find(textures, picture, &base::Ref<RenderTexture>::Get));
    for (std::size_t i = 1; i < textures.size(); ++i)
        if (textures[i])
            LiveEffectHandler::Instance().ReturnTexture(std::exchange(textures[i], nullptr));
}

RenderTexture* LiveEffectSet::Compute(const View& view, float timeElapsed)
{
    const auto texture = [&](std::size_t i) -> RenderTexture* {
        // Only empty slots are filled, so textures already present must have the size in
        // `view.pixels`.
        if (!textures[i])
            textures[i] = LiveEffectHandler::Instance().GetNewRenderTexture(view.pixels);
        textures[i]->PixelsPerUnit = view.scale;
        return textures[i];
    };
    const auto camera = base::New<platform::Camera2D>();
    camera->layers = ~0u;
    camera->background = base::Color::Clear;
    camera->target = texture(0);
    camera->subject = &owner.SceneObj();
    // Masks around the node aren't applied to the picture; they mask the quad instead.
    const MaterialParameters& parameters = owner.Sprite().MaterialParams();
    camera->stencil = parameters.MaskCompOp == platform::Compare::Equal ? parameters.MaskLayer : 0;
    const float screenHeight = float(EngineSettings::Instance().ScreenHeight);
    // The camera counts from the bottom: its lower edge is the area's top minus the texture's
    // height.
    camera->SetView({view.area.x * view.scale, (screenHeight - view.area.y) * view.scale - view.pixels.y, view.pixels.x,
                        view.pixels.y},
        view.scale);
    camera->Render();

    std::size_t current = 0;
    // Runs over a copy, so the loop stays valid if an effect's hook changes the list.
    for (const base::Ref<LiveEffect>& effect : std::vector(liveEffects)) {
        effect->Start();
        effect->frameScreenSpace = view.area;
        effect->textureSize = view.Size();
        effect->UpdateEffect(timeElapsed);
        const std::size_t original = current;
        for (std::size_t pass = 0; pass < effect->materials.size(); ++pass) {
            std::size_t next = 0;
            // Never writes to the texture being read or to the effect's input, which later passes
            // may still need. From input 0 the passes write to 1, 2, 1 and so on, so three
            // textures are enough for any number of passes.
            while (next == current || next == original)
                ++next;
            platform::Material& material = *effect->materials[pass];
            effect->PassStarting(std::int32_t(pass), material, *texture(original));
            platform::Graphics::Blit(*texture(current), *texture(next), &material);
            current = next;
        }
    }
    return textures[current];
}

void LiveEffectSet::Show(const View& view, RenderTexture* picture)
{
    // Removes the parent's transform, since the quad is given in screen coordinates.
    const platform::SceneObject* parent = replacement->Parent();
    const base::Matrix fromScreen = parent ? parent->World().Inverse() : base::Matrix();
    const float left = view.area.x, right = left + view.Size().x;
    const float top = float(EngineSettings::Instance().ScreenHeight) - view.area.y, bottom = top - view.Size().y;
    const std::array corners{fromScreen.Apply({left, top, 0}), fromScreen.Apply({left, bottom, 0}),
        fromScreen.Apply({right, bottom, 0}), fromScreen.Apply({right, top, 0})};
    platform::Mesh& mesh = replacement->OwnMesh();
    mesh.SetVertices(corners);
    // Same order as the corners: top left, bottom left, bottom right, top right, with v pointing
    // up.
    mesh.SetUVs(std::array<base::Vector2, 4>{{{0, 1}, {0, 0}, {1, 0}, {1, 1}}});
    mesh.SetIndices(std::array{0, 3, 1, 3, 2, 1});

    // Starts from the node's own parameters, so the quad is masked as the node would be.
    MaterialParameters wanted = owner.Sprite().MaterialParams();
    wanted.Texture = picture;
    wanted.Grayscale = wanted.Highlight = false; // already applied to the node's sprites
    if (wanted.Type == MaterialType::Mask)
        wanted.Type = MaterialType::Sprite;
    // The material is fetched once and then updated in place, until Deactivate gives it back.
    if (platform::Material* material = replacement->GetMaterial())
        MaterialCache::UpdateMaterial(*material, wanted);
    else
        replacement->SetMaterial(MaterialCache::Instance().GetCachedTempMaterial(wanted));
}

BakeInfo LiveEffectSet::Bake(std::optional<bool> clipToScreen)
{
    const bool wasActive = active;
    const bool clip = clipToScreen.value_or(false); // the node may move onto the screen later
    const base::Rect bounds = owner.ScreenBounds(), screen = EngineSettings::Instance().ScreenRect();
    base::Rect area = ScreenRect(clip);
    // Without effects ScreenRect is empty, so the node's own bounds are used.
    if (liveEffects.empty()) {
        area = bounds;
        if (clip) {
            const float left = std::max(bounds.x, screen.x), top = std::max(bounds.y, screen.y);
            area = {left, top, std::min(bounds.Right(), screen.Right()) - left,
                std::min(bounds.Bottom(), screen.Bottom()) - top};
        }
    }
    // Also catches the negative sizes that clipping gives for a node outside the screen. Written
    // as a negation, it rejects NaN as well.
    if (!(area.width > 0 && area.height > 0))
        return {};
    // The 2 pixels leave room for ViewOf, which may round outwards on both sides. With a limit of
    // 4096, an area 8192 wide is baked at scale 0.5 at most.
    const float side = std::min(largestBaked, float(platform::Texture::LargestSize()) - 2);
    const View view = ViewOf(area, std::min({ScreenPixels(), side / area.width, side / area.height}));

    // Compute would otherwise draw into the textures of the last frame, whose size doesn't match
    // this view.
    ReturnTextures();
    owner.SceneObj().SetCaptured(true);
    BakeInfo info;
    info.OutputTexture = Compute(view, 0);
    for (base::Ref<RenderTexture>& texture : textures)
        texture = nullptr; // not reused, since their sizes are unusual
    // Baking an inactive set must not leave the node captured, and baking an active one must not
    // release it.
    owner.SceneObj().SetCaptured(wasActive);

    area = view.area;
    // Unlike `area`, this rectangle is measured from the bottom of the screen.
    info.ScreenRect = {area.x, screen.height - area.Bottom(), area.width, area.height};
    // Where the node's bounds lie within the picture, as fractions from its lower left. Bounds
    // from 100 to 280 in an area from 90 to 290 start at 0.05 and are 0.9 wide. After clipping
    // they may reach beyond 0 to 1.
    info.RealUVs = {(bounds.x - area.x) / area.width, (area.Bottom() - bounds.Bottom()) / area.height,
        bounds.width / area.width, bounds.height / area.height};
    return info;
}

bool LiveEffectSet::CheckShouldBecomeInactive() const
{
    // Place stores the frame number, so a different one means that the set wasn't placed in this
    // frame.
    return active && lastUpdateFrame != Drawable::FrameCounter();
}

void LiveEffectSet::Deactivate()
{
    // Cleared first, so a second call, even from an effect's hook, does nothing.
    if (!std::exchange(active, false))
        return;
    for (const base::Ref<LiveEffect>& effect : std::vector(liveEffects))
        effect->Stop();
    replacement->SetActive(false);
    // The reference keeps the material alive between leaving the quad and returning to the cache.
    if (const base::Ref<platform::Material> material = replacement->GetMaterial()) {
        replacement->SetMaterial(nullptr);
        MaterialCache::Instance().ReturnTempMaterial(material); // a pooled material must not keep the last picture
    }
    owner.SceneObj().SetCaptured(false);
    ReturnTextures();
    // The handler drops its reference to this set here, so nothing after it touches the set.
    LiveEffectHandler::Instance().RemoveLiveEffectSet(this);
}

void LiveEffectSet::NodeEnds()
{
    // Deactivate needs the handler, which may already be gone at shutdown.
    if (LiveEffectHandler::Existing())
        Deactivate();
    // Others may still hold the effects, and their plain pointer to the node would dangle.
    for (const base::Ref<LiveEffect>& effect : liveEffects)
        effect->target = nullptr;
}

void LiveEffectSet::ReturnTextures()
{
    for (base::Ref<RenderTexture>& texture : textures)
        if (texture)
            LiveEffectHandler::Instance().ReturnTexture(std::exchange(texture, nullptr));
}

}
