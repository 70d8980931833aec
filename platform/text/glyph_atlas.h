#pragma once

#include "base/rect.h"
#include "base/singleton.h"
#include "platform/graphics/field_texture.h"

namespace platform
{

struct DistanceField;

// Images of all letters drawn so far. All fonts share its pages, so texts can share draw calls.
class GlyphAtlas : public base::Object, public base::Singleton<GlyphAtlas>
{
public:
    // Font size in pixels at which letters are rendered, and the range of their distances. Outlines can be as wide as a
    // quarter of the font size.
    static constexpr int LetterSize = 64;
    static constexpr int Spread = LetterSize / 4;
    static constexpr int PageSize = 2048;

    struct Place {
        base::Ref<FieldTexture> page;
        base::Rect uv;
    };
    // Nothing if the letter has no image or is larger than a page.
    Place Add(const DistanceField& letter);

    std::span<const base::Ref<FieldTexture>> Pages() const { return pages; }

private:
    std::vector<base::Ref<FieldTexture>> pages;
    int nextX = 0; // position of the next letter on the last page
    int nextY = 0;
    int rowHeight = 0;
};

}
