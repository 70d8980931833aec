#pragma once

#include "base/object.h"
#include "platform/graphics/material.h"
#include "platform/graphics/texture.h"

namespace engine
{

enum class MaterialType : std::uint8_t { Sprite, Mask, MaskedSprite };

// The properties that a sprite needs from its material. Sprites with equal parameters share one (MaterialCache).
struct MaterialParameters {
    static constexpr int OuterMask_NumBits
        = 6; // stencil bits: the low ones for masks, the high ones for masks within masks
    static constexpr int InnerMask_NumBits = 2;
    static constexpr std::uint8_t OuterMask_BitMask = 63;
    static constexpr std::uint8_t InnerMask_BitMask = 192;

    MaterialType Type = MaterialType::Sprite;
    std::uint8_t MaskLayer = 1;
    std::uint8_t ReadMask = 255;
    std::uint8_t WriteMask = 255;
    platform::Compare MaskCompOp = platform::Compare::Always;
    platform::Compare ZTest = platform::Compare::LessOrEqual;
    bool Grayscale = false;
    bool Highlight = false;
    bool AdditiveBlending = false;
    base::Ref<platform::Texture> Texture;

    friend bool operator==(const MaterialParameters&, const MaterialParameters&) = default;
    std::size_t Hash() const;
};

}
