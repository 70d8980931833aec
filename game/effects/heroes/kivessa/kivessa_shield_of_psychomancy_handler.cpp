#include "game/effects/heroes/kivessa/kivessa_shield_of_psychomancy_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

namespace
{

constexpr std::int32_t countedAttack = 402, attackKey = 2;

}

void KivessaShieldOfPsychomancyHandler::AddEffect()
{
    KivessaStanceAbility::AddEffect();
    listen(campaignEvents->HeroAttackEnded, Bind<&KivessaShieldOfPsychomancyHandler::HeroAttackEnded>(this));
}

void KivessaShieldOfPsychomancyHandler::Switch(bool on)
{
    KivessaStanceAbility::Switch(on);
    if (EffectKeyHandler* const attack = effect->GetEffectKeyAtIndex(attackKey); attack && on)
        attack->ApplyEffect();
    else if (attack)
        attack->UnapplyEffect(UnapplyReason::MayReturn);
}

void KivessaShieldOfPsychomancyHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && IsManualEffectApplied() && attack.GetAttackDef()->ID == countedAttack)
        SetStacks(attack.HitMonsterCount());
}

void KivessaShieldOfPsychomancyHandler::SetStacks(std::int32_t count) const
{
    if (EffectStacks* const stacks = Switched() ? Switched()->Stacks() : nullptr)
        stacks->SetStackCount(count);
}

}
