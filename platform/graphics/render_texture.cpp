/*
 * Gives a texture the OpenGL objects needed to draw into it, made on demand: Framebuffer makes the
 * first, and EnsureDepth adds a depth buffer to it. The number in madeBy ties them to one device,
 * so after a change of device Framebuffer makes new ones and ForgetFramebuffer doesn't delete the
 * old ids.
 */
#include "platform/graphics/render_texture.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/graphics/device.h"

#include <epoxy/gl.h>

namespace platform
{

RenderTexture::RenderTexture(int width, int height)
    : Texture(std::min(width, LargestSize()), std::min(height, LargestSize()))
{
}

RenderTexture::~RenderTexture()
{
    ForgetFramebuffer();
}

void RenderTexture::Destroy()
{
    ForgetFramebuffer();
    Texture::Destroy();
}

void RenderTexture::ForgetFramebuffer()
{
    // After a change of device these ids could belong to other objects, so they are only
    // forgotten.
    if (framebuffer && madeBy == Device::Current()) {
        glDeleteFramebuffers(1, &framebuffer);
        glDeleteRenderbuffers(1, &depth);
    }
    framebuffer = depth = 0;
}

void RenderTexture::Upload(bool fresh)
{
    if (!fresh)
        return;
    // Zeros make it transparent; without data the contents would be undefined.
    const std::vector<std::uint32_t> nothing(std::size_t(width) * height);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nothing.data());
}

std::uint32_t RenderTexture::Framebuffer()
{
    const std::uint32_t texture = Handle();
    if (!texture || (framebuffer && madeBy == Device::Current()))
        return texture ? framebuffer : 0;
    madeBy = Device::Current();
    depth = 0; // the depth buffer went with the closed window
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        base::Log::Error(base::Concat("can't draw into a texture of ", width, " x ", height));
    // A new framebuffer is left bound but a kept one isn't, so callers can't rely on the binding.
    return framebuffer;
}

void RenderTexture::EnsureDepth()
{
    const std::uint32_t target = Framebuffer();
    if (!target || depth)
        return;
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    // New depth storage holds undefined values; the target is still bound here.
    glClear(GL_DEPTH_BUFFER_BIT);
}

}
