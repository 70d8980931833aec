/*
 * Keeps a hero's base and ultimate attack, their cooldowns and the bookkeeping around each attack.
 * Effects choose an attack by id, OwnAttack turns the id into the hero's own copy, and timers and
 * cooldown times are written to that copy. Cooldown effects are first gathered into a
 * CooldownChange and then applied to the attack, which also rescales the timer that is running.
 * Update counts the timers down, ReadyAttack picks what may fire, and AttackStarted and AttackDone
 * enclose the attack: effect keys that it uses up are collected at its start and removed either
 * then or at its end.
 */
#include "base/random.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/hero_do_t_manager.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/attacks_remaining_indicator.h"
#include "game/effects/generic/stack_with_manual_count_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

// When a hero attacks, and with what. The attack itself is a HeroAttackInstance.

namespace
{

// Heroes and upgrades with rules of their own
constexpr std::int32_t wildCryHero = 7, slowUltimateHero = 43, hurryUpgrade = 6906;

// Joins the damage types of the attack and of those chained after it. A null attack gives an empty
// set.
Set<Symbol> DamageTypesOfChain(const AttackDef* attack)
{
    Set<Symbol> types;
    Set<const AttackDef*> seen; // a chain may lead back into itself
    for (; attack && seen.Add(attack); attack = attack->GetChainedAttackDef())
        for (const Symbol damageType : attack->DamageTypes)
            types.Add(damageType);
    return types;
}

const Json& DynamicCooldown(const AttackDef& attack)
{
    // The result is a reference, so the value for an attack without animation info must outlive
    // the call.
    static const Json none;
    const AttackAnimationInfo* animation = attack.AnimationInfo();
    return animation ? animation->AllData["dynamic_cooldown"_sym] : none;
}

bool HasDynamicCooldown(const AttackDef& attack)
{
    return DynamicCooldown(attack).Has("below_fastest"_sym);
}

void KeepLeast(std::optional<double>& least, double value)
{
    // An empty optional takes the first value, after that the smaller one stays: 5, 3, 4 leaves 3.
    least = std::min(least.value_or(value), value);
}

}

// --- Which attacks it has

AttackDef* Hero::OwnAttack(std::int32_t id)
{
    // Each id is copied once and then kept in attacks, so asking again returns the same pointer
    // with its running timer. Callers rely on that when they compare attacks by pointer. An id
    // without a definition gives null.
    if (const Ref<AttackDef>* own = attacks.Find(id))
        return *own;
    const AttackDef* attack = OstvarsGameDataSet::Instance().GetAttackDefByID(id);
    if (!attack)
        return nullptr;
    const Ref<AttackDef> own = attack->Copy();
    own->SetCooldownTimer(attack->CooldownTimer()); // an ultimate that he hasn't used yet rests for its whole cooldown
    return attacks[id] = own;
}

void Hero::UpdateBaseAttackDamageTypes()
{
    // The set is cached here and so has to be rebuilt whenever baseAttack changes;
    // BaseAttackUpdated does that.
    baseAttackDamageTypes = DamageTypesOfChain(baseAttack);
}

const Set<Symbol>& Hero::BaseAttackDamageTypes() const
{
    return baseAttackDamageTypes;
}

bool Hero::HasAttackDamageType(Symbol tag, Symbol attack) const
{
    // "ult" asks for the ultimate, any other symbol for the base attack. Only the attack's own
    // types count here, while BaseAttackDamageTypes also covers the chained ones.
    const AttackDef* asked = attack == "ult"_sym ? ultimateAttack : baseAttack;
    return asked && asked->DamageTypes.Contains(tag);
}

void Hero::UpdateBaseAttack()
{
    if (!controller)
        return ReportNoParty("UpdateBaseAttack");
    const EffectKeyQueryParams all{
        .Controller = controller, .IncludeFromDeadHeroes = true, .IncludeBenchedHeroes = true};
    // Later keys beat earlier ones, and those that depend on the number of attackers beat the
    // plain ones. Without a fitting key the attack of the hero's definition is used.
    EffectKey* chosen = nullptr;
    for (EffectKey* key : effects->GetEffectsByKey("change_base_attack"_sym, ParentMode::IncludeParents, &all))
        chosen = key;
    // Only a hero in a slot can be attacked, so otherwise these keys are passed over.
    if (const FormationSlot* slot = Slot()) {
        const EffectKeyQueryParams own{.Controller = controller, .AlwaysAllowFrom = this};
        for (EffectKey* key :
            effects->GetEffectsByKey("change_base_attack_per_num_attacking"_sym, ParentMode::IncludeParents, &own)) {
            const std::int32_t attackers = SafeRead::Bool(key->Data(), "count_power_boost_stacks"_sym)
                ? slot->GetNumAttackingMonstersWithStacks()
                : slot->NumAttackers();
            // The last key whose minimum is reached wins, not the one with the highest minimum.
            // With minimums of 3 and 5, four attackers allow only the first key; six allow both,
            // and their order decides.
            if (SafeRead::Int(key->Data(), "min_attackers"_sym) <= attackers)
                chosen = key;
        }
    }
    AttackDef* const attack = OwnAttack(chosen ? SafeRead::Int(chosen->Data(), "attack_id"_sym) : def.BaseAttackID);
    // OwnAttack gives one pointer for each id, so equal pointers mean the same attack. Stopping
    // here keeps its timer and tells no listener of a change.
    if (attack == baseAttack)
        return;
    AttackDef* const before = std::exchange(baseAttack, attack);
    BaseAttackUpdated(before);
}

void Hero::BaseAttackUpdated(AttackDef* before)
{
    if (!controller)
        return ReportNoParty("BaseAttackUpdated");
    // Listeners come off first and go back on last, because the new attack decides whether they
    // are needed at all.
    RemoveOtherBaseAttackCooldownListeners();
    if (baseAttack) {
        CalculateAttackCooldownReduction(); // also scales the timer when the attack is the same again
        // The new attack takes over the remaining part of the cooldown.
        double part = before && before->CooldownTime() > 0 ? before->CooldownTimer() / before->CooldownTime() : 1;
        // Before his first attack in offline mode the hero starts at a random point of the
        // cooldown.
        if (controller->GameInstance().InOfflineMode() && currentAttackId == 0)
            part = base::SharedRandom().NextDouble();
        // With 1.5 of 6 seconds left on the old attack the part is 0.25, so a new attack of 4
        // seconds has 1 second to wait. Without an earlier attack the part is 1, the whole
        // cooldown. The new cooldown time must already be calculated at this point.
        baseAttack->SetCooldownTimer(static_cast<float>(part) * baseAttack->CooldownTime());
    }
    // The damage types are renewed before anyone hears of the change, so listeners that ask for
    // them get those of the new attack.
    UpdateBaseAttackDamageTypes();
    AttackChanged(*this, baseAttack);
    campaign->EventDispatcher().FireHeroAttackChanged(*this, baseAttack);
    AddOtherBaseAttackCooldownListeners();
}

void Hero::UpdateUltimateAttack()
{
    if (!controller)
        return ReportNoParty("UpdateUltimateAttack");
    const EffectKeyQueryParams all{
        .Controller = controller, .IncludeFromDeadHeroes = true, .IncludeBenchedHeroes = true};
    // Set again below if a random key is present; AttackDone reads it to know whether to draw
    // anew.
    ultimateAttackIsFromRandom = false;
    AttackDef* chosen = nullptr;
    // The last key wins unless one with override_ultimate ends the search. A key without an
    // attack_id stands for the ultimate of the hero's definition. If no key chooses anything, the
    // hero has no ultimate.
    for (EffectKey* key : effects->GetEffectsByKey("set_ultimate_attack"_sym, ParentMode::IncludeParents, &all)) {
        chosen = OwnAttack(SafeRead::Int(key->Data(), "attack_id"_sym, def.UltimateAttackID));
        if (SafeRead::Bool(key->Data(), "override_ultimate"_sym))
            break;
    }
    // Random keys are read after the fixed ones and therefore replace their choice.
    for (EffectKey* key :
        effects->GetEffectsByKey("set_random_ultimate_attack"_sym, ParentMode::IncludeParents, &all)) {
        std::optional<std::int32_t> drawn = SafeRead::NullableInt(key->Data(), "chosen_attack_id"_sym);
        if (const auto ids = SafeRead::ListInt(key->Data(), "attack_ids"_sym); !drawn && !ids.empty()) {
            drawn = ids[base::SharedRandom().Next(0, static_cast<std::int32_t>(ids.size()))];
            // The drawn id is kept in the key's data, so further updates find it and don't draw
            // again. AttackDone takes it out once the ultimate has been used.
            key->ParentEffectKeyHandler().WritableEffectData().Set("chosen_attack_id"_sym, Json(*drawn));
        }
        if (drawn)
            chosen = OwnAttack(*drawn);
        ultimateAttackIsFromRandom = true;
    }
    SetUltimateAttack(chosen, ultimateAttack, false);
}

void Hero::SetNewUltimateAttack(std::int32_t attackID, bool useSameCooldown)
{
    // Goes past the effects, so the next UpdateUltimateAttack may replace this attack with what
    // they ask for.
    SetUltimateAttack(OwnAttack(attackID), ultimateAttack, useSameCooldown);
}

void Hero::SetUltimateAttack(AttackDef* attack, AttackDef* before, bool useSameCooldown)
{
    // Copies the seconds left, not the part of the cooldown. It comes before the early return
    // below and before the cooldown update, which then scales the copied timer.
    if (attack && before && useSameCooldown)
        attack->SetCooldownTimer(before->CooldownTimer());
    ultimateAttack = attack;
    if (attack == before)
        return;
    if (attack) {
        // ReadyAttack asks for Queued, so a new ultimate doesn't fire by itself when its timer
        // runs out; it has to be queued first.
        attack->RequiresManualQueue = true;
        attack->Queued = false;
    }
    // Works on the ultimateAttack member, so that must be assigned before this call.
    UpdateUltimateAttackCooldown();
    if (campaign)
        campaign->EventDispatcher().FireHeroUltimateAttackChanged(*this, ultimateAttack);
}

// --- Cooldowns

CooldownChange Hero::GetGenericAttackCooldownReduction(AttackDef* attack, const EffectKeyQueryParams* query,
    bool includeTempEffects, std::optional<bool> isUltimate, bool includeFizzetOverride) const
{
    CooldownChange change;
    // The kind of attack decides which effects are read. It comes from the flag if given,
    // otherwise from the attack; with neither there is nothing to look up and the unchanged
    // default is returned.
    if (!controller || (!attack && !isUltimate))
        return change;
    const bool ultimate = isUltimate ? *isUltimate : attack->IsUltimate();
    // Stands outside the branch because query may point to it until the method returns.
    EffectKeyQueryParams ofAttack{.Controller = controller};
    if (!query) {
        ofAttack.FilterFunc = AttackDef::GetOptionalAttackIdsFilterFunc(attack);
        query = &ofAttack;
    }
    const Symbol reduction = ultimate ? "ultimate_cooldown_reduce_mod"_sym : "base_cooldown_reduce_mod"_sym;
    const Symbol speed = ultimate ? "ult_attack_speed_mod"_sym : "base_attack_speed_mod"_sym;
    change.Reduction = static_cast<double>(effects->GetEffectChainValue(reduction, 0, *query));
    const double factor = static_cast<double>(effects->GetEffectChainValue(speed, 1, *query));
    // An attack speed of 2 becomes a multiplier of 0.5. For the ultimate of slowUltimateHero the
    // factor is taken as it is, so 2 stays 2.
    change.Mult = ultimate && def.ID == slowUltimateHero ? factor : 1 / factor;
    // Without temporary effects only Reduction and Mult are filled; the overrides stay empty.
    if (!includeTempEffects)
        return change;

    // Several overrides don't add up: the shortest one counts, so 4 and 2.5 give 2.5.
    const auto least = [&](Symbol name, std::optional<double>& value) {
        for (EffectKey* key : effects->GetEffectsByKey(name, ParentMode::IncludeParents, query))
            KeepLeast(value, static_cast<double>(key->GetDefaultComputedAmount("time"_sym)));
    };
    least(ultimate ? "ultimate_cooldown_override"_sym : "base_attack_cooldown_override"_sym, change.Override);
    // An ultimate can also have an upper limit, kept apart from its override. For a base attack
    // the additional override joins the same minimum, with its base amount instead of a computed
    // one, and callers can leave it out.
    if (ultimate)
        least("max_ultimate_cooldown_override"_sym, change.MaxOverride);
    else if (includeFizzetOverride)
        for (EffectKey* key :
            effects->GetEffectsByKey("fizzet_base_attack_cooldown_override"_sym, ParentMode::IncludeParents))
            KeepLeast(change.Override, static_cast<double>(key->GetBaseAmount()));
    return change;
}

float Hero::GetBaseAttackCooldownTime(bool includeFizzetOverride) const
{
    // Works the time out afresh from the effects and changes neither the attack nor its timer. A
    // hero without a base attack gets 1.
    if (!baseAttack)
        return 1;
    const CooldownChange change
        = GetGenericAttackCooldownReduction(baseAttack, nullptr, true, false, includeFizzetOverride);
    // An override stands for the whole time, so the additional delay isn't added to it.
    // UpdateAttackCooldown treats overrides the same way.
    return change.Override
        ? static_cast<float>(*change.Override)
        : baseAttack->GetSimpleBuffedCooldownTime(change.Reduction, change.Mult) + lastAdditionalBaseAttackDelay;
}

void Hero::CalculateAttackCooldownReduction()
{
    if (!controller)
        return;
    // Reading the effects and applying the result are separate steps: UpdateAttackCooldown can run
    // again with the stored values, as it does when another hero changes.
    baseCooldown = GetGenericAttackCooldownReduction(baseAttack, nullptr, true, false);
    UpdateAttackCooldown();
}

void Hero::CalculateUltimateCooldownReduction()
{
    if (!controller)
        return;
    ultimateCooldown = GetGenericAttackCooldownReduction(ultimateAttack, nullptr, true, true);
    UpdateUltimateAttackCooldown();
}

// The cooldown of a base attack that is as fast as the fastest of the other heroes; none for other attacks.
std::optional<float> Hero::FindDynamicCooldown() const
{
    // Reads baseAttack and controller unchecked; UpdateAttackCooldown makes sure of both before it
    // calls.
    if (!HasDynamicCooldown(*baseAttack))
        return {};
    const Json& data = DynamicCooldown(*baseAttack);
    std::optional<float> fastest;
    for (const FormationSlot* slot : controller->GetFormation().Slots()) {
        const Hero* other = slot->GetHero();
        const AttackDef* attack = other && other != this ? other->BaseAttack() : nullptr;
        // Attacks with a dynamic cooldown of their own don't count. Two such heroes would
        // otherwise keep undercutting each other.
        if (attack && DynamicCooldown(*attack).IsNothing())
            fastest = std::min(fastest.value_or(attack->CooldownTime()), attack->CooldownTime());
    }
    // If the fastest other attack takes 4 seconds and below_fastest is 0.5, the result is 3.5. The
    // lower limit keeps it above zero, and without any other attack to compare with the default
    // applies.
    return fastest ? std::max(0.001f, *fastest - SafeRead::Float(data, "below_fastest"_sym))
                   : SafeRead::Float(data, "default"_sym);
}

void Hero::UpdateAttackCooldown()
{
    if (!controller)
        return ReportNoParty("UpdateAttackCooldown");
    if (!baseAttack)
        return;
    AttackDef& attack = *baseAttack;
    const float before = attack.CooldownTime();
    // Until the user data is inited only the cooldown times are set; the timers keep the values
    // they have.
    const bool running = UserData::Instance().Inited();
    if (const std::optional<float> dynamic = FindDynamicCooldown()) {
        attack.SetCooldownTime(*dynamic);
        attack.SetCooldownTime(attack.CooldownTime() + lastAdditionalBaseAttackDelay);
        if (running) {
            // Here the timer isn't scaled. It is only cut down when it is longer than the new
            // cooldown.
            attack.SetCooldownTimer(std::min(*dynamic, attack.CooldownTimer()));
            campaign->DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
        }
    } else {
        // The part that is still to wait stays the same; delays are added in full.
        const float progress = std::clamp(
            attack.CooldownTimer() / std::max(1.f, attack.CooldownTime() - lastAdditionalBaseAttackDelay), 0.f, 1.f);
        // The progress above still needed the old sum, so the delays are added up anew only now.
        lastAdditionalBaseAttackDelay = 0;
        for (const Ref<AdditionalAttackDelay>& delay : additionalBaseAttackDelays)
            lastAdditionalBaseAttackDelay += delay->Delay;
        attack.SetCooldownTime(attack.GetSimpleBuffedCooldownTime(baseCooldown.Reduction, baseCooldown.Mult));
        attack.SetCooldownTime(attack.CooldownTime() + lastAdditionalBaseAttackDelay);
        // Written last, so an override replaces the buffed time together with the delays.
        if (baseCooldown.Override)
            attack.SetCooldownTime(static_cast<float>(*baseCooldown.Override));
        // With 2 of 5 seconds left and no delay the progress is 0.4. If the new cooldown is 4 plus
        // a delay of 1, the timer becomes 0.4 * 4 + 1 = 2.6. The maximum with 0 covers an override
        // that is shorter than the delays.
        if (running)
            attack.SetCooldownTimer(std::max(0.f, progress * (attack.CooldownTime() - lastAdditionalBaseAttackDelay))
                + lastAdditionalBaseAttackDelay);
    }
    // Only a real change for a hero in a slot is announced. Heroes with a dynamic cooldown listen
    // to this event and adjust their own.
    if (attack.CooldownTime() != before && Slot()) {
        campaign->DisplayValuesUpdated();
        campaign->EventDispatcher().FireHeroAttackTimeChanged(*this, baseAttack);
    }
}

void Hero::UpdateUltimateAttackCooldown()
{
    if (!ultimateAttack)
        return;
    AttackDef& attack = *ultimateAttack;
    // Must be taken before the cooldown time changes. With 30 of 120 seconds left it is 0.25, and
    // a new cooldown of 80 then leaves 20. Dividing by at least 1 avoids a division by zero.
    const float progress = attack.CooldownTimer() / std::max(1.f, attack.CooldownTime());
    attack.SetCooldownTime(attack.GetSimpleBuffedCooldownTime(ultimateCooldown.Reduction, ultimateCooldown.Mult));
    if (ultimateCooldown.Override)
        attack.SetCooldownTime(static_cast<float>(*ultimateCooldown.Override));
    // The limit comes after the override and so caps that too: an override of 100 with a limit of
    // 60 gives 60.
    if (ultimateCooldown.MaxOverride)
        attack.SetCooldownTime(std::min(attack.CooldownTime(), static_cast<float>(*ultimateCooldown.MaxOverride)));
    if (!UserData::Instance().Inited())
        return;
    attack.SetCooldownTimer(std::max(0.f, progress * attack.CooldownTime()));
    if (campaign)
        campaign->DisplayValuesUpdated();
}

void Hero::AddAdditionalBaseAttackDelay(Ref<AdditionalAttackDelay> delay)
{
    // Neither adding nor removing a delay changes the cooldown by itself. It counts from the next
    // UpdateAttackCooldown, where the sum is built again.
    additionalBaseAttackDelays.Add(std::move(delay));
}

void Hero::RemoveAdditionalBaseAttackDelay(AdditionalAttackDelay& delay)
{
    additionalBaseAttackDelays.Remove(&delay);
}

void Hero::AddOtherBaseAttackCooldownListeners()
{
    // The flag keeps the hero from being registered twice. Attacks without a dynamic cooldown
    // don't depend on other heroes and need no listeners.
    if (hasOtherBaseAttackCooldownListeners || !campaign || !baseAttack || !HasDynamicCooldown(*baseAttack))
        return;
    hasOtherBaseAttackCooldownListeners = true;
    ActiveCampaignEventDispatcher& events = campaign->EventDispatcher();
    // Another attack, another cooldown or a move between slots can each change which of the other
    // heroes is the fastest.
    events.HeroAttackChanged.Add(Bind<&Hero::OtherHeroChanged>(this));
    events.HeroAttackTimeChanged.Add(Bind<&Hero::OtherHeroChanged>(this));
    events.HeroSlotChanged.Add(Bind<&Hero::OtherHeroChanged>(this));
}

void Hero::RemoveOtherBaseAttackCooldownListeners()
{
    if (!std::exchange(hasOtherBaseAttackCooldownListeners, false) || !campaign)
        return;
    ActiveCampaignEventDispatcher& events = campaign->EventDispatcher();
    events.HeroAttackChanged.Remove(Bind<&Hero::OtherHeroChanged>(this));
    events.HeroAttackTimeChanged.Remove(Bind<&Hero::OtherHeroChanged>(this));
    events.HeroSlotChanged.Remove(Bind<&Hero::OtherHeroChanged>(this));
}

void Hero::OtherHeroChanged(ActiveCampaignData&, Hero& hero)
{
    // UpdateAttackCooldown itself fires HeroAttackTimeChanged for this hero. Without this check
    // its own event would lead straight back here.
    if (&hero != this)
        UpdateAttackCooldown();
}

// --- Time and readiness

void Hero::Update(float elapsed)
{
    if (!controller)
        return;
    if (dots && controller->ShouldGameTimersRun())
        dots->UpdateDOTS(elapsed);
    const auto run = [elapsed](AttackDef* attack, bool paused, float speed) {
        // Nothing stops the timer at zero here, so it can become negative. Attacks with a manual
        // cooldown timer aren't counted down.
        if (attack && !paused && !(attack->AnimationInfo() && attack->AnimationInfo()->HasManualCooldownTimer))
            attack->SetCooldownTimer(attack->CooldownTimer() - speed * elapsed);
    };
    // Damage over time above doesn't depend on this switch; only the attack timers stand still
    // while attacks are disabled.
    if (attacksEnabled) {
        run(baseAttack, BaseAttacksPaused(), AdminBaseAttackCooldownMultiplier);
        run(ultimateAttack, UltAttacksPaused(), AdminUltimateAttackCooldownMultiplier);
    }
    if (!recentHeals.IsEmpty())
        ForgetOldHeals(elapsed);
}

AttackDef* Hero::ReadyAttack() const
{
    const auto ready = [](const AttackDef* attack) { return attack && attack->Ready() && attack->Queued; };
    if (!attacksEnabled)
        return nullptr;
    // When both attacks are ready the ultimate goes first.
    if (ready(ultimateAttack) && !UltAttacksPaused())
        return ultimateAttack;
    // A multiplier of 0 stops the timer in Update, but one that has already run out would still be
    // ready, so the base attack is held back here as well.
    const bool allowed = AdminBaseAttackCooldownMultiplier != 0 && !BaseAttacksPaused();
    return allowed && ready(baseAttack) ? baseAttack : nullptr;
}

bool Hero::AttackReady() const
{
    return ReadyAttack() != nullptr;
}

void Hero::CatchUpUltimateTimers(float seconds)
{
    // Unlike Update this ignores attacksEnabled and the admin multiplier, and it leaves the base
    // attack alone.
    if (ultimateAttack && !UltAttacksPaused())
        ultimateAttack->SetCooldownTimer(ultimateAttack->CooldownTimer() - seconds);
}

void Hero::SetUltimateAttackReady()
{
    const GameRules* rules = campaign ? campaign->CurrentRules() : nullptr;
    if (!ultimateAttack || !ShouldAllowUlts() || !rules || !rules->AllowUltimates)
        return;
    ultimateAttack->SetCooldownTimer(0);
    // An empty timer isn't enough, since ReadyAttack also asks for Queued.
    ultimateAttack->Queue();
}

// --- Told by its attacks

void Hero::AttackStarted(HeroAttackInstance& attack, StartParams& params)
{
    if (!controller)
        return ReportNoParty("AttackStarted");
    // Async attacks run beside the current one. They never become currentAttack, use up no keys
    // and don't raise currentAttackId.
    if (attack.IsAsyncAttack) {
        asyncAttacks.Add(&attack);
        campaign->EventDispatcher().FireHeroAsyncAttackStarted(*this, attack);
        return;
    }
    // An attack from an earlier turn doesn't push out the one that is running.
    if (currentAttack && attack.Turn() < currentAttack->Turn())
        return;
    // The running attack is ended before it is replaced, because AttackDone accepts only the
    // current one. Null is fine there.
    AttackDone(currentAttack);
    attacking = true;
    currentAttack = &attack;
    // Must be raised before the keys are checked: they compare it with their last_attack_id to
    // count each attack once.
    ++currentAttackId;
    OnAttackStarted(attack, params);

    if (attack.IsUltimate()) {
        // Forced, so the key goes before the attack even if its data asks for a later removal.
        CheckEffectKeyForRemoval("next_attack_reduce_ultimate_cooldown"_sym, RemoveWhen::BeforeAttack, true);
        RemoveKeys(removeBeforeAttack);
    } else {
        for (const Symbol key :
            {"base_attack_speed_decrease_next_attack"_sym, "next_attack_speed_mult_as_reduction"_sym,
                "next_attack_reduce_cooldown"_sym, "base_attack_cooldown_decrease_seconds_next_attack"_sym})
            CheckEffectKeyForRemoval(key, RemoveWhen::BeforeAttack, false);
        // Damage bonuses stay until AttackDone, so they still count while this attack deals its
        // damage. The speed keys above are dropped at once.
        for (const Symbol key : {"next_attack_damage_multiplier"_sym, "next_attack_damage_multiplier_from_stat"_sym,
                 "next_attack_bonus_damage"_sym})
            CheckEffectKeyForRemoval(key, RemoveWhen::AfterAttack, false);
        RemoveKeys(removeBeforeAttack);

        // Collected first, because removing delays inside the loop would change the list that it
        // walks through. The references also keep them alive until OnRemoved has been called.
        std::vector<Ref<AdditionalAttackDelay>> usedUp;
        for (const Ref<AdditionalAttackDelay>& delay : additionalBaseAttackDelays)
            if (delay->NextAttackOnly)
                usedUp.push_back(delay);
        for (const Ref<AdditionalAttackDelay>& delay : usedUp) {
            delay->OnRemoved.CallOnce(*delay);
            additionalBaseAttackDelays.Remove(delay.Get());
        }
        // The sum of the delays has changed, so the cooldown is worked out again without them.
        if (!usedUp.empty())
            CalculateAttackCooldownReduction();
    }
    campaign->EventDispatcher().FireHeroAttackStarted(*this, attack);
}

// Collects the keys that this attack uses up. Some last for several attacks: their count stands in their data.
void Hero::CheckEffectKeyForRemoval(Symbol name, RemoveWhen when, bool force)
{
    for (EffectKey* key : effects->GetEffectsByKey(name, ParentMode::IncludeParents)) {
        EffectKeyHandler& handler = key->ParentEffectKeyHandler();
        if (key->Data().Has("attacks_remaining"_sym)) {
            std::int32_t left = SafeRead::Int(key->Data(), "attacks_remaining"_sym);
            // A key may be checked more than once during an attack, but its count drops only once.
            // A count of 3 becomes 2, 1 and 0 over three attacks, and at 0 the key is listed for
            // removal.
            if (SafeRead::NullableInt(key->Data(), "last_attack_id"_sym) != currentAttackId) {
                handler.EnsureCopiedEffectData();
                handler.WritableEffectData().Set("attacks_remaining"_sym, Json(--left));
                handler.WritableEffectData().Set("last_attack_id"_sym, Json(currentAttackId));
                if (auto* indicator = key->GetActiveEffectKeyHandler<AttacksRemainingIndicator>())
                    indicator->UpdateCount();
            }
            if (left > 0)
                continue;
        }
        bool after = when == RemoveWhen::AfterAttack;
        // The key's data can move the removal either way. If both flags are set, the later check
        // wins and the key goes after the attack.
        if (!force && SafeRead::Bool(key->Data(), "remove_pre_attack"_sym))
            after = false;
        if (!force && SafeRead::Bool(key->Data(), "remove_post_attack"_sym))
            after = true;
        std::vector<RemovedKey>& list = after ? removeAfterAttack : removeBeforeAttack;
        // The count is noted now, so that RemoveKeys takes away only the stacks this attack has
        // used. A key without stacks isn't listed.
        if (const auto* stacks = key->GetActiveEffectKeyHandler<StackWithManualCountHandler>()) {
            if (stacks->Count() > 0)
                list.push_back({key, stacks->Count()});
        } else
            list.push_back({key, {}});
    }
}

// Stacks that were gained meanwhile stay.
void Hero::RemoveKeys(std::vector<RemovedKey>& keys)
{
    // The list is emptied before the loop, so no key is handled twice if a removal leads back
    // here. If 3 stacks were noted and there are 5 now, 3 go and 2 stay; if no more were gained,
    // the whole key is removed.
    for (const auto& [key, count] : std::exchange(keys, {})) {
        auto* stacks = key->GetActiveEffectKeyHandler<StackWithManualCountHandler>();
        if (stacks && count && *count < stacks->Count())
            stacks->RemoveStack(*count);
        else if (OstvarsGameController* party = key->Controller())
            party->ActiveCampaign().RemoveEffectKey(*key);
    }
}

void Hero::AttackDone(HeroAttackInstance* attack)
{
    if (!attack)
        return;
    if (asyncAttacks.Remove(Weak<HeroAttackInstance>(attack)))
        return EndAsyncAttack(*attack);
    // An attack that was already replaced or ended is ignored, so its late end can't clear the
    // state of the next one.
    if (attack != currentAttack)
        return;
    if (!controller || !controller->Inited())
        return ReportNoParty("AttackDone");
    // Cleared before the callbacks below, so they already see a hero without a running attack.
    attacking = false;
    currentAttack = nullptr;
    const AttackDef* const used = attack->GetAttackDef();
    // Keys listed for after the attack belong to base attacks; an ultimate leaves them in place.
    if (used && !used->IsUltimate())
        RemoveKeys(removeAfterAttack);
    if (used && used->IsUltimate() && def.ID == wildCryHero)
        controller->GameInstance().StatHandler().CountForAccount("WildCryUsed"_sym);

    // The instance is held while callbacks and listeners use it. After FinishedUse only its
    // definition is read, which was fetched beforehand.
    attack->KeepInUse();
    OnAttackEnded(*attack);
    campaign->EventDispatcher().FireHeroAttackEnded(*this, *attack);
    attack->FinishedUse();
    if (!used)
        return;

    // Switches without asking the effects, unlike UpdateBaseAttack, and renews cooldown and
    // listeners even when the id stays the same.
    const auto changeTo = [this](std::int32_t id) {
        AttackDef* const before = std::exchange(baseAttack, OwnAttack(id));
        BaseAttackUpdated(before);
    };
    if (used->UpdateBaseAttackAfter)
        changeTo(*used->UpdateBaseAttackAfter);
    if (!used->UpdateBaseAttackAfterRandom.IsEmpty())
        changeTo(*engine::Utils::GetRandom(used->UpdateBaseAttackAfterRandom));
    if (used->IsUltimate() && ultimateAttackIsFromRandom) {
        const EffectKeyQueryParams all{
            .Controller = controller, .IncludeFromDeadHeroes = true, .IncludeBenchedHeroes = true};
        // With the stored id gone, UpdateUltimateAttack draws a new one for the next use.
        for (EffectKey* key :
            effects->GetEffectsByKey("set_random_ultimate_attack"_sym, ParentMode::IncludeParents, &all))
            key->ParentEffectKeyHandler().WritableEffectData().Remove("chosen_attack_id"_sym);
        UpdateUltimateAttack();
    }
    // Comes last, so the chance applies to the attacks that the hero has now and not to those just
    // replaced.
    ResetCooldownsByChance();
}

void Hero::EndAsyncAttack(HeroAttackInstance& attack)
{
    attack.KeepInUse();
    if (campaign)
        campaign->EventDispatcher().FireHeroAsyncAttackEnded(*this, attack);
    attack.FinishedUse();
}

void Hero::ResetCooldownsByChance()
{
    // The jump of the timer is announced, since listeners couldn't tell it from normal running
    // down. A missing attack is passed over.
    const auto resetBase = [this] {
        if (!baseAttack)
            return;
        baseAttack->SetCooldownTimer(0);
        campaign->EventDispatcher().FireHeroAttackTimeChanged(*this, baseAttack);
    };
    const auto resetUltimate = [this] {
        if (!ultimateAttack)
            return;
        ultimateAttack->SetCooldownTimer(0);
        campaign->EventDispatcher().FireHeroUltimateAttackTimerChanged(*this, ultimateAttack);
    };
    for (EffectKey* key : effects->GetEffectsByKey("chance_on_attack_to_reset_attack_cooldown"_sym,
             ParentMode::IncludeParents, &controller->ControllerQueryParams())) {
        const double chance = static_cast<double>(key->GetDefaultComputedAmount()) / 100;
        // An amount of 25 becomes a chance of 0.25, and the key takes effect when the draw is no
        // higher than that. Each key draws for itself.
        if (base::SharedRandom().NextDouble() > chance)
            continue;
        const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key->Source());
        if (upgrade && upgrade->ID == hurryUpgrade)
            controller->GameInstance().StatHandler().CountForAccount("FizzetIsaidHURRY"_sym);
        // If attack_type is present it alone decides, and attack_ids isn't read.
        if (key->Data().Has("attack_type"_sym)) {
            const Symbol which = SafeRead::GetSymbol(key->Data(), "attack_type"_sym);
            if (which == "base_attack"_sym || which == "base_and_ult"_sym)
                resetBase();
            if (which == "ult_attack"_sym || which == "base_and_ult"_sym)
                resetUltimate();
            continue;
        }
        for (const std::int32_t id : SafeRead::ListInt(key->Data(), "attack_ids"_sym)) {
            if (baseAttack && id == baseAttack->ID)
                resetBase();
            if (ultimateAttack && id == ultimateAttack->ID)
                resetUltimate();
        }
    }
}

void Hero::AttackLanded(HeroAttackInstance& attack, MonsterTarget& target, const DamageResult& result, Quad damage)
{
    if (!controller)
        return ReportNoParty("AttackLanded");
    OnAttackLanded(attack, target, result, damage);
    for (EffectKey* key : effects->GetEffectsByKey(
             "effect_when_attack_hits_num"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())) {
        // The number of monsters hit must match exactly: a key for 3 hits takes effect when the
        // count is 3, not at 2 or 4.
        if (attack.CheckShouldApplyEffect(*key) < 1 || !key->Data().Has("effect"_sym)
            || SafeRead::NullableInt(key->Data(), "num_hits"_sym) != attack.HitMonsterCount())
            continue;
        const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromJSONObject(key->Data()["effect"_sym]);
        if (!effectDef)
            continue;
        const Ref<Effect> effect = New<Effect>(controller, this, effectDef, this);
        // Owner and removal are set up before the effect is applied.
        effect->RemoveOnFinish();
        effect->SetOwner(this);
        effect->CheckRequirementsAndApply();
    }
}

CritInstance Hero::CreateCritInstance(IEffectOwner* target, std::optional<std::int32_t> attackID)
{
    return critHandler.CreateCritInstance(target, attackID);
}

Quad Hero::CritChancePercent() const
{
    return critHandler.CritChancePercent();
}

Quad Hero::CritDamagePercent() const
{
    return critHandler.CritDamagePercent();
}

bool Hero::HasFamiliar(Symbol location) const
{
    if (!controller)
        return false;
    // Familiars are assigned to a seat and not to a hero, so the answer holds for the hero's seat.
    // Any location other than "ult" means the seat itself.
    const AssignmentType place = location == "ult"_sym ? AssignmentType::UltimateSpecific : AssignmentType::Seat;
    return controller->GetFamiliarDisplay().GetAssignedFamiliar(place, def.SeatID) != nullptr;
}

}
