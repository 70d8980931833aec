#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

enum class GrowthType { Linear, Exponential, Fixed };

enum class RoundMode { None, Round, Floor, Ceil };

// A value that grows with a level. It begins with the base at level 1.
class LevelGrowth : public base::Object
{
public:
    LevelGrowth(GrowthType, double base, double factor = 1, RoundMode = RoundMode::None);
    // None unless all three are there.
    static Ref<LevelGrowth> ReadFromDetails(const Json&, Symbol growthKey, Symbol baseKey, Symbol factorKey, RoundMode);
    double GetValue(std::int32_t level) const; // not rounded
    RoundMode Rounding() const { return rounding; }
    // 0 without a growth. Without a source it is the value at level 1.
    static double GetRoundedValueAtLevel(const LevelGrowth*, const IEffectLevelSource*, ActiveCampaignData*);

private:
    const GrowthType type;
    const double base;
    const double factor;
    const RoundMode rounding;
};

}
