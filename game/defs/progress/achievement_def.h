/*
 * Declares an achievement in its two roles: as the source of an effect, and as a goal that the
 * quest log can track next to challenges. The fields come from the record, while the value reached
 * so far and the completion are looked up for the current user.
 */
#pragma once

#include "engine/core/util/utils_comparison.h"
#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/names.h"

namespace game
{

// A permanent goal of the account: a statistic that must reach a value.
class AchievementDef : public engine::DataDef, public IEffectSource, public TrackedGoal
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    std::string Name;
    std::string Category;
    std::string BaseEffectString;
    std::int32_t Graphic = 0;
    Symbol AchievementStatName;
    // Stands between the user's statistic on the left and RequiredAchievementValue on the right.
    engine::Utils::ComparisonOp Comparison = engine::Utils::ComparisonOp::GTE;
    Quad RequiredAchievementValue;
    // Null until AllDataLoaded has run, so don't ask for it while definitions are being read.
    EffectDef* GetEffectDef() const { return effect; } // what it gives
    Json Properties;
    std::string Description() const;
    // The presence of the key decides, whatever its value.
    bool Hidden() const { return Properties.Has("hidden"_sym); }
    std::optional<std::int32_t> GetEventID() const;

    bool IsSimpleGlobalDPS() const;
    std::string GetEffectDescription(OstvarsGameController*, bool showSpecialShortForms) const;
    Ref<AchievementDef> Copy() const;

    std::string Key() const override;
    Quad Value() const override;
    Quad Goal() const override;
    bool IsComplete() const override;
    engine::GraphicDef* GetQuestLogGraphic() const override;
    std::string GetQuestLogDescription(bool boldGoalAmount) const override;
    std::string QuestLogTrackText() const override;
    std::string QuestLogUntrackText() const override;
    TrackedGoalKind Kind() const override { return TrackedGoalKind::Achievement; }

    base::Object& AsObject() override { return *this; }

private:
    void ReadRequirement(std::string_view text);
    std::string FormattedGoal() const;

    // Raw text; use Description() to get it with the goal filled in.
    std::string description; // with a place for the goal
    Ref<EffectDef> effect;
};

}
