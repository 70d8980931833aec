/*
 * Keeps one copied effect for each suitable formation ability of the hero who stands in the target
 * slot. A change of hero discards all copies and builds new ones, while abilities that the hero
 * gains or loses add or remove single copies. The campaign's activation events then switch each
 * copy along with its original. Init must come before AddEffect, which uses the slot at once.
 */
#include "game/effects/generic/duplicate_formation_abilities.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void DuplicateFormationAbilities::Init(
    EffectKey& parent, IEffectSource& effectSource, Hero& from, FormationSlot& slot, double strength)
{
    isUserAction = parent.ParentEffectKeyHandler().IsUserActionEffect;
    copySource = &effectSource;
    sourceHero = &from;
    target = &slot;
    percent = strength;
}

void DuplicateFormationAbilities::AddEffect()
{
    listen(campaignEvents->FormationAbilityActivated, Bind<&DuplicateFormationAbilities::CheckAbilityActive>(this));
    listen(campaignEvents->FormationAbilityDeactivated, Bind<&DuplicateFormationAbilities::CheckAbilityActive>(this));
    listen(target->OnSlotHeroChange, Bind<&DuplicateFormationAbilities::HeroChanged>(this));
    HeroChanged();
}

void DuplicateFormationAbilities::HeroChanged()
{
    // The old hero's copies and subscriptions go first, also when the slot is now empty. His
    // subscriptions are kept apart from the others, so the slot and the campaign are still heard.
    CleanUp();
    copied = target->GetHero();
    if (!copied)
        return;
    // The loop runs over a set of its own, because applying a copy may change the hero's
    // abilities.
    for (Effect* const ability : Set(copied->ActiveFormationAbilities()))
        AddAbility(*ability);
    listenToHero(copied->OnFormationAbilityAdded, Bind<&DuplicateFormationAbilities::AddAbility>(this));
    listenToHero(copied->OnFormationAbilityRemoved, Bind<&DuplicateFormationAbilities::RemoveAbility>(this));
    campaignEvents->FireNewHeroUnderDuplicateFormationAbilities(copySource, *copied);
}

void DuplicateFormationAbilities::CleanUp()
{
    listenToHero.Clear();
    // The dictionary is emptied before the copies end, so an event raised by their end finds no
    // copy to handle a second time.
    for (const auto& [ability, copy] : std::exchange(copies, {}))
        copy->UnApplyDestroy();
}

void DuplicateFormationAbilities::AddAbility(Effect& ability)
{
    const EffectDef& def = ability.Def();
    // Copies are themselves blocked from duplication, so one that is announced as a new ability of
    // this hero isn't copied again.
    if (!def.IsDuplicatable || def.BuffType == EffectBuffType::Debuff || ability.BlockedFromDuplication
        || ability.Owner() == sourceHero || copies.Contains(&ability))
        return;
    const auto copy = New<Effect>(controller, copySource, &ability.Def(), copied, isUserAction);
    copy->SetName(ability.Name());
    copy->SetStaticBonusMult(percent / 100);
    copy->OverrideRequirementChecks = true;
    copy->BlockedFromDuplication = true;
    copy->SetOwner(copied);
    copies[&ability] = copy;
    // The copy must be in the dictionary by now, as CheckAbilityActive looks it up there. It
    // applies the copy at once if the original is already active.
    CheckAbilityActive(*activeCampaign, ability);
}

void DuplicateFormationAbilities::RemoveAbility(Effect& ability)
{
    // This reference keeps the copy alive after the dictionary has dropped it.
    const Ref<Effect> copy = copies.Get(&ability);
    copies.Remove(&ability);
    if (copy)
        copy->UnApplyDestroy();
}

void DuplicateFormationAbilities::CheckAbilityActive(ActiveCampaignData&, Effect& ability)
{
    const Ref<Effect> copy = copies.Get(&ability);
    // The events come for abilities throughout the campaign, so those without a copy are passed
    // over. So is a copy that already matches its original.
    if (!copy || copy->EffectActive() == ability.EffectActive())
        return;
    if (ability.EffectActive())
        copy->CheckRequirementsAndApply();
    else
        copy->UnApplyDestroy();
}

}
