/*
 * Packs letters from left to right into rows on the newest page, without returning to space left
 * in earlier rows or pages.
 */
#include "platform/text/glyph_atlas.h"

#include "platform/text/distance_field.h"

namespace platform
{

GlyphAtlas::Place GlyphAtlas::Add(const DistanceField& letter)
{
    const int width = letter.width, height = letter.height;
    if (width <= 0 || width > PageSize || height > PageSize)
        return {};
    // The next row starts below the tallest letter of this one.
    if (nextX + width > PageSize) {
        nextX = 0;
        nextY += rowHeight;
        rowHeight = 0;
    }
    // Also makes the first page. A letter 90 high no longer fits at nextY 1960, as 2050 exceeds
    // 2048.
    if (pages.empty() || nextY + height > PageSize) {
        pages.push_back(base::New<FieldTexture>(PageSize, PageSize, static_cast<float>(Spread)));
        nextX = nextY = rowHeight = 0;
    }
    const Place place{pages.back(),
        {float(nextX) / PageSize, float(nextY) / PageSize, float(width) / PageSize, float(height) / PageSize}};
    place.page->Write({nextX, nextY, width, height}, letter.pixels);
    nextX += width;
    rowHeight = std::max(rowHeight, height);
    return place;
}

}
