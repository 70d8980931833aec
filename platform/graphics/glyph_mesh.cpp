/*
 * Stores what a text shows and raises its version when the cached vertices would no longer match.
 */
#include "platform/graphics/glyph_mesh.h"

#include "platform/graphics/field_texture.h"

namespace platform
{

template <class T>
void GlyphMesh::Set(T& field, const T& to)
{
    // An equal value keeps the version, which spares a rebuild.
    if (field == to)
        return;
    field = to;
    ++version;
}

void GlyphMesh::SetGlyphs(std::vector<Glyph> to)
{
    // Glyphs aren't compared, so each call causes a rebuild.
    glyphs = std::move(to);
    ++version;
}

void GlyphMesh::SetPages(std::vector<base::Ref<FieldTexture>> to)
{
    pages = std::move(to);
    ++version;
}

void GlyphMesh::SetColor(const base::Color& to)
{
    Set(color, to);
}

void GlyphMesh::SetLook(const TextLook& to)
{
    Set(look, to);
}

void GlyphMesh::SetStencil(const StencilState& to)
{
    // The version stays, since vertices don't contain the stencil.
    stencil = to;
}

void GlyphMesh::SetOffset(base::Vector2 to)
{
    Set(offset, to);
}

void GlyphMesh::SetClip(const Clip& to)
{
    Set(clip, to);
}

}
