/*
 * Draws shapes into a picture in memory, which a texture receives only when Apply hands it over,
 * so many shapes can be drawn before one update. The constructor registers the texture under a
 * graphic name and makes the node that shows it. If it gives up, the picture stays empty and both
 * texture and node stay null.
 */
#include "engine/display/drawable_bitmap.h"

#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/text/bitmap_drawing_extensions.h"

namespace engine
{

DrawableBitmap::DrawableBitmap(std::string_view name, std::int32_t width, std::int32_t height)
{
    GraphicFactory& factory = GraphicFactory::Instance();
    const std::string graphicName = base::Concat(name, "_drawable_bitmap_texture");
    // A size of 0 or less also ends here, before the casts below could turn a negative number into
    // a huge pixel count.
    if (width <= 0 || height <= 0 || factory.HasGraphicDefByName(graphicName))
        return;
    picture = {width, height, std::vector<base::Color32>(std::size_t(width) * std::size_t(height), {0, 0, 0, 0})};
    texture = base::New<platform::Texture2D>(width, height);
    drawable = base::New<engine::Drawable>(factory.AddPicture(graphicName, texture));
}

void DrawableBitmap::DrawCircle(std::int32_t x, std::int32_t y, std::int32_t radius, const base::Color& color)
{
    BitmapDrawingExtensions::DrawCircle(picture, x, y, radius, color.ToBytes());
}

void DrawableBitmap::DrawFilledCircle(std::int32_t x, std::int32_t y, std::int32_t radius, const base::Color& color)
{
    BitmapDrawingExtensions::DrawFilledCircle(picture, x, y, radius, color.ToBytes());
}

void DrawableBitmap::DrawRectangle(const base::Rect& rectangle, const base::Color& color)
{
    BitmapDrawingExtensions::DrawRectangle(picture, rectangle, color.ToBytes());
}

void DrawableBitmap::DrawFilledRectangle(const base::Rect& rectangle, const base::Color& color)
{
    BitmapDrawingExtensions::DrawFilledRectangle(picture, rectangle, color.ToBytes());
}

void DrawableBitmap::DrawLine(base::Vector2 from, base::Vector2 to, const base::Color& color)
{
    BitmapDrawingExtensions::DrawLine(picture, from, to, color.ToBytes());
}

void DrawableBitmap::Apply()
{
    // Null after a constructor that gave up, so Apply then does nothing.
    if (texture)
        texture->SetPicture(picture);
}

}
