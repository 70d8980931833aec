#pragma once

#include "platform/graphics/texture.h"

namespace platform
{

// A texture that cameras and blits draw into. It begins transparent. Its pixels hold colours multiplied by alpha, as
// everything that is drawn does.
class RenderTexture : public Texture
{
public:
    RenderTexture(int width, int height);
    ~RenderTexture() override;

    void Destroy() override;

    // For this folder: its framebuffer in OpenGL, 0 when there is none.
    std::uint32_t Framebuffer();

private:
    void Upload(bool fresh) override;
    void ForgetFramebuffer();

    std::uint32_t framebuffer = 0;
    std::uint32_t depth = 0;
    std::uint32_t madeBy = 0; // the device
};

}
