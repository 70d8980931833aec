#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// What each button of the gamepad does in the battle.
class ConsoleControlsPanel : public engine::Drawable
{
public:
    ConsoleControlsPanel();
};

}
