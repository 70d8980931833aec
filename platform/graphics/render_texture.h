#pragma once

#include "platform/graphics/texture.h"

namespace platform
{

// A texture that cameras and blits draw into. Transparent at first. Its colours are premultiplied by alpha.
class RenderTexture : public Texture
{
public:
    RenderTexture(int width, int height);
    ~RenderTexture() override;

    void Destroy() override;

    // For this folder: the OpenGL framebuffer, 0 without graphics.
    std::uint32_t Framebuffer();
    // For this folder: gives it a depth buffer, which takes as much memory as the picture and is rarely needed.
    void EnsureDepth();

private:
    void Upload(bool fresh) override;
    void ForgetFramebuffer();

    std::uint32_t framebuffer = 0;
    std::uint32_t depth = 0;
    std::uint32_t madeBy = 0; // number of the device that made it
};

}
