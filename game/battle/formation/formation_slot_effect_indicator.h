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
    FormationSlotEffectIndicator();
    Vector2 GetSourceLocationGlobal() const override { return LocalToGlobal({}); }
    Vector2 GetTargetLocationGlobal() const override { return LocalToGlobal({}); }
    FormationSlot* GetAsSlot() override { return slot; }

    virtual void Init(FormationSlot&, Effect&);
    virtual void Clear();
    virtual void MoveTo(Vector2 to) { SetPosition(to); }
    FormationSlot* Slot() const { return slot; }
    Effect* Owner() const { return owner; }
    std::int32_t BubbleIndex = 0; // the stack sets it
    EffectIndicatorArrowGenerator& Arrows() const { return *arrows; }

    // The keys of the effect that reach the slot.
    void AddFormationAbilityEffect(EffectKeyHandler&);
    void RemoveFormationAbilityEffect(EffectKeyHandler&);
    bool HeroStillHasEffects = false; // without any of them
    bool HasEffects() const { return HeroStillHasEffects || !formationAbilityEffects.IsEmpty(); }
    EffectBuffType GetBuffOrDebuffForTarget() const;

private:
    FormationSlot* slot = nullptr;
    Weak<Effect> owner;
    Set<Weak<EffectKeyHandler>> formationAbilityEffects;
    const Ref<EffectIndicatorArrowGenerator> arrows;
};

}
