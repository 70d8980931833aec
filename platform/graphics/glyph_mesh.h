#pragma once

#include "base/color.h"
#include "base/object.h"
#include "base/rect.h"
#include "platform/graphics/material.h"

namespace platform
{

// Thickness, outline and shadow of a text. Texts with different looks can share a draw call.
struct TextLook {
    float dilation = 0; // -1 … 1: how much bolder the letters are
    float outlineWidth = 0; // 0 … 1; set dilation to the same value to keep the letters' weight
    base::Color outline = base::Color::Black;
    base::Color underlay = base::Color::Clear; // colour of the shadow; none with alpha 0
    base::Vector2 underlayOffset; // -1 … 1, y up
    // Largest offset of a shadow, in spreads of the distance field. Beyond it neighbours on the page would become
    // visible.
    static constexpr float FarthestUnderlay = 0.6f;
    float underlayDilation = 0; // -1 … 1
    float underlaySoftness = 0; // 0 … 1
    bool greyscale = false;
    bool highlight = false;

    friend bool operator==(const TextLook&, const TextLook&) = default;
};

// One letter: its position (y up, in the text's units) and its place on a page (v = 0 is the bottom).
struct Glyph {
    base::Rect box;
    base::Rect uv;
    std::optional<base::Color> color; // instead of the text's colour; fades with it
    float slant = 0; // how far the top edge is shifted to the right
    float weight = 0; // added to the look's dilation
    std::uint16_t page = 0;
};

// The letters of a text, drawn by the scene object that shows it. The text's layout derives from this class.
class GlyphMesh : public base::Object
{
public:
    // Called before each drawing, to update the layout and render new letters.
    virtual void Prepare() { }

    std::span<const Glyph> Glyphs() const { return glyphs; }
    void SetGlyphs(std::vector<Glyph> to);
    // Pages that the glyphs refer to by index.
    std::span<const base::Ref<FieldTexture>> Pages() const { return pages; }
    void SetPages(std::vector<base::Ref<FieldTexture>> to);

    const base::Color& GetColor() const { return color; }
    void SetColor(const base::Color& to);
    const TextLook& Look() const { return look; }
    void SetLook(const TextLook& to);
    const StencilState& Stencil() const { return stencil; }
    void SetStencil(const StencilState& to);

    // Moves the letters, then clips them to the rectangle (y up) with soft edges of width `softness`.
    struct Clip {
        base::Rect area;
        base::Vector2 softness;
        bool enabled = false;
        friend bool operator==(const Clip&, const Clip&) = default;
    };
    base::Vector2 Offset() const { return offset; }
    void SetOffset(base::Vector2 to);
    const Clip& GetClip() const { return clip; }
    void SetClip(const Clip& to);

    std::uint32_t Version() const { return version; }

private:
    template <class T>
    void Set(T& field, const T& to);

    std::vector<Glyph> glyphs;
    std::vector<base::Ref<FieldTexture>> pages;
    base::Color color = base::Color::White;
    TextLook look;
    StencilState stencil;
    base::Vector2 offset;
    Clip clip;
    std::uint32_t version = 1;
};

}
