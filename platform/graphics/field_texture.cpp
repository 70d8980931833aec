/*
 * Keeps a page's distances in memory and sends changed rows to the graphics card. Write copies a
 * rectangle and widens the range of changed rows; Upload sends that range, or the whole page for a
 * fresh texture.
 */
#include "platform/graphics/field_texture.h"

#include <epoxy/gl.h>

namespace platform
{

FieldTexture::FieldTexture(int width, int height, float spread)
    : Texture(width, height),
      spread(spread),
      distances(std::size_t(this->width) * this->height)
{
}

void FieldTexture::Write(const PixelRect& to, std::span<const std::uint8_t> from)
{
    // Debug builds stop at a bad rectangle or too little data; others ignore the write.
    const bool inside = to.x >= 0 && to.y >= 0 && to.width > 0 && to.height > 0 && to.x + to.width <= width
        && to.y + to.height <= height;
    assert(inside && from.size() >= std::size_t(to.width) * to.height);
    if (!inside || from.size() < std::size_t(to.width) * to.height)
        return;
    for (int y = 0; y < to.height; ++y)
        std::copy_n(from.begin() + std::ptrdiff_t(y) * to.width, to.width,
            distances.begin() + std::ptrdiff_t(to.y + y) * width + to.x);
    // Must come before lastChanged is updated, as -1 there means no pending rows. Writes to rows
    // 10–19 and 40–49 together upload 10–49.
    firstChanged = lastChanged < 0 ? to.y : std::min(firstChanged, to.y);
    lastChanged = std::max(lastChanged, to.y + to.height - 1);
    Changed();
}

void FieldTexture::Upload(bool fresh)
{
    if (fresh)
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, distances.data());
    else if (lastChanged >= 0)
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstChanged, width, lastChanged - firstChanged + 1, GL_RED,
            GL_UNSIGNED_BYTE, distances.data() + std::size_t(firstChanged) * width);
    lastChanged = -1;
}

}
