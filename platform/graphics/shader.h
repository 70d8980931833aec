#pragma once

#include "base/symbol.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Computes pixels. Identified by a name ("Unlit/SpriteShaderB", "Shaders/Blur"). Shaders exist for the whole run.
class Shader
{
public:
    struct Property {
        base::Symbol name;
        std::array<float, 4> value; // default
        bool isTexture = false;
    };
    // Sprites, masks and masked sprites share draw calls; the others are drawn one by one.
    enum class Kind : std::uint8_t { Sprite, Mask, MaskedSprite, Text, Effect };

    // Null for unknown names.
    static const Shader* Find(std::string_view name);
    static std::span<const Shader> All();

    std::string_view Name() const { return name; }
    Kind GetKind() const { return kind; }
    std::span<const Property> Properties() const { return properties; }
    const Property* FindProperty(base::Symbol property) const;

    // For this folder: GLSL code for the colour of a pixel.
    std::string_view Source() const { return source; }

private:
    friend struct ShaderTable;

    std::string name;
    Kind kind = Kind::Effect;
    std::vector<Property> properties;
    std::string_view source;
};

}
