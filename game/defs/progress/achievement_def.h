#pragma once

#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/names.h"

namespace game
{

class AchievementDef : public engine::DataDef, public IEffectSource, public TrackedGoal
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Category;
    std::string BaseEffectString;
    std::int32_t Graphic = 0;
    Symbol AchievementStatName;
    Quad RequiredAchievementValue;
    EffectDef* GetEffectDef() const;
    Json Properties;
    std::string Description() const;
    bool Hidden() const;
    std::optional<std::int32_t> GetEventID() const;

    // There is also a field Comparison, an engine::Utils::ComparisonOp (engine/core/util/utils_comparison.h).

    bool IsSimpleGlobalDPS() const;
    std::string GetEffectDescription(OstvarsGameController*, bool showSpecialShortForms) const;
    Ref<AchievementDef> Copy() const;

    base::Object& AsObject() override { return *this; }
};

}
