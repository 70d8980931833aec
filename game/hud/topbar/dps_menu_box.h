#pragma once

#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class DPSMenuBox : public engine::Drawable
{
public:
    DPSBoxMenu& GetDPSBoxMenu();
    DpsDisplay& DPSDisplay();
};

}
