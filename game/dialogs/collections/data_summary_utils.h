#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace game
{

// Free functions. On screens that are lower than 1080 or narrower than 1600 the collections become smaller.
namespace DataSummaryUtils
{
float ElementScale(float weight = 3); // 1 follows the screen's size fully, larger weights less
std::string ScaledFont(std::string_view font, float weight = 2); // letters shrink less than boxes
void ScaleFont(engine::Drawable& label, std::string_view font); // for each layout: the screen may have changed
std::string AverageItemLevelText(std::int32_t level);
std::string EffectsOf(const HeroFeatDef& feat); // as the party in front has them
ToolTipPosition SideWithRoom(const engine::Drawable& node); // for a card beside it
bool HasBit(std::span<const std::int64_t> bits, std::int32_t id); // of lists of ids that the server packs
}

}
