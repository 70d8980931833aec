/*
 * Copies textures into render targets and reads finished pixels back into memory. At most one
 * render target is active; it is the source of what is read and sets the limits, and the window
 * takes its place when there is none. ReadPixels passes the picture that was read on to a texture.
 */
#include "platform/graphics/graphics.h"

#include "platform/app/window.h"
#include "platform/graphics/device.h"
#include "platform/graphics/paint.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/renderer.h"
#include "platform/graphics/texture_2d.h"

#include <epoxy/gl.h>

namespace platform
{

namespace
{

base::Weak<RenderTexture> active;

}

void Graphics::Blit(Texture& from, RenderTexture& to, Material* material)
{
    assert(&from != &to);
    Renderer::Blitted();
    if (!Device::Current() || from.IsDestroyed() || to.IsDestroyed() || &from == &to)
        return;
    Paint::Fill(to, from, material);
}

void Graphics::SetActive(RenderTexture* target)
{
    active = target;
}

RenderTexture* Graphics::Active()
{
    return active;
}

void Graphics::ReadPixels(const PixelRect& from, Texture2D& to, int x, int y)
{
    Picture read = ReadPicture(from);
    to.SetPixels({x, y, read.width, read.height}, read.pixels);
    to.Apply();
}

Picture Graphics::ReadPicture(const PixelRect& from)
{
    const int width = active ? active->Width() : Window::Width();
    const int height = active ? active->Height() : Window::Height();
    // Negative sizes count as 0. The transparent pixels are the whole result if nothing can be
    // read.
    Picture result{std::max(from.width, 0), std::max(from.height, 0), {}};
    result.pixels.assign(std::size_t(result.width) * result.height, base::Color32{0, 0, 0, 0});
    // A rectangle with x = -10 and width 50 on a target 100 wide reads columns 0 to 40 and stores
    // them from column 10 of the result.
    const int left = std::max(from.x, 0), bottom = std::max(from.y, 0);
    const int right = std::min(from.x + from.width, width), top = std::min(from.y + from.height, height);
    if (!Device::Current() || left >= right || bottom >= top)
        return result;
    Device::Bind(active);
    // The part read may be narrower than the result. Without the row length, its rows would be
    // stored end to end and the picture would be sheared.
    glPixelStorei(GL_PACK_ROW_LENGTH, result.width);
    glReadPixels(left, bottom, right - left, top - bottom, GL_RGBA, GL_UNSIGNED_BYTE,
        &result.At(left - from.x, bottom - from.y));
    glPixelStorei(GL_PACK_ROW_LENGTH, 0);
    if (active) {
        // Targets hold colours multiplied by alpha. The flag must be set first, since
        // DivideByAlpha does nothing without it.
        result.multiplied = true;
        result.DivideByAlpha();
    } else {
        for (base::Color32& p : result.pixels)
            p.a = 255; // the window is opaque
    }
    return result;
}

void Graphics::Finish()
{
    if (Device::Current())
        glFinish();
}

Picture Graphics::ReadPicture()
{
    if (active)
        return ReadPicture({0, 0, active->Width(), active->Height()});
    return ReadPicture({0, 0, Window::Width(), Window::Height()});
}

}
