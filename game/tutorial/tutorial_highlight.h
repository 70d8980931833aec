#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class TutorialHighlight : public engine::Drawable
{
public:
    void Layout(Vector2 middle, float radius, float alpha = 0.5f); // darkens all but a square
};

}
