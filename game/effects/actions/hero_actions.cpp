/*
 * Carries out the one-time actions on heroes, their formation slots and the campaign's gold:
 * damage, healing, temporary health, cooldowns, stacks and changes of place. Each action takes its
 * numbers from the call, be it from the parameters of the effect string, counted from 1, or from
 * the effect's JSON data, then finds its heroes and changes them directly. Percentages arrive as
 * numbers like 25 and are divided by 100 before use. A target that is missing or of the wrong kind
 * is skipped without a message. A projectile hit and a Swap may finish after the call has
 * returned.
 */
#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/actions/seconds_worth_of_play_action.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/effect_trigger_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/battle_text.h"
#include "game/visuals/effects/float_text.h"
#include "game/visuals/projectiles/projectile_manager.h"
#include "game/visuals/projectiles/projectile_shot.h"

namespace game::InstantActions
{

namespace
{

constexpr std::int32_t wizzik = 43; // his ultimate's timer runs the other way

// Takes a fraction, not a percentage, so callers divide by 100 first: 0.25 costs a hero with 400
// maximum health 100.
void Damage(Hero& hero, double part, const ActionCall& call)
{
    hero.TakeDamage(hero.MaxHealth() * part, &call.Controller.ActiveCampaign(), HeroDamageType::Other);
}

UserInstanceHeroHandler& Heroes(const ActionCall& call)
{
    return call.Controller.GameInstance().HeroHandler();
}

}

// --- Gold

void SpendGold(const ActionCall& call)
{
    ActiveCampaignData& campaign = call.Controller.ActiveCampaign();
    // Spending is adding a negative amount: 25 percent of 2000 gold adds -500.
    campaign.AddGold(-campaign.Gold() * (call.Real(1) / 100), true);
}

void StealGold(const ActionCall& call)
{
    ActiveCampaignData& campaign = call.Controller.ActiveCampaign();
    // Worked out before the gold changes, because the floating text below shows the same number.
    // The Max keeps a share above 100 percent from leaving the campaign in debt.
    const Quad stolen = campaign.Gold() * (call.Real(1) / 100);
    campaign.SetGold(Quad::Max(0, campaign.Gold() - stolen));

    engine::Drawable& layer = call.Controller.GameScreen().GooberFlyLayer();
    // The text starts at the middle of the screen, or 80 above the thief if a monster is the
    // source. Both are global positions, so a single conversion to the layer serves either case.
    Vector2 place = engine::EngineSettings::Instance().ScreenSize() / 2;
    if (Monster* const thief = call.SourceMonster())
        place = thief->LocalToGlobal({0, 0}) - Vector2{0, 80};
    place = layer.GlobalToLocal(place);
    const std::string text
        = base::Concat(engine::Utils::FormatBigNumber(stolen), " ", Text("gold_stolen"_sym, "Gold Stolen"));
    New<FloatText>()->Play(text, BattleText::Taken, {std::trunc(place.x), std::trunc(place.y)}, {}, layer);
}

void SecondsWorthOfPlay(const ActionCall& call)
{
    // The key's ending is not passed on; just the whole number in the first parameter and the user
    // flag decide what happens.
    SecondsWorthOfPlayAction(call.Whole(1)).Execute(call.Controller, call.IsUserAction);
}

// --- Damage

void DamageHero(const ActionCall& call)
{
    // Damage is given as a negative change of health: 10 percent of 500 is -50. Unlike the other
    // percentage hits here, it does not go through TakeDamage.
    if (Hero* const hero = call.TargetHero())
        hero->ChangeHealthBy(-hero->MaxHealth() * call.Real(1) / 100, true, call.Source(), true);
}

void DamageHeroByMonster(const ActionCall& call)
{
    Hero* const hero = call.TargetHero();
    Monster* const monster = call.SourceMonster();
    const double part = call.Real(1) / 100;
    const bool withEffects = base::EqualsIgnoringCase(base::Trim(call.Text(2)), "true");
    // The second parameter has to read true or false, in upper or lower case and with spaces
    // allowed around it. Any other text cancels the action rather than counting as false.
    if (!hero || !monster || (!withEffects && !base::EqualsIgnoringCase(base::Trim(call.Text(2)), "false")))
        return;
    const Json& data = call.Data();
    // Without a projectile in the data the damage falls at once; otherwise it waits for the
    // callback below.
    if (!data.Has("projectile"_sym)) {
        monster->DamageHeroByMonsterDamagePercent(hero, part, withEffects);
        return;
    }
    // The projectile aims at the graphic of the hero's slot, so a hero without a slot cannot be
    // shot at.
    if (!hero->Slot())
        return;
    const Ref<CharacterTarget> target = New<CharacterTarget>(hero->Slot()->HeroGraphic());
    ProjectileShot shot{.Source = monster, .Details = data["projectile_details"_sym]};
    // Runs when the shot lands, so everything is looked up afresh. The weak reference drops the
    // damage if the monster is gone, and the hero hit is whoever then holds the slot of the struck
    // character, not necessarily the one aimed at.
    shot.DamageCallback = Bind(monster, [monster = Weak<Monster>(monster), target, part, withEffects] {
        FormationCharacter* const struck = target->GetCharacter();
        FormationSlot* const slot = struck ? struck->ParentSlot() : nullptr;
        if (monster && slot && slot->GetHero())
            monster->DamageHeroByMonsterDamagePercent(slot->GetHero(), part, withEffects);
    });
    const Vector2 from = monster->Position()
        + Vector2(SafeRead::Float(data, "projectile_x"_sym), SafeRead::Float(data, "projectile_y"_sym));
    ProjectileManager::Instance().FireProjectile(call.Controller, SafeRead::GetSymbol(data, "projectile"_sym),
        {std::trunc(from.x), std::trunc(from.y)}, call.Controller.GameScreen().CharacterLayer(), *target, shot);
}

void DamageAllHeroes(const ActionCall& call)
{
    // SampleAmount is called once for each slot, so if it varies, the heroes lose different
    // shares.
    for (FormationSlot* const slot : call.TargetSlotsWithLivingHeroes())
        Damage(*slot->GetHero(), call.SampleAmount() / 100, call);
}

void DamageTargets(const ActionCall& call)
{
    // The base slot stays null without an owner. Target and percentage both come from the effect's
    // data, not from the parameters.
    FormationSlot* const base = call.Owner() ? call.Owner()->Slot() : nullptr;
    for (FormationSlot* const slot : call.Controller.GetFormation().ProcessTargetsFromKey(
             &call.GetEffect(), SafeRead::GetSymbol(call.Data(), "target"_sym), base, {}, true, true))
        if (Hero* const hero = slot->GetHero())
            Damage(*hero, SafeRead::Double(call.Data(), "percent"_sym) / 100, call);
}

// --- Healing

void HealAllToPercent(const ActionCall& call)
{
    // Only ever raises health. At 75 percent, a hero with 150 of 200 gets nothing, one with 120
    // gets 30, and dead heroes are left out.
    const double part = call.Real(1) / 100;
    for (FormationSlot* const slot : call.Controller.GetFormation().Slots())
        if (const Hero* const hero = slot->GetHero(); hero && hero->Alive())
            if (const double missing = hero->MaxHealth() * part - hero->Health(); missing > 0)
                slot->HealHero(missing, &call.GetEffect());
}

void HealMostDamaged(const ActionCall& call)
{
    FormationSlot* most = nullptr;
    // Starting at 1 rules out heroes at full health, and the comparison with >= keeps the first of
    // equals. Of 50/100 and 90/300, the second is chosen, since 0.3 is below 0.5 although its
    // health is higher.
    double least = 1;
    for (IEffectOwner* const target : call.Targets()) {
        FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target);
        const Hero* const hero = slot ? slot->GetHero() : nullptr;
        if (!hero || hero->Health() <= 0 || hero->Health() / hero->MaxHealth() >= least) // some escorts have none
            continue;
        least = hero->Health() / hero->MaxHealth();
        most = slot;
    }
    if (most)
        most->HealHero(call.SampleAmount(), &call.GetEffect());
}

void HealByAmount(const ActionCall& call)
{
    for (FormationSlot* const slot : call.TargetSlotsWithLivingHeroes())
        slot->HealHero(call.SampleAmount(), &call.GetEffect());
}

void HealByPercent(const ActionCall& call)
{
    for (FormationSlot* const slot : call.TargetSlotsWithLivingHeroes())
        slot->HealHero(slot->GetHero()->MaxHealth() * call.SampleAmount() / 100, &call.GetEffect());
}

// The second parameter names an upgrade that strengthens or limits it.
void GrantTemporaryHealth(const ActionCall& call)
{
    OstvarsGameController& controller = call.Controller;
    Quad bonus = 1;
    std::optional<double> limit; // as a part of the greatest health
    if (call.Has(2))
        if (UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(call.Whole(2))) {
            // The bonus belongs to this one key, whereas the limit further down is read for every
            // key that leads here. With no such upgrade, the bonus stays 1 and there is no limit.
            if (call.Key == "grant_all_instant_temporary_hp_with_bonus"_sym)
                bonus = controller.ActiveCampaign().KeysOf(*upgrade).GetEffectChainValue(
                    "effect_bonuses_mult"_sym, 1, {.Controller = &controller});
            const EffectDef* const effect = upgrade->EffectDefs.empty() ? nullptr : upgrade->EffectDefs.front().Get();
            const double percent
                = effect ? SafeRead::Double(effect->DescriptionData, "optional_percent_limit"_sym, -1) : -1;
            if (percent >= 0) // a negative one is none
                limit = percent / 100;
        }
    // A set, so that a hero who is targeted twice is granted the health once.
    Set<Hero*> heroes;
    const auto add = [&](Hero* hero) {
        if (hero && hero->Type() == HeroType::Hero)
            heroes.Add(hero);
    };
    // An effect without target parameters reaches the whole formation. The handler is known to
    // exist here, because the parser makes no action for these keys without one.
    if (call.Handler->TargetParams())
        for (IEffectOwner* const target : call.Targets())
            add(OstvarsObjects::GetThisAs<Hero>(target));
    else
        for (FormationSlot* const slot : controller.GetFormation().Slots())
            add(slot->GetHero());
    const auto amount
        = static_cast<double>(bonus * SafeRead::Double(call.Data(), "amount"_sym) * call.GetEffect().GetBonusMult());
    // The limit is applied per hero: with an amount of 500 and a limit of 30 percent, a hero with
    // 1000 maximum health gets 300 and one with 2000 gets 500.
    for (Hero* const hero : heroes)
        hero->ActivateTemporaryHP(limit ? std::min(amount, hero->MaxHealth() * *limit) : amount, call.Source());
}

void GrantTemporaryHealthByMonster(const ActionCall& call)
{
    const Monster* const monster = call.TargetMonster();
    Hero* const owner = call.Owner();
    if (!monster || !owner || monster->MaxHealth() <= 0)
        return;
    // The more health the monster has left, the more the owner gains: at a quarter of its health,
    // with an owner's maximum of 400 and an amount of 50, the grant is 0.25 * 400 * 50 / 100 = 50.
    // The check above keeps the division from meeting a maximum of zero.
    const auto part = std::clamp(static_cast<double>(monster->Health() / monster->MaxHealth()), 0.0, 1.0);
    owner->ActivateTemporaryHP(part * owner->MaxHealth() * call.SampleAmount() / 100, call.Source());
}

void ClearAilments(const ActionCall& call)
{
    for (Hero* const hero : call.Controller.GetFormation().GetHeroes())
        hero->RemoveAllAttackBlockingEffects();
}

// --- Places

void BenchTargets(const ActionCall& call)
{
    // Benching empties the hero's slot; heroes who have no slot are passed over.
    for (IEffectOwner* const target : call.Targets())
        if (const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(target); hero && hero->Slot())
            hero->Slot()->Init(nullptr);
}

namespace
{

// Exchanges two heroes as soon as neither attacks.
class Swap : public base::Object
{
public:
    Swap(OstvarsGameController& controller, FormationSlot& first, FormationSlot& second)
        : controller(controller),
          first(first),
          second(second)
    {
        // Added before Try, which may finish at once and call Done, and Done takes it out again.
        // SwapHeroes keeps no reference of its own.
        controller.Lingering().Add(this);
        Try();
    }

private:
    void Try()
    {
        // Starting from 4, the first three calls can still swap; the fourth counts down to 0 and
        // gives up, so a pair that keeps attacking does not hold this forever.
        if (--tries < 1)
            return Done();
        if (first.HeroGraphic().IsAttacking() || second.HeroGraphic().IsAttacking()) {
            // Either graphic may be the one attacking, so a change in either leads to another try.
            listeners(first.HeroGraphic().OnAnimationChanged, Bind<&Swap::AnimationChanged>(this));
            listeners(second.HeroGraphic().OnAnimationChanged, Bind<&Swap::AnimationChanged>(this));
            return;
        }
        first.SwapIn(second);
        Done();
    }
    void AnimationChanged()
    {
        // Drops both subscriptions, so that the other graphic's change does not start a further
        // try; Try subscribes again if it has to keep waiting.
        listeners.Clear();
        pause.Start(0, Bind<&Swap::Try>(this)); // the hero may just be taken away
    }
    void Done() { controller.Lingering().Remove(this); }

    OstvarsGameController& controller;
    FormationSlot& first;
    FormationSlot& second;
    base::Subscriptions listeners;
    engine::SimpleTimer pause;
    std::int32_t tries = 4;
};

}

// Exchanges the heroes of two slots that are drawn from the listed ones.
void SwapHeroes(const ActionCall& call)
{
    std::vector<std::int32_t> ids;
    // Reads parameters until the first one missing, so the list may have any length; fewer than
    // two entries leave nothing to exchange.
    for (std::size_t i = 1; call.Has(i); ++i)
        ids.push_back(call.Whole(i));
    if (ids.size() < 2)
        return;
    const auto draw = [&]() -> FormationSlot* {
        // Cutting off the fraction gives an even draw: with four ids, a random 0.6 makes 2.4 and
        // picks index 2. The entry is erased, so the second draw comes from the rest.
        const auto at = ids.begin() + static_cast<std::ptrdiff_t>(engine::Utils::RandomDouble() * double(ids.size()));
        const auto id = static_cast<std::size_t>(*at);
        ids.erase(at);
        const auto& slots = call.Controller.GetFormation().Slots();
        // Ids are indexes into the formation's slots, from 0. One that is too large gives null,
        // and so does a negative one, which the cast turns into a huge number; the swap is then
        // dropped.
        return id < slots.size() ? slots[id] : nullptr;
    };
    FormationSlot* const first = draw();
    FormationSlot* const second = draw();
    // The list may name a slot twice, so two different draws can still meet in the same slot.
    if (first && second && first != second)
        New<Swap>(call.Controller, *first, *second);
}

// --- Attacks

void ActivateUltimate(const ActionCall& call)
{
    if (Hero* const hero = call.Owner(); hero && !hero->Benched())
        hero->SetUltimateAttackReady();
}

void CooldownUltimate(const ActionCall& call)
{
    const double seconds = call.Real(1);
    Hero* const hero = call.Owner();
    AttackDef* const ultimate = hero ? hero->UltimateAttack() : nullptr;
    // Taking 10 seconds off turns a timer of 30 into 20, but into 40 for the hero whose timer runs
    // the other way.
    if (ultimate)
        ultimate->SetCooldownTimer(
            ultimate->CooldownTimer() + static_cast<float>(hero->Def().ID == wizzik ? seconds : -seconds));
}

void ReduceUltimateCooldown(const ActionCall& call)
{
    const float seconds = SafeRead::Float(call.Data(), "seconds"_sym);
    const float part = SafeRead::Float(call.Data(), "percent"_sym) / 100;
    for (IEffectOwner* const target : call.Targets()) {
        const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(target);
        AttackDef* const ultimate = hero ? hero->UltimateAttack() : nullptr;
        if (!ultimate)
            continue;
        const float left = ultimate->CooldownTimer();
        // With 40 left, 25 percent and 5 seconds, the timer becomes 40 * 0.75 - 5 = 25 and never
        // drops below 0. For the reversed timer the same cut is added, giving 55, and capped at
        // the full cooldown time.
        ultimate->SetCooldownTimer(hero->Def().ID == wizzik
                ? std::min(ultimate->CooldownTime(), left + seconds + part * left)
                : std::max(0.f, left * (1 - part) - seconds));
    }
}

void ReduceBaseCooldown(const ActionCall& call)
{
    const auto part = static_cast<float>(SafeRead::Double(call.Data(), "amount"_sym) / 100);
    Hero* const hero = call.Owner();
    AttackDef* const attack = hero ? hero->BaseAttack() : nullptr;
    if (!attack)
        return;
    // The share is taken from what is left: 25 percent off 2 seconds leaves 1.5. The max leaves a
    // timer already below zero unchanged instead of raising it.
    attack->SetCooldownTimer(attack->CooldownTimer() - part * std::max(0.f, attack->CooldownTimer()));
    // Sent after the timer is set, so that listeners reading the attack find the new value.
    call.Controller.ActiveCampaign().EventDispatcher().FireHeroAttackChanged(*hero, attack);
}

// --- Other effects

void ReduceTrackedEffects(const ActionCall& call)
{
    // The first parameter is the source name that picks the tracked effects, the second the
    // seconds taken from the time limit of each match on every hero in the formation.
    const Symbol name(call.Text(1));
    const auto seconds = static_cast<float>(call.Real(2));
    for (Hero* const hero : call.Controller.GetFormation().GetHeroes())
        for (EffectKey* const key : hero->IncomingTrackedEffects().GetKeysBySource(name))
            key->AddTimeLimitTime(-seconds);
}

void MaxUpgradeStacks(const ActionCall& call)
{
    const auto seconds = static_cast<float>(call.Real(2));
    // An upgrade that has no active stacks gives null, and the action does nothing.
    if (EffectStacks* const stacks = Heroes(call).GetActiveUpgradeEffectStacks(call.Whole(1)))
        stacks->ForceMaxedForSeconds(seconds);
}

void StackUpgrade(const ActionCall& call)
{
    // Here the upgrade id comes from the effect's data, whereas MaxUpgradeStacks and
    // FireUpgradeTrigger take theirs from the first parameter.
    if (EffectStacks* const stacks
        = Heroes(call).GetActiveUpgradeEffectStacks(SafeRead::Int(call.Data(), "upgrade_id"_sym)))
        stacks->TriggerHit(1, static_cast<float>(call.SampleAmount()));
}

void FireUpgradeTrigger(const ActionCall& call)
{
    const EffectKeyHandler* const handler = Heroes(call).GetActiveUpgradeEffectHandler(call.Whole(1));
    // An active upgrade may still lack a trigger handler, so both are checked.
    if (handler && handler->TriggerHandler())
        handler->TriggerHandler()->FireTrigger(1);
}

}
