#pragma once

#include "base/color.h"
#include "base/object.h"
#include "base/symbol.h"
#include "platform/graphics/forward.h"

namespace platform
{

// The codes in which materials name comparisons and blend factors.
enum class Compare : std::uint8_t { Less = 2, Equal = 3, LessOrEqual = 4, NotEqual = 6, Always = 8 };
enum class BlendFactor : std::uint8_t { Zero = 0, One = 1, SourceAlpha = 5, OneMinusSourceAlpha = 10 };

// Where a drawing may appear, by the masks that were drawn before: `reference` is the layer of a mask, or that with
// which others compare.
struct StencilState {
    std::uint8_t reference = 0;
    Compare compare = Compare::Always;
    std::uint8_t readMask = 255;
    std::uint8_t writeMask = 255;

    friend bool operator==(const StencilState&, const StencilState&) = default;
};

// A shader with its values and its main texture. Many scene objects may show one material; changes reach them all.
//
// Values have the shaders' names for them ("_Greyscale", "_StencilRef"). Setting one that the shader doesn't know is
// remembered for a later shader.
class Material : public base::Object
{
public:
    explicit Material(const Shader* shader);
    // A copy with values and textures; for New<Material>(*base).
    Material(const Material&) = default;

    // A new one as packaged: "Materials/SpriteMat", "Materials/MaskMat", "Materials/DrawInMaskMat",
    // "Materials/EffectPassthroughMat", or one named like a shader. None for other names.
    static base::Ref<Material> Load(std::string_view path);

    const Shader* GetShader() const { return shader; }
    void SetShader(const Shader* to); // none changes nothing
    const std::string& Name() const { return name; }
    void SetName(std::string to) { name = std::move(to); }

    Texture* MainTexture() const; // none when it was destroyed
    void SetMainTexture(Texture* texture);
    // It was destroyed, so there is nothing to show; without any texture a material shows white.
    bool HasLostTexture() const;

    // Whether the shader reads it.
    bool Has(base::Symbol property) const;
    void SetFloat(base::Symbol property, float value) { SetVector(property, {value, 0, 0, 0}); }
    void SetInt(base::Symbol property, int value) { SetVector(property, {float(value), 0, 0, 0}); }
    void SetColor(base::Symbol property, const base::Color& c) { SetVector(property, {c.r, c.g, c.b, c.a}); }
    void SetVector(base::Symbol property, std::array<float, 4> value);
    void SetTexture(base::Symbol property, Texture* texture); // "_MainTex" is the main texture
    // The shader's default where nothing was set.
    float GetFloat(base::Symbol property) const { return GetVector(property)[0]; }
    std::array<float, 4> GetVector(base::Symbol property) const;
    Texture* GetTexture(base::Symbol property) const;

    // What the renderer reads for every object, kept up to date with the values.
    struct State {
        StencilState stencil;
        bool greyscale = false;
        bool highlight = false;
        bool additive = false;
        bool noOverwrite = false; // draws only where nothing of the same sort key is yet
    };
    const State& GetState() const { return state; }

private:
    void UpdateState();

    const Shader* shader;
    std::string name;
    State state;
    base::Ref<Texture> mainTexture;
    std::vector<std::pair<base::Symbol, std::array<float, 4>>> values;
    std::vector<std::pair<base::Symbol, base::Ref<Texture>>> textures;
};

}
