#pragma once

#include "platform/graphics/camera_2d.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

// The camera of the display tree: logical pixels with the origin at the bottom left.
class OrthoCamera : public platform::Camera2D
{
public:
    static constexpr std::int32_t RenderToTextureLayer = 10; // for objects that are only rendered into textures

    OrthoCamera() { UpdateCameraMatrix(); }

    float Scale() const { return scale; } // screen pixels per logical pixel
    void SetScale(float to);
    base::Vector2 Resolution() const { return resolution; } // in logical pixels, rounded up
    void UpdateCameraMatrix(); // every frame, since the window may change

    // Renders these layers on a transparent background. The area starts at the top left of the view; -1 uses the whole
    // view.
    base::Ref<platform::Texture2D> RenderToTexture(std::uint32_t cullingMask, std::int32_t width, std::int32_t height);

private:
    float scale = 1;
    base::Vector2 resolution;
};

}
