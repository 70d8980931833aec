/*
 * Hands out temporary health in rounds. The timer, or the loading of the campaign's data, calls
 * ShieldAll, which picks the heroes that qualify on the effect's slots; Shield then grants each
 * his amount and starts his own cooldown. UpdateCooldown keeps `cooldown` and the cooldowns
 * already running in step with the reductions found on the source hero.
 */
#include "game/effects/generic/temporary_hp_with_cooldown_handler.h"

#include "base/small_copy.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void TemporaryHPWithCooldownHandler::Init(EffectKey& effectKey)
{
    key = &effectKey;
    // The effect's owner, who may be another hero than the key's target; the bench check and the
    // reductions go by him.
    source = key->ParentEffect().Owner();
}

void TemporaryHPWithCooldownHandler::AddEffect()
{
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    timer.Start(
        SafeRead::Float(key->Data(), "interval"_sym, 1), Bind<&TemporaryHPWithCooldownHandler::ShieldAll>(this));
    // The unreduced value has to be in place before UpdateCooldown, which works out its change
    // from it.
    cooldown = SafeRead::Float(key->Data(), "cooldown"_sym, 15);
    cooldowns.Activate();
    listen(source->EffectKeys(), "temporary_hp_cooldown_reduce"_sym,
        Bind<&TemporaryHPWithCooldownHandler::UpdateCooldown>(this));
    listen(campaignEvents->ActiveDataLoaded, Bind<&TemporaryHPWithCooldownHandler::ShieldAll>(this));
    // Takes in reductions that were there before the listening began.
    UpdateCooldown();
}

void TemporaryHPWithCooldownHandler::RemoveEffect()
{
    timer.Stop();
    cooldowns.Deactivate();
}

// A change of the cooldown also changes the cooldowns that run.
void TemporaryHPWithCooldownHandler::UpdateCooldown()
{
    float now = SafeRead::Float(key->Data(), "cooldown"_sym, 15);
    if (key->ParentEffect().EffectBonuses()) {
        const Quad reduction = source->EffectKeys().GetEffectKeyValue("temporary_hp_cooldown_reduce"_sym, {}, 0,
            EffectKeyCombineMode::Additive, {.Controller = controller, .AlwaysAllowFrom = source});
        // A reduction beyond the whole cooldown leaves 0, not a negative time.
        now = std::max(0.f, now - static_cast<float>(reduction));
    }
    // If the cooldown falls from 15 to 12, each running one gets -3; the exchange yields the old
    // value while it stores the new one.
    cooldowns.AddToAll(now - std::exchange(cooldown, now));
}

// Each round starts the timer anew: in a loop, rounds would come a moment before the cooldowns that end with them.
void TemporaryHPWithCooldownHandler::ShieldAll()
{
    // Comes before the bench check, so rounds go on while the source is benched.
    timer.Restart();
    if (source->Benched())
        return;
    const bool alsoHealthy = SafeRead::Bool(key->Data(), "apply_temp_hp_regardless_of_health"_sym);
    const bool alsoItself = SafeRead::Bool(key->Data(), "target_self"_sym);
    // A copy, so the loop holds even if a shield changes the cached targets.
    for (FormationSlot* const slot : base::SmallCopy(key->ParentEffectKeyHandler().GetAllCachedSlotTargets())) {
        Hero* const hero = slot->GetHero();
        if (hero && hero->Type() == HeroType::Hero && (alsoItself || hero != source)
            && (alsoHealthy || hero->Health() < hero->MaxHealth()) && hero->Alive() && !cooldowns.IsOnCooldown(*hero))
            Shield(*slot, *hero);
    }
}

void TemporaryHPWithCooldownHandler::Shield(FormationSlot& slot, Hero& hero)
{
    double amount = FactorFor(hero) * static_cast<double>(key->GetDefaultComputedAmount())
        * static_cast<double>(key->ParentEffectKeyHandler().GetEffectAmountOnTarget(&slot));
    // A limit of 10 caps a hero with 5000 maximum health at 500; without the entry there is no
    // cap.
    if (const auto limit = key->Data()["optional_percent_limit"_sym].As<double>())
        amount = std::min(amount, hero.MaxHealth() * *limit / 100);
    hero.ActivateTemporaryHP(amount, key->Source());
    cooldowns.SetCooldown(hero, cooldown);
}

// The amount for this hero as a factor on the key's amount, which is that for its own hero.
double TemporaryHPWithCooldownHandler::FactorFor(Hero& hero) const
{
    // The key's amount already holds the multipliers for its own target, which would otherwise
    // count twice.
    if (OstvarsObjects::GetThisAs<Hero>(key->Target()) == &hero)
        return 1;
    Effect& effect = key->ParentEffect();
    return static_cast<double>(EffectKey::GetHeroSpecificMultipliers(controller, effect.Def(), &hero, effect.Owner(),
                                   key->Source(), &key->ParentEffectKeyHandler())
        * EffectKey::GetOutgoingMultipliers(controller, effect.Def(), effect.Source(), effect.Owner()));
}

}
