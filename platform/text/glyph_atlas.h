#pragma once

#include "base/rect.h"
#include "base/singleton.h"
#include "platform/graphics/field_texture.h"

namespace platform
{

struct DistanceField;

// The pictures of all letters that were drawn so far. Fonts share its pages, so that texts share draw calls.
class GlyphAtlas : public base::Object, public base::Singleton<GlyphAtlas>
{
public:
    // How large letters are drawn for it, in pixels for the font's size, and how far their distances reach: the widest
    // edge that a text can have is a quarter of its size.
    static constexpr int LetterSize = 64;
    static constexpr int Spread = LetterSize / 4;
    static constexpr int PageSize = 2048;

    struct Place {
        base::Ref<FieldTexture> page;
        base::Rect uv;
    };
    // None for a letter without picture, or one larger than a page.
    Place Add(const DistanceField& letter);

    std::span<const base::Ref<FieldTexture>> Pages() const { return pages; }

private:
    std::vector<base::Ref<FieldTexture>> pages;
    int nextX = 0; // where the next letter goes on the last page
    int nextY = 0;
    int rowHeight = 0;
};

}
