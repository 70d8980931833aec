#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class DpsDisplay : public engine::Drawable
{
public:
    engine::Drawable* GetDPSText() const;
    engine::Drawable* GetClickDamageText() const;
};

}
