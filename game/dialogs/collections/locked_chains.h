#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Over two corners of a box that is locked.
class LockedChains : public engine::Drawable
{
public:
    LockedChains();
    void Layout(Vector2 boxSize);

private:
    Ref<engine::Drawable> lower; // left
    Ref<engine::Drawable> upper; // right
};

}
