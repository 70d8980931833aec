/*
 * Keeps the stacks of the effect's second key equal to the number of heroes whom the chosen
 * specializations leave out, added up over those specializations. Changes of slots, upgrades and
 * key amounts don't count at once but go through one short timer, which then runs Count. Count
 * works the sum out anew from the formation, so no earlier total has to be kept right.
 */
#include "game/effects/heroes/varrathon/varrathon_adaptable_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void VarrathonAdaptableHandler::AddEffect()
{
    using H = VarrathonAdaptableHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroSlotChanged, Bind<&H::CountSoon>(this));
    listen(campaignEvents->UpgradePurchased, Bind<&H::CountSoon>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    CountSoon();
}

void VarrathonAdaptableHandler::RemoveEffect()
{
    if (EffectStacks* const stacks = Stacks())
        stacks->SetStackCount(0);
}

EffectStacks* VarrathonAdaptableHandler::Stacks() const
{
    const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(1);
    return buff ? buff->Stacks() : nullptr;
}

void VarrathonAdaptableHandler::CountSoon()
{
    StartTimer(delay, 1, Bind<&VarrathonAdaptableHandler::Count>(this));
}

void VarrathonAdaptableHandler::AmountChanged(EffectKeyCollection&, EffectKey& changed)
{
    // Null when the key doesn't come from an upgrade; isIt then matches nothing.
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(changed.Source());
    const auto isIt = [upgrade](const UpgradeDef* chosen) { return upgrade && chosen->ID == upgrade->ID; };
    if (std::ranges::any_of(hero->GetChosenSpecializationUpgrades(), isIt))
        CountSoon();
}

void VarrathonAdaptableHandler::Count()
{
    const auto heroes = static_cast<std::int64_t>(formation->GetNonEscortHeroes().size());
    std::int64_t others = 0;
    for (const UpgradeDef* const chosen : hero->GetChosenSpecializationUpgrades()) {
        const EffectStacks* const suited = hero->GetUpgradeEffectStacks(chosen->ID);
        // With 8 heroes and two specializations that suit 3 and 5 of them, 5 + 3 gives 8 stacks.
        // One without stacks suits nobody and adds all 8.
        others += heroes - (suited ? suited->StackCount() : 0);
    }
    if (EffectStacks* const stacks = Stacks())
        stacks->SetStackCount(static_cast<double>(others));
}

}
