#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Ornaments on the four corners of a frame.
class FlairContainer : public engine::Drawable
{
public:
    void Init(); // the usual ones
    void Init(const std::array<Ref<engine::Drawable>, 4>& corners); // top left, top right, bottom left, bottom right
    engine::Drawable& TopLeft() const { return *corners[0]; }
    engine::Drawable& TopRight() const { return *corners[1]; }
    engine::Drawable& BottomLeft() const { return *corners[2]; }
    engine::Drawable& BottomRight() const { return *corners[3]; }
    const std::array<Ref<engine::Drawable>, 4>& AllFlairs() const { return corners; }
    void SetPositions(const engine::Drawable& background);

private:
    std::array<Ref<engine::Drawable>, 4> corners;
};

}
