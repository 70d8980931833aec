#pragma once

#include "platform/graphics/batch.h"
#include "platform/graphics/camera_2d.h"
#include "platform/graphics/masks.h"

namespace platform
{

// The last step to the graphics chip: sets everything that a draw call needs, whoever drew before.
class Paint
{
public:
    static void Begin(RenderTexture* target, Camera2D::Clear clear, const base::Color& background);
    static void Draw(const Batches& batches, const Batches::Call& call, const std::array<float, 4>& view,
        const MaskCover& mask = {});
    // Fills the target with the texture, without blending.
    static void Fill(RenderTexture& target, Texture& from, Material* material);
};

}
