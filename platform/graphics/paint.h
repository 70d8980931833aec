#pragma once

#include "platform/graphics/batch.h"
#include "platform/graphics/camera_2d.h"
#include "platform/graphics/masks.h"

namespace platform
{

// Issues draw calls. Sets all OpenGL state that a call needs, so that calls don't depend on each other.
class Paint
{
public:
    static void Begin(RenderTexture* target, Camera2D::Clear clear, const base::Color& background);
    static void Draw(const Batches& batches, const Batches::Call& call, const std::array<float, 4>& view,
        const MaskCover& mask = {});
    // Copies the texture into the target without blending.
    static void Fill(RenderTexture& target, Texture& from, Material* material);
};

}
