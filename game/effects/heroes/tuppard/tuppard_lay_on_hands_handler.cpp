/*
 * After each non-ultimate attack of the hero himself, heals the most damaged of the living heroes
 * in the formation, escorts left out. Nothing happens unless the worst of them is below a
 * threshold from the effect's data. Further targets come from another key on the hero, and
 * GetHealAmount tells other code the same amount that the healing uses.
 */
#include "game/effects/heroes/tuppard/tuppard_lay_on_hands_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

#include <map>

namespace game
{

double TuppardLayOnHandsHandler::GetHealAmount(Hero* hero)
{
    const auto* const ability = GetHandler<TuppardLayOnHandsHandler>(hero);
    return ability ? ability->HealAmount() : 0;
}

double TuppardLayOnHandsHandler::HealAmount() const
{
    return static_cast<double>(effectKey->GetDefaultComputedAmount() / 100);
}

void TuppardLayOnHandsHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackEnded, Bind<&TuppardLayOnHandsHandler::AttackEnded>(this));
}

void TuppardLayOnHandsHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && attack.GetAttackDef() && !attack.GetAttackDef()->IsUltimate())
        HealMostDamaged();
}

void TuppardLayOnHandsHandler::HealMostDamaged()
{
    // A map sorts by its key, so the walk below goes from the most hurt to the healthiest.
    std::map<double, FormationSlot*> byHealth; // of several who are equally hurt only the first
    for (FormationSlot* const slot : formation->Slots())
        if (const Hero* const one = slot->GetHero(); one && !one->IsEscort() && one->Alive())
            byHealth.emplace(one->HealthPercent(), slot);
    // Health counts 1 as full, so a percentage such as 50 becomes 0.5.
    const double threshold = SafeRead::Int(Data(), "health_precent_threshold"_sym) / 100.;
    if (byHealth.empty() || byHealth.begin()->first >= threshold)
        return;
    std::int32_t count = 1;
    for (const EffectKey* const more : hero->EffectKeys().GetEffectsByKey("tuppard_health_kick_additional_targets"_sym,
             ParentMode::IncludeParents, &controller->ControllerQueryParams()))
        count += static_cast<std::int32_t>(more->GetBaseAmount());
    // Only the first had to be below the threshold. With 0.5 and two targets, healths of 0.4, 0.8
    // and 1 heal the first two; three targets would stop at the full one.
    for (const auto& [health, slot] : byHealth) {
        if (health >= 1)
            return;
        slot->HealHero(HealAmount(), effect);
        if (--count < 1)
            return;
    }
}

}
