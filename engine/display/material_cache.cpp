/*
 * Hands out materials set up from MaterialParameters, either shared or lent to a single user.
 * Shared ones stay in a dictionary under their parameters until their texture is unloaded.
 * Temporary ones go back to a pool and are set up again for the next user. Both ways end in
 * UpdateMaterial, which applies the full set of parameters whatever the material held before.
 */
#include "engine/display/material_cache.h"

#include "platform/graphics/shader.h"

namespace engine
{

using namespace base::literals;
using platform::Material;
using platform::Shader;

namespace
{

const Shader* ShaderOf(MaterialType type)
{
    // Looked up once, in the first call. The order must be that of MaterialType, whose value is
    // the index: MaskedSprite is 2 and gets the third shader.
    static const std::array shaders{
        Shader::Find("Unlit/SpriteShaderB"), Shader::Find("UI/StencilMask"), Shader::Find("UI/StencilDrawInMask")};
    return shaders[std::size_t(type)];
}

}

std::size_t MaterialParameters::Hash() const
{
    // Each field has its own place: with the defaults the lower 32 bits are 0xFFFF0100, from both
    // masks at 255, MaskLayer 1 and Type 0.
    const std::uint64_t bits = std::uint64_t(Type) | std::uint64_t(MaskLayer) << 8 | std::uint64_t(ReadMask) << 16
        | std::uint64_t(WriteMask) << 24 | std::uint64_t(MaskCompOp) << 32 | std::uint64_t(ZTest) << 40
        | std::uint64_t(Grayscale) << 48 | std::uint64_t(Highlight) << 49 | std::uint64_t(AdditiveBlending) << 50;
    // Takes the upper half of the product, since carries bring the influence of the lower bits up
    // there.
    return (bits * 0x9E3779B97F4A7C15u ^ reinterpret_cast<std::uintptr_t>(Texture.Get())) * 0x9E3779B97F4A7C15u >> 32;
}

void MaterialCache::UpdateMaterial(Material& material, const MaterialParameters& p)
{
    // The shaders needn't have all these properties, so one that the material lacks is skipped.
    const auto set = [&material](base::Symbol property, int value) {
        if (material.Has(property))
            material.SetInt(property, value);
    };
    using platform::BlendFactor;
    material.SetShader(ShaderOf(p.Type));
    material.SetMainTexture(p.Texture);
    set("_StencilRef"_sym, p.MaskLayer);
    set("_Greyscale"_sym, p.Grayscale);
    set("_Highlight"_sym, p.Highlight);
    set("_DstMode"_sym, int(p.AdditiveBlending ? BlendFactor::One : BlendFactor::OneMinusSourceAlpha));
    set("_SrcMode"_sym, int(BlendFactor::SourceAlpha));
    set("_DstModeA"_sym, 1);
    set("_SrcModeA"_sym, 1);
    set("_ZTest"_sym, int(p.ZTest));
    set("_ReadMask"_sym, p.ReadMask);
    set("_WriteMask"_sym, p.WriteMask);
    set("_CompOp"_sym, int(p.MaskCompOp));
}

base::Ref<Material> MaterialCache::MakeMaterial(const MaterialParameters& parameters)
{
    // Also counts direct calls and requests that found the pool empty, but not reused materials.
    ++notFoundCount;
    base::Ref<Material> material = base::New<Material>(ShaderOf(parameters.Type));
    UpdateMaterial(*material, parameters);
    return material;
}

Material& MaterialCache::GetCachedMaterial(const MaterialParameters& parameters)
{
    if (const auto* known = materials.Find(parameters))
        return **known;
    const base::Ref<Material> material = MakeMaterial(parameters);
    // The dictionary's reference keeps the material alive for the caller, who gets only a plain
    // reference.
    materials.Add(parameters, material);
    return *material;
}

base::Ref<Material> MaterialCache::GetCachedTempMaterial(const MaterialParameters& parameters)
{
    if (unused.empty())
        return MakeMaterial(parameters);
    base::Ref<Material> material = std::move(unused.back());
    unused.pop_back();
    UpdateMaterial(*material, parameters);
    return material;
}

void MaterialCache::ReturnTempMaterial(Material* material)
{
    material->SetMainTexture(nullptr); // a pooled material must not keep its texture alive
    // Return a material once and then let go of it: the next GetCachedTempMaterial hands out the
    // one returned last.
    unused.push_back(material);
}

bool MaterialCache::MatchesMaterialType(const Material& material, MaterialType type)
{
    return material.GetShader() == ShaderOf(type);
}

void MaterialCache::TextureUnloaded(platform::Texture* texture)
{
    // Several entries may have this texture with different flags, so the loop doesn't stop at the
    // first. The pool needs no search, as its materials hold no texture.
    for (const auto& [parameters, material] : materials)
        if (parameters.Texture == texture)
            materials.Remove(parameters);
}

}
