/*
 * Moves monsters from unprimed to primed to electrified and keeps the effect for each state in one
 * of two lists, which the other methods consult. A timer and landed hits prime; a hit on a primed
 * monster can electrify it, and a hit on an electrified one can spread this to primed ones nearby.
 * Each change in the number of electrified monsters has to end in NumberChanged, since the
 * strength of their effects depends on it. That number also sizes the hero's shield. Killed or
 * deactivated monsters leave the lists.
 */
#include "game/effects/heroes/ysvel/ysvel_storm_aura_handler.h"

#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t primedEffect = 335, electrifiedEffect = 336;
constexpr std::int32_t lightningGraphic = 2478, shieldGraphic = 5335;
constexpr float secondsToRetry = 0.5f, secondsBetweenShields = 30, rageRadius = 300;
constexpr double soulStun = 2, rageStun = 0.5; // seconds
constexpr double shieldForEach = 0.1; // of her health

}

double YsvelStormAuraHandler::ValueOf(Symbol key, double base) const
{
    return static_cast<double>(hero->EffectKeys().GetEffectKeyValue(
        key, "amount"_sym, base, EffectKeyCombineMode::Additive, controller->ControllerQueryParams()));
}

// Asks only for keys on the hero herself; those of her parents don't switch an ability on.
bool YsvelStormAuraHandler::HasOwn(Symbol key) const
{
    return hero->EffectKeys().HasEffect(key, ParentMode::DontIncludeParents);
}

void YsvelStormAuraHandler::AddEffect()
{
    using H = YsvelStormAuraHandler;
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    listen(hero->OnAttackLanded, Bind<&H::AttackLanded>(this));
    listen(hero->TempHPChanged, Bind<&H::TempHPChanged>(this));
    listen(campaignEvents->HeroAttackedPreDamage, Bind<&H::HeroAttackedPreDamage>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::Forget>(this));
    // The first priming comes after a full cooldown, not at once. PrimeSome then starts the timer
    // anew each time it runs.
    StartTimer(primeTimer,
        static_cast<float>(ValueOf("reduce_storm_aura_seconds"_sym, SafeRead::Double(Data(), "cooldown"_sym))),
        Bind<&H::PrimeSome>(this));
}

void YsvelStormAuraHandler::RemoveEffect()
{
    primed.Clear(); // their effects have ended
    electrified.Clear();
    // The lists are empty by now, so this only tells the synergy keys that the number has dropped
    // to zero.
    NumberChanged();
}

// --- Priming

void YsvelStormAuraHandler::PrimeSome()
{
    MonsterList others = controller->GetArea().GetActiveMonstersWhere(Bind(this, [this](Monster& monster) {
        return monster.IsAlive() && !monster.Transitioning() && monster.HasParent() && !primed.Contains(&monster)
            && !electrified.Contains(&monster);
    }));
    // Rounded up, so a value of 1.2 primes two monsters.
    const double targets = std::ceil(ValueOf("increase_storm_aura_targets"_sym, 1));
    // Noted before the loop below empties the list. Otherwise priming the last free monster would
    // look like finding none, and the short retry would replace the cooldown.
    const bool anybody = !others.empty() && targets > 0;
    if (hero->Alive() && !hero->Benched())
        for (double left = targets; left > 0 && !others.empty(); --left) {
            Monster* const chosen = *engine::Utils::GetRandom(others);
            // Taken out so that one run can't choose the same monster twice.
            std::erase(others, chosen);
            Prime(*chosen);
        }
    const double cooldown = ValueOf("reduce_storm_aura_seconds"_sym, SafeRead::Double(Data(), "cooldown"_sym));
    StartTimer(primeTimer, anybody ? static_cast<float>(cooldown) : secondsToRetry,
        Bind<&YsvelStormAuraHandler::PrimeSome>(this));
}

void YsvelStormAuraHandler::Prime(Monster& monster)
{
    // Walks a copy, because destroying the effects can change the collection they were found in.
    for (EffectKey* const key : engine::Utils::ToList(monster.EffectKeys().GetEffectsByKey(
             "monster_reduce_damage_ysvel_remove"_sym, ParentMode::DontIncludeParents)))
        key->ParentEffect().UnApplyDestroy();
    ShowLightning(monster);
    // The amount loses its fraction: 12.9 is applied as 12. The effect is kept so that Electrify
    // or Forget can end it later.
    primed[&monster] = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(primedEffect), monster,
        {.Amount = std::trunc(SafeRead::Float(Data(), "amount"_sym)), .Source = hero});
    UserEvents().FireSimpleEvent(*gameInstance, "MonstersPrimedByYsvel"_sym);
}

void YsvelStormAuraHandler::ShowLightning(const Monster& monster) const
{
    if (gameInstance->IsHeadless() || !monster.Parent())
        return;
    const auto lightning = New<engine::DrawableAnimator>();
    lightning->AppendActionLoadGraphic(lightningGraphic);
    lightning->AppendActionSetPosition(monster.Position());
    lightning->AppendActionSetZ(monster.Y() + 1);
    lightning->AppendActionSetParent(monster.Parent());
    lightning->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once, 1);
    lightning->StartAnimation();
}

// --- Hits

void YsvelStormAuraHandler::AttackLanded(HeroAttackInstance& attack, MonsterTarget& target, const DamageResult& result)
{
    Monster* const monster = target.GetMonster();
    if (!monster || !attack.IsRegularHeroAttack() || result.Killed)
        return;
    // One hit takes a monster at most one step. An unprimed one is only primed, even with storm
    // soul; the next hit can electrify it, and only a later one can set off Rage.
    if (electrified.Contains(monster)) {
        if (HasOwn("storm_aura_raging_storm"_sym))
            Rage(*monster);
    } else if (!primed.Contains(monster))
        Prime(*monster);
    else if (HasOwn("storm_aura_storm_soul"_sym)) {
        Electrify({&monster, 1});
        Stun(*monster, "increase_storm_soul_stun_seconds"_sym, soulStun);
    }
}

// Works in two passes over one list of nearby monsters. The primed ones are gathered first,
// because Electrify takes them out of the list being asked, and handing them over together updates
// the number once. The second pass then stuns those just electrified along with those that already
// were.
void YsvelStormAuraHandler::Rage(Monster& around)
{
    const MonsterList near = controller->GetArea().GetMonstersInRange(around.Position(), rageRadius);
    std::vector<Monster*> struck;
    for (Monster* const monster : near)
        if (primed.Contains(monster))
            struck.push_back(monster);
    Electrify(struck);
    for (Monster* const monster : near)
        if (electrified.Contains(monster))
            Stun(*monster, "increase_raging_storm_stun_seconds"_sym, rageStun);
}

void YsvelStormAuraHandler::Stun(Monster& monster, Symbol key, double seconds)
{
    monster.Stun(static_cast<float>(ValueOf(key, seconds)), {}, true, EffectSource(), true);
}

// Each monster passed in must be in the primed list, since its effect there is fetched and ended.
void YsvelStormAuraHandler::Electrify(std::span<Monster* const> struck)
{
    if (struck.empty())
        return;
    for (Monster* const monster : struck) {
        // This reference keeps the effect alive after its entry is removed. The entry goes first,
        // so whatever ending the effect sets off no longer finds the monster primed.
        Ref<Effect> before = primed.Get(monster);
        primed.Remove(monster);
        End(before);
        electrified[monster]
            = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(electrifiedEffect), *monster, {.Source = hero});
    }
    // Comes after the loop so that all the effects, old and new, get the final number.
    NumberChanged();
    StatHandlerInstanced().CountForAccount("YsvelElectrifiedEnemies"_sym, std::ssize(struck));
}

// Gives each electrified monster's effect the same amount: the sum of the storm soul keys times
// the number of electrified monsters. Keys of 50 and 25 with four such monsters make 75 * 4 = 300.
// Here the keys of the hero's parents count as well, unlike in HasOwn.
void YsvelStormAuraHandler::NumberChanged()
{
    Quad forEach;
    for (const EffectKey* const key :
        hero->EffectKeys().GetEffectsByKey("storm_aura_storm_soul"_sym, ParentMode::IncludeParents))
        forEach += key->GetDefaultComputedAmount();
    const Quad amount = forEach * GetNumElectrifiedEnemies();
    // Effects that already have the right amount are left alone, which spares them a needless
    // update.
    for (const auto& [monster, effect] : electrified)
        if (effect && effect->BaseEffectKey().Amount() != amount)
            effect->BaseEffectKey().SetEffectAmount(amount);
    for (EffectKey* const key : engine::Utils::ToList(activeCampaign->EffectKeys().GetEffectsByKey(
             "ysvel_quessan_synergy_contribution"_sym, ParentMode::DontIncludeParents)))
        key->AmountUpdated();
}

// --- Monsters that go

void YsvelStormAuraHandler::MonsterKilled(ActiveCampaignData& campaign, Monster& monster)
{
    // Has to be asked before Forget, which takes the monster out of both lists.
    if (primed.Contains(&monster) || electrified.Contains(&monster))
        UserEvents().FireSimpleEvent(*gameInstance, "PrimedElectrifiedMonstersKilled"_sym);
    Forget(campaign, monster); // the body may lie there for some time
}

// Can run twice for one monster, at its death and when it is deactivated. The second time it is in
// neither list, so nothing is ended or counted again.
void YsvelStormAuraHandler::Forget(ActiveCampaignData&, Monster& monster)
{
    for (Dictionary<Weak<Monster>, Ref<Effect>>* const list : {&primed, &electrified}) {
        if (!list->Contains(&monster))
            continue;
        Ref<Effect> ended = list->Get(&monster);
        list->Remove(&monster);
        End(ended);
        if (list == &electrified)
            NumberChanged();
    }
}

// --- The shield

void YsvelStormAuraHandler::HeroAttackedPreDamage(ActiveCampaignData&, Hero& attacked, Monster& monster)
{
    if (&attacked != hero || !hero->Alive() || shieldCooldown.Active() || !electrified.Contains(&monster)
        || !HasOwn("storm_aura_shielding_storm"_sym))
        return;
    // With 1,000 maximum health and three electrified monsters this is 1,000 * 0.1 * 3 = 300. The
    // attacker is electrified itself, so the number is at least one. There is no upper limit here.
    const double amount = hero->MaxHealth() * shieldForEach * GetNumElectrifiedEnemies();
    // A refused shield changes nothing: the overlay stays as it is and the cooldown doesn't start.
    if (!hero->ActivateTemporaryHP(amount, EffectSource(), {}, false))
        return;
    HideOverlay(shield); // a stronger one takes its place
    OverlayDef look;
    look.OffsetY = -75;
    shield = &ShowOverlay(*hero, shieldGraphic, look, OverlayShowFlags::Slot);
    // Needs no callback, because HeroAttackedPreDamage only asks whether the timer is still
    // active.
    StartTimer(shieldCooldown, secondsBetweenShields, {});
}

void YsvelStormAuraHandler::TempHPChanged(Hero&, double now, double, IEffectSource* from)
{
    if (now <= 0 || from != EffectSource()) // used up, or replaced by another's
        HideOverlay(shield);
}

}
