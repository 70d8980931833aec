#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class EventTimerDisplay : public engine::Drawable
{
public:
    virtual void Update(float elapsed);
};

}
