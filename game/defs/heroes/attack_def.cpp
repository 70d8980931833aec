/*
 * Reads an attack's record, keeps its cooldown and queue state, counts its targets and decides
 * which effect keys concern it. ReadData fills the definition and hands the first animation to
 * ReadAnimation, which builds the AttackAnimationInfo and picks out the settings that belong to
 * the attack itself. The functions that ask for a number of targets differ in keys, query and
 * attack, and all end in CountTargets. In play, Queue marks the attack and Activate starts the
 * timer, and SetCooldownTimer raises an event shared by all attacks when the timer runs out.
 */
#include "game/defs/heroes/attack_def.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float leastCooldown = 0.3f;

// In the order of AttackTarget.
constexpr std::string_view targetNames[] = {"front", "back", "random", "chain_source", "ground", "none", "front_col",
    "front_2_col", "back_col", "all", "formation_slots", "least_health", "random_painted_or_front", "random_no_acid",
    "highest_health", "highest_health_exclude_blockers", "untaunted_front_or_random", "favored_or_random",
    "damaged_random", "random_row", "random_nonboss_nonstatic_normal_hp", "row_radius", "lowest_slot_id",
    "trabaskin_random_prefer_non_favored", "olvard_random_prefer_non_debuffed", "gharvo_front_prefer_non_marked"};
static_assert(std::size(targetNames) == std::size_t(AttackTarget::GHARVO_FRONT_PREF_NON_MARKED) + 1);

// The place in the table is the value of the enum, so "random" at index 2 becomes AttackTarget(2).
// An unknown name falls back to FRONT.
AttackTarget TargetFromString(std::string_view name)
{
    const auto found = std::ranges::find(targetNames, name);
    return found == std::end(targetNames) ? AttackTarget::FRONT : AttackTarget(found - targetNames);
}

// A key may be for some attacks only.
bool IsFor(const Json& keyData, std::int32_t attackID)
{
    // A key that names no attack is for all of them. If both forms are there, either match is
    // enough: an id of 5 and a list of 7 and 8 let 5, 7 and 8 through.
    const bool one = keyData.Has("optional_attack_id"_sym), some = keyData.Has("optional_attack_ids"_sym);
    return (!one && !some) || (one && SafeRead::Int(keyData, "optional_attack_id"_sym) == attackID)
        || (some && SafeRead::Lists(keyData, "optional_attack_ids"_sym, attackID));
}

}

void AttackDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, ID);
    if (record.Has("target"_sym)) {
        const std::string target = SafeRead::GetString(record, "target"_sym);
        // The target name comes first and its parameters follow: "row_radius,2" gives ROW_RADIUS
        // with the one parameter "2". Older parameters are replaced, even by none.
        const auto parts = base::Split(target, ",");
        Target = TargetFromString(parts[0]);
        TargetParams.assign(parts.begin() + 1, parts.end());
    }
    if (record.Has("tags"_sym))
        Tags = SafeRead::SymbolSet(record, "tags"_sym);
    DamageModifier = SafeRead::Float(record, "damage_modifier"_sym, DamageModifier);
    NumTargetsBase = SafeRead::Int(record, "num_targets"_sym, NumTargetsBase);
    AOERadius = SafeRead::Int(record, "aoe_radius"_sym, AOERadius);
    Name = SafeRead::GetString(record, "name"_sym, Name);
    if (record.Has("cooldown"_sym)) { // the tags decide on the least one
        // BaseCooldownTime keeps the number as written, while cooldownTime may be raised: 0.1
        // without an exempting tag gives 0.1 and 0.3. A later record that changes only the tags
        // doesn't work the limit out again.
        BaseCooldownTime = SafeRead::Float(record, "cooldown"_sym, BaseCooldownTime);
        SetCooldownTime(BaseCooldownTime);
        // Written directly, not through SetCooldownTimer, so that loading a cooldown of 0 doesn't
        // report a finished timer.
        cooldownTimer = cooldownTime;
    }
    const auto animations = SafeRead::ListDictStrObj(record, "animations"_sym);
    // Only the first animation counts. A record without one keeps the info that is there; if there
    // is none yet, an empty object gives one with defaults and a single sequence.
    if (!animations.empty())
        ReadAnimation(*animations.front());
    else if (!animationInfo) // who attacks needs one
        ReadAnimation(Json());
    if (record.Has("damage_types"_sym))
        DamageTypes = SafeRead::SymbolSet(record, "damage_types"_sym);
    AttackIconId = SafeRead::Int(record, "graphic_id"_sym, AttackIconId);
    BaseDescription = SafeRead::GetString(record, "description"_sym, BaseDescription);
    LongDescription = SafeRead::GetString(record, "long_description"_sym);
    HasSpecialAttackOverride = false;
}

void AttackDef::ReadAnimation(const Json& animation)
{
    // A fresh info instead of another ReadData on the old one, which would add the new sequences
    // to the old. The attack's own settings below do keep their values when their keys are
    // missing.
    animationInfo = New<AttackAnimationInfo>(animation);
    DamageUsesCooldownFromHeroBaseAttack = SafeRead::NullableInt(
        animation, "damage_uses_cooldown_from_hero_base_attack"_sym, DamageUsesCooldownFromHeroBaseAttack);
    UseDamageFromOtherAttack
        = SafeRead::NullableInt(animation, "use_damage_from_other_attack"_sym, UseDamageFromOtherAttack);
    UpdateBaseAttackAfter = SafeRead::NullableInt(animation, "update_base_attack_after"_sym, UpdateBaseAttackAfter);
    if (animation.Has("update_base_attack_after_random"_sym))
        UpdateBaseAttackAfterRandom = SafeRead::IntSet(animation, "update_base_attack_after_random"_sym);
    if (animation.Has("nearby_targets"_sym))
        NearbyTargets = SafeRead::ListDouble(animation, "nearby_targets"_sym);
    // The key says the opposite of the field, so the fallback is negated as well. With
    // ShowCooldown true and no key, the read gives false and the field stays true.
    ShowCooldown = !SafeRead::Bool(animation, "no_cooldown_display"_sym, !ShowCooldown);
    RequireTargetsToStart = SafeRead::Bool(animation, "require_targets_to_start"_sym, RequireTargetsToStart);
    BufferHitDamage = SafeRead::Bool(animation, "buffer_hit_damage"_sym, BufferHitDamage);
    // Emptied first, so an animation without the key forgets the setting of the one before.
    ForceCountForBUD.reset();
    if (animation.Has("force_count_for_bud"_sym))
        ForceCountForBUD = SafeRead::Bool(animation, "force_count_for_bud"_sym);
}

Ref<AttackDef> AttackDef::Copy() const
{
    // The definition is taken over, the state of play starts afresh. The animation info is still
    // the same object as the original's; call OwnAnimationInfo before changing it.
    const Ref<AttackDef> copy = New<AttackDef>(*this);
    copy->OverrideDescription.clear();
    copy->cooldownTimer = 1;
    copy->Queued = true;
    copy->RequiresManualQueue = copy->Active = false;
    copy->LastQueueTime = 0;
    return copy;
}

// Replaces the shared info by a copy and returns it, or null if there is none. Each call copies
// again, so a pointer from an earlier call no longer leads to the info in use.
AttackAnimationInfo* AttackDef::OwnAnimationInfo()
{
    if (animationInfo)
        animationInfo = animationInfo->Copy();
    return animationInfo;
}

Ref<AttackDefSource> AttackDef::GetDescriptionSource(Hero* hero)
{
    const auto source = New<AttackDefSource>();
    source->Attack = this;
    source->Owner = hero;
    return source;
}

bool AttackDef::IsMultiSlotTarget(AttackTarget target)
{
    switch (target) {
    case AttackTarget::FRONT_COL:
    case AttackTarget::FRONT_2_COL:
    case AttackTarget::BACK_COL:
    case AttackTarget::ALL:
    case AttackTarget::FORMATION_SLOTS:
    case AttackTarget::RANDOM_ROW:
    case AttackTarget::ROW_RADIUS:
        return true;
    default:
        return false;
    }
}

std::int32_t AttackDef::GetNumTargets(HeroAttackInstance& attack, bool withAdditionalTargets) const
{
    OstvarsGameController& controller = attack.Controller();
    // An attack that isn't a regular one of the hero gets no targets from the hero's keys.
    EffectKeyCollection* keys = attack.IsRegularHeroAttack() ? &attack.GetHero()->EffectKeys() : nullptr;
    return CountTargets(controller, keys, withAdditionalTargets, controller.ControllerQueryParams(), &attack);
}

std::int32_t AttackDef::GetNumTargets(
    OstvarsGameController& controller, EffectKeyCollection* keys, bool withAdditionalTargets) const
{
    return CountTargets(controller, keys, withAdditionalTargets, controller.ControllerQueryParams(), nullptr);
}

std::int32_t AttackDef::GetNumTargetsForHeroDesc(OstvarsGameController& controller, Hero& hero) const
{
    const EffectKeyQueryParams query{.Controller = &controller, .AlwaysAllowFrom = &hero};
    return CountTargets(controller, &hero.EffectKeys(), true, query, nullptr);
}

std::int32_t AttackDef::CountTargets(OstvarsGameController& controller, EffectKeyCollection* keys,
    bool withAdditionalTargets, const EffectKeyQueryParams& query, HeroAttackInstance* attack) const
{
    std::int32_t count = NumTargetsBase;
    if (keys) {
        const Symbol chain = IsUltimate() ? "add_targets_ultimate_mod"_sym : "add_targets_base_mod"_sym;
        for (EffectKey* key : keys->GetEffectsForOutput(chain, ParentMode::IncludeParents, &query)) {
            // A running attack decides for itself whether a key acts. Without one, as for a
            // description, keys with a "chance" are left out, because their targets aren't
            // certain.
            const bool acts = attack ? attack->CheckShouldApplyEffect(*key) > 0 : !key->Data().Has("chance"_sym);
            if (acts && IsFor(key->Data(), ID))
                count += static_cast<std::int32_t>(key->GetDefaultComputedAmount());
        }
    }
    if (withAdditionalTargets && animationInfo)
        count += animationInfo->CountAdditionalTargets(controller);
    return count;
}

Callback<bool(EffectKey&)> AttackDef::GetOptionalAttackIdsFilterFunc(const AttackDef* attack)
{
    // Without an attack there is no ID to look for, so only keys without a list pass.
    if (!attack)
        return [](EffectKey& key) { return !key.Data().Has("optional_attack_ids"_sym); };
    return Bind<&AttackDef::IsMeantBy>(attack);
}

bool AttackDef::IsMeantBy(EffectKey& key) const
{
    return !key.Data().Has("optional_attack_ids"_sym) || SafeRead::Lists(key.Data(), "optional_attack_ids"_sym, ID);
}

Quad AttackDef::GetMonsterEffectWithBonusByIndex(
    Quad amount, std::int32_t index, Hero& hero, OstvarsGameController& controller, HeroAttackInstance* attack)
{
    const auto counts = [this, index, hero = &hero, attack](EffectKey& key) {
        const bool acts = attack
            ? attack->CheckShouldApplyEffect(key) > 0
            : HeroAttackInstance::CheckShouldApplyEffectInDescription(key, hero, *this, "chance"_sym);
        // A key without an index, or with −1, changes all of the monster effects; one with index 1
        // changes only effect 1.
        const std::int32_t wanted = SafeRead::Int(key.Data(), "index"_sym, -1);
        return acts && (wanted == -1 || wanted == index);
    };
    const EffectKeyQueryParams query{.Controller = &controller, .FilterFunc = Bind(this, counts)};
    return hero.EffectKeys().GetEffectChainValue("attack_monster_effects_mod"_sym, amount, query);
}

bool AttackDef::ResetTargetsAfterEachAttack() const
{
    return animationInfo && animationInfo->ResetTargetsAfterEachAttack();
}

AttackDef* AttackDef::GetChainedAttackDef() const
{
    // 0 is a valid ID; only negative ones mean that no attack follows.
    return animationInfo && animationInfo->ChainAttackID >= 0
        ? OstvarsGameDataSet::Instance().GetAttackDefByID(animationInfo->ChainAttackID)
        : nullptr;
}

void AttackDef::SetCooldownTime(float to)
{
    // Attacks with either tag may go below the least cooldown, even to 0. For the others 0.1
    // becomes 0.3.
    const bool free = HasTag("monster"_sym) || HasTag("ignore_cooldown_override"_sym);
    cooldownTime = free ? to : std::max(to, leastCooldown);
}

void AttackDef::SetCooldownTimer(float to)
{
    // Only the step from above 0 to 0 or below counts: 0.1 to −0.1 raises the event, −0.1 to −0.2
    // doesn't. The timer is stored before the event, so a handler sees the new value and may start
    // it again.
    const bool finished = to <= 0 && cooldownTimer > 0;
    cooldownTimer = to;
    if (finished)
        AttackCooldownTimerFinished()(*this);
}

float AttackDef::CooldownPercent() const
{
    // 1 means ready: a cooldown of 8 with 2 left gives 0.75. A timer below 0 counts as 0, which
    // keeps the result from passing 1, and a cooldown of 0 is ready at once instead of dividing by
    // zero.
    return cooldownTime > 0 ? (cooldownTime - std::max(0.f, cooldownTimer)) / cooldownTime : 1;
}

float AttackDef::GetSimpleBuffedCooldownTime(double reduction, double mult) const
{
    // The reduction comes off before the factor, and a quarter of the base always remains. A base
    // of 8 with reduction 2 and factor 0.5 gives 3; with reduction 6 it would be 1, so 2 is
    // returned.
    return std::max(0.25f * BaseCooldownTime, (BaseCooldownTime - float(reduction)) * float(mult));
}

float AttackDef::GetBaseCooldownTimeForDamage(ActiveCampaignData& campaign) const
{
    // The other hero's base attack lends its cooldown. If no hero is named, or the hero or its
    // base attack can't be found, the attack's own is used.
    const Hero* hero = DamageUsesCooldownFromHeroBaseAttack
        ? campaign.HeroHandler().GetHeroByID(*DamageUsesCooldownFromHeroBaseAttack)
        : nullptr;
    const AttackDef* attack = hero ? hero->BaseAttack() : nullptr;
    return attack ? attack->BaseCooldownTime : BaseCooldownTime;
}

Event<void(AttackDef&)>& AttackDef::AttackCooldownTimerFinished()
{
    // One event for all attacks, made on first use. Handlers learn from the argument which attack
    // is meant.
    static Event<void(AttackDef&)> event;
    return event;
}

void AttackDef::Queue()
{
    Queued = true;
    LastQueueTime = engine::Utils::NowTime();
}

void AttackDef::Activate(float overrideTime)
{
    // An attack that needn't be queued by hand stays queued and can go again after its cooldown.
    // Both flags are set before the timer, whose event may run handlers that look at them.
    if (RequiresManualQueue)
        Queued = false;
    Active = true;
    // A negative time means the attack's own cooldown; 0 is a real override and ends a running
    // timer at once.
    SetCooldownTimer(overrideTime >= 0 ? overrideTime : cooldownTime);
}

}
