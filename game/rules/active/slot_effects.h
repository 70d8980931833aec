#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// An effect that a rule may put on slots or on the party. It is the source itself, so that all of them share a pool.
struct SlotEffect : base::Object, IEffectSource {
    explicit SlotEffect(Json details);

    Ref<EffectDef> Def; // none for an unknown one
    std::optional<std::int32_t> Amount; // none: as the definition says
    base::Object& AsObject() override { return *this; }
};

class SlotEffectsSet : public MinAreaChange
{
public:
    SlotEffectsSet(const Json&, const std::vector<Ref<SlotEffect>>& all);

    std::vector<std::pair<std::int32_t, Ref<SlotEffect>>> EffectsBySlot;
    std::vector<std::vector<Ref<SlotEffect>>> GlobalEffectSets; // one of them acts, chosen by chance
};

// Effects on certain slots and on the whole party, by area. The choice for the party may change from time to time.
class SlotEffects : public ChangeByArea<SlotEffectsSet>, public IActiveGameChange
{
public:
    explicit SlotEffects(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    base::Object& AsObject() override { return *this; }

private:
    void Apply(SlotEffect&, IEffectOwner&);
    void ReapplyEffects();

    const bool isUserActionEffect;
    std::optional<std::pair<double, double>> reapplyTime; // seconds
    engine::SimpleTimer reapplyTimer;
    std::vector<Ref<Effect>> activeEffects;
    OstvarsGameController* controller = nullptr; // while it acts
};

}
