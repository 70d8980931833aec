#pragma once

#include "engine/display/outlined_shaped_container_drawable.h"
#include "game/names.h"

namespace game
{

// The formation's, without members for others.
class ArrowContainer : public engine::OutlinedShapedContainerDrawable
{
public:
};

}
