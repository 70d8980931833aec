/*
 * Hands out one level, fixed at construction, whatever campaign is asked about.
 */
#include "game/effects/keys/i_effect_level_source.h"

namespace game
{

DummyLevelSource::DummyLevelSource(std::int32_t level) : level(level) { }

std::int32_t DummyLevelSource::GetEffectLevel(ActiveCampaignData*) const
{
    return level;
}

}
