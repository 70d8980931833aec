#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

// A picture that code draws on, shown by a display node, and by any other that asks for its graphic: the name and
// "_drawable_bitmap_texture". There can be one of a name; a second one has no node, and drawing on it does nothing.
class DrawableBitmap : public base::Object
{
public:
    DrawableBitmap(std::string_view name, std::int32_t width, std::int32_t height);

    engine::Drawable* Drawable() const { return drawable; }

    // Seen after Apply.
    void DrawCircle(std::int32_t x, std::int32_t y, std::int32_t radius, const base::Color& color);
    void DrawFilledCircle(std::int32_t x, std::int32_t y, std::int32_t radius, const base::Color& color);
    void DrawRectangle(const base::Rect& rectangle, const base::Color& color);
    void DrawFilledRectangle(const base::Rect& rectangle, const base::Color& color);
    void DrawLine(base::Vector2 from, base::Vector2 to, const base::Color& color);
    void Apply();

private:
    platform::Picture picture; // without pixels when the name was taken
    base::Ref<platform::Texture2D> texture;
    base::Ref<engine::Drawable> drawable;
};

}
