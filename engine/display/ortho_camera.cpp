/*
 * Derives the logical resolution from the window's pixels and the scale, and renders chosen layers
 * into a texture through a temporary camera, so that this camera's own view and target stay
 * untouched.
 */
#include "engine/display/ortho_camera.h"

#include "platform/graphics/graphics.h"
#include "platform/graphics/render_texture.h"

namespace engine
{

void OrthoCamera::SetScale(float to)
{
    // The view is divided by the scale, so zero, negative values and NaN become 1.
    scale = to > 0 ? to : 1;
    UpdateCameraMatrix();
}

void OrthoCamera::UpdateCameraMatrix()
{
    const base::Vector2 pixels = PixelSize();
    // A window without an area keeps the last resolution.
    if (!(pixels.x > 0 && pixels.y > 0))
        return;
    const base::Vector2 size = SetView({0, 0, pixels.x, pixels.y}, scale);
    constexpr float rounding = 0.001f; // tolerance for the division by the scale
    // A quotient of 1600.0001 stays 1600, while 1600.5 becomes 1601.
    resolution = {std::ceil(size.x - rounding), std::ceil(size.y - rounding)};
}

base::Ref<platform::Texture2D> OrthoCamera::RenderToTexture(
    std::uint32_t cullingMask, std::int32_t width, std::int32_t height)
{
    const auto largest = std::int32_t(platform::Texture::LargestSize());
    if (width == -1 || height == -1) {
        width = std::int32_t(resolution.x);
        height = std::int32_t(resolution.y);
    }
    width = std::clamp(width, 1, largest);
    height = std::clamp(height, 1, largest);

    const auto camera = base::New<platform::Camera2D>();
    camera->layers = cullingMask;
    camera->background = base::Color::Clear;
    camera->target = base::New<platform::RenderTexture>(width, height);
    // With y up, the top 200 of 720 logical pixels start at 520.
    camera->SetView({0, resolution.y - float(height), float(width), float(height)}, 1);
    camera->Render();
    platform::RenderTexture* before = platform::Graphics::Active();
    platform::Graphics::SetActive(camera->target);
    platform::Picture picture = platform::Graphics::ReadPicture();
    platform::Graphics::SetActive(before);
    return base::New<platform::Texture2D>(std::move(picture), platform::Texture2D::Copy::Keep);
}

}
