#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The shop's backdrop: dusk, with lamps that glow in the colour of the category, and a glint now and then.
class ShopBackground : public engine::Drawable
{
public:
    static constexpr std::int32_t MaskLayer = 5; // the cards have others
    explicit ShopBackground(std::int32_t maskLayer = MaskLayer);
    void Init(); // at each showing, and when the mode changes between light and dark
    void SetColor(const Color& category); // nothing in dark mode
    void Layout(float width, float height, float scale);
    void Clear();

private:
    void Breathe(float from, float to);
    void ScaleLamps(float breath);
    void LetGlint();
    Vector2 GlintStart() const;

    Ref<engine::Drawable> night;
    Ref<engine::Drawable> mask; // nothing shines beyond it
    Ref<engine::Drawable> lights;
    std::vector<Ref<engine::Drawable>> left; // lamps in the upper left corner
    std::vector<Ref<engine::Drawable>> right; // in the lower right corner
    Ref<ParticleSystem> glints;
    engine::SimpleTween breathTween;
    engine::SimpleTween colorTween;
    Color color = Color::Clear;
    Vector2 size;
    float scale = 1;
};

}
