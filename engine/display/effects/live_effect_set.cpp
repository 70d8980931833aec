#include "engine/display/effects/live_effect_set.h"

#include "engine/display/effects/live_effect_handler.h"
#include "engine/display/material_cache.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/camera_2d.h"
#include "platform/graphics/graphics.h"
#include "platform/graphics/mesh.h"

namespace engine
{

using platform::RenderTexture;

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
    const base::Ref<LiveEffect> added = effect;
    owner.RemoveBakedFrame();
    if (effect->target)
        effect->target->RemoveLiveEffect(effect);
    effect->target = &owner;
    index = std::clamp(index, 0, Count());
    liveEffects.insert(liveEffects.begin() + index, added);
}

void LiveEffectSet::RemoveLiveEffect(LiveEffect* effect)
{
    if (effect->target != &owner)
        return;
    const base::Ref<LiveEffect> removed = effect;
    owner.RemoveBakedFrame();
    std::erase(liveEffects, effect);
    effect->Stop();
    effect->target = nullptr;
    if (liveEffects.empty())
        Deactivate();
}

// What all of them need.
base::Rect LiveEffectSet::ScreenRect(std::optional<bool> clipToScreen) const
{
    base::Rect all;
    for (const base::Ref<LiveEffect>& effect : liveEffects) {
        const base::Rect one = effect->CalculateTargetScreenRect(clipToScreen.value_or(effect->defaultClipToScreen));
        if (one.width > 0 && one.height > 0)
            all = all.width > 0 ? all.Around(one) : one;
    }
    return all;
}

void LiveEffectSet::Update(float timeElapsed)
{
    lastUpdateFrame = Drawable::FrameCounter();
    const base::Rect area = ScreenRect({});
    if (area.width <= 0 || area.height <= 0) {
        replacement->SetActive(false);
        return;
    }
    if (!std::exchange(active, true)) {
        LiveEffectHandler::Instance().AddLiveEffectSet(this);
        owner.SceneObj().SetCaptured(true);
    }
    const base::Vector2 size = LiveEffectHandler::GetTexSize(area.width, area.height);
    // Smaller ones only when much smaller ones would do.
    const auto fits = [&](const RenderTexture& texture) {
        const float width = float(texture.Width()), height = float(texture.Height());
        return size.x <= width && size.y <= height && (size.x * 2 > width || size.y * 2 > height);
    };
    if (textures[0] && !fits(*textures[0]))
        ReturnTextures();
    const base::Vector2 used
        = textures[0] ? base::Vector2{float(textures[0]->Width()), float(textures[0]->Height())} : size;
    ShowOn(area, used, Compute(area, used, timeElapsed));
}

RenderTexture* LiveEffectSet::Compute(const base::Rect& area, base::Vector2 size, float timeElapsed)
{
    const auto texture = [&](std::size_t i) -> RenderTexture* {
        if (!textures[i])
            textures[i] = LiveEffectHandler::Instance().GetNewRenderTexture(size);
        return textures[i];
    };
    const auto camera = base::New<platform::Camera2D>();
    camera->layers = ~0u;
    camera->background = base::Color::Clear;
    camera->target = texture(0);
    camera->subject = &owner.SceneObj();
    // What masks the node from outside isn't in the picture, and will cut the quad instead.
    camera->stencil = owner.IsMasked() ? owner.Sprite().MaterialParams().MaskLayer : 0;
    const float screenHeight = float(EngineSettings::Instance().ScreenHeight);
    camera->SetView({area.x, screenHeight - area.y - size.y, size.x, size.y}, 1);
    camera->Render();

    std::size_t current = 0;
    for (const base::Ref<LiveEffect>& effect : std::vector(liveEffects)) {
        effect->Start();
        effect->frameScreenSpace = area;
        effect->textureSize = size;
        effect->UpdateEffect(timeElapsed);
        const std::size_t original = current;
        for (std::size_t pass = 0; pass < effect->materials.size(); ++pass) {
            std::size_t next = 0;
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

void LiveEffectSet::ShowOn(const base::Rect& area, base::Vector2 size, RenderTexture* picture)
{
    platform::SceneObject& object = owner.SceneObj();
    replacement->SetParent(object.Parent());
    replacement->SetSortKey(object.SortKey());
    replacement->SetLayer(object.Layer());
    replacement->SetActive(true);

    // The quad's corners are on the screen, whatever its parent does.
    const base::Matrix fromScreen = object.Parent() ? object.Parent()->World().Inverse() : base::Matrix();
    const float top = float(EngineSettings::Instance().ScreenHeight) - area.y;
    const std::array corners{fromScreen.Apply({area.x, top, 0}), fromScreen.Apply({area.x, top - size.y, 0}),
        fromScreen.Apply({area.x + size.x, top - size.y, 0}), fromScreen.Apply({area.x + size.x, top, 0})};
    platform::Mesh& mesh = replacement->OwnMesh();
    mesh.SetVertices(corners);
    mesh.SetUVs(std::array<base::Vector2, 4>{{{0, 1}, {0, 0}, {1, 0}, {1, 1}}});
    mesh.SetIndices(std::array{0, 3, 1, 3, 2, 1});

    MaterialParameters wanted = owner.Sprite().MaterialParams();
    wanted.Texture = picture;
    wanted.Grayscale = wanted.Highlight = false; // its sprites have that already
    if (wanted.Type == MaterialType::Mask)
        wanted.Type = MaterialType::Sprite;
    if (platform::Material* material = replacement->GetMaterial())
        MaterialCache::UpdateMaterial(*material, wanted);
    else
        replacement->SetMaterial(MaterialCache::Instance().GetCachedTempMaterial(wanted));
}

BakeInfo LiveEffectSet::Bake(std::optional<bool> clipToScreen)
{
    const bool wasActive = active;
    const bool clip = clipToScreen.value_or(true);
    base::Rect area = ScreenRect(clip);
    if (liveEffects.empty()) {
        const base::Rect bounds = owner.ScreenBounds();
        const base::Rect screen = clip ? EngineSettings::Instance().ScreenRect() : bounds;
        const float left = std::floor(std::max(bounds.x, screen.x)), top = std::floor(std::max(bounds.y, screen.y));
        area = {left, top, std::ceil(std::min(bounds.Right(), screen.Right()) - left),
            std::ceil(std::min(bounds.Bottom(), screen.Bottom()) - top)};
    }
    if (!(area.width >= 1 && area.height >= 1))
        return {};
    const float largest = float(platform::Texture::LargestSize());
    area.width = std::min(area.width, largest);
    area.height = std::min(area.height, largest);

    ReturnTextures();
    owner.SceneObj().SetCaptured(true);
    BakeInfo info;
    info.OutputTexture = Compute(area, area.Size(), 0);
    for (base::Ref<RenderTexture>& texture : textures)
        texture = nullptr; // they have a size that nobody else wants
    owner.SceneObj().SetCaptured(wasActive);

    const float screenHeight = float(EngineSettings::Instance().ScreenHeight);
    info.ScreenRect = {area.x, screenHeight - area.Bottom(), area.width, area.height};
    const base::Rect bounds = owner.ScreenBounds();
    info.RealUVs = {(bounds.x - area.x) / area.width, (area.Bottom() - bounds.Bottom()) / area.height,
        bounds.width / area.width, bounds.height / area.height};
    return info;
}

bool LiveEffectSet::CheckShouldBecomeInactive() const
{
    return active && lastUpdateFrame != Drawable::FrameCounter();
}

void LiveEffectSet::Deactivate()
{
    if (!std::exchange(active, false))
        return;
    for (const base::Ref<LiveEffect>& effect : std::vector(liveEffects))
        effect->Stop();
    replacement->SetActive(false);
    owner.SceneObj().SetCaptured(false);
    ReturnTextures();
    LiveEffectHandler::Instance().RemoveLiveEffectSet(this);
}

void LiveEffectSet::ReturnTextures()
{
    for (base::Ref<RenderTexture>& texture : textures)
        if (texture)
            LiveEffectHandler::Instance().ReturnTexture(std::exchange(texture, nullptr));
}

}
