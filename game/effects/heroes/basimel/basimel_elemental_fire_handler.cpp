/*
 * Keeps one fire for each burning monster in a dictionary that the methods share. The end of an
 * ordinary attack and the damage of an ultimate both lead to AddStacks, which lights a fire if
 * there is none and raises the stack count of its effect. The fire's looping timer calls Burn,
 * whose damage grows with that count. Age, the monster's leaving and the removal of the effect
 * lead to PutOut, which ends timer, counter and effect together.
 */
#include "game/effects/heroes/basimel/basimel_elemental_fire_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/number_overlay.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

namespace
{

constexpr std::int32_t breathOfThePhoenix = 5576; // upgrade
constexpr std::int32_t counterGraphic = 10151;

}

// A fire on a monster; its effects are fixed when it begins.
struct BasimelElementalFireHandler::Fire : base::Object {
    // The count is kept nowhere else than in the effect's stacks, so the ticks and the raised
    // damage go by the same number.
    std::int64_t Stacks() const { return weakness->BaseEffectKey().Stacks()->StackCount(); }

    Ref<Effect> weakness;
    Quad damage; // of a tick, for each stack
    float seconds = 0; // since the last stack was added, in whole ticks
    engine::SimpleTimer ticker;
    OverlayDef overlay;
    Ref<NumberOverlay> counter; // none as long as nobody sees the party
};

void BasimelElementalFireHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void BasimelElementalFireHandler::AddEffect()
{
    using H = BasimelElementalFireHandler;
    listen(campaignEvents->MonsterDamaged, Bind<&H::MonsterDamaged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterGone>(this));
}

void BasimelElementalFireHandler::RemoveEffect()
{
    // The loop runs over a copy, because PutOut removes entries from the dictionary itself.
    for (const auto& [monster, fire] : Dictionary(fires))
        if (monster)
            PutOut(*monster);
    // Drops the entries whose monster no longer exists, which the loop passed over.
    fires.Clear();
}

// One stack without the upgrade. With it the effect's "amount" decides, and 2 is used if the
// effect or the value is absent.
std::int32_t BasimelElementalFireHandler::StacksPerHit() const
{
    if (!hero->IsUpgradePurchased(breathOfThePhoenix))
        return 1;
    const EffectKey* const breath
        = hero->EffectKeys()
              .GetEffectsByKey("basimel_breath_of_the_phoenix"_sym, ParentMode::IncludeParents)
              .FirstOrDefault();
    return breath ? SafeRead::Int(breath->Data(), "amount"_sym, 2) : 2;
}

void BasimelElementalFireHandler::AttackEnded(ActiveCampaignData&, Hero& by, HeroAttackInstance& attack)
{
    // Ultimates are counted in MonsterDamaged; without this test their hits would count twice.
    if (&by != hero || attack.IsUltimate())
        return;
    for (Monster* const monster : attack.GetHitMonsters())
        if (monster->IsAlive())
            AddStacks(*monster, StacksPerHit());
}

void BasimelElementalFireHandler::MonsterDamaged(
    ActiveCampaignData&, Monster& monster, Quad, Quad, IEffectSource* source)
{
    // A source that isn't a hero's attack gives null here and adds nothing. An ultimate adds one
    // stack for each damage event, whatever StacksPerHit says.
    const auto* const attack = OstvarsObjects::GetThisAs<HeroAttackInstance>(source);
    if (attack && attack->GetHero() == hero && attack->IsUltimate() && monster.IsAlive())
        AddStacks(monster, 1);
}

void BasimelElementalFireHandler::AddStacks(Monster& monster, std::int32_t count)
{
    if (!Active())
        return;
    // The Ref held here keeps the fire alive to the end of the method, even if its entry is
    // removed while the stacks are added.
    Ref<Fire> fire = fires.Get(&monster);
    if (!fire)
        fire = Ignite(monster);
    // Any new stack starts the time limit anew for the whole fire, not for that stack alone.
    fire->seconds = 0;
    if (!fire->counter && !gameInstance->IsHeadless()) // the party may have come to the screen since it began
        ShowCounter(monster, *fire);
    EffectStacks& stacks = *fire->weakness->BaseEffectKey().Stacks();
    stacks.AddStackCount(count); // a listener may put out the fire
    if (fire->counter)
        fire->counter->SetNumber(static_cast<double>(stacks.StackCount()));
}

Ref<BasimelElementalFireHandler::Fire> BasimelElementalFireHandler::Ignite(Monster& monster)
{
    const auto fire = New<Fire>();
    fires[&monster] = fire;
    Json stacking;
    // AddStacks does the counting, so the effect is set to manual stacking and takes only its
    // limit from the data.
    stacking.Set("manual_stacking"_sym, true);
    stacking.Set("max_stacks"_sym, SafeRead::Int(Data(), "debuff_max_stacks"_sym));
    fire->weakness = Begin(EffectDef::GetEffectDefFromString("increase_monster_damage", stacking), monster,
        {.Amount = effectKey->GetDefaultComputedAmount(), .Source = hero});
    // Fixed now, so later changes to her attack don't reach a fire that burns already. With attack
    // damage 1000 and "dot_percent" 50 a tick deals 500 for each stack, so 1500 at three stacks.
    if (AttackDef* const attack = hero->BaseAttack())
        fire->damage = hero->AttackDamage(*attack) * SafeRead::Float(Data(), "dot_percent"_sym) / 100;
    // The fire owns the timer that keeps this callback, so a strong Ref in it would keep the fire
    // alive for good. The Ref taken during the call lets Burn put the fire out and still return
    // into a living object.
    StartTimer(fire->ticker, SafeRead::Float(Data(), "dot_tick_rate"_sym),
        Bind(this,
            [this, burning = Weak(&monster), weak = Weak(fire.Get())] {
                if (const Ref<Fire> held = weak.Get(); held && burning)
                    Burn(*burning, *held);
            }),
        engine::Repeat::Loop);
    return fire;
}

void BasimelElementalFireHandler::ShowCounter(Monster& monster, Fire& fire)
{
    fire.counter = New<NumberOverlay>(counterGraphic, "Zhavarr14");
    fire.overlay.ManualGraphic = "basimel_debuff";
    // A third of the figure's height, at most 150: a height of 300 gives -100, one of 600 gives
    // -150.
    fire.overlay.OffsetY = -std::min(monster.MonsterGraphic().Height() / 3, 150.f);
    monster.AddOverlay(fire.overlay).SetManualGraphic(*fire.counter);
}

void BasimelElementalFireHandler::Burn(Monster& monster, Fire& fire)
{
    if (!monster.IsAlive())
        return;
    const DamageResult result = monster.DamageMonster(
        fire.damage * fire.Stacks(), MonsterDamageCategory::Other, hero, {.NumUniqueHits = 0, .PopDamage = true});
    if (result.Killed)
        campaignEvents->FireDOTKilledMonster(monster, hero);
    // Age grows by one tick length at a time. With ticks of 2 seconds and a limit of 5 the sums
    // are 2, 4 and 6, so the fire goes out at the third tick. If the blow above has already put it
    // out, PutOut finds no entry and returns.
    fire.seconds += fire.ticker.Duration();
    if (fire.seconds >= SafeRead::Float(Data(), "debuff_time_limit"_sym))
        PutOut(monster);
}

void BasimelElementalFireHandler::PutOut(Monster& monster)
{
    const Ref<Fire> fire = fires.Get(&monster);
    if (!fire)
        return;
    // The entry goes first, so a call that comes back here while the effect ends finds nothing to
    // do. The local Ref keeps the fire alive for the lines below.
    fires.Remove(Weak<Monster>(&monster));
    fire->ticker.Stop();
    if (fire->counter)
        monster.RemoveOverlay(fire->overlay, false);
    End(fire->weakness);
}

}
