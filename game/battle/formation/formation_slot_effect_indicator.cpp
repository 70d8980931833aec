#include "game/battle/formation/formation_slot_effect_indicator.h"

#include "game/battle/formation/effect_indicator_arrow_generator.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

FormationSlotEffectIndicator::FormationSlotEffectIndicator() : arrows(New<EffectIndicatorArrowGenerator>())
{
    arrows->Init(*this);
}

void FormationSlotEffectIndicator::Init(FormationSlot& over, Effect& effect)
{
    slot = &over;
    owner = &effect;
}

void FormationSlotEffectIndicator::Clear()
{
    formationAbilityEffects.Clear();
    HeroStillHasEffects = false;
    slot = nullptr;
    owner = nullptr;
}

void FormationSlotEffectIndicator::AddFormationAbilityEffect(EffectKeyHandler& handler)
{
    formationAbilityEffects.Add(&handler);
}

void FormationSlotEffectIndicator::RemoveFormationAbilityEffect(EffectKeyHandler& handler)
{
    formationAbilityEffects.Remove(&handler);
}

EffectBuffType FormationSlotEffectIndicator::GetBuffOrDebuffForTarget() const
{
    return owner->GetBuffOrDebuffOn(*slot);
}

}
