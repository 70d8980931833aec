/*
 * Keeps the amount of an effect key equal to the shortest base attack cooldown among the hero and
 * the non-escort heroes whom the effect targets. Changed attacks, attack times and slots, and a
 * timer that looks every second, all lead to the same recalculation, which writes the key only
 * when the minimum has moved. Writing it can change cooldowns again, so a flag keeps the
 * recalculation from entering itself.
 */
#include "game/effects/heroes/fizzet/fizzet_base_attack_cooldown_override_handler.h"

#include "base/scoped.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void FizzetBaseAttackCooldownOverrideHandler::AddEffect()
{
    using H = FizzetBaseAttackCooldownOverrideHandler;
    if (!hero)
        return;
    Update();
    for (const Weak<IEffectOwner>& holder : effectKey->Collections()) // an effect announces no amounts while it begins
        holder->EffectKeys().FireEffectKeyAmountChanged(*effectKey);
    listen(campaignEvents->HeroAttackChanged, Bind<&H::AttackChanged>(this));
    listen(campaignEvents->HeroAttackTimeChanged, Bind<&H::AttackChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::SlotChanged>(this));
    // No event tells when the cooldowns that it overrides change, so it looks every second.
    StartTimer(again, 1, Bind<&H::Update>(this), engine::Repeat::Loop);
}

void FizzetBaseAttackCooldownOverrideHandler::AttackChanged(ActiveCampaignData&, Hero& of, AttackDef* attack)
{
    const AttackAnimationInfo* const info = attack ? attack->AnimationInfo() : nullptr;
    // An attack that is null or has no animation info counts as not dynamic and still updates. For
    // a dynamic one the timer has to suffice.
    if (!of.IsEscort() && !(info && info->AllData.Has("dynamic_cooldown"_sym)))
        Update();
}

void FizzetBaseAttackCooldownOverrideHandler::SlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (!moved.IsEscort())
        Update();
}

void FizzetBaseAttackCooldownOverrideHandler::Update()
{
    if (updating)
        return;
    const base::Scoped once(updating, true);
    // With 5 seconds for himself and targets at 4.5 and 6, the result is 4.5; without targets it
    // is his own cooldown.
    float fastest = hero->GetBaseAttackCooldownTime(false);
    for (IEffectOwner* const target : effect->GetAllTargets())
        if (const Hero* const reached = target->AsHero(); reached && !reached->IsEscort())
            fastest = std::min(fastest, reached->GetBaseAttackCooldownTime(false));
    if (parentEffectKeyHandler->Amount() == fastest)
        return;
    effect->CustomDescriptionData().Set("amount"_sym, fastest);
    parentEffectKeyHandler->SetEffectAmount(fastest);
}

}
