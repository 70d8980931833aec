/*
 * Declares a banner node that shows a discount: Init joins the shared flashing, Layout sets the
 * size that Width and Height return, and Clear leaves the flashing.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// A ribbon across the upper right corner. All ribbons flash together.
class PercentOffDisplay : public engine::Drawable
{
public:
    PercentOffDisplay();
    void Init(double percent);
    void Layout(float scale);
    void Clear();
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    static std::string Text(double percent);

private:
    // Carries the turn, so the node itself is not rotated.
    Ref<engine::Drawable> holder;
    Ref<engine::Drawable> banner;
    Ref<engine::ScalingText> text;
    Vector2 size;
};

}
