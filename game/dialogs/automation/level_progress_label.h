/*
 * Declares a label whose size comes from Layout alone; Width and Height report that size, without
 * the part of the arrow that sticks out.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A pill that points at a bar beside it.
class LevelProgressLabel : public engine::Drawable
{
public:
    explicit LevelProgressLabel(std::int32_t graphicID = 0); // an icon before the text
    void UpdateText(std::string_view to);
    void Layout(std::int32_t width, std::int32_t height, bool arrowLeft);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void PlaceText();

    Vector2 size;
    Ref<engine::Drawable> arrow;
    Ref<engine::Drawable> background;
    // Null if the constructor got 0 as graphic ID; the layout code tests this pointer, not the ID.
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> text;
};

}
