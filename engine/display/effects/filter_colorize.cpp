/*
 * Overwrites the colour of each pixel, leaving the shape to alpha. The colour is in the name, so
 * different colours get separate pictures.
 */
#include "engine/display/effects/filter_colorize.h"

#include "base/text.h"

namespace engine
{

std::string FilterColorize::GetName() const
{
    return base::Concat("Colorizer", color.r, "g", color.g, "b", color.b);
}

void FilterColorize::ApplyFilter(platform::Picture& picture) const
{
    const base::Color32 bytes = color.ToBytes();
    picture.DivideByAlpha();
    for (base::Color32& pixel : picture.pixels)
        pixel = {bytes.r, bytes.g, bytes.b, pixel.a};
}

}
