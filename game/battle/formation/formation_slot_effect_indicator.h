#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/formation/forward.h"
#include "game/battle/formation/i_arrow_endpoint.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Bubble of an effect over a slot, from the party's pool.
class FormationSlotEffectIndicator : public engine::Drawable, public IArrowEndpoint
{
public:
    Vector2 GetSourceLocationGlobal() const override;
    Vector2 GetTargetLocationGlobal() const override;
    FormationSlot* GetAsSlot() override;
    virtual void Init(FormationSlot&, Effect&);
    virtual void Clear();
    virtual void MoveTo(Vector2);
    FormationSlot* Slot() const;
    Effect* Owner() const;
    std::int32_t BubbleIndex = 0; // the stack sets it
    EffectIndicatorArrowGenerator& Arrows();
    void AddFormationAbilityEffect(EffectKeyHandler&);
    void RemoveFormationAbilityEffect(EffectKeyHandler&);
    bool HeroStillHasEffects = false;
    bool HasEffects() const;
    EffectBuffType GetBuffOrDebuffForTarget() const;
};

}
