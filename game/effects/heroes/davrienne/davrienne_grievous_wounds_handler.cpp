/*
 * Counts wounds for each monster and raises the amount of her marks by them. A critical hit on a
 * marked monster adds a wound and refreshes the marks on it, whose amount then passes through
 * Strengthen. The marks become known through the events that the mark handler fires, and a
 * monster's wounds go with its mark, its death or the ability.
 */
#include "game/effects/heroes/davrienne/davrienne_grievous_wounds_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/davrienne/davrienne_mark_for_death_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

void DavrienneGrievousWoundsHandler::AddEffect()
{
    using H = DavrienneGrievousWoundsHandler;
    listen(campaignEvents->AttemptedMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterDies>(this));
    listen(campaignEvents->DavrienneMarkedMonster, Bind<&H::Marked>(this));
    listen(campaignEvents->DavrienneUnmarkedMonster, Bind<&H::Unmarked>(this));
}

void DavrienneGrievousWoundsHandler::RemoveEffect()
{
    // The set is emptied before the loop, which walks over its own copy. Marks whose effect is
    // already gone are skipped.
    for (const Weak<Effect>& mark : std::exchange(marks, {}))
        if (mark)
            mark->RemoveAdditionalCalculation(Bind<&DavrienneGrievousWoundsHandler::Strengthen>(this));
    wounds.Clear();
}

void DavrienneGrievousWoundsHandler::MonsterHit(
    ActiveCampaignData&, Hero&, Monster& monster, HeroAttackInstance& attack)
{
    if (!attack.WasMonsterCrit(monster) || !DavrienneMarkForDeathHandler::IsMonsterMarkedForDeath(hero, monster))
        return;
    Wounds& its = wounds[&monster];
    const double now = formation->PlayedSeconds();
    // The rest is counted for each monster on its own. With a "cooldown_time" of 5, a hit at
    // second 12 makes hits before second 17 count for nothing.
    if (now < its.restUntil)
        return;
    // The rest also begins when the stacks are full, because the stun below is still given then
    // and must keep the same pause.
    its.restUntil = now + SafeRead::Float(Data(), "cooldown_time"_sym);
    if (its.count < SafeRead::Int(Data(), "max_stacks"_sym)) {
        // A copy, so that the event below doesn't depend on the entry behind "its" after the marks
        // have been refreshed.
        const std::int32_t count = ++its.count;
        for (const Weak<Effect>& mark : marks)
            if (mark && mark->DefaultTarget() == &monster)
                mark->RefreshKeyValues();
        if (monster.IsAlive())
            campaignEvents->FireDavrienneGrievousWoundsStackCountChanged(monster, count);
    }
    monster.Stun(SafeRead::Float(Data(), "stun_time"_sym), {}, true, EffectSource(), true);
    UserEvents().FireSimpleEvent(*gameInstance, "DavrienneGrievousWounds"_sym);
}

void DavrienneGrievousWoundsHandler::MonsterDies(ActiveCampaignData&, Monster& monster)
{
    wounds.Remove(&monster);
}

std::int32_t DavrienneGrievousWoundsHandler::GetGrievousStacksOnMonster(Monster& monster) const
{
    return wounds.Get(&monster).count;
}

// --- Marks

void DavrienneGrievousWoundsHandler::Marked(ActiveCampaignData&, Monster&, Effect& mark)
{
    // Only a mark that is new to the set gets the calculation, otherwise one told twice would be
    // strengthened twice.
    if (marks.Add(&mark))
        mark.AddAdditionalCalculation(Bind<&DavrienneGrievousWoundsHandler::Strengthen>(this));
}

void DavrienneGrievousWoundsHandler::Unmarked(ActiveCampaignData&, Monster& monster, Effect& mark)
{
    if (marks.Remove(&mark))
        mark.RemoveAdditionalCalculation(Bind<&DavrienneGrievousWoundsHandler::Strengthen>(this));
    wounds.Remove(&monster);
}

Quad DavrienneGrievousWoundsHandler::Strengthen(EffectKey*, const EffectKeyQueryParams&, IEffectOwner* on, Quad amount)
{
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(on);
    const std::int32_t count = monster ? GetGrievousStacksOnMonster(*monster) : 0;
    // The computed amount is a percentage on top: if MultAmount gives 50 for the count, an amount
    // of 200 becomes 200 * 1.5 = 300.
    return count > 0
        ? amount * (1 + EffectKeyCollection::MultAmount(effectKey->GetDefaultComputedAmount(), count) / 100)
        : amount;
}

}
