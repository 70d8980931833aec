#pragma once

#include "engine/display/node/drawable.h"

namespace game
{

// Around a change of several parts: the picture that stands for the box is made anew once, afterwards.
class [[nodiscard]] Unbaked
{
public:
    explicit Unbaked(engine::Drawable& node) : node(node) { node.IncrementUnbakeableComponents(); }
    Unbaked(const Unbaked&) = delete;
    ~Unbaked() { node.DecrementUnbakeableComponents(); }

private:
    engine::Drawable& node;
};

}
