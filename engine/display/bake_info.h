#pragma once

#include "base/rect.h"
#include "platform/graphics/render_texture.h"

namespace engine
{

// A picture of a node with its children.
struct BakeInfo {
    base::Ref<platform::RenderTexture> OutputTexture; // null if nothing was visible
    base::Rect ScreenRect; // area that it shows, y up
    base::Rect RealUVs; // the node's own area within the texture
};

}
