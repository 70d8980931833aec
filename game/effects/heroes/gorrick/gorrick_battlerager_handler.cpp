/*
 * Remembers which living monsters the hero's attacks have hit and, when a base attack of his ends
 * on one of them, may by chance clear the cooldown of his base attack. Attacks of other kinds fill
 * the set too, but bring no such chance. Kills and deactivations take monsters out of the set
 * again.
 */
#include "game/effects/heroes/gorrick/gorrick_battlerager_handler.h"

#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void GorrickBattleragerHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackEnded, Bind<&GorrickBattleragerHandler::AttackEnded>(this));
    listen(campaignEvents->MonsterKilled, Bind<&GorrickBattleragerHandler::Forget>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&GorrickBattleragerHandler::Forget>(this));
}

void GorrickBattleragerHandler::Forget(ActiveCampaignData&, Monster& monster)
{
    struck.Remove(Weak<Monster>(&monster));
}

void GorrickBattleragerHandler::AttackEnded(ActiveCampaignData&, Hero& by, HeroAttackInstance& attack)
{
    if (&by != hero)
        return;
    bool again = false;
    for (Monster* const monster : attack.GetHitMonsters()) {
        // Tested before the monster is added below, so that a first hit doesn't count as a
        // repeated one.
        again = again || struck.Contains(Weak<Monster>(monster));
        if (monster->IsAlive())
            struck.Add(monster);
    }
    AttackDef* const next = hero->BaseAttack();
    // With an amount of 25 a draw above 0.25 ends here, so about one attack in four goes on.
    if (!again || !attack.IsBaseAttack() || !next
        || engine::Utils::RandomDouble() > static_cast<double>(effectKey->GetDefaultComputedAmount() / 100))
        return;
    next->SetCooldownTimer(0);
    campaignEvents->FireHeroAttackTimeChanged(*hero, next);
}

}
