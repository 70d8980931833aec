#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/texture_2d.h"

// Pictures of display nodes, taken at once. The node may hang anywhere or nowhere; afterwards it is as it was. Its
// surroundings, and what its parents do to it, aren't in the picture.
namespace engine::RenderToTextureUtils
{

// The top left corner is (0, 0) of the node's parent. -1: as large as the screen.
base::Ref<platform::Texture2D> RenderToTexture(Drawable& node, std::int32_t width, std::int32_t height);
// All of the node, at this scale.
base::Ref<platform::Texture2D> RenderToTextureScaled(Drawable& node, float scale);
// In the middle, as large as it fits.
base::Ref<platform::Texture2D> RenderToTextureScaled(Drawable& node, std::int32_t width, std::int32_t height);

// A node that shows a part of this one, from (0, 0) of its parent.
base::Ref<Drawable> GetCropGraphic(Drawable& node, const base::Rect& rectangle);

// A soft white glow in the node's shape, so much larger than its bounds. It is made to lie behind the node, at the
// node's own place; with `zeroCenter` its corner is at (0, 0).
struct Margins {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
};
base::Ref<Drawable> GetBlurredBackground(
    Drawable& node, std::int32_t strength, const Margins& margins, bool zeroCenter = false);
// As large as this part of the screen.
base::Ref<Drawable> GetBlurredBackgroundRect(
    Drawable& node, const base::Rect& screen, std::int32_t strength, bool zeroCenter = false);

}
