#pragma once

#include "engine/display/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Shows a developers' tool on this layer, in a box that its button closes. The layer owns it.
Ref<DraggableUIBox> ShowToolBox(
    engine::Drawable& layer, Ref<DraggableUIBoxContent>, std::string_view title, Vector2 size, Vector2 at = {});

}
