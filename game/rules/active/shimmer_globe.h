/*
 * A drawable of two shells, each a node with its own tween: Add attaches it to a figure and starts
 * both flickering, Remove detaches it and stops them.
 */
#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A globe of light around a monster.
class ShimmerGlobe : public engine::Drawable
{
public:
    explicit ShimmerGlobe(const Json&);

    void Add(engine::Drawable& to);
    void Remove();

private:
    struct Shell {
        Ref<engine::Drawable> Node;
        engine::SimpleTween Tween;
    };

    void Shimmer(Shell&);

    const std::int32_t width;
    const std::int32_t height;
    const std::int32_t offsetY;
    Shell globe;
    Shell outline;
};

}
