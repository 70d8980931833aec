/*
 * Turns the JSON of an attack's animation into the data that drives it: settings of the whole
 * attack go to AttackAnimationInfo, while frames, offsets and effects go to one
 * AttackFrameSequence or more. ReadData builds both. The getters without an index answer from the
 * first sequence, so they rely on the list not being empty. The projectile counts start from the
 * number in the data and add what the hero's effect keys and the monsters on the screen bring.
 * Sequences are held by reference, which is why Copy has to duplicate them.
 */
#include "game/defs/heroes/attack_animation_info.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

// In the order of AttackType.
constexpr std::string_view typeNames[] = {"melee_attack", "ranged_attack", "ombrel_ultimate", "pazzu_ultimate",
    "dorithe_ultimate", "feswick_ultimate", "kessim_ultimate", "roveth_ultimate", "dasku_ultimate", "kesperah_ultimate",
    "vostrag_ultimate", "belizzra_ultimate", "brathe_ultimate", "oskava_ultimate", "vosmari_ultimate", "thessop_base",
    "thessop_ultimate", "drevaskel_base", "drevaskel_ultimate", "marveth_ultimate", "ysvel_ultimate", "zwikka_ultimate",
    "hazzleby_ult", "torvika_ult", "pobbin_ult", "pobbin_ult_v2", "sabrael_ult", "roundup_ult", "tolvek_base",
    "tolvek_ultimate", "obrix_ultimate", "voddek_ultimate", "sevrith_ultimate", "quisselmar_ultimate",
    "tazrani_ultimate_summon", "tazrani_ultimate_sacrifice", "ombrisca_ultimate", "tarvu_ultimate",
    "ossel_ultimate_summon", "belvan_ultimate", "sylvath_ultimate", "zelka_ultimate", "lindrow_ultimate",
    "mirrick_ultimate", "weffel_ultimate", "ruskel_ultimate", "ruskel_ultimate_v2", "semparra_ultimate_shield_guardian",
    "semparra_ultimate_urchin_pranks", "fezzork_ultimate", "vashkul_ultimate", "vassilora_ultimate",
    "tamsivale_ultimate", "thyvarn_ultimate", "skovval_ultimate", "vyndra_ultimate", "velmira_ultimate",
    "lioma_ultimate", "basimel_ultimate", "sodrek_ultimate", "bazzoon_ultimate", "ultimate_attack"};
// ReadData casts an index of the table to AttackType. This catches a name or an enumerator that
// was added on one side only, but not two names in the wrong order.
static_assert(std::size(typeNames) == std::size_t(AttackType::ULTIMATE) + 1);

// Without the key the old sequence stays. With it the sequence is built anew from this data alone;
// nothing is merged with the old one.
void ReadSequence(Ref<AttackFrameSequence>& sequence, const Json& data, Symbol key)
{
    if (data.Has(key))
        sequence = New<AttackFrameSequence>(SafeRead::DictStrObj(data, key));
}

}

// Most reads pass the field itself as the fallback, so a missing key keeps what an earlier read or
// the default gave. AllData is replaced each time, and PercentOfPartyDPS becomes empty again when
// its key is missing. Sequences pile up: a read with two in its list and then one with a single
// entry leave three.
void AttackAnimationInfo::ReadData(const Json& data)
{
    AllData = data;
    PercentOfPartyDPS = data.Has("percent_of_party_dps_dmg"_sym)
        ? std::optional(SafeRead::Double(data, "percent_of_party_dps_dmg"_sym))
        : std::nullopt;
    // The place in the table is the value of the enum, so "ranged_attack" at index 1 becomes
    // AttackType(1). A text that matches no name leaves Type as it was.
    const auto type = std::ranges::find(typeNames, data["type"_sym].AsText());
    if (type != std::end(typeNames))
        Type = AttackType(type - typeNames);
    Animation = SafeRead::GetSymbol(data, "animation"_sym, Animation);
    for (const Json* sequence : SafeRead::ListDictStrObj(data, "sequences"_sym))
        AttackFrameSequences.push_back(New<AttackFrameSequence>(*sequence));
    // The short form: without a "sequences" list, the animation's own object describes the single
    // sequence, with "start_frame" and the rest directly in it. This also holds for an empty
    // object, so there is at least one sequence after any read. The getters that call front()
    // depend on that.
    if (AttackFrameSequences.empty())
        AttackFrameSequences.push_back(New<AttackFrameSequence>(data));
    ReadSequence(PowerUpSequence, data, "power_up_sequence"_sym);
    ReadSequence(CooldownSequence, data, "cooldown_sequence"_sym);
    ReadSequence(JumpOutSequence, data, "jump_out_sequence"_sym);
    ReadSequence(JumpBackSequence, data, "jump_back_sequence"_sym);

    JumpSound = SafeRead::Int(data, "jump_sound"_sym, JumpSound);
    ShootSound = SafeRead::Int(data, "shoot_sound"_sym, ShootSound);
    ShootSoundVolume = SafeRead::Float(data, "shoot_sound_volume"_sym, ShootSoundVolume);
    HitSound = SafeRead::Int(data, "hit_sound"_sym, HitSound);
    ShakeOnHit = SafeRead::Float(data, "shake_on_hit"_sym, ShakeOnHit);

    JumpToTarget = SafeRead::Bool(data, "jump_to_target"_sym, JumpToTarget);
    JumpFromTarget = SafeRead::Bool(data, "jump_from_target"_sym, JumpFromTarget);
    ReturnToFormation = SafeRead::Bool(data, "return_to_formation"_sym, ReturnToFormation);
    // Other texts leave JumpPoint alone, so a later read can't switch it back.
    if (data["jump_from"_sym].AsText() == "offscreen")
        JumpPoint = MeleeJumpPoint::FromOffScreen;
    // "companion,2" gives the companion with index 2, and "companion" alone the one with index 0.
    // The prefix test lets longer words such as "companions" through, so the first part is
    // compared as a whole afterwards.
    if (const auto character = data["character"_sym].AsText(); character && character->starts_with("companion")) {
        const auto parts = base::Split(*character, ",");
        if (parts[0] == "companion") {
            Character = AttackCharacter::Companion;
            CompanionIndex = parts.size() > 1 ? Json(parts[1]).To(0) : 0;
        }
    }
    if (data.Has("custom_sequences"_sym)) {
        CustomSequences = New<AnimationSequencesDef>();
        // The defaults have to come first: ReadData changes only the roles that the data names,
        // and the others keep what is set here.
        CustomSequences->SetAsMonsterDefaults();
        CustomSequences->ReadData(SafeRead::DictStrObj(data, "custom_sequences"_sym));
    }

    LineDamageDistance = SafeRead::Int(data, "line_damage_distance"_sym, LineDamageDistance);
    LineDamageStopAtTarget = SafeRead::Bool(data, "line_damage_stop_at_target"_sym, LineDamageStopAtTarget);
    ConeDamageAngle = SafeRead::Int(data, "cone_damage_angle"_sym, ConeDamageAngle);
    ConeDamageDistance = SafeRead::Int(data, "cone_damage_distance"_sym, ConeDamageDistance);
    ConeDamagePadding = SafeRead::Int(data, "cone_damage_padding"_sym, ConeDamagePadding);
    // The rectangle is taken only if all four members are there. A partial one leaves AOERect as
    // it was, which is empty, and so no area, unless an earlier read filled it.
    const Json& rect = data["aoe_rect"_sym];
    if (rect.Has("x"_sym) && rect.Has("y"_sym) && rect.Has("width"_sym) && rect.Has("height"_sym))
        AOERect = SafeRead::RectInt(data, "aoe_rect"_sym);
    AOEAll = SafeRead::Bool(data, "aoe_all"_sym, AOEAll);
    DamageTankedMonsters = SafeRead::Bool(data, "damage_tanked_monsters"_sym, DamageTankedMonsters);
    TargetFormationBack = SafeRead::Bool(data, "target_formation_back"_sym, TargetFormationBack);
    IgnoreHeroReflect = SafeRead::Bool(data, "ignore_hero_reflect"_sym, IgnoreHeroReflect);
    if (data.Has("additional_targets"_sym)) {
        // A new list replaces the old one, in contrast to the sequences, which are added.
        AdditionalTargets.clear();
        for (const Json* targets : SafeRead::ListDictStrObj(data, "additional_targets"_sym)) {
            // Only "per_monster" has an amount that is understood here. Entries of another type
            // are kept with amount 0, so they add nothing to the count, but their data stays
            // available in Details.
            const bool known = (*targets)["type"_sym].AsText() == "per_monster";
            AdditionalTargets.push_back({known ? SafeRead::Double(targets, "amount"_sym) : 0, *targets});
        }
    }
    ChainAttackID = SafeRead::Int(data, "chain_attack_id"_sym, ChainAttackID);
    ChainAttackCanTargetSame = SafeRead::Bool(data, "chain_attack_can_target_same"_sym, ChainAttackCanTargetSame);
    UniqueFinalSequence = SafeRead::Bool(data, "unique_final_sequence"_sym, UniqueFinalSequence);

    projectileCount = SafeRead::Count(data, "projectile_count"_sym, projectileCount);
    // The mere presence of "projectile_delay" holds the shoot frame, whatever its value. A delay
    // of 0.2 given as "projectile_delay_no_pause" sets the same ProjectileDelay but doesn't switch
    // the hold on.
    HoldShootFrame = SafeRead::Bool(data, "hold_shoot_frame"_sym, HoldShootFrame) || data.Has("projectile_delay"_sym);
    ProjectileDelay = SafeRead::Float(data, "projectile_delay"_sym, ProjectileDelay);
    // Read second with the first result as fallback, so this key wins if both are given.
    ProjectileDelay = SafeRead::Float(data, "projectile_delay_no_pause"_sym, ProjectileDelay);
    // `true` stands for the shoot frame of the first sequence, so the sequences must have been
    // read before. Otherwise front() would be called on an empty list. A number names the frame
    // itself, and a missing key leaves the field alone.
    if (const Json& frame = data["hold_for_projectiles_frame"_sym]; frame == Json(true))
        HoldForProjectilesFrame = ShootFrame();
    else if (!frame.IsNothing())
        HoldForProjectilesFrame = SafeRead::Int(data, "hold_for_projectiles_frame"_sym);
    SingleProjectile = SafeRead::Bool(data, "single_projectile"_sym, SingleProjectile);
    ProjectileMultiHits = SafeRead::Bool(data, "projectile_multi_hits"_sym, ProjectileMultiHits);

    StunOnHit = SafeRead::Float(data, "stun_on_hit"_sym, StunOnHit);
    StunGraphicID = SafeRead::Int(data, "stun_graphic"_sym, StunGraphicID);
    // Left empty without the key, because an empty chance means that the stun always comes, while
    // a chance of 0 is a value of its own.
    if (data.Has("stun_chance"_sym))
        StunChance = SafeRead::Double(data, "stun_chance"_sym);
    if (data.Has("complete_effect"_sym))
        CompleteEffect = EffectDef::GetEffectDefFromJSONObject(data["complete_effect"_sym]);
    if (data.Has("damage_over_time"_sym))
        DoT = New<DamageOverTimeData>(SafeRead::DictStrObj(data, "damage_over_time"_sym));
    MissChance = SafeRead::Double(data, "miss_chance"_sym, MissChance);

    // Seconds in the data, milliseconds in the field: 1.5 becomes 1500. The clamp comes before the
    // cast, since casting a double that doesn't fit the integer is undefined. It turns negative
    // times into 0, and its upper end gives 1e12, which needs the 64 bits.
    if (data.Has("unique_hit_cooldown_time"_sym))
        UniqueHitCooldownTime = static_cast<std::int64_t>(
            std::clamp(SafeRead::Double(data, "unique_hit_cooldown_time"_sym), 0., 1e9) * 1000);
    UniqueHitMultiplier = SafeRead::Int(data, "unique_hit_multiplier"_sym, UniqueHitMultiplier);
    MaxTargetUniqueHits = SafeRead::NullableInt(data, "max_target_unique_hits"_sym, MaxTargetUniqueHits);
    MaxUniqueHits = SafeRead::NullableInt(data, "max_unique_hits"_sym, MaxUniqueHits);
    UniqueHitOnDamageOnly = SafeRead::Bool(data, "unique_hit_on_damage_only"_sym, UniqueHitOnDamageOnly);
    HasManualCooldownTimer = SafeRead::Bool(data, "manual_cooldown_timer"_sym, HasManualCooldownTimer);
}

Ref<AttackAnimationInfo> AttackAnimationInfo::Copy() const
{
    const Ref<AttackAnimationInfo> copy = New<AttackAnimationInfo>(*this);
    // The copy constructor copies only the references, so both infos would share their sequences
    // and a change to one would show in the other. The power-up, cooldown and jump sequences,
    // CustomSequences, CompleteEffect and DoT are still shared after this; don't change them
    // through the copy.
    for (Ref<AttackFrameSequence>& sequence : copy->AttackFrameSequences)
        sequence = New<AttackFrameSequence>(*sequence);
    return copy;
}

// With UniqueFinalSequence the last sequence is kept out of the rotation. For A, B, C the indices
// 0, 1, 2 then give A, B, A, and only the last target gets C. Without the flag they give A, B, C,
// index 3 starts again at A, and `lastTarget` makes no difference.
AttackFrameSequence& AttackAnimationInfo::GetAttackFrameSequence(std::int32_t index, bool lastTarget) const
{
    if (lastTarget && UniqueFinalSequence)
        return *AttackFrameSequences.back();
    const std::size_t usual = AttackFrameSequences.size() - (UniqueFinalSequence ? 1 : 0);
    // A negative index counts as 0, since −1 as an unsigned number would be huge. If the only
    // sequence is also the unique final one, `usual` is 0; the inner max avoids the division by
    // zero and yields that sequence.
    return *AttackFrameSequences[std::size_t(std::max(index, 0)) % std::max<std::size_t>(usual, 1)];
}

Vector2 AttackAnimationInfo::GetShootOffsetByProjectile(std::int32_t index) const
{
    // Projectiles beyond the list start over: with three offsets, projectile 4 takes offset 1.
    // Without offsets the result is the zero vector.
    const std::vector<Vector2>& offsets = AttackFrameSequences.front()->PerProjectileShootOffsets;
    return offsets.empty() ? Vector2() : offsets[std::size_t(std::max(index, 0)) % offsets.size()];
}

// Depends on the monsters on the screen at the moment of the call, so two calls during one attack
// may differ. An amount of 2 with 5 monsters adds 10.
std::int32_t AttackAnimationInfo::CountAdditionalTargets(const OstvarsGameController& controller) const
{
    std::int32_t count = 0;
    for (const AdditionalTargetsInfo& targets : AdditionalTargets)
        count += controller.GetArea().NumMonstersOnScreen() * static_cast<std::int32_t>(Quad(targets.Amount));
    return count;
}

std::int32_t AttackAnimationInfo::GetAttackProjectileCount(HeroAttackInstance* attack) const
{
    // Without an attack, its def or its hero, only the number from the data is known; neither keys
    // nor monsters are counted.
    if (!attack || !attack->GetAttackDef() || !attack->GetHero())
        return projectileCount;
    // Only a regular attack of the hero profits from the hero's keys. Others pass null and still
    // get the projectiles that come with the monsters.
    EffectKeyCollection* keys = attack->IsRegularHeroAttack() ? &attack->GetHero()->EffectKeys() : nullptr;
    return GetProjectileCount(*attack->GetAttackDef(), &attack->Controller(), keys, attack);
}

// Keys that add targets to an attack add as many projectiles.
std::int32_t AttackAnimationInfo::GetProjectileCount(const AttackDef& baseAttack, OstvarsGameController* controller,
    EffectKeyCollection* keys, HeroAttackInstance* attack) const
{
    // For example, a base of 1, a key that adds 2 and one additional target for each of 3 monsters
    // make 1 + 2 + 3 = 6. Both `keys` and `controller` may be null, and then their share is left
    // out.
    std::int32_t count = projectileCount;
    if (keys) {
        const Symbol chain = baseAttack.IsUltimate() ? "add_targets_ultimate_mod"_sym : "add_targets_base_mod"_sym;
        const EffectKeyQueryParams* query = controller ? &controller->ControllerQueryParams() : nullptr;
        // With a running attack, each key has to pass its check first; without one, all keys found
        // count. Each amount becomes a whole number before it is added, so fractions of several
        // keys don't add up.
        for (EffectKey* key : keys->GetEffectsForOutput(chain, ParentMode::IncludeParents, query))
            if (!attack || attack->CheckShouldApplyEffect(*key) > 0)
                count += static_cast<std::int32_t>(key->GetDefaultComputedAmount());
    }
    if (controller)
        count += CountAdditionalTargets(*controller);
    return count;
}

std::int32_t AttackAnimationInfo::TargetOffsetX() const
{
    return AttackFrameSequences.front()->TargetOffsetX;
}

std::int32_t AttackAnimationInfo::TargetOffsetY() const
{
    return AttackFrameSequences.front()->TargetOffsetY;
}

std::int32_t AttackAnimationInfo::DamageFrame() const
{
    return AttackFrameSequences.front()->DamageFrame;
}

std::int32_t AttackAnimationInfo::TeleportToFrame() const
{
    return AttackFrameSequences.front()->TeleportToFrame;
}

std::int32_t AttackAnimationInfo::TeleportFromFrame() const
{
    return AttackFrameSequences.front()->TeleportFromFrame;
}

std::int32_t AttackAnimationInfo::ShootFrame() const
{
    return AttackFrameSequences.front()->ShootFrame;
}

std::int32_t AttackAnimationInfo::JumpFrame() const
{
    return AttackFrameSequences.front()->JumpFrame;
}

std::int32_t AttackAnimationInfo::ShootOffsetX() const
{
    return AttackFrameSequences.front()->ShootOffsetX;
}

std::int32_t AttackAnimationInfo::ShootOffsetY() const
{
    return AttackFrameSequences.front()->ShootOffsetY;
}

float AttackAnimationInfo::JumpDistance() const
{
    return AttackFrameSequences.front()->JumpDistance;
}

float AttackAnimationInfo::JumpTime() const
{
    return AttackFrameSequences.front()->JumpTime;
}

// The reference points into the first sequence, so it must not outlive that sequence. The same
// goes for ExtraDamageFrames.
const base::SlabVector<std::int32_t>& AttackAnimationInfo::HitFrames() const
{
    return AttackFrameSequences.front()->HitFrames;
}

const std::vector<std::int32_t>& AttackAnimationInfo::ExtraDamageFrames() const
{
    return AttackFrameSequences.front()->ExtraDamageFrames;
}

Symbol AttackAnimationInfo::ProjectileName() const
{
    return AttackFrameSequences.front()->ProjectileName;
}

Symbol AttackAnimationInfo::SequenceName() const
{
    return AttackFrameSequences.front()->SequenceName;
}

bool AttackAnimationInfo::IgnoreDefaultShootOffset() const
{
    return AttackFrameSequences.front()->IgnoreDefaultShootOffset;
}

bool AttackAnimationInfo::UsePerProjectileShootOffset() const
{
    return AttackFrameSequences.front()->UsePerProjectileShootOffset;
}

bool AttackAnimationInfo::ResetTargetsAfterEachAttack() const
{
    return AttackFrameSequences.front()->ResetTargetsAfterEachAttack;
}

AttackFrameSequence::AttackFrameSequence(const Json& data) : AllData(data)
{
    StartFrame = SafeRead::Int(data, "start_frame"_sym);
    EndFrame = SafeRead::Int(data, "end_frame"_sym);
    DamageFrame = SafeRead::Int(data, "damage_frame"_sym);
    ExtraDamageFrames = SafeRead::ListInt(data, "extra_damage_frames"_sym);
    TeleportToFrame = SafeRead::Int(data, "teleport_to_frame"_sym);
    TeleportFromFrame = SafeRead::Int(data, "teleport_from_frame"_sym);
    ShootFrame = SafeRead::Int(data, "shoot_frame"_sym);
    const std::vector<std::int32_t> hits = SafeRead::ListInt(data, "hit_frames"_sym);
    HitFrames.assign(hits.begin(), hits.end());
    // The damage frame serves as the only hit if none are listed, so DamageFrame must be read
    // before this. It also keeps the promise that HitFrames has at least one entry.
    if (HitFrames.empty())
        HitFrames = {DamageFrame};
    // The pauses stay empty without their keys, so that no setting can be told from a pause of 0.
    if (data.Has("pause_at_start"_sym))
        PauseAtStart = SafeRead::Float(data, "pause_at_start"_sym);
    if (data.Has("pause_at_end"_sym))
        PauseAtEnd = SafeRead::Float(data, "pause_at_end"_sym);
    Repeat = SafeRead::Bool(data, "repeat"_sym);
    ResetTargetsAfterEachAttack = SafeRead::Bool(data, "reset_targets_after_each_attack"_sym);
    Sequence = SafeRead::Int(data, "animation_sequence"_sym, Sequence);
    SequenceName = SafeRead::GetSymbol(data, "animation_sequence_name"_sym);
    // Overrules "animation_sequence_name" if both are there; the name read above is only the
    // fallback.
    SequenceName = SafeRead::GetSymbol(data, "attack_seq"_sym, SequenceName);

    TargetOffsetX = SafeRead::Int(data, "target_offset_x"_sym);
    TargetOffsetY = SafeRead::Int(data, "target_offset_y"_sym);
    ShootOffsetX = SafeRead::Int(data, "shoot_offset_x"_sym);
    ShootOffsetY = SafeRead::Int(data, "shoot_offset_y"_sym);
    IgnoreDefaultShootOffset = SafeRead::Bool(data, "ignore_default_shoot_offset"_sym);
    for (const Json* offset : SafeRead::ListDictStrObj(data, "per_projectile_shoot_offsets"_sym))
        PerProjectileShootOffsets.emplace_back(
            float(SafeRead::Int(offset, "shoot_offset_x"_sym)), float(SafeRead::Int(offset, "shoot_offset_y"_sym)));
    // Not a key of its own: it follows from the list, so it can't be true without an offset to
    // use.
    UsePerProjectileShootOffset = !PerProjectileShootOffsets.empty();
    ProjectileName = SafeRead::GetSymbol(data, "projectile"_sym);
    AOERadius = SafeRead::Int(data, "aoe_radius"_sym);
    ScaleX = SafeRead::Float(data, "scale_x"_sym, ScaleX);
    ScaleY = SafeRead::Float(data, "scale_y"_sym, ScaleY);

    if (data.Has("sound_frames"_sym))
        SoundFrames = SafeRead::DictIntInt(data, "sound_frames"_sym);
    if (data.Has("effect_frames"_sym))
        for (const auto& [frame, effect] : SafeRead::DictStrDictStrObj(data, "effect_frames"_sym))
            EffectFrames.Add(frame.AsSymbol(), EffectDef::GetEffectDefFromString({}, *effect));
    // These stay JSON, while the effects above are turned into EffectDefs right here.
    if (data.Has("visual_effect_frames"_sym))
        for (const auto& [frame, effect] : SafeRead::DictStrDictStrObj(data, "visual_effect_frames"_sym))
            VisualEffectFrames.Add(frame.AsSymbol(), *effect);

    ChooseRandomMonsterEffect = SafeRead::Bool(data, "random_monster_effect"_sym);
    HitEffectsOnlyOnDirectHit = SafeRead::Bool(data, "hit_effects_only_on_direct_hit"_sym);
    // A single effect and a list may stand side by side. The single one is read first and so takes
    // index 0, which shifts the list's effects by one.
    if (data.Has("effect_on_monsters"_sym))
        ReadMonsterEffect(SafeRead::DictStrObj(data, "effect_on_monsters"_sym));
    for (const Json* effect : SafeRead::ListDictStrObj(data, "effects_on_monsters"_sym))
        ReadMonsterEffect(*effect);
}

void AttackFrameSequence::ReadMonsterEffect(const Json& data)
{
    // Counted over both lists before adding, so the numbers follow the order of reading and are
    // unique within the sequence. Of three effects with only the second after damage, the list
    // before damage holds 0 and 2, the one after damage holds 1.
    const std::size_t index = EffectsOnMonstersBeforeDamage.size() + EffectsOnMonstersAfterDamage.size();
    auto& effects
        = SafeRead::Bool(data, "after_damage"_sym) ? EffectsOnMonstersAfterDamage : EffectsOnMonstersBeforeDamage;
    effects.push_back({std::int32_t(index), EffectDef::GetEffectDefFromString({}, data),
        SafeRead::Float(data, "apply_chance"_sym, 1)});
}

// `percent` is a share from 0 to 1, not out of 100: for frames 10 to 20, 0.5 gives 15. Under the
// default rounding mode a half goes to the even number, so frames 0 to 5 give 2 for 2.5. Nothing
// is clamped, and a share above 1 leads past EndFrame.
std::int32_t AttackFrameSequence::FrameAtPercent(float percent) const
{
    return static_cast<std::int32_t>(std::nearbyint(float(EndFrame - StartFrame) * percent + float(StartFrame)));
}

EffectDef* AttackFrameSequence::GetMonsterEffectByIndex(std::int32_t index) const
{
    // The index is not a place in either list, so both are searched for the stored number. The
    // sequence keeps owning the effect that is returned.
    for (const auto* effects : {&EffectsOnMonstersBeforeDamage, &EffectsOnMonstersAfterDamage}) {
        const auto found = std::ranges::find(*effects, index, &HitEffect::Index);
        if (found != effects->end())
            return found->Def;
    }
    return nullptr;
}

}
