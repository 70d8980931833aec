/*
 * Works out what a blow does to a monster and carries it through to lost health, events, texts and
 * death. DamageMonster packs the call into a Blow, lets the crit and limit steps change it, scales
 * it with GetTakeDamageMod and the tag bonuses, and hands the outcome to LoseHealth.
 * CheckHealthGone then moves on to the next health range or starts the death, using the lastHit
 * that DamageMonster stored earlier. Damage over time comes back in through DamageMonster with
 * zero hits, while Favor ranges refuse blows and go down through DecreaseFavor. The steps share
 * health, armorLeft and the changing Blow, so their order matters.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/party_share_of_clicks.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/monster_health_bar.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

using base::Concat;

namespace
{

constexpr float extraDamageDelay = 0.4f; // seconds between two texts of one hit

// Turns a percentage into a factor: 25 gives 1.25.
Quad Raised(const EffectKey& key)
{
    return 1 + key.GetDefaultComputedAmount() / 100;
}

// The counterpart of Raised: 25 gives 0.75. An amount above 100 gives a negative factor, which is
// why the mitigation step clamps its result at 0.
Quad Lowered(const EffectKey& key)
{
    return 1 - key.GetDefaultComputedAmount() / 100;
}

bool SuitsDamageTypes(const EffectKey& key, const AttackDef& attack)
{
    return TagParser::Parse(SafeRead::GetString(key.Data(), "damage_types"_sym), attack.DamageTypes, false);
}

// Packs the damage types into bits so that they can be tested against a key's type_flags with a
// single &. An attack that is both melee and magic gives 1 | 4 = 5.
std::int32_t TypeFlags(const AttackDef& attack)
{
    return attack.DamageTypes.Contains("melee"_sym) * 1 | attack.DamageTypes.Contains("ranged"_sym) * 2
        | attack.DamageTypes.Contains("magic"_sym) * 4;
}

// The keys that GetTakeDamageMod asks for one by one. Most monsters have none of them, and each attack asks them all.
bool HasTakeDamageKeys(const EffectKeyCollection& keys)
{
    // Built once, on the first call. When none of these names is found, GetTakeDamageMod may stop
    // after the effect chain, so a key missing from the list can be skipped without a sign.
    static const EffectKeyApplicationGroup names(EffectKeyCombineMode::NotUsed, EffectKeyCombineMode::NotUsed, {},
        {"only_damage_from_attacks", "increase_monster_damage_if_from_attacks",
            "increase_incoming_monster_damage_within_range", "increase_monster_damage_if_affected_by",
            "increase_monster_damage_when_damaged", "increase_monster_damage_when_attacking",
            "increase_monster_with_tags_damage", "increase_monster_damage_from", "decrease_monster_damage_from",
            "decrease_monster_damage_if_not_debuffed", "increase_monster_damage_if_debuffed", "monster_mitigation",
            "increase_monster_ultimate_damage"});
    return keys.MayHaveAny(names);
}

// The keys that a blow asks the monster for, apart from those above.
bool HasBlowKeys(const EffectKeyCollection& keys)
{
    // Covers the lookups in LimitOnce, WithTagBonuses, ExtraDamage, the attack increases and the
    // caps in LoseHealth. The question is asked afresh at several points of one blow because
    // effects can be destroyed or applied in between.
    static const EffectKeyApplicationGroup names(EffectKeyCombineMode::NotUsed, EffectKeyCombineMode::NotUsed, {},
        {"limit_monster_damage_to_fixed_amount_once_for_normal_attack",
            "increase_tagged_monster_damage_from_tagged_source", "increase_tagged_monster_damage_from_ultimates",
            "per_attack_additional_global_dps_percent", "increase_attack_effects",
            "limit_monster_damage_to_percent_of_max_hp", "limit_monster_damage_to_fixed_amount"});
    return keys.MayHaveAny(names);
}

// Decides by the definition of the key's handler, not by the sign of its amount. It filters the
// effect chain when only negative keys may count.
bool IsDebuff(EffectKey& key)
{
    return key.ParentEffectKeyHandler().Def().Negative;
}

}

// A blow before it lands.
struct Monster::Blow {
    Quad amount;
    MonsterDamageCategory category;
    IEffectSource* source;
    std::int32_t hits;
    // The pointers below are derived from source by default initializers, which run in order of
    // declaration, so source has to stay above them. Building a Blow from its first four values
    // fills in the rest.
    Hero* hero = OstvarsObjects::GetThisAs<Hero>(source);
    AttackDef* attack = OstvarsObjects::GetThisAs<AttackDef>(source);
    AttackDef* chained = source ? source->AsChainedAttackDef() : nullptr;
    HeroAttackInstance* instance = OstvarsObjects::GetThisAs<HeroAttackInstance>(source);
    // Stays empty unless the caller passes a text or a crit sets one; ShowDamage then uses a
    // default text.
    std::optional<PopTextInfo> text = {};

    bool IsClick() const { return category == MonsterDamageCategory::Click; }
};

// --- How much it takes

Quad Monster::GetTakeDamageMod(AttackDef* sourceAttack, AttackDef* chainedAttack, bool onlyNegative) const
{
    // The empty factor is zero, so in a Favor range TakesDamage depends on its list of special
    // keys alone.
    if (CurrentHealthRange().HealthType == MonsterHealthType::Favor)
        return {};
    const EffectKeyQueryParams& query = Query();
    // New keys also belong into HasTakeDamageKeys.
    const auto keys
        = [this, &query](Symbol key) { return effects.GetEffectsByKey(key, ParentMode::IncludeParents, &query); };

    if (!onlyNegative) {
        // With an attack at hand, the attack itself decides. Without one, as for a click or the
        // general question from TakesDamage, an active party buff marked IsFireBreathPotion makes
        // the blow count as ultimate.
        const bool ultimate = sourceAttack ? sourceAttack->IsUltimate()
                                           : std::ranges::any_of(Party().BuffHandler().ActiveBuffs(),
                                                 [](const BuffDef* buff) { return buff->IsFireBreathPotion; });
        // Without the rule nothing changes. If its flag is false, an ultimate is treated as if the
        // caller had asked for onlyNegative: the chain is filtered and the large block of
        // conditional keys further down is skipped.
        if (ultimate)
            if (const GameRuleDef* rule
                = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("ultimate_debuffs"_sym))
                onlyNegative = !SafeRead::Bool(rule->Rule, "take_damage_debuffs_on_ultimate_attacks"_sym);
    }
    // Not in one call with ?: that would copy the usual query, and values are kept only for the usual one itself.
    const Symbol chain = "monster_take_damage_mod"_sym;
    Quad factor = onlyNegative
        ? effects.GetEffectChainValue(chain, 1, {.Controller = &controller, .FilterFunc = IsDebuff})
        : effects.GetEffectChainValue(chain, 1, query);
    // With none of the listed keys present, the chain value is already the answer. The shortcut is
    // taken only while the effects are active; otherwise the keys are asked one by one.
    if (effects.Active() && !HasTakeDamageKeys(effects))
        return factor;

    if (sourceAttack || chainedAttack) {
        // Each key chooses which of the two attacks it judges. The chosen one can be null, and
        // then the key has no influence, which is why both loops test it first.
        const auto attackOf = [=](const EffectKey& key) {
            return SafeRead::Bool(key.Data(), "use_chained_attack"_sym) ? chainedAttack : sourceAttack;
        };
        // An attack that is not in the key's attack_ids brings the factor to zero. The later steps
        // multiply, so it stays there.
        for (const EffectKey* key : keys("only_damage_from_attacks"_sym))
            if (const AttackDef* attack = attackOf(*key);
                attack && !SafeRead::Lists(key->Data(), "attack_ids"_sym, attack->ID))
                factor = {};
        for (const EffectKey* key : keys("increase_monster_damage_if_from_attacks"_sym))
            if (const AttackDef* attack = attackOf(*key);
                attack && SafeRead::Lists(key->Data(), "attack_ids"_sym, attack->ID))
                factor *= Raised(*key);
    }
    // Stands outside the !onlyNegative block, so these keys also count for ultimates that ignore
    // the other conditional keys.
    for (EffectKey* key : keys("increase_incoming_monster_damage_within_range"_sym))
        if (PercentDistanceFromFormationEdge() <= RangeOfIncomingDamage(*key))
            factor *= Raised(*key);

    if (!onlyNegative) {
        // The key names another effect by ID and counts if the monster or its parents hold any key
        // from that effect. An unknown ID is passed over.
        for (const EffectKey* key : keys("increase_monster_damage_if_affected_by"_sym)) {
            const EffectDef* affecting
                = OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(key->Data(), "effect_id"_sym));
            if (affecting && effects.GetEffectKeysFromEffectDef(*affecting, ParentMode::IncludeParents).Any())
                factor *= Raised(*key);
        }
        if (health < maxHealth)
            for (const EffectKey* key : keys("increase_monster_damage_when_damaged"_sym))
                factor *= Raised(*key);
        // Filled at the first key that needs it, so the walk over the formation slots happens at
        // most once, and not at all without such a key.
        std::optional<bool> attacking;
        for (const EffectKey* key : keys("increase_monster_damage_when_attacking"_sym)) {
            if (!attacking)
                attacking = std::ranges::any_of(controller.GetFormation().Slots(),
                    [this](const FormationSlot* slot) { return slot->IsMonsterAttacking(*this); });
            if (*attacking)
                factor *= Raised(*key);
        }
        for (const EffectKey* key : keys("increase_monster_with_tags_damage"_sym))
            if (def->ParseTagExpression(SafeRead::GetString(key->Data(), "tag_expression"_sym)))
                factor *= Raised(*key);
        // Both kinds of key match against the chained attack alone. A blow without one is neither
        // raised nor lowered here, whatever its source attack is.
        if (chainedAttack) {
            for (const EffectKey* key : keys("increase_monster_damage_from"_sym))
                if (SuitsDamageTypes(*key, *chainedAttack))
                    factor *= Raised(*key);
            for (const EffectKey* key : keys("decrease_monster_damage_from"_sym))
                if (SuitsDamageTypes(*key, *chainedAttack))
                    factor *= Lowered(*key);
        }
        // Unlike the other keys here, these two are asked of the area the monster is in, not of
        // the monster's own collection.
        const auto whenUntouched = parentArea->EffectKeys().GetEffectsByKey(
            "decrease_monster_damage_if_not_debuffed"_sym, ParentMode::IncludeParents, &query);
        const auto whenTouched = parentArea->EffectKeys().GetEffectsByKey(
            "increase_monster_damage_if_debuffed"_sym, ParentMode::IncludeParents, &query);
        // A monster counts as debuffed when one of its own keys has a hero as source. Just one of
        // the two lists is then used: with an amount of 50 in each, a debuffed monster gets a
        // factor of 1.5 and an untouched one 0.5.
        if (whenUntouched.Any() || whenTouched.Any()) {
            const bool debuffed = std::ranges::any_of(effects.GetAllEffectKeys(ParentMode::DontIncludeParents),
                [](const EffectKey* key) { return OstvarsObjects::IsThis<Hero>(key->Source()); });
            for (const EffectKey* key : debuffed ? whenTouched : whenUntouched)
                factor *= debuffed ? Raised(*key) : Lowered(*key);
        }
    }

    // With type_flags 5, a magic attack (4) matches and a purely ranged one (2) does not. A
    // matching amount of 120 would give -0.2, so it is raised to 0 and the attack does nothing
    // instead of healing.
    if (sourceAttack) {
        for (const EffectKey* key : keys("monster_mitigation"_sym))
            if (SafeRead::Int(key->Data(), "type_flags"_sym) & TypeFlags(*sourceAttack))
                factor *= Quad::Max(0, Lowered(*key));
        // The running factor goes in as the base value, so the ultimate amounts are multiplied
        // onto everything gathered so far.
        if (sourceAttack->IsUltimate())
            factor = effects.GetEffectKeyValue("increase_monster_ultimate_damage"_sym, "amount"_sym, factor,
                EffectKeyCombineMode::Multiplicative, query);
    }
    return factor;
}

// The range may come from a separate key of the same effect, provided it belongs to the same
// owner; otherwise the key's own optional_range is used. Both are percentages, so 30 becomes 0.3,
// the scale on which the distance from the formation edge is compared.
float Monster::RangeOfIncomingDamage(const EffectKey& key)
{
    const Effect& effect = key.ParentEffect();
    if (const EffectKeyHandler* range = effect.GetEffectKeyByKey("increase_incoming_monster_damage_range"_sym))
        if (const EffectKey* ofOwner = range->GetEffectKeyByOwner(effect.Owner()))
            return static_cast<float>(ofOwner->GetDefaultComputedAmount()) / 100;
    return SafeRead::Float(key.Data(), "optional_range"_sym) / 100;
}

// The factor is worked out at most once per frame, so an effect that arrives later in the same
// frame shows up in the next one. No attack is passed, which leaves keys tied to particular
// attacks out of the answer. Adding one to the frame number keeps it from being 0 in frame 0.
bool Monster::TakesDamage() const
{
    if (const std::uint64_t pass = FrameCounter() + 1; takesDamageAskedIn != pass) {
        takesDamageAskedIn = pass;
        takesDamage = GetTakeDamageMod() > Quad();
    }
    // Even with a factor of zero the monster counts as a target if it carries one of these keys
    // itself. They are looked up on each call and are not part of the stored value.
    return takesDamage
        || std::ranges::any_of(
            std::array{"can_target_if_takes_no_damage"_sym, "monster_reduce_damage_gharvo_remove"_sym,
                "monster_reduce_damage_lindrow_remove"_sym, "monster_reduce_damage_until_attack"_sym},
            [this](Symbol key) { return effects.HasEffect(key, ParentMode::DontIncludeParents); });
}

// Clicks are stopped by clickImmune and the other categories by clickDamageOnly. A monster exactly
// at xLimit still qualifies. Unless the caller ignores it, damage already queued that reaches the
// current health rules the monster out, so further attacks can go elsewhere. TakesDamage comes
// last, so its lookups are spared when a simpler test fails.
bool Monster::AvailableForDamage(MonsterDamageCategory category, std::optional<float> xLimit,
    std::span<Monster* const> except, bool ignoreQueuedDamage) const
{
    const bool isClick = category == MonsterDamageCategory::Click;
    return IsAlive() && !transitioning && Attackable() && !Indestructable()
        && !(isClick ? clickImmune : clickDamageOnly) && !(xLimit && X() < *xLimit)
        && (ignoreQueuedDamage || targetReference->QueuedDamage() < health)
        && std::ranges::find(except, this) == except.end() && TakesDamage();
}

// Looser than AvailableForDamage: a monster that is in transition, or has enough damage queued to
// finish it, still qualifies.
bool Monster::AvailableForHeroEffect() const
{
    return IsAlive() && Attackable() && !Indestructable() && TakesDamage();
}

bool Monster::CanBeTakenAway() const
{
    return IsOnScreen() && !isStatic && !def->Boss && !def->StaticMonster && !def->Indestructible
        && !def->NoMonsterActiveEffects && !def->IsObjectiveGeneratedMonster;
}

// --- A blow. Keys that it newly asks the monster for also belong into HasBlowKeys.

template <class... T>
void Monster::WriteLog(const T&... parts)
{
    // Lines are added only to a log that already holds text, so an empty Log means logging is off.
    if (!Log.empty())
        Log += Concat(parts..., "\n");
}

// Gives an empty result if the blow is refused outright. If it is accepted but cannot hurt, the
// result carries just FinalAmount, yet the blow is still remembered in lastHit. Hit is set once
// the blow has gone through, even when the applied amount is 0.
DamageResult Monster::DamageMonster(
    Quad amount, MonsterDamageCategory category, IEffectSource* source, const MonsterHit& hit)
{
    const Ref<IEffectSource> kept = source; // its attack may end by this blow
    Blow blow{amount, category, source, hit.NumUniqueHits};
    if (hit.PopText)
        blow.text = *hit.PopText;
    // The modifiers stack for monsters that are not bosses: with values of 2 and 3, a blow of 10
    // becomes 60, against 20 for a boss. Clicks are left alone.
    if (!blow.IsClick() && GameSettings::Instance().ADMIN()) {
        blow.amount *= AdminMonsterTakeDamageModifier;
        if (def->ParseTagExpression("!boss"))
            blow.amount *= AdminTrashMonsterTakeDamageModifier;
    }
    if (source && blow.amount > Quad()) {
        // Reset as soon as a DPS attack with a positive amount arrives, even if the blow is turned
        // away further down.
        if (category == MonsterDamageCategory::DPS && blow.attack)
            timeSinceHitByAttack = 0;
        // Only the amount drops to zero here. The blow goes on, so its hits can still set off
        // effects.
        if (category == MonsterDamageCategory::Other && blow.hero && !blow.hero->ShouldApplyDPS())
            blow.amount = {};
        if (HasBlowKeys(effects))
            LimitOnce(blow);
    }
    const MonsterHealthType type = CurrentHealthRange().HealthType;
    const bool countsHits = type == MonsterHealthType::HitsBased;
    if (type == MonsterHealthType::Favor || !Attackable())
        return {};
    // Has to come before lastHit is filled, so that the remembered damage includes the crit.
    RollCrit(blow, hit);
    if (!IsAllowed(blow))
        return {};
    // A hits-based range counts hits and not the amount, so with 7 health left the blow needs 7
    // hits to empty it. The amount still passes through the factor and the caps afterwards.
    if (blow.attack && std::ranges::count(def->DieAfterAttackIDs, blow.attack->ID) > 0) {
        base::Log::Info(Concat("Monster being insta killed by ", blow.attack->ID));
        blow.amount = health;
        blow.hits = countsHits ? static_cast<std::int32_t>(health) : 1;
    }
    const bool clicked = blow.IsClick() && !clickImmune;
    if (clicked)
        controller.GetTutorialEvents().FireMonsterClicked();
    lastHit = {.Source = source,
        .Hero = blow.hero,
        .AttackDef = blow.attack,
        .ActiveChainedAttack = blow.chained,
        .Projectile = hit.Projectile,
        .HasFollower = hit.Projectile && hit.Projectile->HasFollower(),
        .Damage = blow.amount,
        .Category = category};

    // A dead monster passes this test even when it is no longer active.
    bool hurts = !Indestructable() && (active || IsDead()) && !(blow.IsClick() ? clickImmune : clickDamageOnly);
    if (clicked && HasHealth()) {
        // An armored monster needs the chunk check to pass for a click to hurt, and the click then
        // counts as at least one hit, because LoseArmor cannot break more pieces than there are
        // hits. In a hits-based range a failed check just leaves the click at zero hits. The check
        // also changes state, so it is not made for an armor click that cannot hurt anyway.
        if (type == MonsterHealthType::ArmorBased) {
            hurts = hurts && CheckAndSetClickThroughHealthChunks();
            blow.hits = std::max(blow.hits, 1);
        } else if (countsHits && blow.hits == 0 && CheckAndSetClickThroughHealthChunks())
            blow.hits = 1;
    }
    if (!hurts)
        return {.FinalAmount = blow.amount};

    Quad factor = GetTakeDamageMod(blow.attack, blow.chained);
    // Only the increase is dropped: a factor of 1.5 becomes 1, while 0.5 stays.
    if (hit.IgnoreDebuffs)
        factor = Quad::Min(factor, 1);
    Quad scaled = blow.amount * factor;
    WriteLog(scaled, " base damage from attack ", blow.attack ? blow.attack->ID : -1);
    Quad extra;
    const bool hasKeys = HasBlowKeys(effects);
    if (hasKeys) {
        scaled = WithTagBonuses(blow, scaled);
        // May raise blow.hits, so it has to run before UniqueHits reads them.
        extra = ExtraDamage(blow);
    }
    // From here on applied is what health loses, a number of hits in a hits-based range. scaled
    // keeps the plain damage for reporting.
    Quad applied = countsHits ? UniqueHits(blow, scaled) : scaled;
    if (type == MonsterHealthType::ArmorBased && blow.hits < 1)
        applied = {};
    const auto increases = hasKeys
        ? effects.GetEffectsByKey("increase_attack_effects"_sym, ParentMode::IncludeParents, &Query())
        : EffectKeyRange();
    for (const EffectKey* key : increases) {
        // A key that does not say which attack it means is matched with the chained one here.
        const AttackDef* attack
            = SafeRead::Bool(key->Data(), "use_chained_attack"_sym, true) ? blow.chained : blow.attack;
        if (!attack || !SafeRead::Lists(key->Data(), "attack_ids"_sym, attack->ID))
            continue;
        applied *= Raised(*key);
        scaled *= Raised(*key);
        // Hits stay whole after each key: 3 hits raised by 50 percent are 4.5 and count as 4.
        if (countsHits)
            applied = Quad::Floor(applied);
    }
    // Runs before any health is lost, so a cap or armor key brought by these effects already
    // counts in LoseHealth. Ticks of damage over time normally arrive with zero hits and skip
    // this.
    if (blow.hits >= 1) {
        ApplyEffectsWhenHit(blow);
        OnMonsterHit(source);
    }

    // applied is passed by reference. Click bonuses can raise it and caps can lower it, and the
    // changed value is what the death check and the result use.
    if (applied > Quad() || extra > Quad())
        LoseHealth(blow, hit, applied, extra, scaled);
    else
        WriteLog("0 final damage from attack?, num hits = ", blow.hits);
    CancelAtStartOnlyProperties();
    return {.Hit = true, .Killed = CheckHealthGone(applied), .FinalAmount = applied, .InstrumentAmount = scaled};
}

// Serves clicks and attacks that are not ultimates. The first limit below the amount is used up
// and its effect destroyed, and the loop ends there because the keys it walks over have just
// changed. With limits of 50 and 20, a blow of 30 passes over the 50, uses up the 20 and becomes
// 20. A limit that was not needed stays for a later blow.
void Monster::LimitOnce(Blow& blow)
{
    if (!blow.IsClick() && (!blow.attack || blow.attack->IsUltimate()))
        return;
    for (const EffectKey* key : effects.GetEffectsByKey(
             "limit_monster_damage_to_fixed_amount_once_for_normal_attack"_sym, ParentMode::DontIncludeParents))
        if (const Quad limit = key->GetBaseAmount(); limit < blow.amount) {
            key->ParentEffect().UnApplyDestroy();
            blow.amount = limit;
            return;
        }
}

void Monster::RollCrit(Blow& blow, const MonsterHit& hit)
{
    std::optional<CritInstance> own;
    // A caller that passes hit.Crit gets the roll written back, so several calls can share one
    // crit. Its HasBeenAppliedToDamage flag keeps the multiplier from being applied twice.
    std::optional<CritInstance>& crit = hit.Crit ? *hit.Crit : own;
    if (!crit && blow.amount > Quad() && blow.hero) {
        crit = blow.hero->CreateCritInstance(this, blow.attack ? std::optional(blow.attack->ID) : std::nullopt);
        if (blow.instance && targetReference && crit->CritHitCount > Quad())
            blow.instance->AddCritMonsterTarget(*targetReference);
    }
    if (!crit || crit->HasBeenAppliedToDamage || crit->CritHitCount <= Quad())
        return;
    // A blow of 100 with a multiplier of 0.5 becomes 150 for one crit hit and 300 for two.
    blow.amount *= (1 + crit->CritDamageMultiplier) * crit->CritHitCount;
    crit->HasBeenAppliedToDamage = true;
    blow.text = PopTextInfo{.GroupingCategory = PopTextCategory::NormalDamage, .StyleType = PopTextStyle::Crit};
    if (hit.PopText)
        *hit.PopText = *blow.text;
}

bool Monster::IsAllowed(const Blow& blow) const
{
    const Json& rule = def->OnlyDamageFrom;
    if (rule.IsNothing())
        return true;
    // When from_types is present and there is an attack, the types alone decide, with the chained
    // attack taking precedence. Without an attack the hero entries decide, and if there are none
    // the blow is allowed.
    if (const AttackDef* attack = blow.chained ? blow.chained : blow.attack; attack && rule.Has("from_types"_sym)) {
        // The commas around both the list and the type make it match whole names only, so a type
        // that is merely part of a longer one is not found.
        const std::string types = base::Concat(",", SafeRead::GetString(rule, "from_types"_sym), ",");
        return std::ranges::any_of(attack->DamageTypes,
            [&types](Symbol type) { return types.find(Concat(",", type, ",")) != std::string::npos; });
    }
    // A click does not count as coming from a hero, so a rule that names heroes refuses it.
    const Hero* hero = blow.IsClick() ? nullptr : blow.hero;
    bool allowed = true;
    if (rule.Has("hero_ids"_sym))
        allowed = hero && SafeRead::Lists(rule, "hero_ids"_sym, hero->Def().ID);
    if (rule.Has("from_hero_with_tag"_sym))
        allowed = hero && hero->ParseTagExpression(SafeRead::GetString(rule, "from_hero_with_tag"_sym));
    return allowed;
}

Quad Monster::WithTagBonuses(const Blow& blow, Quad damage) const
{
    const auto suits = [this](const EffectKey& key, Symbol name) {
        return def->ParseTagExpression(SafeRead::GetString(key.Data(), name));
    };
    // Both tags have to fit, the monster's and the hero's. Bonuses multiply: keys of 20 and 50
    // turn 100 damage into 180.
    for (const EffectKey* key : effects.GetEffectsByKey(
             "increase_tagged_monster_damage_from_tagged_source"_sym, ParentMode::IncludeParents, &Query()))
        if (blow.hero && suits(*key, "montag"_sym)
            && blow.hero->ParseTagExpression(SafeRead::GetString(key->Data(), "herotag"_sym)))
            damage *= Raised(*key);
    if (blow.attack && blow.attack->IsUltimate())
        for (const EffectKey* key : effects.GetEffectsByKey(
                 "increase_tagged_monster_damage_from_ultimates"_sym, ParentMode::IncludeParents, &Query()))
            if (suits(*key, "tag"_sym))
                damage *= Raised(*key);
    return damage;
}

Quad Monster::PartyDPS() const
{
    return PartyDamagePerSecond(controller.ActiveCampaign());
}

Quad Monster::ExtraDamage(Blow& blow) const
{
    Quad extra;
    if (blow.category != MonsterDamageCategory::DPS)
        return extra;
    for (const EffectKey* key :
        effects.GetEffectsByKey("per_attack_additional_global_dps_percent"_sym, ParentMode::IncludeParents, &Query())) {
        // The attack that gave the key is used here, not the one that struck. Keys from other
        // kinds of source are skipped.
        const AttackDef* attack = OstvarsObjects::GetThisAs<AttackDef>(key->Source());
        if (!attack)
            continue;
        // Each key adds one hit to a hits-based blow that already has one, and a blow with zero
        // hits stays at zero. Otherwise the key is worth a share of the party's damage over that
        // attack's cooldown: 10 percent, 5 seconds and 200 per second give 100.
        if (CurrentHealthRange().HealthType == MonsterHealthType::HitsBased)
            blow.hits += blow.hits >= 1;
        else
            extra += key->GetDefaultComputedAmount() / 100
                * attack->GetBaseCooldownTimeForDamage(controller.ActiveCampaign()) * PartyDPS();
    }
    return extra;
}

// How many of the hero's keys count against this monster.
std::int32_t Monster::CountHeroKeys(const Blow& blow, Symbol name) const
{
    std::int32_t count = 0;
    if (blow.hero)
        for (const EffectKey* key : blow.hero->EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents)) {
            const Symbol needed = SafeRead::GetSymbol(key->Data(), "monster_has_effect_key"_sym);
            // A key that names no required effect key counts against any monster.
            count += needed.IsEmpty() || effects.HasEffect(needed, ParentMode::IncludeParents);
        }
    return count;
}

// The damage serves only as a gate: if it was scaled down to zero, no hits count. Otherwise 3 hits
// and two matching hero keys make 5, while zero hits gain nothing from the keys.
Quad Monster::UniqueHits(const Blow& blow, Quad damage) const
{
    if (damage <= Quad())
        return {};
    return blow.hits > 0 ? blow.hits + CountHeroKeys(blow, "increase_damage_against_monster_hits"_sym) : blow.hits;
}

// An attack instance that has already hit this monster does not apply the effects again, so an
// attack with several hits brings them once. Blows without a hero bring none.
void Monster::ApplyEffectsWhenHit(const Blow& blow)
{
    if (blow.hero && !(blow.instance && blow.instance->HasAttackHit(*targetReference)))
        for (const Ref<EffectDef>& effectDef : def->EffectsWhenHit)
            ApplyEffect(*effectDef, blow.hero);
}

void Monster::LoseHealth(const Blow& blow, const MonsterHit& hit, Quad& applied, Quad extra, Quad scaled)
{
    const MonsterHealthType type = CurrentHealthRange().HealthType;
    const bool clicked = blow.IsClick() && !clickImmune;
    const Quad before = health;
    const std::int32_t armorBefore = armorLeft;
    // The percentage keys set a minimum and the party's share is added on top: with 1000 maximum
    // health, a key of 2 lifts a click of 5 to 20 before the share. Hits-based ranges are left out
    // because applied is a count of hits there.
    if (clicked && type != MonsterHealthType::HitsBased) {
        const EffectKeyCollection& campaign = controller.ActiveCampaign().EffectKeys();
        for (const EffectKey* key :
            campaign.GetEffectsByKey("click_damage_percent_max_health"_sym, ParentMode::IncludeParents, &Query()))
            applied = Quad::Max(applied, maxHealth * key->GetDefaultComputedAmount() / 100);
        applied += PartyShareOfClicks(controller.ActiveCampaign(), Query());
    }

    Quad damage = applied + extra;
    if (HasBlowKeys(effects)) {
        const auto keys
            = [this](Symbol key) { return effects.GetEffectsByKey(key, ParentMode::IncludeParents, &Query()); };
        for (const EffectKey* key : keys("limit_monster_damage_to_percent_of_max_hp"_sym))
            damage = Quad::Min(damage, key->GetDefaultComputedAmount() / 100 * maxHealth);
        for (const EffectKey* key : keys("limit_monster_damage_to_fixed_amount"_sym)) {
            const Quad limit = key->GetDefaultComputedAmount();
            // A limit of zero blocks all damage unless the key asks to be disabled in that case.
            // Negative limits are treated as zero.
            if (limit != Quad() || !SafeRead::Bool(key->Data(), "disable_if_limit_zero"_sym))
                damage = Quad::Min(damage, Quad::Max(0, limit));
        }
        // Once a cap bites, both parts are merged so that one text shows the total: 80 plus 40
        // under a limit of 100 becomes 100 and no extra.
        if (damage < applied + extra) {
            applied = damage;
            extra = {};
        }
    }
    health -= damage;
    // Replaces the health just reduced with a value derived from the remaining armor, so it has to
    // come after the subtraction and before dealt is measured.
    if (type == MonsterHealthType::ArmorBased)
        LoseArmor(blow, damage);
    WriteLog(damage, " final damage from attack, num hits = ", blow.hits);

    // Damage beyond the remaining health is left out: a blow of 50 against 30 health deals 30.
    // attempted still reports the full scaled amount.
    const Quad dealt = Quad::Max(0, before - Quad::Max(0, health));
    const Quad attempted = Quad::Max(0, scaled);
    ActiveCampaignEventDispatcher& events = Events();
    if (!blow.IsClick())
        events.FireInstrumentMonsterDamage(attempted, dealt, blow.hero, blow.instance);
    else if (OstvarsObjects::IsThis<FamiliarClick>(blow.source))
        events.FireInstrumentFamiliarClickDamage(attempted, dealt);
    events.FireMonsterDamaged(*this, applied, dealt, blow.source, blow.category);

    Quad shown = health;
    if (type == MonsterHealthType::ArmorBased && armorTotal > 0) {
        shown = maxHealth * armorLeft / armorTotal;
        // The bar shakes to show that the blow landed but was too weak to break a piece of armor.
        if (damage > Quad() && armorLeft == armorBefore && healthBar && !IsHeadless())
            healthBar->ChunkWiggle();
    }
    SetHealthDelayed(Quad::Max(0, shown), true);
    if (hit.PopDamage && type != MonsterHealthType::HitsBased && !IsHeadless())
        ShowDamage(blow, applied, extra);
    // Skipped when this click has just emptied the last range.
    if (clicked && (HasHealth() || !IsInFinalHealthRange()))
        ApplyEffectsWhenClicked();
    if (HasHealth())
        for (const Ref<EffectDef>& effectDef : def->EffectsWhenDamaged)
            ApplyEffect(*effectDef, this);
}

// Health follows whole pieces of armor. With 1000 maximum health and 5 pieces, a chunk is 200; at
// an unchanged threshold, 450 damage with 3 hits breaks 2 pieces and leaves 600. Damage equal to
// the threshold breaks nothing, and the health already subtracted is restored. Without armor
// pieces the plain subtraction stands.
void Monster::LoseArmor(const Blow& blow, Quad damage)
{
    if (armorTotal <= 0)
        return;
    const Quad chunk = maxHealth / armorTotal;
    const Quad threshold = effects.GetEffectChainValue("monster_armor_threshold_mod"_sym, chunk, Query());
    if (damage > threshold) {
        // Keeps the division from running into zero when effects bring the threshold down to 0.
        constexpr double least = std::numeric_limits<float>::denorm_min();
        const auto broken = static_cast<std::int32_t>(damage / Quad::Max(least, threshold));
        std::int32_t lost = std::min(blow.hits, broken);
        // Hero keys add to a break but cannot cause one.
        if (lost > 0)
            lost += CountHeroKeys(blow, "increase_damage_against_monster_armor"_sym);
        armorLeft = std::max(0, armorLeft - lost);
    }
    health = chunk * armorLeft;
}

void Monster::ShowDamage(const Blow& blow, Quad applied, Quad extra)
{
    PopTextInfo text = blow.text.value_or(PopTextInfo());
    text.GroupingCategory = PopTextCategory::NormalDamage;
    text.Amount = applied;
    if (applied > Quad())
        PopMonsterText(text);
    // The extra damage gets its own text a little later and without the crit style of the main
    // one.
    if (extra > Quad())
        PopMonsterText({.GroupingCategory = PopTextCategory::NormalDamage, .Amount = extra}, extraDamageDelay);
}

void Monster::ApplyEffectsWhenClicked()
{
    for (const EffectKey* key : effects.GetEffectsByKey("effect_on_clicked_monster"_sym, ParentMode::IncludeParents)) {
        const Json& data = key->Data()["effect"_sym];
        // The effect is built from data inside the key on each click; data that yields no
        // definition is skipped.
        const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromString({}, data);
        if (!effectDef)
            continue;
        const auto source = New<SimpleEffectSource>("clicking on this monster");
        const auto effect = New<Effect>(&controller, source, effectDef, this);
        effect->OverrideOwnerName("Clicking");
        if (data.Has("time_stack_type"_sym))
            effect->SetEffectTimeStack(
                EffectKeyDef::GetTimeStackType(SafeRead::GetString(data, "time_stack_type"_sym)));
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
}

bool Monster::CheckHealthGone(Quad applied)
{
    if (HasHealth())
        return false;
    // An emptied range that is not the last one does not count as a kill.
    if (!IsInFinalHealthRange()) {
        NextHealthRange();
        return false;
    }
    // A paused hit animation has to run on, since the death waits for its end.
    if (Paused() && animation == "hit"_sym)
        graphic->play();
    // Otherwise it dies when the animation ends.
    if (animation != "hit"_sym || (!def->DeathAnimation.IsEmpty() && def->DeathAnimationReplacesHit)) {
        lastHit.Damage = applied;
        Killed(LastHitInfo(lastHit));
    }
    // True also while the death is still waiting for the animation, so callers learn of the kill
    // at once.
    return true;
}

// --- Favor, damage over time

bool Monster::DecreaseFavor(Quad amount)
{
    // Takes the amount as it is, without factors, crits or caps, and leaves lastHit.Damage alone
    // unless the monster dies here.
    if (!Attackable() || Indestructable() || !HasHealth() || !active
        || CurrentHealthRange().HealthType != MonsterHealthType::Favor)
        return false;
    health -= amount;
    SetHealthDelayed(Quad::Max(0, health), true);
    if (amount > Quad())
        PopMonsterText({.GroupingCategory = PopTextCategory::NormalDamage, .Amount = amount});
    CancelAtStartOnlyProperties();
    return CheckHealthGone(amount);
}

void Monster::MonsterKilledDecreasesFavor()
{
    // KillsDecreaseFavor must be set before this is called.
    DecreaseFavor(*def->KillsDecreaseFavor);
}

void Monster::CheckEffectAmountChanged(EffectKeyCollection&, EffectKey& key)
{
    critHandler.CheckEffectAmountChanged(key.Key());
}

void Monster::UpdateDOTS(float elapsed)
{
    damageOverTimes.UpdateDOTS(elapsed);
    for (EffectKey* key : effects.GetEffectsByKey("damage_over_time"_sym, ParentMode::IncludeParents, &Query())) {
        // The key's amount is per second: 50 over a step of 0.1 seconds gives 5.
        const Quad damage = key->GetDefaultComputedAmount() * elapsed;
        if (damage > Quad()
            && DamageMonster(damage, MonsterDamageCategory::Other, key->ParentEffect().Owner(), {.NumUniqueHits = 0})
                .Killed)
            Events().FireDOTKilledMonster(*this, key->Source());
        // One of the ticks may have killed the monster, and the remaining keys must not strike it
        // again.
        if (!IsAlive())
            break;
    }
}

void Monster::AddDot(DamageOverTimeData& data, IEffectSource* source, Quad damage)
{
    damageOverTimes.AddDot(data, source, damage);
}

// Adds to the caller's set without clearing it. Entries whose source is not an attack are left
// out.
void Monster::GetDoTAttackSources(Set<std::int32_t>& attackIDs) const
{
    for (const DamageOverTime<std::monostate>* entry : damageOverTimes.ActiveDots())
        if (OstvarsObjects::IsThis<AttackSource>(entry->Source))
            if (const AttackDef* attack = entry->Source->AsAttackDef())
                attackIDs.Add(attack->ID);
}

void Monster::DamageOverTimes::DoDamage(DamageOverTimeData& data, Quad amount, IEffectSource* source)
{
    // Zero hits keep a tick from setting off the on-hit effects and, by itself, from wearing down
    // armor or hits-based health.
    const MonsterHit hit{.NumUniqueHits = 0, .PopDamage = data.PopDamage};
    if (monster.DamageMonster(amount, MonsterDamageCategory::Other, source, hit).Killed && source)
        monster.Events().FireDOTKilledMonster(monster, source);
}

void Monster::DamageOverTimes::Added(DamageOverTime<std::monostate>& entry)
{
    // Keeps the attack instance alive for as long as the entry needs it. Each call here has to be
    // matched by the FinishedUse in Removed.
    if (HeroAttackInstance* attack = OstvarsObjects::GetThisAs<HeroAttackInstance>(entry.Source))
        attack->KeepInUse();
    if (entry.DoTData->Graphic.Has("active_graphic_id"_sym))
        monster.AddOverlay(OverlayOf(*entry.DoTData));
}

void Monster::DamageOverTimes::Removed(DamageOverTime<std::monostate>& entry)
{
    if (HeroAttackInstance* attack = OstvarsObjects::GetThisAs<HeroAttackInstance>(entry.Source))
        attack->FinishedUse();
    if (entry.DoTData->Graphic.Has("active_graphic_id"_sym))
        monster.RemoveOverlay(OverlayOf(*entry.DoTData), false);
}

// Added and Removed each build the overlay anew from the same data, so the one to remove is
// described just like the one that was added.
OverlayDef Monster::DamageOverTimes::OverlayOf(const DamageOverTimeData& data)
{
    OverlayDef overlay;
    overlay.Clear();
    overlay.ReadData(data.Graphic);
    return overlay;
}

}
