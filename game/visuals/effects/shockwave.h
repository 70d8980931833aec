#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Rings that spread over the ground, and leave their parent at the end.
class Shockwave : public engine::Drawable
{
public:
    struct Look {
        float Radius; // of the first ring
        float Hole; // part of each ring
        float Spacing; // how much larger the last one is
        float Seconds;
        engine::SimpleTween::TweenFunction Curve;
        Color Tint = Color::White;
    };
    explicit Shockwave(const Look&);
    void Spread(Callback<bool()> playCondition);

private:
    void Draw(float part) const;

    const Look look;
    std::vector<Ref<DrawableCircle>> rings;
    engine::SimpleTween spreading;
};

}
