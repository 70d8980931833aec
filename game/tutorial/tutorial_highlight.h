#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Darkens all of the screen but a square with soft corners. The pointer passes through.
class TutorialHighlight : public engine::Drawable
{
public:
    TutorialHighlight();
    void Layout(Vector2 middle, float radius, float alpha = 0.5f); // again whenever one of them has changed

private:
    const Ref<engine::Drawable> window;
    std::array<Ref<engine::Drawable>, 4> corners;
    std::array<Ref<engine::Drawable>, 4> covers; // above, left, below, right
};

}
