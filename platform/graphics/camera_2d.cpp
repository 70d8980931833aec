/*
 * Maps a rectangle of pixels to the camera's clip space and passes rendering on to the renderer.
 */
#include "platform/graphics/camera_2d.h"

#include "platform/app/window.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/renderer.h"

namespace platform
{

base::Vector2 Camera2D::SetView(const base::Rect& pixels, float scale)
{
    projection = {};
    // With x = 100, width = 200 and scale = 2, unit 50 lands at 2 * 50 / 100 - 2 = -1 and unit 150
    // at 1. The returned width is 100 units.
    projection.m[0][0] = 2 / pixels.width * scale;
    projection.m[0][3] = -(2 * pixels.x + pixels.width) / pixels.width;
    projection.m[1][1] = 2 / pixels.height * scale;
    projection.m[1][3] = -(2 * pixels.y + pixels.height) / pixels.height;
    projection.m[2][2] = -1 / Reach;
    return {pixels.width / scale, pixels.height / scale};
}

base::Vector2 Camera2D::PixelSize() const
{
    if (target)
        return {float(target->Width()), float(target->Height())};
    return {float(Window::Width()), float(Window::Height())};
}

void Camera2D::Render()
{
    Renderer::Render(*this);
}

}
