#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// The formation's damage below it, and which button changes what it counts. UIController adds and places it; it removes
// itself.
class ConsoleDPSPrompt : public engine::Drawable
{
public:
    ConsoleDPSPrompt();
    void Init(Formation&);
    void Layout(std::int32_t width, std::int32_t height);
    void Show();
    void Hide();
};

}
