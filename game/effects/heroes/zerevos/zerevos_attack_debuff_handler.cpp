/*
 * Narrows the generic debuff on attack to the latest one: when an attack of the hero that is no
 * ultimate ends, the earlier debuffs are removed and the base class handles the new attack. They
 * also go when he is killed or benched. Apart from that, changes of slots and ability targets run
 * CheckAchievement, which sets a stat once one of his upgrades reaches every slot and each has a
 * hero.
 */
#include "game/effects/heroes/zerevos/zerevos_attack_debuff_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void ZerevosAttackDebuffHandler::AddEffect()
{
    using H = ZerevosAttackDebuffHandler;
    GenericDebuffOnAttackActiveEffectKeyHandler::AddEffect();
    listen(campaignEvents->FormationAbilityTargetsChanged, Bind<&H::CheckAchievement>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    listen(campaignEvents->HeroKilled, Bind<&H::HeroKilled>(this));
}

void ZerevosAttackDebuffHandler::CampaignEvents_HeroAttackEnded(
    ActiveCampaignData& campaign, Hero& attacker, HeroAttackInstance& attack)
{
    // An ultimate leaves the debuffs of the attack before it in place.
    if (&attacker != hero || attack.IsUltimate())
        return;
    // This must come before the base call, or the debuffs of the new attack would be removed with
    // the old.
    DebuffCollectionHandler().RemoveAllActiveEffects();
    GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_HeroAttackEnded(campaign, attacker, attack);
}

void ZerevosAttackDebuffHandler::HeroKilled(ActiveCampaignData&, Hero& killed)
{
    if (&killed == hero)
        DebuffCollectionHandler().RemoveAllActiveEffects();
}

void ZerevosAttackDebuffHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed)
{
    // A move by any hero can fill or empty a slot, so this runs before asking who moved.
    CheckAchievement();
    if (&changed == hero && hero->Benched())
        DebuffCollectionHandler().RemoveAllActiveEffects();
}

void ZerevosAttackDebuffHandler::CheckAchievement()
{
    const Symbol reached = "zerevos_belting_out_bars_of_bardic_inspiration"_sym;
    const std::int32_t upgrade = SafeRead::Int(Data(), "achievement_upgrade_id"_sym);
    // An upgrade id of 0 or less turns the check off, and a stat that has reached 1 is not set
    // again.
    if (upgrade <= 0 || !hero || !hero->Slot() || !gameInstance->IsForgroundInstance()
        || StatHandler().GetStatValue(reached) >= 1)
        return;
    const EffectKeyHandler* const ability = hero->GetUpgradeEffectKeyHandler(upgrade);
    if (!ability)
        return;
    // A set, so that a slot named twice among the targets counts once.
    Set<FormationSlot*> occupied;
    for (IEffectOwner* const target : ability->GetTargets())
        if (FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target); slot && slot->HasHero())
            occupied.Add(slot);
    // Empty slots were left out above, so a formation of 10 slots with 9 heroes falls short even
    // when all 10 are reached.
    if (occupied.Count() == formation->Slots().size())
        StatHandler().SetStatValue(reached, 1, gameInstance);
}

}
