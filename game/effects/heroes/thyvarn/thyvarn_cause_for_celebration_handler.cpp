/*
 * Turns kills into bursts. A kill that qualifies deals a share of its blow to the monsters in
 * range and slows the survivors; those it kills come back through the same kill event, recognized
 * by the shared `bursts` source, and burst too. `alreadyHit` lets a monster be struck once per
 * chain, which makes every chain end, and the next kill by a hero clears it. Along the way, kills,
 * damage and deaths add stacks to a separate effect of the hero.
 */
#include "game/effects/heroes/thyvarn/thyvarn_cause_for_celebration_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

namespace
{

constexpr std::int32_t slowID = 746, confettiGraphic = 9350;

}

void ThyvarnCauseForCelebrationHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
    // One source for all bursts of this handler: MonsterKilled compares against it to tell a
    // burst's kill from others.
    bursts = New<AttackSource>();
}

void ThyvarnCauseForCelebrationHandler::AddEffect()
{
    using H = ThyvarnCauseForCelebrationHandler;
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroDamaged, Bind<&H::HeroDamaged>(this));
    campaignEvents->AddHeroPreKilledListener(0, Bind<&H::HeroDies>(this));
}

void ThyvarnCauseForCelebrationHandler::RemoveEffect()
{
    // This listener is not registered through `listen`, so it has to be taken off by hand, with
    // the same number and binding as in AddEffect.
    campaignEvents->RemoveHeroPreKilledListener(0, Bind<&ThyvarnCauseForCelebrationHandler::HeroDies>(this));
    alreadyHit.Clear();
}

bool ThyvarnCauseForCelebrationHandler::Watches() const
{
    return hero && hero->Alive() && !hero->Benched();
}

// --- Excitement

EffectStacks* ThyvarnCauseForCelebrationHandler::Excitement() const
{
    // The stacks belong to another effect: the first "morbid_excitement" key leads to its parent
    // effect, whose key at index 1 counts. Each step can come up empty, and then nothing is added.
    const EffectKey* const key = hero
        ? hero->EffectKeys().GetEffectsByKey("morbid_excitement"_sym, ParentMode::DontIncludeParents).FirstOrDefault()
        : nullptr;
    const EffectKeyHandler* const counter = key ? key->ParentEffect().GetEffectKeyAtIndex(1) : nullptr;
    return counter ? counter->Stacks() : nullptr;
}

void ThyvarnCauseForCelebrationHandler::Excite(std::int32_t count)
{
    if (EffectStacks* const stacks = Excitement())
        stacks->AddStackCount(count);
}

void ThyvarnCauseForCelebrationHandler::SetMorbidExcitementStacksToMax()
{
    EffectStacks* const stacks = Excitement();
    // Without a maximum, or with one of 0, the stacks stay as they are.
    if (stacks && stacks->MaxStacks() > 0)
        stacks->SetStackCount(static_cast<double>(*stacks->MaxStacks()));
}

void ThyvarnCauseForCelebrationHandler::HeroDamaged(ActiveCampaignData&, Hero& damaged)
{
    // Counts heroes in lower columns than his own, or in no slot. If he stands in column 2, damage
    // in columns 0 and 1 excites him, damage in column 2 does not.
    if (Watches() && (!damaged.Slot() || damaged.SlotColumn() < hero->SlotColumn()))
        Excite(5);
}

void ThyvarnCauseForCelebrationHandler::HeroDies()
{
    if (Watches())
        Excite(100);
}

// --- Bursts

void ThyvarnCauseForCelebrationHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    if (!Watches())
        return;
    // These two come before the question of who killed, so they count for any kill while he
    // watches. A monster that meets both gives 2.
    if (monster.EffectKeys().HasEffect("increase_monster_gold"_sym, ParentMode::DontIncludeParents))
        Excite(1);
    if (monster.IsFavoredFoe())
        Excite(1);
    const bool byBurst = !blow.Hero && blow.Source == bursts;
    // Any hero's kill starts a new chain, even if he is no celebrant and nothing bursts. A killer
    // without a slot passes as a celebrant. Kills by neither a hero nor a burst end here.
    if (blow.Hero) {
        alreadyHit.Clear();
        FormationSlot* const slot = blow.Hero->Slot();
        if (slot && !slot->EffectKeys().HasEffect("thyvarn_celebrant"_sym, ParentMode::DontIncludeParents))
            return;
    } else if (!byBurst) {
        return;
    }
    const Quad factor = hero->EffectKeys().GetEffectKeyValue("inc_morbid_excitement_stacking_values"_sym, {}, 1,
        EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams());
    // With a factor of 2, a burst's kill gives 6 and a hero's 4.
    Excite(static_cast<std::int32_t>(factor * (byBurst ? 3 : 2)));
    ThrowConfetti(monster);
    // A blow of 500 and an amount of 40 make 200. If that kills, its own blow is the basis of the
    // next burst, so the share shrinks along the chain. A blow without damage counts as 0 and
    // leaves just the minimum from Burst.
    Burst(monster, blow.Damage.value_or(0) * SafeRead::Quad(Data(), "amount"_sym) / 100);
    StatHandlerInstanced().CountForAccount("ThyvarnCelebrationExplosions"_sym);
}

void ThyvarnCauseForCelebrationHandler::Burst(Monster& killed, Quad damage)
{
    const Vector2 center = killed.TargetReference().Position();
    const float range = static_cast<float>(SafeRead::Int(Data(), "slow_distance"_sym));
    const Quad leastPart = SafeRead::Quad(Data(), "max_health_percent_min"_sym) / 100;
    const MonsterList struck = controller->GetArea().GetActiveMonstersWhere(Bind(this, [&](Monster& monster) {
        return monster.IsAlive() && !alreadyHit.Contains(&monster)
            && (monster.TargetReference().Position() - center).Length() <= range
            && monster.AvailableForDamage(MonsterDamageCategory::Other);
    }));
    // All are marked before the first is damaged, because a death in the loop below can set off
    // the next burst, which must not strike the same monsters.
    for (Monster* const monster : struck)
        alreadyHit.Add(monster);
    EffectDef* const slow = OstvarsGameDataSet::Instance().GetEffectDefByID(slowID);
    for (Monster* const monster : struck) {
        // With 1000 health and a minimum of 5 percent, a burst of 30 still deals 50.
        const Quad dealt = Quad::Max(monster->MaxHealth() * leastPart, damage);
        if (!monster
                ->DamageMonster(dealt, MonsterDamageCategory::Other, bursts, {.PopDamage = true, .IgnoreDebuffs = true})
                .Killed)
            Begin(slow, *monster, {.Source = bursts});
    }
}

void ThyvarnCauseForCelebrationHandler::ThrowConfetti(Monster& monster) const
{
    if (!monster.Parent() || gameInstance->IsHeadless())
        return;
    PlayOneTimeClip(hero->SkinGraphic("celebration_graphic_id"_sym, confettiGraphic),
        monster.TargetReference().Position(), *monster.Parent());
}

}
