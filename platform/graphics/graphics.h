#pragma once

#include "base/rect.h"
#include "platform/graphics/forward.h"
#include "platform/graphics/picture.h"

namespace platform
{

// Work on whole pictures: copying through a material, reading back.
class Graphics
{
public:
    // Fills the target with the texture, computed by the material's shader (as it is without one). Nothing of what was
    // in the target remains.
    static void Blit(Texture& from, RenderTexture& to, Material* material = nullptr);

    // What ClearDepth and ReadPixels work on; none is the window.
    static void SetActive(RenderTexture* target);
    static RenderTexture* Active();
    static void ClearDepth(); // colours stay

    // Copies pixels of the active target, given from its bottom left, into the texture, where they show at once. Parts
    // outside either are left out.
    static void ReadPixels(const PixelRect& from, Texture2D& to, int x = 0, int y = 0);
    // What was drawn to the active target; without graphics a transparent picture.
    static Picture ReadPicture(const PixelRect& from);
    static Picture ReadPicture();

    // Waits until all that was asked for is drawn, to measure how long it takes.
    static void Finish();

    // An approximated Gaussian blur (three box blurs) of colours and alpha.
    static void Blur(Picture& picture, int radius);
};

}
