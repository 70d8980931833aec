/*
 * Draws arrows from a slot to the slots that its hero's formation abilities reach. Init sets the
 * source slot, without which GenerateArrows returns early and Update does nothing. Targets are
 * counted from the base slot, and Update asks for new arrows once that differs from the one used
 * last.
 */
#include "game/battle/formation/formation_slot_arrow_generator.h"

#include "game/battle/formation/arrow_container.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"

namespace game
{

void FormationSlotArrowGenerator::Init(FormationSlot& slot, bool withoutSelf)
{
    Clear();
    source = &slot;
    excludeSelf = withoutSelf;
}

void FormationSlotArrowGenerator::GenerateArrows()
{
    baseSlot = source ? source->GetArrowsBaseSlot() : nullptr;
    Hero* hero = source ? source->GetHero() : nullptr;
    if (!baseSlot || !hero)
        return;
    Set<FormationSlot*> targets;
    // One ability that isn't a debuff is enough for the buff colour, and so is having none. This
    // is settled before the skip below, so an ability without an indicator still counts for the
    // colour.
    bool helps = hero->ActiveFormationAbilities().IsEmpty();
    for (Effect* ability : hero->ActiveFormationAbilities()) {
        helps |= ability->Def().BuffType != EffectBuffType::Debuff;
        if (ability->Def().Properties.Has("no_formation_slot_effect_indicator"_sym))
            continue;
        for (const Ref<EffectKeyHandler>& key : ability->EffectKeyHandlers())
            if (const EffectTargetParams* target = key->GetEffectKeyParams().Target)
                for (IEffectOwner* reached :
                    target->GetTargets(ability, &source->ParentFormation().GameController(), baseSlot))
                    if (FormationSlot* slot = OstvarsObjects::GetThisAs<FormationSlot>(reached))
                        targets.Add(slot);
    }

    std::vector<ArrowData> arrows;
    for (FormationSlot* target : targets)
        if (!excludeSelf || target != baseSlot)
            arrows.push_back({source, target});
    std::vector<IArrowEndpoint*> sources;
    if (!targets.IsEmpty())
        sources.push_back(source);
    arrowContainer->SetArrows(
        std::move(arrows), helps ? ArrowContainer::BuffColor : ArrowContainer::DebuffColor, sources);
}

void FormationSlotArrowGenerator::Update()
{
    if (source && source->GetArrowsBaseSlot() != baseSlot)
        RefreshArrows();
}

}
