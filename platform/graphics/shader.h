#pragma once

#include "base/symbol.h"
#include "platform/graphics/forward.h"

namespace platform
{

// A way to compute pixels, known by its name ("Unlit/SpriteShaderB", "Shaders/Blur"). They live for the whole run.
class Shader
{
public:
    struct Property {
        base::Symbol name;
        std::array<float, 4> value; // the default
        bool isTexture = false;
    };
    // Sprite, mask and masked sprites draw in shared draw calls, the others one by one.
    enum class Kind : std::uint8_t { Sprite, Mask, MaskedSprite, Text, Effect };

    // None when no shader has this name.
    static const Shader* Find(std::string_view name);
    static std::span<const Shader> All();

    std::string_view Name() const { return name; }
    Kind GetKind() const { return kind; }
    std::span<const Property> Properties() const { return properties; }
    const Property* FindProperty(base::Symbol property) const;

    // For this folder: what computes the colour of an effect's pixel.
    std::string_view Source() const { return source; }

private:
    friend struct ShaderTable;

    std::string name;
    Kind kind = Kind::Effect;
    std::vector<Property> properties;
    std::string_view source;
};

}
