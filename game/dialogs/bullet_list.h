#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Lines with a small picture before each.
class BulletList : public engine::Drawable
{
public:
    explicit BulletList(std::string_view bulletGraphic) : bulletGraphic(bulletGraphic) { }
    void AddLine(std::string_view text, std::string_view font); // Layout must follow
    void Layout(std::int32_t width); // long lines are wrapped
    void Clear();
    float Height() const override { return height; }

private:
    struct Line {
        Ref<engine::Drawable> bullet;
        Ref<engine::Drawable> text;
    };

    std::string bulletGraphic;
    std::vector<Line> lines;
    float height = 0;
};

}
