/*
 * Marks the monsters that the hero hits and lets another hero's hit use up the mark for extra
 * damage. The distracted set and the overlay go together: a monster gets the overlay when it
 * enters the set and loses it when it leaves, be it by the extra damage, death, deactivation or
 * removal of the effect.
 */
#include "game/effects/heroes/zhessil/zhessil_battle_master_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void ZhessilBattleMasterHandler::AddEffect()
{
    using H = ZhessilBattleMasterHandler;
    const Vector2 offset = SafeRead::Vector2(Data(), "distracted_graphic_offset"_sym);
    look.GraphicID = SafeRead::Int(Data(), "distracted_graphic_id"_sym, 20218);
    look.OffsetX = offset.x;
    look.OffsetY = offset.y;
    listen(campaignEvents->AttemptedMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::Calm>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::Calm>(this));
}

void ZhessilBattleMasterHandler::RemoveEffect()
{
    // The set is emptied before the loop, and monsters that no longer exist are skipped.
    for (const Weak<Monster>& monster : std::exchange(distracted, {}))
        if (monster)
            monster->RemoveOverlay(look, false);
}

void ZhessilBattleMasterHandler::MonsterHit(
    ActiveCampaignData& campaign, Hero& attacker, Monster& monster, HeroAttackInstance&, const DamageResult& result)
{
    if (result.Killed)
        return;
    if (&attacker == hero) {
        // Add is true only for a monster that was not marked yet, so repeated hits do not pile up
        // overlays.
        if (distracted.Add(&monster))
            monster.AddOverlay(look);
        return;
    }
    if (!distracted.Contains(&monster))
        return;
    // The extra damage is credited to the hero who used the mark. An amount of 2 at 1000 DPS means
    // 2000.
    monster.DamageMonster(effectKey->GetDefaultComputedAmount() * campaign.UltimateDamageDPS(),
        MonsterDamageCategory::Other, &attacker, {.PopDamage = true, .IgnoreDebuffs = true});
    Calm(campaign, monster);
}

void ZhessilBattleMasterHandler::Calm(ActiveCampaignData&, Monster& monster)
{
    if (distracted.Remove(&monster))
        monster.RemoveOverlay(look, false);
}

}
