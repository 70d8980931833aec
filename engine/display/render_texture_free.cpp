#include "engine/display/render_texture_free.h"

#include "platform/app/screen.h"
#include "platform/graphics/graphics.h"
#include "platform/graphics/texture_2d.h"

namespace engine::RenderTextureFree
{

using platform::Texture2D;

base::Ref<Texture2D> Capture(const platform::PixelRect& zone, int x, int y)
{
    const auto captured = base::New<Texture2D>(x + zone.width, y + zone.height);
    platform::Graphics::ReadPixels(zone, *captured, x, y);
    captured->Apply(Texture2D::Copy::Drop);
    return captured;
}

base::Ref<Texture2D> Capture()
{
    return Capture({0, 0, platform::Screen::Width(), platform::Screen::Height()});
}

}
