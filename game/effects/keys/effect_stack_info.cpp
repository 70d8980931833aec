/*
 * Turns the JSON of an effect or one of its keys into the rules for counting stacks. ReadFrom
 * first decides whether the data ask for stacks at all, and only then makes an object and lets
 * ReadData fill it. ReadData settles the main trigger before anything else, because the limits,
 * duration and resets are read only when that trigger or another way of counting is there.
 */
#include "game/effects/keys/effect_stack_info.h"

#include "engine/foundation/safe_read.h"
#include "game/effects/keys/effect_requirement.h"

namespace game
{

namespace
{

std::vector<Ref<EffectRequirement>> ReadRequirements(const Json& list)
{
    std::vector<Ref<EffectRequirement>> requirements;
    for (const Json& entry : list.Items())
        requirements.push_back(New<EffectRequirement>(entry));
    return requirements;
}

// Stacks of other abilities are the trigger, unless the key itself is triggered by them.
bool StacksFromStacks(const Json& data)
{
    return data.Has("stack_from_stacks"_sym) && !SafeRead::Bool(data, "stack_as_trigger"_sym);
}

// A dictionary counts only if it has a "trigger" entry; another value under the key counts as it
// is. The stacks of other abilities are considered only when the key is absent.
bool NamesTrigger(const Json& data)
{
    const Json& trigger = data["stacks_on_trigger"_sym];
    if (!data.Has("stacks_on_trigger"_sym))
        return StacksFromStacks(data);
    return !trigger.AsDictionary() || trigger.Has("trigger"_sym);
}

}

StackEvent StackEvent::ReadFrom(const Json& entry)
{
    // Without "trigger_properties" the whole entry serves as the details, so parameters may stand
    // right beside the trigger's name.
    return {SafeRead::GetString(entry, "trigger"_sym),
        entry.Has("trigger_properties"_sym) ? entry["trigger_properties"_sym] : entry,
        ReadRequirements(entry["requirements"_sym])};
}

std::vector<EffectStackInfo::AdditionalTrigger> EffectStackInfo::ReadAdditionalTriggers(const Json& moreTriggers)
{
    std::vector<AdditionalTrigger> triggers;
    for (const Json& entry : moreTriggers.Items())
        triggers.push_back({StackEvent::ReadFrom(entry), entry["action"_sym]});
    return triggers;
}

Ref<EffectStackInfo> EffectStackInfo::ReadFrom(const Json& data, EffectDef& def)
{
    // "manual_stacking" has to be true, while the next four keys only need to be present.
    if (!SafeRead::Bool(data, "manual_stacking"_sym) && !data.Has("stacks_from_amount_func"_sym)
        && !data.Has("use_fa_stacks"_sym) && !data.Has("use_index_stacks"_sym) && !data.Has("more_triggers"_sym)
        && !NamesTrigger(data))
        return nullptr;
    const Ref<EffectStackInfo> info = New<EffectStackInfo>();
    info->Def = &def;
    info->ReadData(data);
    return info;
}

void EffectStackInfo::ReadData(const Json& data)
{
    const Json& trigger = data["stacks_on_trigger"_sym];
    if (trigger.AsDictionary()) {
        if (trigger.Has("trigger"_sym)) {
            StackTrigger.Trigger = SafeRead::GetString(trigger, "trigger"_sym);
            // The name is taken out of a copy, so the source data stay as they are and the details
            // hold the remaining entries.
            Json::Dictionary details = *trigger.AsDictionary();
            details.Remove("trigger"_sym);
            StackTrigger.Data = std::move(details);
        }
    } else if (!trigger.IsNothing())
        StackTrigger.Trigger = trigger.AsText().value_or("");
    else if (!data.Has("stacks_on_trigger"_sym) && StacksFromStacks(data)) {
        StackTrigger.Trigger = "stack_from_stacks";
        StackTrigger.Data = data["stack_from_stacks"_sym];
    }

    // An absent key gives none and not 0, which keeps "no maximum" distinct from a maximum of 0.
    const auto integer
        = [&data](Symbol key) { return data.Has(key) ? std::optional(SafeRead::Long(data, key)) : std::nullopt; };
    // Data that only point to another upgrade's stacks skip this block and keep the defaults, with
    // no maximum and no duration.
    if (StackTrigger.Trigger || SafeRead::Bool(data, "manual_stacking"_sym) || data.Has("stacks_from_amount_func"_sym)
        || data.Has("more_triggers"_sym)) {
        if (data.Has("stack_duration"_sym))
            StackDuration = SafeRead::Float(data, "stack_duration"_sym);
        MinStacks = integer("min_stacks"_sym);
        MaxStacks = BaseMaxStacks = integer("max_stacks"_sym);
        AreaChangeResetsStacks = SafeRead::Bool(data, "area_change_resets_stacks"_sym);
        AnyStackResets = SafeRead::Bool(data, "clear_stacks_on_trigger"_sym);
        OnMaxStacks = data["on_max_stacks"_sym];
        ResetOnMaxStacks = SafeRead::Bool(data, "reset_on_max_stacks"_sym);
        StackTrigger.Requirements = ReadRequirements(data["stack_requirements"_sym]);
        BaseStackAmount = SafeRead::Long(data, "base_stack_amount"_sym, 1);
        DurationResetsAtMax = SafeRead::Bool(data, "duration_resets_at_max"_sym, true);
        SetStackCountForDescription = SafeRead::Bool(data, "set_stack_count_for_description"_sym);
        InitialStacks = SafeRead::Int(data, "start_stacks"_sym);
        SaveStacksInAdventureData = SafeRead::Bool(data, "save_stacks_in_adventure_data"_sym);
    }

    if (SafeRead::Bool(data, "stacks_multiply"_sym))
        StackMode = StackCombineMode::Mult;
    ClearStacksOnDeactivate = SafeRead::Bool(data, "clear_stacks_on_deactivate"_sym, true);
    // UpgradeID 0 stands for the upgrade that the effect comes from: a "use_index_stacks" of 2
    // becomes {0, 2}.
    if (const Json& other = data["use_fa_stacks"_sym]; other.AsDictionary())
        UseUpgradeStacks = {SafeRead::Int(other, "upgrade_id"_sym), SafeRead::NullableInt(other, "effect_index"_sym)};
    else if (data.Has("use_index_stacks"_sym))
        UseUpgradeStacks = {0, SafeRead::Int(data, "use_index_stacks"_sym)};
    AdditionalTriggers = ReadAdditionalTriggers(data["more_triggers"_sym]);
}

}
