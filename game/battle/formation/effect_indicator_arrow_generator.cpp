/*
 * Finds the slots that a bubble's effect comes from and hands the container one arrow from each to
 * the bubble, in a colour that tells the kind of link.
 */
#include "game/battle/formation/effect_indicator_arrow_generator.h"

#include "game/battle/formation/arrow_container.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_effect_indicator.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_requirement.h"

namespace game
{

void EffectIndicatorArrowGenerator::GenerateArrows()
{
    Effect* effect = bubble->Owner();
    // RefreshArrows has cleared the container already, so leaving here shows no arrows.
    if (!effect)
        return;
    FormationSlot* const owner = effect->GetOwnerFormationSlot();
    Color color
        = effect->Def().BuffType == EffectBuffType::Debuff ? ArrowContainer::DebuffColor : ArrowContainer::BuffColor;
    // A set, so a slot that meets two requirements gets one arrow.
    Set<FormationSlot*> from;
    for (const Ref<EffectRequirement>& requirement : effect->Def().Requirements)
        for (FormationSlot* slot :
            bubble->Slot()->ParentFormation().GetFormationRequirementSlots(effect, *requirement, owner))
            from.Add(slot);
    // Requirement slots outrank the owner, and their colour replaces even that of a debuff.
    if (!from.IsEmpty())
        color = ArrowContainer::RequirementColor;
    else if (owner)
        from.Add(owner);

    std::vector<ArrowData> arrows;
    for (FormationSlot* slot : from)
        arrows.push_back({slot, bubble});
    arrowContainer->SetArrows(std::move(arrows), color, {});
}

}
