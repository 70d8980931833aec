/*
 * Turns one JSON entry of a definition into typed parameters and hands out the copies that parties
 * may change. The constructor finds the key's definition, sets the defaults that follow from it
 * and then lets ReadData overwrite them with what the entry says, so their order decides which
 * value wins. OfParty makes a copy through Copy on a party's first request and returns the same
 * one from then on.
 */
#include "game/effects/keys/effect_key_params.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/generic/save_throw_info.h"
#include "game/effects/keys/effect_apply_timer_info.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_string_leveling_param_info.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/level_growth.h"

namespace game
{

EffectKeyParams::EffectKeyParams(EffectDef& def, const Json& entry)
    : EffectKeyParams(def, SafeRead::GetString(entry, "effect_string"_sym), entry)
{
}

// The key is the text up to the first comma. Without a comma find returns npos, and substr then
// takes the whole string.
EffectKeyParams::EffectKeyParams(EffectDef& def, std::string_view effectString, const Json& entry)
    : ParentEffectDef(&def),
      OriginalEffectKey(effectString.substr(0, effectString.find(','))),
      OriginalEffectString(effectString),
      data(New<EffectKeyData>(entry))
{
    Def = &OstvarsGameDataSet::Instance().GetEffectKeyDefByKey(OriginalEffectKey);
    // These defaults must be set before ReadData, whose readers keep a field's present value when
    // the entry is silent. General shows the stats on the owner alone, HeroSpecific on the
    // receiver alone, and any further kind except None on neither. With None the header's initial
    // values stand.
    if (Def->BonusDisplay != BonusDisplayType::None) {
        ForceShowBonus = true;
        ShowStatsOnOwner = Def->BonusDisplay == BonusDisplayType::General;
        ShowStatsOnReceiver = Def->BonusDisplay == BonusDisplayType::HeroSpecific;
    }
    ReadData(entry);
    EffectLevelInfo = EffectStringLevelingParamInfo::TryGetEffectLevelInfo(effectString, "$(level_amount)");
}

const Json& EffectKeyParams::Data() const
{
    return data->Values();
}

std::string EffectKeyParams::LevelParamReplacementKey() const
{
    return EffectLevelInfo ? EffectLevelInfo->ReplacementKey() : std::string();
}

// Call this on the definition's own parameters. A party's copy starts with an empty list and keeps
// the same parent, so calling it there would make another copy, apart from the first.
EffectKeyParams& EffectKeyParams::OfParty(const OstvarsGameController* party)
{
    if (!ParentEffectDef->IsDataBackedEffectDef)
        return *this;
    const Weak<const OstvarsGameController> owner = party;
    for (const auto& [controller, copy] : copies)
        if (controller == owner)
            return *copy;
    // The vector may move its pairs when it grows, but the parameters live behind Refs, so
    // references returned earlier stay valid.
    return *copies.emplace_back(owner, Copy(*ParentEffectDef)).second;
}

Ref<EffectKeyParams> EffectKeyParams::Copy(EffectDef& def) const
{
    // This copies Refs as pointers, so whatever a party may change on its own has to be cloned
    // below. The target filters, TimerInfo, SaveThrow, EffectLevelInfo and Growth stay shared with
    // the original: a change made inside one of them shows in every copy.
    Ref<EffectKeyParams> copy = New<EffectKeyParams>(*this);
    copy->ParentEffectDef = &def;
    // Without this the new copy would hold on to the copies of other parties.
    copy->copies.clear();
    copy->data = New<EffectKeyData>(*data);
    if (Target)
        copy->Target = New<EffectTargetParams>(*Target);
    if (StackInfo)
        copy->StackInfo = New<EffectStackInfo>(*StackInfo);
    return copy;
}

void EffectKeyParams::ReadData(const Json& entry)
{
    // The field's present value is passed as the default, which preserves the header's initial
    // values and the constructor's choices when the key is missing.
    const auto flag = [&](bool& field, Symbol key) { field = SafeRead::Bool(entry, key, field); };
    const auto text = [&](std::string& field, Symbol key) { field = SafeRead::GetString(entry, key); };
    // Touches the field only when the entry has a bool there, so ForceShowBonus can still hold the
    // constructor's value afterwards.
    const auto presentBool = [&](std::optional<bool>& field, Symbol key) {
        const bool value = SafeRead::Bool(entry, key); // warns if it is none
        if (entry[key].As<bool>())
            field = value;
    };

    // Only the first target in the list is used.
    if (const std::span<const Json> targets = entry["targets"_sym].Items(); !targets.empty())
        Target = New<EffectTargetParams>(targets.front());
    presentBool(ForceShowBonus, "show_bonus"_sym);
    flag(SplitEffectAmount, "split"_sym);
    flag(SingleInstanceOnly, "single_effect_per_slot"_sym);
    TimerInfo = EffectApplyTimerInfo::ReadFrom(entry, *ParentEffectDef);
    StackInfo = EffectStackInfo::ReadFrom(entry, *ParentEffectDef);
    text(OnTrigger, "on_trigger"_sym);
    presentBool(SticksToTarget, "sticks_to_target"_sym);
    ForRandomTargets = SafeRead::NullableInt(entry, "for_random"_sym);
    if (entry.Has("for_time"_sym))
        ForTime = entry["for_time"_sym].As<float>();
    if (entry.Has("amount_tweens"_sym))
        ReadTweens(entry);
    text(AmountExpression, "amount_expr"_sym);
    text(AmountExpressionStacks, "amount_expr_stacks"_sym);
    text(AmountExpressionBonus, "amount_expr_bonus"_sym);
    for (const Json* const filter : SafeRead::ListDictStrObj(entry, "filter_targets"_sym))
        if (filter->AsDictionary())
            TargetFilters.push_back(New<EffectFilterParams>(*filter));
    if (const auto stacking = SafeRead::FindString(entry, "time_stack_type"_sym))
        TimeStacking = EffectKeyDef::GetTimeStackType(*stacking);
    flag(StackAcrossEffects, "stack_across_effects"_sym);
    flag(FormationArrowsForEffectedOnly, "formation_arrows_for_effected_only"_sym);
    Growth = LevelGrowth::ReadFromDetails(entry, "growth"_sym, "base_amount"_sym, "factor"_sym, RoundMode::Round);
    OverrideKeyDescription = SafeRead::FindString(entry, "override_key_desc"_sym);
    flag(TargetDeadHeroes, "target_dead"_sym);
    flag(TargetEscorts, "target_escorts"_sym);
    flag(TargetEmptySlots, "target_empty_slots"_sym);
    flag(TweenDPS, "tween_dps"_sym);
    flag(TurnOffWhenBenched, "off_when_benched"_sym);
    RetargetWhenSlotChangedHeroIds = SafeRead::ListInt(entry, "retarget_when_slot_changed_by_hero_ids"_sym);
    flag(RetargetWhenAnyHeroSlotChanged, "retarget_when_any_hero_slot_changed"_sym);
    RetargetWhenUpgradePurchasedIds = SafeRead::ListInt(entry, "retarget_when_upgrade_purchased_ids"_sym);
    RetargetWhenASIFeatChangedStatNames = SafeRead::SymbolSet(entry, "retarget_when_asi_feat_changed"_sym);
    RetargetWhenAbilityScoreChangedStatNames = SafeRead::SymbolSet(entry, "retarget_when_ability_score_changed"_sym);
    flag(AlwaysOn, "always_on"_sym);
    flag(UseComputedAmountForStaticDPS, "use_computed_amount_for_static_dps"_sym);
    flag(UseComputedAmountForDescription, "use_computed_amount_for_description"_sym);
    // Two keys feed one number, and the count wins over the bool. With the bool true and no count
    // the result is 1; with the bool true and a count of 3 it is 3.
    std::optional<bool> onePerHero;
    presentBool(onePerHero, "target_level_one_per_hero"_sym);
    if (onePerHero)
        TargetLevelNumPerHero = *onePerHero ? 1 : 0;
    TargetLevelNumPerHero = SafeRead::NullableInt(entry, "target_level_num_per_hero"_sym, TargetLevelNumPerHero);
    flag(ShowDescription, "show_description"_sym);
    flag(ShowOutgoing, "show_outgoing"_sym);
    flag(ShowIncoming, "show_incoming"_sym);
    flag(ShowOnOwner, "show_on_owner"_sym);
    flag(ShowStatsOnOwner, "show_stats_on_owner"_sym);
    flag(ShowStatsOnReceiver, "show_stats_on_receiver"_sym);
    flag(ShowStacks, "show_stacks"_sym);
    flag(ApplyManually, "apply_manually"_sym);
    flag(OutgoingBuffs, "outgoing_buffs"_sym);
    // NaN stands for a missing cap, so that a cap of 0 can still be set. The test needs IsNaN
    // because NaN doesn't compare equal to itself.
    if (const Quad cap = SafeRead::Quad(entry, "effect_cap"_sym, Quad::NaN); !Quad::IsNaN(cap))
        EffectCap = cap;
    if (entry["save_throw"_sym].AsDictionary())
        SaveThrow = New<SaveThrowInfo>(entry["save_throw"_sym]);
    AmountFuncName = SafeRead::GetSymbol(entry, "amount_func"_sym);
    StackFuncName = SafeRead::GetSymbol(entry, "stack_func"_sym);
    flag(StacksMultiply, "stacks_multiply"_sym);
    DescForcedOrder = SafeRead::Int(entry, "desc_forced_order"_sym, -1);
}

// ReadData calls this only when the entry has "amount_tweens". For a key without them RepeatTween
// and TweenResetRange keep their initial values, whatever else the entry says.
void EffectKeyParams::ReadTweens(const Json& entry)
{
    for (const Json& tween : SafeRead::ListObject(entry, "amount_tweens"_sym))
        if (tween.AsDictionary())
            AmountTweens.push_back(tween);
    RepeatTween = SafeRead::Bool(entry, "repeat_tween"_sym);
    if (entry.Has("reset_tween_time_range"_sym) || entry["reset_tween_time"_sym].As<double>())
        TweenResetRange = SafeRead::DoubleRangeRef(entry, "reset_tween_time"_sym);
}

}
