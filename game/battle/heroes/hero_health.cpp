/*
 * Works out a hero's maximum health from effect keys and carries damage, healing, death, injury
 * and revival through to the current health. A blow goes from TakeDamage, which applies modifiers
 * and evasion, to ChangeHealthBy, which spends temporary hit points and bodyguards first, then to
 * SetHealth and, at 0, to KillHeroInternal; heals join the same path through HealHealthInternal.
 * SetHealth also records lastHealthPercent, from which health is rebuilt when the maximum changes
 * or an injury ends. Maximum health is cached twice, so a change of its keys has to come in
 * through MaxHealthKeysChanged. Much of this needs a controller, and methods report or return
 * early without one.
 */
#include "base/log.h"
#include "base/random.h"
#include "base/scoped.h"
#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/effect_template.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_do_t_manager.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/visuals/effects/pop_text.h"

namespace game
{

// A hero's health: above 0 it lives, at 0 it is dead, below 0 it is injured for so many seconds.

namespace
{

constexpr std::int32_t tempHPGraphic = 867;
// A further heal of the same hero sets the time back to 10 rather than adding to it.
constexpr float healsCountFor = 10; // seconds

// Counts the reports of strange health that this run has sent, so that the server isn't flooded.
class HealthReports : public base::Object, public base::Singleton<HealthReports>
{
public:
    // The old count is compared, so with most at 3 the counts 0, 1 and 2 pass and the fourth call
    // is refused.
    bool Take(Symbol kind, std::int32_t most) { return sent[kind]++ < most; }

private:
    Dictionary<Symbol, std::int32_t> sent;
};

// Some keys depend on the health of others, whose bonuses may depend on this hero's.
bool IsRecursive(Symbol key)
{
    // HPAtLevel leaves these keys out when it is asked without RecursiveBonuses, which keeps two
    // heroes' figures from chasing each other.
    static const Set<Symbol> recursive{"increase_health_by_source_percent"_sym, "add_percent_targets_max_health"_sym,
        "add_health_plus_tag_targets_percent_health"_sym, "murrabu_dont_croak"_sym, "tuppard_friendly_protection"_sym};
    return recursive.Contains(key);
}

}

double Hero::Health() const
{
    return health;
}

double Hero::HealthPercent() const
{
    const double max = MaxHealth();
    // A maximum of 0 gives 0 here, whereas SetHealth stores 1 as lastHealthPercent in that case.
    // While the hero is injured the result is negative, since health then holds seconds.
    return max > 0 ? health / max : 0;
}

double Hero::TemporaryHP() const
{
    return temporaryHP;
}

// --- How much it can have

double Hero::MaxHealth() const
{
    if (IsEscort())
        return EscortHealth;
    // A stored 0 counts as not yet computed, so it is asked for again on the next call.
    if (lastMaxHealth == 0 || maxHealthDirty) {
        // The flag is lowered before the computation, so a nested call that comes back here gets
        // the previous figure, unless that is 0, instead of starting over.
        maxHealthDirty = false;
        lastMaxHealth = HPAtCurrentLevel();
    }
    return lastMaxHealth;
}

double Hero::GetMaxHealthIfAlive() const
{
    if (IsEscort())
        return EscortHealth;
    // The cached answer may date from when the hero was dead, when its own keys didn't count, so
    // it can't be used here.
    cachedHPAtLevel.reset();
    if (Alive())
        return HPAtCurrentLevel();
    // The hero is given health 1 while the figure is taken, and LivesChanged makes the effect keys
    // take notice. SetHealth is avoided because it would fire events and overwrite
    // lastHealthPercent.
    const base::Scoped alive(health, 1);
    EffectKeyCollection::LivesChanged();
    const double most = HPAtCurrentLevel();
    EffectKeyCollection::LivesChanged(); // the hero counts as dead again
    // The figure for the supposedly living hero must not be served to later callers of HPAtLevel.
    // lastMaxHealth is left as it was for the same reason.
    cachedHPAtLevel.reset();
    return most;
}

double Hero::HPAtCurrentLevel(HPOptions options) const
{
    return HPAtLevel(level, options);
}

double Hero::HPAtLevel(std::int32_t atLevel, HPOptions options) const
{
    if (atLevel == 0)
        return 0;
    // Packs the level and the options into one number to compare with the cached question. Level 3
    // with HealthOverrides and RecursiveBonuses, and Buffs at 0, gives 48 + 8 + 2 = 58. A new
    // option needs a bit of its own and a larger shift for the level, or different questions would
    // share an answer.
    const std::int64_t question = std::int64_t(atLevel) << 4 | options.HealthOverrides << 3 | options.AsIfUnbenched << 2
        | options.RecursiveBonuses << 1 | int(options.Buffs);
    // One answer is kept, that of the last question computed. It is looked up before the keys, so
    // a changed key shows once the cache has been reset.
    if (cachedHPAtLevel && cachedHPAtLevel->first == question)
        return cachedHPAtLevel->second;
    // The first set_max_health key replaces the whole computation, bonuses included, and its
    // answer isn't cached.
    if (options.HealthOverrides)
        if (const EffectKey* key
            = effects->GetEffectsByKey("set_max_health"_sym, ParentMode::IncludeParents).FirstOrDefault())
            return static_cast<double>(key->GetDefaultComputedAmount());
    EffectKeyQueryParams query{.Controller = controller, .IncludeBuffs = options.Buffs};
    if (!options.RecursiveBonuses)
        query.FilterFunc = [](EffectKey& key) { return !IsRecursive(key.ParentEffectKeyHandler().Key()); };
    if (options.AsIfUnbenched)
        query.AlwaysAllowFrom = const_cast<Hero*>(this);
    // The hero's own figure is the starting value of the second chain, so shared bonuses build on
    // the result of max_health_mod and not on the bare level value.
    const Quad own = effects->GetEffectChainValue("max_health_mod"_sym, def.GetHealthAtLevel(atLevel), query);
    const double all = static_cast<double>(effects->GetEffectChainValue("max_health_mod_share"_sym, own, query));
    cachedHPAtLevel.emplace(question, all);
    return all;
}

void Hero::MaxHealthKeysChanged()
{
    if (controller)
        UpdateMaxHealthEffects();
    else
        ReportNoParty("UpdateMaxHealthEffects");
}

// The hero keeps its percentage.
void Hero::UpdateMaxHealthEffects()
{
    // Read from the field, because MaxHealth() might already recompute it and hide the change.
    const double before = lastMaxHealth;
    maxHealthDirty = true;
    cachedHPAtLevel.reset();
    const double now = MaxHealth();
    // At 200 of 400 the percentage is 0.5, so a new maximum of 600 gives 300. An injured hero is
    // passed over, as its negative health is a waiting time that must not be scaled.
    if (health >= 0)
        SetHealth(now * lastHealthPercent);
    if (IsEscort() || now == before)
        return;
    OnMaxHealthUpdated(*this);
    if (campaign)
        campaign->EventDispatcher().FireHeroMaxHealthChanged(*this);
}

// --- Changes

void Hero::SetHealth(double to)
{
    // Puts the new value under the caps, stores it with its percentage, and then tells the
    // listeners what changed. The old values are taken first, because the later steps compare
    // against them.
    const double before = health;
    const double percentBefore = lastHealthPercent;
    const bool wasAlive = Alive();
    const double max = MaxHealth();
    const GameRules* rules = campaign ? campaign->CurrentRules() : nullptr;
    // With a limit of 0.5 and a maximum of 400, health stops at 200.
    if (rules && rules->MaxHealthPercentLimit)
        to = std::min(to, *rules->MaxHealthPercentLimit * max);
    // The lowest amount among these keys wins, as each can just lower the value further.
    if (controller)
        for (EffectKey* key : effects->GetEffectsByKey(
                 "clamp_valdrun_health"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams()))
            to = std::min(to, static_cast<double>(key->GetDefaultComputedAmount()));
    health = to;
    // With no maximum yet the hero counts as full, so that UpdateMaxHealthEffects fills it up once
    // a maximum is known.
    lastHealthPercent = max == 0 ? 1 : health / max;
    // Comes before the events, so that listeners who ask for effect values get them for the hero's
    // new state.
    if (Alive() != wasAlive)
        EffectKeyCollection::LivesChanged();
    // The percentage can change while health doesn't: 50 of 100 becoming 50 of 200 goes from 0.5
    // to 0.25. Listeners are then told of a difference of 0.
    if (health != before || lastHealthPercent != percentBefore) {
        HealthChanged(*this, health - before);
        if (campaign) {
            campaign->EventDispatcher().FireHeroHealthChanged(*this);
            if (max > 0)
                ReportZeroHealth("SetHealth()");
        }
    }
    if (health != before)
        MarkAsDirty();
    if (Alive() != wasAlive) {
        // Death doesn't clear an update that is already pending.
        needsDPSUpdate |= Alive(); // its next attack may begin before the party's figures are updated
        cachedStaticBaseAttackDPS = Quad::NaN;
        if (campaign)
            campaign->DisplayValuesUpdated(AnimateDPSMode::Default, false, Alive());
        // Keys of dead heroes don't count: cooldowns computed while this one lay there lack its keys.
        if (controller && Slot() && Alive())
            for (Hero* const each : controller->GetFormation().GetHeroes()) {
                each->CalculateAttackCooldownReduction();
                each->CalculateUltimateCooldownReduction();
            }
        // Told last, when health, percentage and cooldowns already fit the new state.
        OnHeroAliveStatusChanged(*this);
    }
}

void Hero::ClampHealth()
{
    // Applies the caps again to the present value, which can lower it but not raise it.
    SetHealth(health);
}

// Reports a hero who has no health left between two areas.
void Hero::ReportZeroHealth(std::string_view operation) const
{
    // The operation is part of the kind, so each operation has its own allowance of five reports.
    if (health == 0 && controller && controller->Transitioning())
        ReportHealth(
            operation, base::Concat(", set to 0/", MaxHealth()), Symbol(base::Concat("zero in ", operation)), 5);
}

// Reports a hero who should be healthy and isn't, before or after a restore.
void Hero::ReportStrangeHealth(std::string_view operation, std::string_view shown) const
{
    // A hero at level 0 has a maximum of 0 by rule, so that isn't strange. The kind joins
    // operation and hero, which gives three reports for each such pair.
    if (!benched && level > 0)
        ReportHealth(operation,
            base::Concat("(", level, ") had weird health stuff: ", shown, " (", health < 0 ? "True" : "False", ")"),
            Symbol(base::Concat(operation, def.ID)), 3);
}

// While the account's switch is on, the server hears of what can't be, each kind at most so often.
void Hero::ReportHealth(std::string_view operation, std::string_view what, Symbol kind, std::int32_t most) const
{
    // Take stands last because it counts even when it refuses; a report that the other tests stop
    // must not use up the allowance.
    if (UserData::Instance().DebugHeroHealth && type == HeroType::Hero && HealthReports::Instance().Take(kind, most))
        ServerRequests::Instance().ReportException("hero_health",
            base::Concat("(", GameSettings::Instance().InstanceID(), ") ", operation, " Hero ", def.Name(), what), {});
}

void Hero::ChangeHealthBy(
    double amount, bool canReviveIfDead, IEffectSource* source, bool popDamageText, bool ignoreTempHP)
{
    amount *= AdminHeroTakeDamageModifier;
    // A NaN would fail both comparisons inside the clamp below, come through it and be stored as
    // health.
    if (amount == 0 || std::isnan(amount))
        return;
    // Noted before anything is absorbed: a blow that temporary hit points swallow whole leaves an
    // amount of 0 but still has to be told as damage.
    const bool hurts = amount < 0;
    const double healthBefore = health, tempBefore = temporaryHP;
    if (hurts && !ignoreTempHP) {
        // With 30 temporary hit points a blow of -50 uses up all 30 and goes on as -20; with 80 it
        // goes on as 0 and 30 remain.
        const double absorbed = std::min(temporaryHP, -amount);
        RemoveTempHP(absorbed);
        amount += absorbed;
    }
    if (hurts && OstvarsObjects::IsThis<Monster>(source) && controller)
        for (EffectKey* key : effects->GetEffectsByKey(
                 "teshka_zombie_bodyguards"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())) {
            Hero* const guard = key->ParentEffect().Owner();
            // The hero can't guard itself, since TakeDamage would bring the blow back here.
            if (!guard || guard == this || !guard->Alive())
                continue;
            // Guards take their share of what the earlier ones left. At 25 percent each, a blow of
            // -20 gives the first guard 5 and leaves -15, and the second gets 3.75.
            const double share = std::clamp(static_cast<double>(key->GetDefaultComputedAmount()) / 100, 0., 1.);
            const double part = amount * share;
            if (part < 0) {
                campaign->EventDispatcher().FireTeshkaZombieBodyguardDamageAbsorbed(*this);
                // Passed on as Other, so that the guard's melee and ranged modifiers and the steps
                // meant for attacks don't apply to it.
                guard->TakeDamage(-part, source, HeroDamageType::Other);
            }
            amount -= part;
        }

    // The inner max keeps the upper bound from falling below the lower one, which std::clamp
    // requires.
    if (const double now = std::clamp(health + amount, 0., std::max(0., MaxHealth())); now != health)
        SetHealth(now);
    // Listeners get the blow and the real loss apart: a remaining blow of 15 against 10 health is
    // told as 15 and 10.
    if (campaign && hurts)
        campaign->EventDispatcher().FireHeroDamaged(*this, -amount, std::max(0., healthBefore - health));
    else if (campaign)
        campaign->EventDispatcher().FireHeroHealed(*this, amount, std::max(0., health - healthBefore));
    // Measured before KillHeroInternal, which strips the temporary hit points and whose listeners
    // may alter health again.
    const double lost = std::abs(temporaryHP - tempBefore) + std::abs(health - healthBefore);
    // The first test keeps a hero who was already at 0 from being killed a second time.
    if (health != healthBefore && health == 0)
        KillHeroInternal(source, canReviveIfDead);

    if (hurts && popDamageText && !benched && lost > 0) {
        PopTextInfo info;
        info.GroupingCategory = PopTextCategory::NormalDamage;
        info.Amount = lost;
        PopSlotText(info);
    }
}

double Hero::GetDamageModifier(HeroDamageType damageType) const
{
    // Needs a controller, which TakeDamage checks before it calls.
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    // Held at 0 or more, because a negative factor would turn damage into healing.
    Quad factor = Quad::Max(effects->GetEffectChainValue("all_damage_mod"_sym, 1, query), 0);
    if (damageType != HeroDamageType::Other) {
        const Symbol chain = damageType == HeroDamageType::Melee ? "melee_damage_mod"_sym : "ranged_damage_mod"_sym;
        // The general factor is the starting value of the melee or ranged chain, so both sorts of
        // modifier work together.
        factor = Quad::Max(effects->GetEffectChainValue(chain, factor, query), 0);
    }
    return static_cast<double>(factor);
}

TakeDamageInfo Hero::TakeDamage(
    double amount, IEffectSource* source, HeroDamageType damageType, Projectile* projectile, bool popDamage)
{
    // Turns a raw blow into final damage by factors, limits and fixed modifiers in that order,
    // then hands it to ChangeHealthBy as a negative amount unless the hit is evaded or returned.
    if (!controller) {
        ReportNoParty("TakeDamage");
        return {};
    }
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    const auto keysOf = [&](Symbol name) { return effects->GetEffectsByKey(name, ParentMode::IncludeParents, &query); };
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(source);
    FormationSlot* const slot = Slot();
    double factor = GetDamageModifier(damageType);
    DamageReductionReason reason{};
    if (slot && slot->DamageIsParried())
        factor = 0;
    if (monster && effects->HasEffect("block_monster_damage"_sym, ParentMode::IncludeParents)) {
        factor = 0;
        reason = DamageReductionReason::Immune;
    }
    // The value starts at 100 and the draw lies below 1, so without keys nothing is evaded. A key
    // that brings it down to 75 lets draws above 0.75 evade, about one in four.
    const bool evaded = effects->HasEffect("evade_damage"_sym, ParentMode::DontIncludeParents)
        || base::SharedRandom().NextDouble() > static_cast<double>(effects->GetEffectKeyValue("evade_damage_change"_sym,
                                                   "amount"_sym, 100, EffectKeyCombineMode::Multiplicative, query))
                / 100;
    // Evasion takes precedence over immunity when both apply.
    if (evaded)
        reason = DamageReductionReason::Evaded;

    const double whole = AdminHeroTakeDamageModifier * amount * factor;
    double damage = whole;
    for (EffectKey* key : keysOf("reduce_damage_with_limit"_sym)) {
        // The floor is a percentage of the whole blow, not of what earlier keys left. For a blow
        // of 200 with a limit of 25 the floor is 50, so a reduction of 180 brings the damage to 50
        // and not to 20.
        const double floor = whole * SafeRead::Double(key->Data(), "limit"_sym) / 100;
        if (damage > floor)
            damage = std::max(floor, damage - static_cast<double>(key->GetDefaultComputedAmount()));
        // Applied after the reduction, and also when that was skipped, so it can raise the damage
        // again.
        if (const auto least = SafeRead::NullableInt(key->Data(), "min_damage"_sym))
            damage = std::max<double>(damage, *least);
    }
    const bool isAttack = damageType != HeroDamageType::Other;
    if (isAttack && damage > 0) {
        const double fixed = std::max(
            0., static_cast<double>(effects->GetEffectChainValue("fixed_hero_incoming_damage_mod"_sym, damage, query)));
        if (fixed != damage)
            campaign->EventDispatcher().FireFixedIncomingHeroDamageReduced(
                *this, source, damageType, damage - fixed, fixed);
        damage = fixed;
    }

    // Between two areas the damage is still worked out and returned, but health stays as it is and
    // no text pops up.
    if (!controller->Transitioning()) {
        bool takesHit = !evaded;
        // ReturnDamage has the last word on whether the hit lands, and it is asked about evaded
        // hits too.
        if (monster && baseAttack)
            takesHit = ReturnDamage(*monster, projectile, takesHit);
        if (takesHit) {
            ChangeHealthBy(-damage, true, source, popDamage);
            // The effects are gathered first and destroyed afterwards, so that the keys aren't
            // removed while they are being walked through. An evaded hit doesn't use them up.
            std::vector<Ref<Effect>> usedUp;
            for (EffectKey* key :
                effects->GetEffectsByKey("damage_increase_next_attack"_sym, ParentMode::IncludeParents))
                usedUp.push_back(&key->ParentEffect());
            for (const Ref<Effect>& effect : usedUp)
                effect->UnApplyDestroy();
        }
        if (!benched && reason == DamageReductionReason::Immune)
            PopSlotText(PopTextInfo::DefaultImmune());
        if (!benched && reason == DamageReductionReason::Evaded)
            for (std::int32_t i = 0; i < 2; ++i) // twice, so that it is seen among the numbers
                PopSlotText(PopTextInfo::DefaultEvade());
    }
    // The controller is tested again because the hit may have killed the hero, and a listener may
    // then have taken it out of play.
    if (isAttack && damage > 0 && controller)
        for (EffectKey* key : keysOf("add_hit_effect_to_source"_sym)) {
            Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key->Source());
            if (hero && key->Data().Has("hit_effect"_sym))
                ProcEffect(*key, key->Data()["hit_effect"_sym], *hero, hero);
        }
    // This is the damage as worked out, not the health lost: an evaded hit returns its figure too,
    // with Evaded as the reason.
    return {damage, reason};
}

// --- Death

void Hero::KillHero(bool canReviveIfDead, IEffectSource* source)
{
    // Told while health still holds the amount about to be lost. Temporary hit points get no
    // chance to absorb it on this way.
    if (campaign)
        campaign->EventDispatcher().FireHeroDamaged(*this, health, health);
    KillHeroInternal(source, canReviveIfDead);
}

void Hero::KillHeroInternal(IEffectSource* source, bool canRevive)
{
    if (AdminHeroTakeDamageModifier <= 0)
        return;
    if (!controller)
        return ReportNoParty("KillHero");
    // Goes through RemoveTempHP, so that whoever granted the points has its callback run.
    RemoveTempHP(temporaryHP);
    maxTemporaryHP = 0;
    // Damage over time would otherwise go on after a revival.
    if (dots)
        dots->Clear();
    // Has an effect when the call comes from KillHero; after ChangeHealthBy health is at 0
    // already.
    SetHealth(0);
    ActiveCampaignEventDispatcher& events = campaign->EventDispatcher();
    // Listeners may revive the hero here, which is why Alive() is asked again before the death is
    // announced.
    events.FireHeroPreKilled(*this, source, canRevive);
    if (!controller)
        return; // a listener has taken it out of play
    if (!Alive()) {
        events.FireHeroKilled(*this);
        if (!controller)
            return;
        if (!benched && effects->HasEffect("death_fails_area"_sym, ParentMode::DontIncludeParents))
            controller->GetArea().AreaFailed();
        const GameRules* rules = campaign->CurrentRules();
        const HeroDeathWipeData* wipe = rules && rules->HeroDeathWipes
            ? rules->HeroDeathWipes->GetChangeAtArea(campaign->CurrentAreaID())
            : nullptr;
        // The formation is wiped when the dead hero stood in one of the slots that the rules name
        // for this area.
        if (wipe && activeSlot && std::ranges::find(wipe->SlotIDs, activeSlot->SlotID()) != wipe->SlotIDs.end())
            controller->GetFormation().ActivateWipeAll(*this, wipe->OverlayDef);
    }
    // Reached also when a listener has just revived the hero.
    if (IsInForeground() && def.HasGender()) {
        const std::int32_t first = def.HasTag("female"_sym) ? 43 : 45;
        engine::SoundPlayer::Instance().PlaySound(first + base::EngineRandom().Next(0, 2));
    }
    OnDPSChanged();
}

// --- Temporary hit points

bool Hero::ActivateTemporaryHP(
    double amount, IEffectSource* source, Callback<void()> whenRemoved, bool playDefaultGraphic)
{
    // Temporary hit points don't add up; the larger grant counts. With 30 in place, 20 or 30 is
    // refused, while 50 replaces them and is told as a gain of 20. The negated comparison refuses
    // NaN as well.
    if (effects->HasEffect("disable_hero_heals_and_shields"_sym, ParentMode::IncludeParents) || !(amount > temporaryHP))
        return false;
    const double before = std::exchange(temporaryHP, amount);
    maxTemporaryHP = amount;
    if (source != lastTempHPSource.Get()) {
        lastTempHPSource = source;
        // The new callback is in place before the old one runs, which tells the former source that
        // its points are gone. A renewed grant from the same source keeps the callback it has.
        std::exchange(tempHPRemoved, std::move(whenRemoved))();
    }
    if (FormationSlot* slot = Slot(); slot && playDefaultGraphic)
        slot->PlayOneTimeClip(tempHPGraphic, 0, -100, false);
    TempHPChanged(*this, temporaryHP, maxTemporaryHP, source);
    if (campaign)
        campaign->EventDispatcher().FireHeroGaveTemporaryHP(source, *this, amount - before);
    return true;
}

void Hero::RemoveTempHP(double amount)
{
    if (temporaryHP <= 0)
        return;
    temporaryHP -= amount;
    if (temporaryHP <= 0) {
        // Taking 50 from 30 ends at 0, not at -20. The source is cleared before the callback, so
        // that the callback finds the hero without temporary hit points.
        temporaryHP = 0;
        lastTempHPSource = nullptr;
        tempHPRemoved.CallOnce();
    }
    TempHPChanged(*this, temporaryHP, maxTemporaryHP, lastTempHPSource);
}

// --- Healing

double Hero::HealHealth(double amount)
{
    return HealHealthInternal(amount, {}, nullptr);
}

double Hero::HealHealthFromSource(double amount, Hero* from)
{
    return HealHealthInternal(amount, {}, from);
}

double Hero::HealHealthFromSource(double amount, Effect* from)
{
    if (!from)
        return HealHealth(amount);
    // The ID is passed on for data-backed effects alone; without it healing_mult_from_ability
    // isn't considered.
    std::optional<std::int32_t> id;
    if (from->Def().IsDataBackedEffectDef)
        id = from->Def().ID;
    const double healed = HealHealthInternal(amount, id, from->Source());
    Hero* const healer = OstvarsObjects::GetThisAs<Hero>(from->Source());
    if (healer && campaign)
        campaign->EventDispatcher().FireHealApplied(*healer, amount, healed, *this);
    // The counted value is the heal after its modifiers, even where the target was too near its
    // maximum to gain that much.
    if (healer)
        healer->PerformedHeal(*this, amount, std::max(0., healed));
    return healed;
}

double Hero::HealHealthInternal(double amount, std::optional<std::int32_t> fromEffectID, IEffectSource* source)
{
    if (!controller) {
        ReportNoParty("HealHealth");
        return 0;
    }
    if (effects->HasEffect("disable_hero_heals_and_shields"_sym, ParentMode::IncludeParents))
        return 0;
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    const auto multiplied = [](Hero& hero, Symbol key, double value, const EffectKeyQueryParams& asked) {
        return static_cast<double>(
            hero.effects->GetEffectKeyValue(key, "amount"_sym, value, EffectKeyCombineMode::Multiplicative, asked));
    };
    double heal = amount * static_cast<double>(effects->GetEffectChainValue("healing_mod"_sym, 1, query));
    Hero* const healer = OstvarsObjects::GetThisAs<Hero>(source);
    // These keys belong to the healer, so they are asked with the healer's own controller and not
    // with the target's.
    if (healer && healer->controller)
        heal *= multiplied(*healer, "healer_mult"_sym, 1, healer->controller->ControllerQueryParams());
    if (fromEffectID && effects->HasEffect("healing_mult_from_ability"_sym, ParentMode::IncludeParents)) {
        // Lets through the keys whose ability_id equals the effect's ID; a key without one doesn't
        // match.
        const EffectKeyQueryParams ofAbility{
            .Controller = controller, .FilterFunc = Bind(this, [id = *fromEffectID](EffectKey& key) {
                return SafeRead::NullableInt(key.Data(), "ability_id"_sym) == id;
            })};
        heal = multiplied(*this, "healing_mult_from_ability"_sym, heal, ofAbility);
    }
    // The key is computed on a base of 100 that is taken off again, so an additive 15 gives 115
    // and adds 15 to the heal.
    for (EffectKey* key : effects->GetEffectsByKey("healing_add"_sym, ParentMode::IncludeParents, &query))
        heal += static_cast<double>(key->GetEffectKeyValue(100, &query, EffectKeyCombineMode::Additive, this)) - 100;

    const double before = health;
    ChangeHealthBy(heal, true, nullptr, false);
    // Health has to have really risen, so a hero who was full sets nothing off. A heal without a
    // hero as its source passes the second test too.
    if (health > before && healer != this)
        for (EffectKey* key :
            effects->GetEffectsByKey("add_ally_effective_heal_effects"_sym, ParentMode::IncludeParents, &query))
            if (key->Data().Has("heal_effect"_sym))
                ProcEffect(*key, key->Data()["heal_effect"_sym], *this, this);
    return heal;
}

void Hero::PerformedHeal(Hero& target, double amount, double counted)
{
    OnPerformedHeal(target, amount, counted);
}

void Hero::ProcEffect(EffectKey& base, const Json& procEffect, IEffectOwner& target, Hero* setOwner)
{
    if (!controller)
        return ReportNoParty("ProcEffect");
    // The amount is computed once and serves both the template and the new effect's base key.
    const Quad amount = base.GetDefaultComputedAmount();
    const Ref<EffectDef> effectDef = EffectTemplate::Fill(procEffect, base, amount);
    if (!effectDef)
        return;
    const Ref<IEffectSource> source = EffectTemplate::SourceOf(base, base.Source());
    const Ref<Effect> effect = New<Effect>(controller, source, effectDef, &target);
    effect->BaseEffectKey().SetEffectAmount(amount);
    effect->RequiresActiveOwner = false;
    const std::string from = SafeRead::GetString(base.Data(), "override_from"_sym);
    // With override_from the effect gets no owner; it is given that name instead, after it has
    // been applied.
    if (from.empty())
        effect->SetOwner(setOwner);
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
    if (!from.empty())
        effect->OverrideOwnerName(from);
}

// Notes whom the hero has healed lately, for an ability that counts them.
void Hero::ValdrunHealed(Hero& target, double, double counted)
{
    // Kept by the hero's ID, so one hero counts once however often it is healed. Heals at 0 and 6
    // seconds keep it counted until second 16.
    if (counted > 0)
        recentHeals[target.Def().ID] = healsCountFor;
    TellNumberOfHeals();
}

void Hero::ForgetOldHeals(float elapsed)
{
    for (auto& [hero, left] : recentHeals) {
        left -= elapsed;
        // The ID is copied, since hero refers into the very entry that is being removed.
        if (left <= 0)
            recentHeals.Remove(std::int32_t(hero));
    }
    TellNumberOfHeals();
}

void Hero::TellNumberOfHeals()
{
    const std::int32_t count = GetValdrunsHealedSince();
    // Stops when the count is the same as last time. Without a campaign the old count stays
    // stored, so the change can still be told later.
    if (!campaign || std::exchange(lastNumHeals, count) == count)
        return;
    for (EffectKey* key : campaign->EffectKeys().GetEffectsByKey("zwikka_quessan_synergy_contribution"_sym,
             ParentMode::DontIncludeParents, &controller->ControllerQueryParams()))
        key->AmountUpdated();
}

std::int32_t Hero::GetValdrunsHealedSince() const
{
    return static_cast<std::int32_t>(recentHeals.Count());
}

// --- Injuries and revival

void Hero::Injure(double seconds)
{
    // Written directly and not through SetHealth, so that lastHealthPercent survives the injury
    // and RegenHealth can restore it.
    health = -seconds;
    EffectKeyCollection::LivesChanged();
}

void Hero::RegenHealth()
{
    if (!controller)
        return ReportNoParty("RegenHealth");
    if (health < 0) {
        if (controller->Transitioning() && MaxHealth() > 0)
            ReportHealth("RegenHealth()", base::Concat(", seemed injured? (health ", health, "), max ", MaxHealth()),
                "injured"_sym, 5);
        // One second of the injury passes with each call: from -3 it takes three calls to reach 0.
        health += 1;
        if (campaign)
            campaign->EventDispatcher().FireHeroHealed(*this, 1, 1);
        if (health >= 0) {
            // Health is still not the real value here; SetHealth replaces the finished countdown
            // with the percentage from before the injury.
            SetHealth(MaxHealth() * lastHealthPercent);
            UserData::Instance().EventDispatcher().FireHeroChanged(*this);
        }
    }
    if (health >= MaxHealth())
        return;
    // The method starts itself again until health reaches the maximum. A hero who is merely
    // wounded gains nothing from these calls.
    regenTimer.Start(1, Bind<&Hero::RegenHealth>(this));
    regenTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
}

void Hero::RestoreHealth(bool areaTransitionHeal)
{
    if (!controller)
        return;
    if (health < 0 || MaxHealth() == 0)
        ReportStrangeHealth("RestoreHealth()", base::Concat(MaxHealth()));
    // Kept because InitHealth replaces the value, and the area transition below starts from it.
    const double before = health;
    const GameRules* rules = campaign->CurrentRules();
    // Under this rule a living hero keeps the health it has, and no revival is told.
    if (before > 0 && rules && rules->OnlyHealOnRevive)
        return;
    InitHealth();
    if (areaTransitionHeal) {
        const EffectKeyQueryParams& query = controller->ControllerQueryParams();
        const double max = MaxHealth();
        const auto changed
            = [&](Symbol chain) { return static_cast<double>(effects->GetEffectChainValue(chain, max, query)); };
        double target = changed("area_transition_health_mod"_sym);
        // A wounded hero regains a limited amount instead of being filled up. With a maximum of
        // 400, 100 before and a restore of 200, the target is 300, or less if the first chain
        // gives less.
        if (health == max && before < max)
            target = std::min(std::clamp(before + changed("area_transition_health_restore_mod"_sym), 0., max), target);
        if (health >= 0)
            SetHealth(target);
    }
    if (health == 0)
        ReportStrangeHealth("RestoreHealth()-post", base::Concat(health, "/", MaxHealth()));
    // Told for a living hero whose health was restored as well as for a dead one.
    campaign->EventDispatcher().FireHeroRevived(*this);
}

// --- Other states

bool Hero::IsInvincible() const
{
    return !invincibilitySources.IsEmpty();
}

void Hero::AddInvincibilitySource(base::Object& source)
{
    // Sources are held one by one, so the hero stays invincible until the last of them has been
    // removed.
    invincibilitySources.Add(&source);
}

void Hero::RemoveInvincibilitySource(base::Object& source)
{
    invincibilitySources.Remove(Weak<base::Object>(&source));
}

void Hero::AppearDead()
{
    // Calls nest, and the event is fired on the step from 0 to 1 alone. The counter comes first in
    // the condition, so it moves even without a campaign.
    if (++appearDeadCounter == 1 && campaign)
        campaign->EventDispatcher().FireHeroAppearsDeadChanged(*this);
}

void Hero::CancelAppearDead()
{
    // A surplus cancel is ignored, since a negative counter would swallow the next AppearDead.
    if (appearDeadCounter > 0 && --appearDeadCounter == 0 && campaign)
        campaign->EventDispatcher().FireHeroAppearsDeadChanged(*this);
}

bool Hero::ShouldAppearDead() const
{
    return appearDeadCounter > 0;
}

void Hero::PopSlotText(const PopTextInfo& info)
{
    if (FormationSlot* slot = Slot())
        slot->PopSlotText(info);
}

void Hero::DisablePopText(Symbol key)
{
    popTextDisabledKeys.Add(key);
}

void Hero::EnablePopText(Symbol key)
{
    popTextDisabledKeys.Remove(key);
}

bool Hero::IsPopTextEnabled() const
{
    // Several callers can switch the text off under their own keys; it returns when the last key
    // is gone.
    return popTextDisabledKeys.IsEmpty();
}

void Hero::AddDot(DamageOverTimeData& data, Monster* source, double damage)
{
    if (!Alive())
        return; // the blow was deadly; it would burn on once revived
    if (!dots)
        dots = New<HeroDoTManager>(*this);
    dots->AddDot(data, source, damage);
}

}
