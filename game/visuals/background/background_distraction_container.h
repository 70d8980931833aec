#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A spot of the scenery, which offers itself to the controller.
class BackgroundDistractionContainer : public engine::Drawable
{
public:
};

}
