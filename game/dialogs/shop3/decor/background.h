#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The shop's backdrop: dusk, with lamps that glow in the colour of the category.
class ShopBackground : public engine::Drawable
{
public:
    ShopBackground();
    void Init(); // at each showing, and when the mode changes between light and dark
    void SetColor(const Color& category); // nothing in dark mode
    void Layout(float width, float height, float scale);
    void Clear();

private:
    void Breathe(float from, float to);
    void ScaleLamps(float breath);

    Ref<engine::Drawable> night;
    std::vector<Ref<engine::Drawable>> left; // lamps in the upper left corner
    std::vector<Ref<engine::Drawable>> right; // and in the lower right one
    engine::SimpleTween breathTween;
    engine::SimpleTween colorTween;
    Color color = Color::Clear;
    float scale = 1;
};

}
