/*
 * At each run this action heals or hurts whoever stands on its slot at that moment. AmountChanged
 * turns the amount of the key into a value, and the callbacks set by Start ask the key for a new
 * amount when the hero on the slot or the bonuses of the healer change. Execute tests healer and
 * target and passes the amount to Hurt or Heal. The key is held weakly, so it may be gone by the
 * time Execute or Stop runs.
 */
#include "game/effects/generic/slot_heal_or_damage_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

// Without bonuses the range is empty, so callers needn't test for them.
EffectKeyRange BonusHealthKeys(const Effect& effect)
{
    const EffectKeyCollection* const bonuses = effect.EffectBonuses();
    return bonuses ? bonuses->GetEffectsByKey("next_heal_is_bonus_health"_sym, ParentMode::IncludeParents,
                         &effect.Controller()->ControllerQueryParams())
                   : EffectKeyRange();
}

}

SlotHealOrDamageHandler::SlotHealOrDamageHandler(EffectKey& key, FormationSlot& slot, SlotHealthChange change)
    : key(&key),
      slot(slot),
      change(std::move(change)),
      extraTicks(SafeRead::Int(key.Data(), "heal_over_time_ticks"_sym) - 1)
{
    Active = true;
    Priority = 99; // runs after actions that only hurt
    // Sets the value at once, so that a first run doesn't work with zero.
    SlotHealOrDamageHandler::AmountChanged(key.GetDefaultComputedAmount());
}

void SlotHealOrDamageHandler::AmountChanged(Quad amount)
{
    // A percentage becomes a part, 15 turning into 0.15, which Execute multiplies by the greatest
    // health; other amounts are health already.
    value = static_cast<double>(change.IsPercent ? amount / 100 : amount);
}

Effect* SlotHealOrDamageHandler::FromEffect() const
{
    return key ? &key->ParentEffect() : nullptr;
}

void SlotHealOrDamageHandler::Start()
{
    slot.OnSlotHeroChange.Add(Bind<&SlotHealOrDamageHandler::AmountMayHaveChanged>(this));
    if (Hero* const healer = OstvarsObjects::GetThisAs<Hero>(key->Source()))
        healer->EffectKeys().AddCallback(
            "outgoing_effect_bonuses_mod"_sym, Bind<&SlotHealOrDamageHandler::AmountMayHaveChanged>(this));
}

// Takes off the very bindings that Start added, so the two methods must change together.
void SlotHealOrDamageHandler::Stop()
{
    slot.OnSlotHeroChange.Remove(Bind<&SlotHealOrDamageHandler::AmountMayHaveChanged>(this));
    if (Hero* const healer = key ? OstvarsObjects::GetThisAs<Hero>(key->Source()) : nullptr)
        healer->EffectKeys().RemoveCallback(
            "outgoing_effect_bonuses_mod"_sym, Bind<&SlotHealOrDamageHandler::AmountMayHaveChanged>(this));
}

void SlotHealOrDamageHandler::AmountMayHaveChanged()
{
    if (key)
        key->AmountUpdated();
}

// A lost key, a dead healer or an amount of zero gives false, while an empty slot or a hero to
// whom it doesn't apply gives true. A source that isn't a hero doesn't prevent the tick.
bool SlotHealOrDamageHandler::Execute(OstvarsGameController&, bool)
{
    const Hero* const from = key ? OstvarsObjects::GetThisAs<Hero>(key->Source()) : nullptr;
    if (!key || (from && !from->Alive()))
        return false;
    Hero* const hero = slot.GetHero();
    if (!hero || !Applies(*hero))
        return true;
    // The modifier sees the part, not the health: if it doubles 0.15, a hero with 200 greatest
    // health gets 60.
    const double changed = change.Modifier ? change.Modifier(value) : value;
    const double amount = change.IsPercent ? changed * hero->MaxHealth() : changed;
    if (amount == 0)
        return false;
    if (change.Hurts)
        Hurt(*hero, amount);
    else
        Heal(*hero, amount);
    return true;
}

// Changes the counter, so call it once per tick. With 3 ticks, a condition that holds on the first
// and then fails still lets the second and third through, but not the fourth. Whenever it holds,
// the extra ticks are refilled.
bool SlotHealOrDamageHandler::Applies(const Hero& hero)
{
    if (hero.IsEscort() || hero.MaxHealth() == 0)
        return false;
    if (!change.Condition || change.Condition()) {
        extraTicksLeft = extraTicks;
        return true;
    }
    return extraTicksLeft > 0 && extraTicksLeft-- > 0;
}

void SlotHealOrDamageHandler::Hurt(Hero& hero, double amount) const
{
    // Changes the health directly, so neither the source nor the options for DamageHero below come
    // into play.
    if (change.Unblockable) {
        hero.ChangeHealthBy(-amount, false, nullptr, true);
        return;
    }
    const Json& description = key->ParentEffect().Def().DescriptionData;
    // The hit is played unless the description says otherwise.
    const bool playHit = !description.Has("play_hero_hit"_sym) || SafeRead::Bool(description, "play_hero_hit"_sym);
    slot.DamageHero(amount, key->Source(), HeroDamageType::Other, {.HeroPopDamage = true, .PlayHit = playHit});
}

void SlotHealOrDamageHandler::Heal(Hero& hero, double amount) const
{
    Effect& effect = key->ParentEffect();
    // Tested first, so temporary health takes precedence even for an unblockable heal. The keys
    // stay in place here, because other slots may still need them in this tick.
    if (BonusHealthKeys(effect).Any()) {
        hero.ActivateTemporaryHP(amount, effect.Source());
        return;
    }
    if (!change.Unblockable) {
        slot.HealHero(amount, &effect);
        return;
    }
    // This way goes round HealHero, so the heal is reported here. A heal of 50 that lifts health
    // from 180 to 200 is reported as 50 with 20 gained.
    const double before = hero.Health();
    hero.ChangeHealthBy(amount, false, nullptr, false);
    if (Hero* const from = OstvarsObjects::GetThisAs<Hero>(effect.Source())) {
        const double gained = std::max(0.0, hero.Health() - before);
        effect.ActiveCampaign()->EventDispatcher().FireHealApplied(*from, amount, gained, hero);
        from->PerformedHeal(hero, amount, gained);
    }
}

// Heals that became temporary health do so in one tick only, on all slots of the effect.
void SlotHealOrDamageHandler::PerFromEffectPostTimerHandler(OstvarsGameController& controller)
{
    if (const Effect* const effect = FromEffect())
        for (EffectKey* const spent : BonusHealthKeys(*effect).ToList())
            controller.ActiveCampaign().RemoveEffectKey(*spent);
}

}
