/*
 * Prepares an attack speed effect but applies it only when one of two weapon attacks of the hero
 * meets a monster with damage over time from the companion's attack. The start of his next attack
 * takes it off again, and the same effect object is used each time.
 */
#include "game/effects/heroes/hoskarvel/hoskarvel_cooldown_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"

namespace game
{

namespace
{

constexpr std::int32_t weapon = 63, bothWeapons = 65, companion = 69; // attacks

}

void HoskarvelCooldownHandler::AddEffect()
{
    const double percent = SafeRead::Double(Data(), "cooldown"_sym); // of the usual one
    if (!hero || percent <= 0)
        return;
    // Turns the share of the cooldown into a speed bonus: 50 gives (100 / 50 - 1) * 100 = 100, and
    // 80 gives 25. A share of 0 would divide by zero, so it is refused above.
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromString(base::Concat("base_attack_speed_mult,", (100 / percent - 1) * 100));
    hurry = New<Effect>(controller, EffectSource(), def, hero);
    hurry->SetEffectBonuses(nullptr);
    listen(campaignEvents->AttemptingMonsterHit, Bind<&HoskarvelCooldownHandler::HeroHit>(this));
    listen(hero->OnAttackStarted, Bind<&HoskarvelCooldownHandler::AttackStarted>(this));
}

void HoskarvelCooldownHandler::RemoveEffect()
{
    End(hurry);
}

void HoskarvelCooldownHandler::HeroHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.GetAttackDef();
    // An effect that is already active ends the method too, so an attack that hits several
    // monsters applies it once.
    if (&attacker != hero || !attack.IsRegularHeroAttack() || !def || def->IsUltimate()
        || (def->ID != weapon && def->ID != bothWeapons) || hurry->EffectActive())
        return;
    Set<std::int32_t> bleedsFrom;
    monster.GetDoTAttackSources(bleedsFrom);
    if (bleedsFrom.Contains(companion))
        hurry->CheckRequirementsAndApply();
}

void HoskarvelCooldownHandler::AttackStarted()
{
    if (hurry->EffectActive())
        hurry->UnApply();
}

}
