#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// Shows how long Pazzu has waited, the time to strike, and what he has gained. It glows at the right moment.
class PazzuRing : public engine::Drawable
{
public:
    PazzuRing();
    void SetFilled(float part);
    void SetTarget(float part); // at the end
    void SetPoints(std::int32_t);
    void FadeOut();
    void Break(); // the ring fades out

private:
    struct Arc {
        Ref<engine::Drawable> picture;
        Ref<engine::Drawable> mask;
        float middle; // degrees
        float part = 0;
    };
    Arc AddArc(std::int32_t graphic, std::int32_t maskLayer, float middle);
    void Show(Arc&, float part);

    const Ref<engine::Drawable> glow;
    const Ref<engine::Drawable> backdrop;
    Arc target;
    Arc filled;
    const Ref<engine::Drawable> outline;
    const Ref<engine::Drawable> broken;
    const Ref<engine::Drawable> points;
    const Ref<engine::Drawable> pointsText;
    engine::SimpleTween pulse; // of the points
    engine::SimpleTween fade;
};

}
