/*
 * Follows one node as its layer scrolls and draws anew whether it shows once it has left on the
 * left side. Leaving on the right doesn't count as leaving.
 */
#include "game/visuals/background/background_doodad.h"

#include "engine/core/util/looks_random.h"
#include "game/visuals/background/scrolling_background_layer.h"

namespace game
{

// Left needs layer, node and width, so onScreen must stay declared after them.
BackgroundDoodad::BackgroundDoodad(ScrollingBackgroundLayer& layer, engine::Drawable& node, std::int32_t chunkIndex)
    : layer(layer),
      node(&node),
      chunkIndex(chunkIndex),
      width(node.GetBounds().width),
      randomize(node.Name().find("random") != std::string::npos),
      onScreen(Left() + width >= 0 && Left() - width <= float(layer.VisibleWidth()))
{
    RandomizeVisibility();
}

float BackgroundDoodad::Left() const
{
    return layer.GetRelativePosition(*node).x;
}

void BackgroundDoodad::RandomizeVisibility()
{
    // A random doodad shows about half the time, others always.
    node->SetVisible(!randomize || engine::LooksPart() > 0.5f);
}

void BackgroundDoodad::Update()
{
    const float left = Left();
    if (onScreen && left + width < 0) {
        onScreen = false;
        RandomizeVisibility(); // before it comes in again on the right
    } else if (!onScreen && left + width > 0 && left - width < float(layer.VisibleWidth()))
        onScreen = true;
}

}
