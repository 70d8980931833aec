#pragma once

#include "platform/app/window.h"
#include "platform/graphics/camera_2d.h"
#include "platform/graphics/graphics.h"
#include "platform/graphics/render_texture.h"

#include <gtest/gtest.h>

#include <cstdlib>

// Real graphics without a display: one window for the whole test program, since opening one takes longer than most
// tests. Only for programs that link platform.
inline void OpenOffscreenWindow(int width = 256, int height = 256)
{
    static const struct Closer {
        Closer() { setenv("SDL_VIDEODRIVER", "offscreen", 0); }
        ~Closer() { platform::Window::Close(); }
    } closer;
    if (!platform::Window::Handle()) {
        ASSERT_TRUE(platform::Window::Open({"test", width, height, false, true}));
    }
    platform::Window::SetSize(width, height, false);
    ASSERT_EQ(platform::Window::Width(), width);
}

// A picture of the scene as a camera sees it: units are pixels, (0, 0) is the bottom left corner.
inline platform::Picture DrawScene(
    int width, int height, std::uint32_t layers = 1, const base::Color& background = base::Color::Clear)
{
    const auto camera = base::New<platform::Camera2D>();
    camera->target = base::New<platform::RenderTexture>(width, height);
    camera->SetView({0, 0, float(width), float(height)}, 1);
    camera->layers = layers;
    camera->background = background;
    camera->Render();
    platform::Graphics::SetActive(camera->target);
    platform::Picture picture = platform::Graphics::ReadPicture();
    platform::Graphics::SetActive(nullptr);
    return picture;
}

// To look at: OSTVARS_PICTURES names a folder for what tests draw.
inline void KeepPicture(const platform::Picture& picture, const std::string& name)
{
    if (const char* folder = std::getenv("OSTVARS_PICTURES"))
        if (std::FILE* file = std::fopen((std::string(folder) + "/" + name + ".png").c_str(), "wb")) {
            const std::string png = picture.ToPng();
            std::fwrite(png.data(), 1, png.size(), file);
            std::fclose(file);
        }
}
