/*
 * Declares a list of icon and text pairs whose Width and Height come from the last Layout, so they
 * are out of date from an AddItem until Layout has run again.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Lines, each behind its icon.
class ConsoleBulletList : public engine::Drawable
{
public:
    void AddItem(std::string_view line, std::string_view iconGraphic, std::optional<Color> color = {});
    void Clear();
    void Layout(std::int32_t width, std::string_view font = "Zhavarr20"); // longer lines are wrapped
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    struct Line {
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> text;
    };

    std::vector<Line> lines;
    Vector2 size;
};

}
