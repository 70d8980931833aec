#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/battle/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// An effect on the whole party whose amount drifts: it glides to a value chosen by chance, rests there, and glides on.
// Nothing in the game makes one yet.
class RandomEffectTween : public base::Object,
                          public IActiveGameChange,
                          public IManualActiveGameChange,
                          public IEffectSource
{
public:
    explicit RandomEffectTween(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void HandleAreaChanged(std::int32_t level) override; // starts over
    base::Object& AsObject() override { return *this; }

private:
    using Range = std::pair<double, double>;

    float GetStartValue() const;
    void Glide();
    void UpdateAmount(float);
    void SetAmount(float);
    void GlideEnded();

    const Range values;
    const Range glideTime; // seconds
    const Range restTime;
    const std::string effectString; // "$(amount)" in it stands for the first value
    std::optional<double> startValue; // none: any
    engine::SimpleTween::TweenFunction curve;
    engine::SimpleTween tween;
    engine::SimpleTimer restTimer;
    Ref<Effect> effect;
    std::int64_t lastUpdate = 0; // wall clock, milliseconds
    float lastValue = 0;
    OstvarsGameController* controller = nullptr;
};

}
