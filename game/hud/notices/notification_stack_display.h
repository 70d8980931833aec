#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class NotificationStackDisplay : public engine::Drawable
{
public:
};

}
