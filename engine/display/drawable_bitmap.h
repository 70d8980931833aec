#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

// A picture drawn by code and shown by a display node. Other nodes can show it by the graphic name NAME +
// "_drawable_bitmap_texture". Names are unique: a second bitmap with the same name has no node and ignores drawing.
class DrawableBitmap : public base::Object
{
public:
    DrawableBitmap(std::string_view name, std::int32_t width, std::int32_t height);

    engine::Drawable* Drawable() const { return drawable; }

    // Becomes visible with Apply.
    void DrawCircle(std::int32_t x, std::int32_t y, std::int32_t radius, const base::Color& color);
    void DrawFilledCircle(std::int32_t x, std::int32_t y, std::int32_t radius, const base::Color& color);
    void DrawRectangle(const base::Rect& rectangle, const base::Color& color);
    void DrawFilledRectangle(const base::Rect& rectangle, const base::Color& color);
    void DrawLine(base::Vector2 from, base::Vector2 to, const base::Color& color);
    void Apply();

private:
    platform::Picture picture; // empty if the name was taken
    base::Ref<platform::Texture2D> texture;
    base::Ref<engine::Drawable> drawable;
};

}
