#pragma once

#include "platform/graphics/camera_2d.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

// Shows the display tree: logical pixels with the origin at the bottom left of the screen.
class OrthoCamera : public platform::Camera2D
{
public:
    static constexpr std::int32_t RenderToTextureLayer = 10; // for what is only drawn into a picture

    OrthoCamera() { UpdateCameraMatrix(); }

    float Scale() const { return scale; } // pixels of the screen for each logical one
    void SetScale(float to);
    base::Vector2 Resolution() const { return resolution; } // logical pixels, those cut at the edge included
    void UpdateCameraMatrix(); // every frame: the window may have changed

    // What stands on these layers, from the top left of the view, on transparent ground; all of the view with -1.
    base::Ref<platform::Texture2D> RenderToTexture(std::uint32_t cullingMask, std::int32_t width, std::int32_t height);

private:
    float scale = 1;
    base::Vector2 resolution;
};

}
