#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class CinematicPopup : public engine::Drawable
{
public:
    bool CinematicShowing() const;
};

}
