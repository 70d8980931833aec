#pragma once

#include "base/forward.h"

namespace platform
{
class Texture2D;
struct PixelRect;
}

// Copies of the screen. Nothing in the game uses them yet.
namespace engine::RenderTextureFree
{

// Copies an area of the screen, given from the bottom left, into a texture, leaving free space at the texture's left
// and bottom.
base::Ref<platform::Texture2D> Capture(const platform::PixelRect& zone, int x = 0, int y = 0);
base::Ref<platform::Texture2D> Capture(); // the whole screen

}
