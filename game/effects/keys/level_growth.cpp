/*
 * Computes a value from a level by one of three formulas and rounds it on request. JSON details
 * become an immutable LevelGrowth; GetRoundedValueAtLevel then asks a source for the level, passes
 * it to GetValue and rounds the result last. GetValue alone leaves the rounding to its caller.
 */
#include "game/effects/keys/level_growth.h"

#include "engine/foundation/safe_read.h"
#include "game/effects/keys/i_effect_level_source.h"

#include <cmath>

namespace game
{

namespace
{

double Rounded(RoundMode mode, double value)
{
    switch (mode) {
    case RoundMode::None:
        return value;
    case RoundMode::Round:
        return std::nearbyint(value); // halves go to the even one
    case RoundMode::Floor:
        return std::floor(value);
    case RoundMode::Ceil:
        return std::ceil(value);
    }
    return value;
}

}

LevelGrowth::LevelGrowth(GrowthType type, double base, double factor, RoundMode rounding)
    : type(type),
      base(base),
      factor(factor),
      rounding(rounding)
{
}

Ref<LevelGrowth> LevelGrowth::ReadFromDetails(
    const Json& details, Symbol growthKey, Symbol baseKey, Symbol factorKey, RoundMode rounding)
{
    if (!details.Has(growthKey) || !details.Has(baseKey) || !details.Has(factorKey))
        return nullptr;
    const std::string growth = SafeRead::GetString(details, growthKey);
    // Only the exact texts "exp" and "fixed" are special; any other text gives linear growth.
    const GrowthType type = growth == "exp" ? GrowthType::Exponential
        : growth == "fixed"                 ? GrowthType::Fixed
                                            : GrowthType::Linear;
    return New<LevelGrowth>(type, SafeRead::Double(details, baseKey), SafeRead::Double(details, factorKey), rounding);
}

double LevelGrowth::GetValue(std::int32_t level) const
{
    // Level 1 makes no step. With base 10, factor 2 and level 4 there are 3 steps: linear gives 10
    // + 2 * 3 = 16, exponential 10 * 8 = 80, fixed stays 10.
    const double steps = double(level) - 1;
    switch (type) {
    case GrowthType::Linear:
        return base + factor * steps;
    case GrowthType::Exponential:
        return base * std::pow(factor, steps);
    case GrowthType::Fixed:
        return base;
    }
    return base;
}

double LevelGrowth::GetRoundedValueAtLevel(
    const LevelGrowth* growth, const IEffectLevelSource* source, ActiveCampaignData* campaign)
{
    return growth ? Rounded(growth->rounding, growth->GetValue(source ? source->GetEffectLevel(campaign) : 1)) : 0;
}

}
