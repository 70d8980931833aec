#pragma once

#include "base/forward.h"

namespace platform
{
class Texture2D;
struct PixelRect;
}

namespace engine::RenderTextureFree
{

// What the screen shows in a zone, given from its bottom left, as a texture with that much room left free at its left
// and bottom.
base::Ref<platform::Texture2D> Capture(const platform::PixelRect& zone, int x = 0, int y = 0);
base::Ref<platform::Texture2D> Capture(); // the whole screen

}
