/*
 * Keeps a shader's values and textures by name and derives from them the small state that is read
 * for every object. A lookup takes the value set on the material first, then the shader's default,
 * then zeros. Changes of a value or of the shader recompute the state; textures have no part in it
 * and are stored without that step.
 */
#include "platform/graphics/material.h"

#include "platform/graphics/shader.h"
#include "platform/graphics/texture.h"

namespace platform
{

using namespace base::literals;

// The shader must not be null: computing the state already asks it for its defaults.
Material::Material(const Shader* shader) : shader(shader)
{
    assert(shader);
    UpdateState();
}

// Packaged names are translated to a shader's name, and other paths are tried as shader names
// unchanged. "Materials/MaskMat" finds "UI/StencilMask", but the material is named "MaskMat",
// after the part behind the last slash. Without a slash, the whole path becomes the name.
base::Ref<Material> Material::Load(std::string_view path)
{
    static constexpr std::pair<std::string_view, std::string_view> packaged[] = {
        {"Materials/SpriteMat", "Unlit/SpriteShaderB"},
        {"Materials/MaskMat", "UI/StencilMask"},
        {"Materials/DrawInMaskMat", "UI/StencilDrawInMask"},
        {"Materials/EffectPassthroughMat", "Shaders/EffectPassThrough"},
    };
    std::string_view name = path;
    for (const auto& [material, shader] : packaged)
        if (material == path)
            name = shader;
    const Shader* found = Shader::Find(name);
    if (!found)
        return nullptr;
    const base::Ref<Material> made = base::New<Material>(found);
    made->SetName(std::string(path.substr(path.rfind('/') + 1)));
    return made;
}

void Material::SetShader(const Shader* to)
{
    if (!to || to == shader)
        return;
    shader = to;
    // Values that were never set now come from the new shader's defaults, so the state may change
    // although no value did.
    UpdateState();
}

Texture* Material::MainTexture() const
{
    return mainTexture && !mainTexture->IsDestroyed() ? mainTexture.Get() : nullptr;
}

void Material::SetMainTexture(Texture* texture)
{
    mainTexture = texture;
}

// The reference to a destroyed texture is kept, which tells this case apart from a material that
// never had one. MainTexture returns null for both.
bool Material::HasLostTexture() const
{
    return mainTexture && mainTexture->IsDestroyed();
}

bool Material::Has(base::Symbol property) const
{
    return property == "_MainTex"_sym || shader->FindProperty(property);
}

void Material::SetVector(base::Symbol property, std::array<float, 4> value)
{
    // A short list is searched in order, and each name occurs in it once. Setting an equal value
    // returns early and leaves the state alone.
    const auto known = std::find_if(values.begin(), values.end(), [&](const auto& v) { return v.first == property; });
    if (known == values.end())
        values.emplace_back(property, value);
    else if (known->second == value)
        return;
    else
        known->second = value;
    UpdateState();
}

std::array<float, 4> Material::GetVector(base::Symbol property) const
{
    for (const auto& [name, value] : values)
        if (name == property)
            return value;
    const Shader::Property* declared = shader->FindProperty(property);
    return declared ? declared->value : std::array<float, 4>();
}

void Material::SetTexture(base::Symbol property, Texture* texture)
{
    if (property == "_MainTex"_sym)
        return SetMainTexture(texture);
    for (auto& [name, value] : textures)
        if (name == property) {
            value = texture;
            return;
        }
    textures.emplace_back(property, texture);
}

Texture* Material::GetTexture(base::Symbol property) const
{
    if (property == "_MainTex"_sym)
        return MainTexture();
    for (const auto& [name, value] : textures)
        if (name == property)
            return value && !value->IsDestroyed() ? value.Get() : nullptr;
    return nullptr;
}

// Numbers are stored as floats and lose their fraction here: a `_StencilRef` of 1.9 becomes layer
// 1. Names that are neither set nor declared by the shader read as 0, which leaves the four
// switches off. `_DstMode` 1 makes the material additive, 10 doesn't.
void Material::UpdateState()
{
    const auto whole = [this](base::Symbol property) { return int(GetFloat(property)); };
    state.stencil = {std::uint8_t(whole("_StencilRef"_sym)), Compare(whole("_CompOp"_sym)),
        std::uint8_t(whole("_ReadMask"_sym)), std::uint8_t(whole("_WriteMask"_sym))};
    state.greyscale = GetFloat("_Greyscale"_sym) > 0;
    state.highlight = GetFloat("_Highlight"_sym) > 0;
    state.additive = BlendFactor(whole("_DstMode"_sym)) == BlendFactor::One;
    state.noOverwrite = Compare(whole("_ZTest"_sym)) == Compare::Less;
}

}
