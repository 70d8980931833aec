#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// The fill of a health bar: a graphic cut in three, whose ends keep their size. Its right end appears only when the bar
// is full.
class HealthBarFill : public engine::Drawable
{
public:
    HealthBarFill();
    void SetFill(std::string_view graphic);
    void Draw(float fullWidth, float width, float endWidth);
    float PixelHeight() const { return pixels.height; }

private:
    void Read();

    std::string name;
    std::int32_t texture = 0; // 0: the graphic isn't there
    Rect region;
    Rect pixels;
    std::array<float, 3> drawn{}; // full, filled and end width
};

}
