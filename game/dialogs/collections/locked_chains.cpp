/*
 * Lays the same chain graphic over the lower left and upper right corners of a box, and lets the
 * mouse through to what is below.
 */
#include "game/dialogs/collections/locked_chains.h"

#include "engine/ui/kit.h"
#include "game/dialogs/collections/data_summary_utils.h"

namespace game
{

namespace
{

constexpr float chainSize = 60; // at full size
constexpr float edge = 4;

}

LockedChains::LockedChains()
    : lower(engine::AddGraphic(*this, "CollectionsLockedChains")),
      upper(engine::AddGraphic(*this, "CollectionsLockedChains"))
{
    upper->SetRotation(180);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void LockedChains::Layout(Vector2 boxSize)
{
    // At full size middle is 34, so a box of 600 by 200 has its chains at (34, 166) and (566, 34).
    const float scale = DataSummaryUtils::ElementScale(1), middle = chainSize * scale / 2 + edge;
    lower->SetScale(scale);
    upper->SetScale(scale);
    lower->SetPosition({middle, boxSize.y - middle});
    upper->SetPosition({boxSize.x - middle, middle});
}

}
