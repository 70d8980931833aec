#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The list of the gamepad's buttons in the battle.
class ConsoleControlsPanel : public engine::Drawable
{
public:
    ConsoleControlsPanel();
};

}
