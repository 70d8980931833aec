#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A soft shine over a banner: brightest in its middle, gone at both ends.
class BannerHighlight : public engine::Drawable
{
public:
    BannerHighlight();
    void Layout(float width, float height);

private:
    std::array<Ref<engine::Drawable>, 3> parts; // from left to right
};

}
