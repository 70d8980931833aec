#pragma once

#include "base/rect.h"
#include "platform/graphics/forward.h"
#include "platform/graphics/picture.h"

namespace platform
{

// Operations on whole textures.
class Graphics
{
public:
    // Replaces the target's contents by the texture, drawn with the material's shader if there is one.
    static void Blit(Texture& from, RenderTexture& to, Material* material = nullptr);

    // Source of ReadPixels; null is the window.
    static void SetActive(RenderTexture* target);
    static RenderTexture* Active();

    // Copies pixels of the active target into the texture, where they are visible at once. Coordinates start at the
    // bottom left. Parts outside either one are ignored.
    static void ReadPixels(const PixelRect& from, Texture2D& to, int x = 0, int y = 0);
    // Pixels of the active target; transparent without graphics.
    static Picture ReadPicture(const PixelRect& from);
    static Picture ReadPicture();

    // Waits until the graphics chip has drawn everything. For measurements.
    static void Finish();

    // An approximated Gaussian blur (three box blurs) of colours and alpha.
    static void Blur(Picture& picture, int radius);
};

}
