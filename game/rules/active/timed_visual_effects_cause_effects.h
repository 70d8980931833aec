#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// From time to time debris falls or the ground shakes, which brings effects on the party and on heroes that fail to
// resist.
class TimedVisualEffectsCauseEffects : public base::Object, public IActiveGameChange
{
public:
    explicit TimedVisualEffectsCauseEffects(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    struct Visual {
        Ref<CinematicAction> Debris; // or none
        bool Shakes;
        float Strength; // of the shake
        float Time; // seconds
    };

    void ResetTimer();
    void DoVisuals();
    void DoEffects();
    void Apply(EffectDef&, IEffectOwner&);

    const float minTime; // seconds
    const float maxTime; // seconds
    const std::int32_t startAtArea;
    const bool applyGlobalEffectsIfAllSave;
    std::vector<Visual> visuals;
    std::vector<Ref<EffectDef>> slotEffects;
    std::vector<Ref<EffectDef>> globalEffects;
    std::vector<Ref<Effect>> activeEffects;
    engine::SimpleTimer timer;
    OstvarsGameController* controller = nullptr; // while it acts
};

}
