/*
 * Works out the vertex colours of a sprite and chooses its material. Tint, alpha, base colours and
 * overrides meet in UpdateVertexColors, which touches the mesh only if the result differs.
 * Everything else is a field of parameters: a setter changes it and calls ApplyMaterial, which
 * gets a material for the whole set and passes it to SetMaterial. That last step also ends a
 * temporary frame, so setters skip it when nothing has changed.
 */
#include "base/log.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/material_cache.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/sprite/temporary_frame.h"

namespace engine
{

void SimpleSprite::UpdateTintAndAlpha(const base::Color& newTint, float newAlpha)
{
    tint = newTint;
    alpha = newAlpha;
    UpdateVertexColors();
}

void SimpleSprite::OverrideVertexColors(std::int32_t start, std::int32_t end, const base::Color& color)
{
    // Ranges add up until ClearOverrideColors; where they overlap, the latest wins. The end is
    // exclusive, so 4 to 8 is the second quad.
    overrideColors.push_back({start, end, color});
}

void SimpleSprite::UpdateVertexColors()
{
    if (!sceneObj->GetMesh())
        return;
    // A temporary frame has its own corners, to which colors doesn't correspond.
    if (temporary) {
        sceneObj->OwnMesh().SetColors(TemporaryColors());
        return;
    }
    const base::Color final = GetFinalColor();
    const auto count = std::int32_t(colors.size());
    // The mesh and the buffers can be out of step; colours of the wrong number aren't uploaded.
    if (sceneObj->GetMesh()->VertexCount() != count)
        return;

    for (std::int32_t i = 0; i < count; ++i)
        colors[i] = i < std::int32_t(baseColors.size()) ? final * baseColors[i] : final;
    for (const OverrideColor& range : overrideColors)
        for (std::int32_t i = std::max(range.start, 0); i < std::min(range.end, count); ++i)
            colors[i] = range.color.WithAlpha(colors[i].a);
    // OwnMesh is asked for only if a colour differs, so a mesh shared in SetFrom can stay shared.
    if (!std::ranges::equal(colors, sceneObj->GetMesh()->Colors()))
        sceneObj->OwnMesh().SetColors(colors);
}

void SimpleSprite::SetGreyscale(bool greyscale)
{
    if (std::exchange(parameters.Grayscale, greyscale) != greyscale)
        ApplyMaterial();
}

void SimpleSprite::SetHighlight(bool highlight)
{
    if (std::exchange(parameters.Highlight, highlight) != highlight)
        ApplyMaterial();
}

void SimpleSprite::SetAdditive(bool additive)
{
    if (std::exchange(parameters.AdditiveBlending, additive) != additive)
        ApplyMaterial();
}

void SimpleSprite::SetNoOverwrite(bool noOverwrite)
{
    const auto test = noOverwrite ? platform::Compare::Less : platform::Compare::LessOrEqual;
    if (std::exchange(parameters.ZTest, test) != test)
        ApplyMaterial();
}

bool SimpleSprite::IsMasked() const
{
    // A mask that compares the stencil lies inside another mask; UpdateMasking gives the others
    // Always.
    return parameters.Type == MaterialType::MaskedSprite
        || (IsMask() && parameters.MaskCompOp != platform::Compare::Always);
}

// The low stencil bits are the layer of a mask, the high ones the layer of a mask inside another.
void SimpleSprite::UpdateMasking(bool isMask, std::int32_t maskLayer, const MaskedInfo& masked)
{
    constexpr std::int32_t outerLayers = 1 << MaterialParameters::OuterMask_NumBits;
    constexpr std::int32_t innerLayers = 1 << MaterialParameters::InnerMask_NumBits;
    const auto comparison = masked.Type == MaskType::Cutout ? platform::Compare::NotEqual : platform::Compare::Equal;
    const auto outer = [](std::int32_t layer) { return std::uint8_t(layer % outerLayers); };
    // Inner layers are shifted above the outer bits. If there were 4 outer bits, inner layer 3 in
    // outer layer 2 would be 3 * 16 + 2 = 50. Layers beyond the range wrap around and share a
    // value.
    const auto inner = [](std::int32_t layer) { return std::uint8_t(layer % innerLayers * outerLayers); };

    MaterialParameters wanted = parameters;
    wanted.Type = isMask ? MaterialType::Mask : masked.Masked ? MaterialType::MaskedSprite : MaterialType::Sprite;
    wanted.MaskLayer = 0;
    wanted.ReadMask = wanted.WriteMask = 255;
    wanted.MaskCompOp = masked.Masked ? comparison : platform::Compare::Always;
    if (isMask && masked.Masked) {
        // A mask inside another is compared with the outer bits but writes only the inner ones, so
        // the mark of the outer mask survives.
        wanted.MaskLayer = outer(masked.OuterLayer.value_or(masked.Layer)) + inner(maskLayer);
        wanted.ReadMask = MaterialParameters::OuterMask_BitMask;
        wanted.WriteMask = MaterialParameters::InnerMask_BitMask;
    } else if (isMask) {
        wanted.MaskLayer = outer(maskLayer);
        wanted.WriteMask = MaterialParameters::OuterMask_BitMask;
    } else if (masked.Masked && masked.Level == MaskLevel::OuterMask) {
        wanted.MaskLayer = outer(masked.Layer);
        // Ignores the inner bits, which masks nested in the same outer mask may have written.
        wanted.ReadMask = MaterialParameters::OuterMask_BitMask;
    } else if (masked.Masked) {
        wanted.MaskLayer = inner(masked.Layer);
        if (masked.OuterLayer) // masks inside different ones may share a layer
            wanted.MaskLayer |= outer(*masked.OuterLayer);
        else
            wanted.ReadMask = MaterialParameters::InnerMask_BitMask;
    }
    // Applying equal parameters would needlessly end a temporary frame.
    if (wanted == parameters)
        return;
    parameters = std::move(wanted);
    ApplyMaterial();
}

void SimpleSprite::SetTexture(platform::Texture* texture)
{
    if (!texture) {
        base::Log::Warning("Tried to call SetTexture with a null texture");
        return;
    }
    const float scale = GraphicFactory::Instance().GetTextureScale(texture);
    // In logical pixels: a texture 512 wide with a scale of 2 counts as 256.
    textureSize = {float(texture->Width()) / scale, float(texture->Height()) / scale};
    // The texture alone doesn't tell its id; callers that know it store it afterwards.
    lastFrameTextureID = -1;
    parameters.Texture = texture;
    ApplyMaterial();
}

// Sprites without a texture are drawn white.
void SimpleSprite::ClearTexture()
{
    lastFrameTextureID = -1;
    if (std::exchange(parameters.Texture, {}))
        ApplyMaterial();
}

void SimpleSprite::ApplyMaterial()
{
    MaterialCache& cache = MaterialCache::Instance();
    // Without a texture or with one from the texture manager, the material comes from the cache.
    // Other textures, such as a screen capture may use, get one from MakeMaterial.
    if (!parameters.Texture || GraphicFactory::Instance().GetTextureManager().IsCached(parameters.Texture))
        SetMaterial(&cache.GetCachedMaterial(parameters));
    else
        SetMaterial(cache.MakeMaterial(parameters));
}

void SimpleSprite::SetMaterial(platform::Material* material)
{
    // The material isn't recorded in parameters, so the next ApplyMaterial replaces one that was
    // set from outside.
    RemoveTemporaryFrame();
    sceneObj->SetMaterial(material);
}

}
