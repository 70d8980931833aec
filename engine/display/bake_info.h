#pragma once

#include "base/rect.h"
#include "platform/graphics/render_texture.h"

namespace engine
{

// One picture of a node with all that is below it.
struct BakeInfo {
    base::Ref<platform::RenderTexture> OutputTexture; // none when there was nothing to see
    base::Rect ScreenRect; // what it shows, with y up
    base::Rect RealUVs; // where the node itself is in it
};

}
