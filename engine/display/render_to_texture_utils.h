#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/texture_2d.h"

// Takes pictures of display nodes immediately. The node may be anywhere, also outside the tree, and isn't changed. Its
// surroundings and its parents' properties aren't included.
namespace engine::RenderToTextureUtils
{

// The picture starts at the origin of the node's parent. -1: size of the screen.
base::Ref<platform::Texture2D> RenderToTexture(Drawable& node, std::int32_t width, std::int32_t height);
// The whole node at this scale.
base::Ref<platform::Texture2D> RenderToTextureScaled(Drawable& node, float scale);
// Centred and scaled to fit.
base::Ref<platform::Texture2D> RenderToTextureScaled(Drawable& node, std::int32_t width, std::int32_t height);

// A node that shows a part of this one; the rectangle is in the parent's coordinates.
base::Ref<Drawable> GetCropGraphic(Drawable& node, const base::Rect& rectangle);

// A soft white glow in the shape of the node, larger by these margins. Put it behind the node at the same position;
// with `zeroCenter` its origin is its corner.
struct Margins {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
};
base::Ref<Drawable> GetBlurredBackground(
    Drawable& node, std::int32_t strength, const Margins& margins, bool zeroCenter = false);
// A blurred copy of this area of the screen.
base::Ref<Drawable> GetBlurredBackgroundRect(
    Drawable& node, const base::Rect& screen, std::int32_t strength, bool zeroCenter = false);

}
