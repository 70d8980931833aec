/*
 * Adds up the hero's healing in a saved stat and turns the size of that sum into stacks of another
 * effect key. Live heals and time spent offline both go through Add, which writes the stat and
 * then lets CountDigits renew the stacks. The stacks are derived: RemoveEffect sets them to zero
 * but leaves the sum, from which AddEffect restores them.
 */
#include "game/effects/heroes/basimel/basimel_healing_flame_handler.h"

#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t lesserRestoration = 5572; // upgrade

}

void BasimelHealingFlameHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void BasimelHealingFlameHandler::AddEffect()
{
    // The stat may already hold healing from before, so the stacks must be right without waiting
    // for the next heal.
    CountDigits();
    listen(campaignEvents->HealApplied, Bind<&BasimelHealingFlameHandler::HealApplied>(this));
}

void BasimelHealingFlameHandler::RemoveEffect()
{
    if (EffectStacks* const stacks = BuffStacks())
        stacks->SetStackCount(0);
}

Quad BasimelHealingFlameHandler::AmountHealed() const
{
    return gameInstance->StatHandler().BasimelEffectiveAdventureHealing;
}

void BasimelHealingFlameHandler::Add(Quad healed)
{
    if (healed == 0)
        return;
    StatHandlerInstanced().SetStatValue("BasimelEffectiveAdventureHealing"_sym, AmountHealed() + healed);
    CountDigits();
}

void BasimelHealingFlameHandler::CountDigits() const
{
    // The lower bound keeps a negative order of magnitude from becoming a negative stack count.
    if (EffectStacks* const stacks = BuffStacks())
        stacks->SetStackCount(std::max(0., static_cast<double>(engine::Utils::OrdersOfMagnitude(AmountHealed()))));
}

EffectStacks* BasimelHealingFlameHandler::BuffStacks() const
{
    // Looked up at each use and not kept; callers must expect null when the effect has no such
    // key.
    const EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    return buff ? buff->Stacks() : nullptr;
}

Quad BasimelHealingFlameHandler::PartOfOverhealing() const
{
    const EffectKey* const tailfeathers
        = hero->EffectKeys()
              .GetEffectsByKey("basimel_tailfeather_of_the_phoenix"_sym, ParentMode::IncludeParents)
              .FirstOrDefault();
    // A percentage made into a fraction, so 25 gives 0.25. Without the ability it is 0 and
    // overhealing adds nothing.
    return tailfeathers ? tailfeathers->GetDefaultComputedAmount() / 100 : 0;
}

void BasimelHealingFlameHandler::HealApplied(ActiveCampaignData&, Hero& by, double amount, double counted)
{
    // What counted is taken in full, the rest only in part. Of a heal of 100 with 60 counted and a
    // part of 0.25 this adds 60 + 0.25 * 40 = 70.
    if (&by == hero)
        Add(counted + PartOfOverhealing() * (amount - counted));
}

// Nobody is hurt for long while the party is away, so most of what she gives is too much.
void BasimelHealingFlameHandler::CatchUp(const OfflineSpan& span)
{
    constexpr float usualPart = 0.8f;
    const EffectKeyHandler* const healing = hero->GetUpgradeEffectKeyHandler(lesserRestoration);
    if (!healing)
        return;
    // Only heroes who aren't benched are counted among the targets of the healing ability.
    const auto targets = std::ranges::count_if(healing->GetAllCachedTargets(), [](IEffectOwner* target) {
        const Hero* const healed = OstvarsObjects::GetThisAs<Hero>(target);
        return healed && !healed->Benched();
    });
    // With 10 health a second, 4 targets, 1000 seconds and a part of 0.25 this adds 10 * 4 * 1000
    // * 0.25 * 0.8 = 8000. Without the other ability the product is 0, and Add returns at once.
    Add(healing->GetSampleEffectAmount() * targets * span.IdleSeconds * PartOfOverhealing() * usualPart);
}

}
