#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class FlashScreenToColor : public engine::Drawable
{
public:
    // It lives as a child of the parent.
    static void Go(
        engine::Drawable& parent, float inTime, float midTime, float outTime, const Color&, Callback<void()> middle);
};

}
