/*
 * Ties pixels kept by a subclass to an OpenGL texture that is made only when it is needed. Handle
 * drives this: it notes the time of use, makes a texture if there is none for the current device,
 * and has the subclass upload when the pixels are out of date. Filter and wrap reach an existing
 * texture at once through ApplySampling; otherwise they wait for the next Handle.
 */
#include "platform/graphics/texture.h"

#include "platform/app/time.h"
#include "platform/graphics/device.h"

#include <epoxy/gl.h>

namespace platform
{

Texture::Texture(int width, int height) : width(std::max(width, 1)), height(std::max(height, 1)) { }

Texture::~Texture()
{
    ForgetHandle();
}

void Texture::ForgetHandle()
{
    // The number means something only on the device that made it. After a change of device it is
    // just dropped, as deleting it could hit another texture.
    if (handle && device == Device::Current())
        glDeleteTextures(1, &handle);
    handle = 0;
}

void Texture::Destroy()
{
    if (std::exchange(destroyed, true))
        return;
    ForgetHandle();
    BeginNextLife();
}

int Texture::LargestSize()
{
    return Device::LargestTexture();
}

void Texture::SetFilter(Filter to)
{
    if (to == filter)
        return;
    filter = to;
    ApplySampling();
}

void Texture::SetWrap(Wrap to)
{
    if (to == wrap)
        return;
    wrap = to;
    ApplySampling();
}

void Texture::ApplySampling()
{
    if (!handle || device != Device::Current())
        return;
    glBindTexture(GL_TEXTURE_2D, handle);
    const GLint filtering = filter == Filter::Point ? GL_NEAREST : GL_LINEAR;
    const bool hasLevels = filter == Filter::Trilinear;
    const GLint wrapping = wrap == Wrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filtering);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, hasLevels ? levels - 1 : 0);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filtering);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrapping);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrapping);
    // Handle calls this before the first upload. There are no pixels to shrink then, so it makes
    // the levels itself afterwards.
    if (hasLevels && upToDate)
        glGenerateMipmap(GL_TEXTURE_2D);
}

double Texture::SecondsUnseen() const
{
    return Time::RealtimeSinceStartup() - seen;
}

std::uint32_t Texture::Handle()
{
    seen = Time::RealtimeSinceStartup();
    // The time is noted even if 0 is returned here.
    if (!Device::Current() || destroyed || std::max(width, height) > Device::LargestTexture())
        return 0;
    const bool fresh = !handle || device != Device::Current();
    if (fresh) {
        glGenTextures(1, &handle);
        device = Device::Current();
        glBindTexture(GL_TEXTURE_2D, handle);
        upToDate = false;
        ApplySampling();
    }
    if (fresh || !upToDate) {
        glBindTexture(GL_TEXTURE_2D, handle);
        Upload(fresh);
        upToDate = true;
        if (filter == Filter::Trilinear)
            glGenerateMipmap(GL_TEXTURE_2D);
    }
    return handle;
}

}
