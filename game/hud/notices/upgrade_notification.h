#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class UpgradeNotification : public engine::Drawable
{
public:
    std::int32_t FixedWidth = 250;
    std::int32_t FixedHeight = 120;
};

}
