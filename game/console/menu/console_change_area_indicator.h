#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Shows how long the stick that leads to another area has been held, and where it leads. Its owner calls Update in each
// pass.
class ConsoleChangeAreaIndicator : public engine::Drawable
{
public:
    explicit ConsoleChangeAreaIndicator(OstvarsGameController&);
    void Init(); // whenever the areas change
    void Layout(std::int32_t width, float scale);
    void Update(float elapsed);
};

}
