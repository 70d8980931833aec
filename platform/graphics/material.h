#pragma once

#include "base/color.h"
#include "base/object.h"
#include "base/symbol.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Codes of comparisons and blend factors in material files.
enum class Compare : std::uint8_t { Less = 2, Equal = 3, LessOrEqual = 4, NotEqual = 6, Always = 8 };
enum class BlendFactor : std::uint8_t { Zero = 0, One = 1, SourceAlpha = 5, OneMinusSourceAlpha = 10 };

// How an object takes part in masking. `reference` is the mask's layer, or the layer compared with.
struct StencilState {
    std::uint8_t reference = 0;
    Compare compare = Compare::Always;
    std::uint8_t readMask = 255;
    std::uint8_t writeMask = 255;

    friend bool operator==(const StencilState&, const StencilState&) = default;
};

// A shader with its values and main texture. Scene objects may share a material; changes affect all of them.
//
// Values are set by the shader's names ("_Greyscale", "_StencilRef"). Values that the shader doesn't know are kept for
// a later shader.
class Material : public base::Object
{
public:
    explicit Material(const Shader* shader);
    // Copies values and textures: New<Material>(*base).
    Material(const Material&) = default;

    // A new material by its packaged name: "Materials/SpriteMat", "Materials/MaskMat", "Materials/DrawInMaskMat",
    // "Materials/EffectPassthroughMat" or a shader's name. Null for other names.
    static base::Ref<Material> Load(std::string_view path);

    const Shader* GetShader() const { return shader; }
    void SetShader(const Shader* to); // null is ignored
    const std::string& Name() const { return name; }
    void SetName(std::string to) { name = std::move(to); }

    Texture* MainTexture() const; // null if it was destroyed
    void SetMainTexture(Texture* texture);
    // True if the main texture was destroyed; then nothing is drawn. A material that never had one draws white.
    bool HasLostTexture() const;

    // Whether the shader uses this property.
    bool Has(base::Symbol property) const;
    void SetFloat(base::Symbol property, float value) { SetVector(property, {value, 0, 0, 0}); }
    void SetInt(base::Symbol property, int value) { SetVector(property, {float(value), 0, 0, 0}); }
    void SetColor(base::Symbol property, const base::Color& c) { SetVector(property, {c.r, c.g, c.b, c.a}); }
    void SetVector(base::Symbol property, std::array<float, 4> value);
    void SetTexture(base::Symbol property, Texture* texture); // "_MainTex" is the main texture
    // Returns the shader's default if the value isn't set.
    float GetFloat(base::Symbol property) const { return GetVector(property)[0]; }
    std::array<float, 4> GetVector(base::Symbol property) const;
    Texture* GetTexture(base::Symbol property) const;

    // The values that the renderer reads for every object, updated with each change.
    struct State {
        StencilState stencil;
        bool greyscale = false;
        bool highlight = false;
        bool additive = false;
        bool noOverwrite = false; // draws only where nothing with the same sort key was drawn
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
