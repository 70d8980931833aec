/*
 * Builds effect definitions from table records, through ReadData, and from texts or objects
 * written inside other definitions, through GetEffectDefFromString and ReadGenerated. Both readers
 * turn the effect keys into keyParams, collect from them the values for the description's
 * placeholders, and end with Derive, which works out the summary fields from keys, requirements
 * and properties. Code that changes any of these later must call Derive again, as Copy does. The
 * last functions tell which effects certain buff keys add to others, and with what amount.
 */
#include "game/defs/effects/effect_def.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_apply_timer_info.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_requirement.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_string_leveling_param_info.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/level_growth.h"

namespace game
{

namespace
{

// The id that "effect_def,1322" or "1322" names
std::optional<std::int32_t> ReferredID(std::string_view text)
{
    constexpr std::string_view prefix = "effect_def,";
    if (text.starts_with(prefix))
        text.remove_prefix(prefix.size());
    // Digits alone count, so "-5", a bare "effect_def," and a text with a key's name in it give no
    // id. Neither does "3000000000", which doesn't fit 32 bits. The caller then reads the text as
    // an effect string.
    const bool isNumber = !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
    const auto id = isNumber ? base::ParseInteger(text) : std::nullopt;
    return id && std::in_range<std::int32_t>(*id) ? std::optional(static_cast<std::int32_t>(*id)) : std::nullopt;
}

// Entries that aren't objects are dropped, so the result can be shorter than the list in the
// record.
std::vector<Ref<EffectRequirement>> ReadRequirements(const Json& record)
{
    std::vector<Ref<EffectRequirement>> requirements;
    for (const Json& entry : record["requirements"_sym].Items())
        if (entry.AsDictionary())
            requirements.push_back(New<EffectRequirement>(entry));
    return requirements;
}

// A plain text becomes {"desc": text}, so descriptions given as text and as an object have the
// same form afterwards. Anything else passes through unchanged, which is why ReadDescription still
// checks the result.
Json WithText(const Json& description)
{
    if (!description.AsText())
        return description;
    Json texts;
    texts.Set("desc"_sym, description);
    return texts;
}

}

// An "effect_string" inside data wins over the argument. If the text names an id, the definition
// comes from the data set and the rest of data is ignored; otherwise a new one is built from data
// with the text put in.
Ref<EffectDef> EffectDef::GetEffectDefFromString(std::string_view effectString, const Json& data)
{
    const std::string text = SafeRead::GetString(data, "effect_string"_sym, effectString);
    if (const auto id = ReferredID(text))
        return OstvarsGameDataSet::Instance().GetEffectDefByID(*id);
    // Works on its own copy, because ReadGenerated expects an object that holds the text under
    // "effect_string", even when the caller gave nothing but a text.
    Json entry = data.AsDictionary() ? data : Json(Json::Dictionary());
    if (!text.empty())
        entry.Set("effect_string"_sym, text);
    const Ref<EffectDef> def = New<EffectDef>();
    def->ReadGenerated(std::move(entry));
    return def;
}

Ref<EffectDef> EffectDef::GetEffectDefFromJSONObject(const Json& value)
{
    if (const auto text = value.AsText())
        return GetEffectDefFromString(*text);
    // Null for a value that is neither a text nor an object.
    return value.AsDictionary() ? GetEffectDefFromString({}, value) : nullptr;
}

// Keeps one place for each value, so indexes match the input. Values that can't be read leave a
// null there, which callers must expect.
std::vector<Ref<EffectDef>> EffectDef::GetEffectDefsFromJSONObjectList(std::span<const Json> values)
{
    std::vector<Ref<EffectDef>> defs;
    for (const Json& value : values)
        defs.push_back(GetEffectDefFromJSONObject(value));
    return defs;
}

Ref<EffectDef> EffectDef::Copy() const
{
    // Copying the members alone would leave both definitions sharing the same key objects, so each
    // key is replaced by a copy that belongs to the new definition.
    Ref<EffectDef> copy = New<EffectDef>(*this);
    for (Ref<EffectKeyParams>& params : copy->keyParams)
        params = params->Copy(*copy);
    // Until this runs, BaseEffectKeyParams and TargetEffectKeyParams of the copy still point to
    // the keys of the original.
    copy->Derive();
    return copy;
}

// --- Reading one that was written as a text or inside another definition

void EffectDef::ReadGenerated(Json data)
{
    // There is no record to take an id from, so each generated definition draws the next one from
    // a shared counter.
    ID = NextAvailableTmpID++;
    IsDataBackedEffectDef = false;
    ReadStacking(data);
    const Json& keys = std::as_const(data)["effect_keys"_sym];
    // Without a list of keys the object itself is the single key: {"effect_string": "..."} is read
    // as a list with that one entry.
    for (const Json& entry : keys.AsList() ? keys.Items() : std::span<const Json>(&data, 1)) {
        keyParams.push_back(New<EffectKeyParams>(*this, entry));
        const EffectKeyParams& params = *keyParams.back();
        // The first key supplies the default description and the placeholder values; later keys
        // add no values here, unlike in ReadDescription. This must come before the entry's own
        // "description", which replaces the default.
        if (keyParams.size() == 1) {
            Description = WithText(params.Def->GetDescriptionWithConditions(EffectDescriptionType::Normal));
            AddDescriptionData(params, {});
        }
        if (entry.Has("description"_sym))
            SetDescriptionString(SafeRead::GetString(entry, "description"_sym));
        // Each entry may set these, and one that lacks the key passes on the current value, so
        // with several keys the last one that has it counts. Requirements are likewise replaced,
        // not joined.
        TrackingName = SafeRead::GetSymbol(entry, "tracking_name"_sym, TrackingName);
        PoolName = SafeRead::GetSymbol(entry, "pool_name"_sym, PoolName);
        Name = SafeRead::GetString(entry, "effect_name"_sym, Name);
        if (entry.Has("requirements"_sym))
            Requirements = ReadRequirements(entry);
    }
    // An empty "effect_keys" list ends up here. Derive takes keyParams.front(), so there must be
    // at least one key, if only a placeholder.
    if (keyParams.empty())
        keyParams.push_back(New<EffectKeyParams>(*this, "no_effect_strings_present", Json(Json::Dictionary())));
    Derive();
}

// --- Reading a record of the table

void EffectDef::ReadData(const Json& record)
{
    // The order matters: ReadProperties needs Properties, the keys take shared settings from
    // Properties, ReadDescription takes its values from the finished keys, and Derive looks at all
    // of them. An absent id leaves the current one.
    ID = SafeRead::Int(record, "id"_sym, ID);
    Requirements = ReadRequirements(record);
    GraphicId = SafeRead::Int(record, "graphic_id"_sym);
    ReadStacking(record);
    if (record["properties"_sym].AsDictionary())
        Properties = record["properties"_sym];
    ReadProperties();

    // Cleared so that reading a record into a definition that already has keys replaces them.
    keyParams.clear();
    for (const Json& key : record["effect_keys"_sym].Items()) {
        if (!key.AsDictionary())
            continue;
        // Settings made for the whole effect are copied into each key before it is built, and they
        // win over the key's own: "for_time" in the properties replaces a "for_time" in the entry.
        // The record itself is left unchanged.
        Json entry = key;
        for (const Symbol shared : {"for_time"_sym, "time_stack_type"_sym, "stack_across_effects"_sym, "on_timer"_sym})
            if (Properties.Has(shared))
                entry.Set(shared, std::as_const(Properties)[shared]);
        keyParams.push_back(New<EffectKeyParams>(*this, entry));
    }
    if (keyParams.empty())
        keyParams.push_back(New<EffectKeyParams>(*this, "no_effect_strings_present", Json(Json::Dictionary())));
    if (record.Has("description"_sym))
        ReadDescription(record["description"_sym]);
    Derive();
}

// These come from the top level of the record. "stack_across_effects" may also stand in the
// properties, from where ReadData hands it to the keys without touching the field here.
void EffectDef::ReadStacking(const Json& record)
{
    StacksOnReApply = SafeRead::Bool(record, "stacks_on_reapply"_sym);
    StacksAcrossEffects = SafeRead::Bool(record, "stack_across_effects"_sym);
    UseCollectionSource = SafeRead::Bool(record, "use_collection_source"_sym);
}

void EffectDef::ReadProperties()
{
    const Json& properties = Properties;
    // Sets the field only if the key is present, so an absent key leaves the field's earlier value
    // instead of turning it to false.
    const auto flag = [&](bool& field, Symbol key) {
        if (properties.Has(key))
            field = SafeRead::Bool(properties, key);
    };
    // As above, but the field can also stay empty, which keeps "not stated" apart from a stated
    // false.
    const auto optionalFlag = [&](std::optional<bool>& field, Symbol key) {
        if (properties.Has(key))
            field = SafeRead::Bool(properties, key);
    };
    if (SafeRead::Bool(properties, "debuff"_sym))
        BuffType = EffectBuffType::Debuff;
    // Comes after "debuff" and so wins when both are set.
    if (SafeRead::Bool(properties, "dynamic_buff_type"_sym))
        BuffType = EffectBuffType::Dynamic;
    if (properties.Has("dont_duplicate"_sym))
        IsDuplicatable = !SafeRead::Bool(properties, "dont_duplicate"_sym);
    optionalFlag(IsReceiveAllFormationAbilitiesTarget, "is_receive_all_formation_abilities_target"_sym);
    flag(IsBuffIncomingFormationAbilitiesTarget, "is_buff_incoming_formation_abilities_target"_sym);
    GlobalTimerInfo = EffectApplyTimerInfo::ReadFrom(properties, *this);
    GlobalStackInfo = EffectStackInfo::ReadFrom(properties, *this);
    ShowDescription = SafeRead::Bool(properties, "show_description"_sym, ShowDescription);
    flag(ShowOutgoingDescription, "show_outgoing_description"_sym);
    flag(ShowIncomingDescription, "show_incoming"_sym);
    flag(UseOutgoingDescriptionAlways, "use_outgoing_description"_sym);
    flag(UseOutgoingDescriptionForOwner, "owner_use_outgoing_description"_sym);
    flag(ShowIncomingDescriptionOnOwner, "show_owner_incoming"_sym);
    flag(ShowInOwnerOutgoing, "show_in_owner_outgoing"_sym);
    flag(ShowOutgoingDescriptionWhenBenched, "show_outgoing_desc_when_benched"_sym);
    flag(requiresOwnerSlot, "requires_owner_slot"_sym);
    TrackingName = SafeRead::GetSymbol(properties, "tracking_name"_sym, TrackingName);
    flag(IndividualTargetTimersDesc, "individual_target_timers_desc"_sym);
    flag(IconWhenDisabled, "icon_when_disabled"_sym);
    flag(PerEffectIndexBonuses, "per_effect_index_bonuses"_sym);
    PoolName = SafeRead::GetSymbol(properties, "pool_name"_sym, PoolName);
    flag(FormationCircleIcon, "formation_circle_icon"_sym);
    DefaultBonusIndex = SafeRead::NullableInt(properties, "default_bonus_index"_sym, DefaultBonusIndex);
    optionalFlag(UseOutgoingMultiplierOverride, "use_outgoing_multiplier"_sym);
    Name = SafeRead::GetString(properties, "effect_name"_sym, Name);
    OwnerName = SafeRead::GetString(properties, "effect_owner_name"_sym, OwnerName);
    flag(OverrideCanUsurp, "override_can_usurp"_sym);
    DisallowTikkorSave = SafeRead::Bool(properties, "disallow_tikkor_save"_sym);
    CheckRequirementsOnSpecChoice = SafeRead::Bool(properties, "check_requirements_on_spec_choice"_sym);
    RetainOnSlotChange = SafeRead::Bool(properties, "retain_on_slot_changed"_sym);
    DescForcedOrder = SafeRead::Int(properties, "desc_forced_order"_sym, -1);
    StaticSpecIconReplaceKey
        = SafeRead::GetSymbol(properties, "static_spec_icon_replace_key"_sym, StaticSpecIconReplaceKey);
}

void EffectDef::ReadDescription(const Json& description)
{
    Description = WithText(description);
    // A description that is neither a text nor a filled object is replaced by an empty text, so
    // Description is an object from here on.
    if (!Description.AsDictionary() || std::as_const(Description).AsDictionary()->IsEmpty())
        SetDescriptionString({});
    DescriptionData = Json(Json::Dictionary());
    descriptionLevelReplacements.Clear();
    const bool indexed = SafeRead::Bool(Properties, "indexed_effect_properties"_sym);
    if (Properties.Has("desc_values_from_effect_index"_sym)) {
        // The index counts the keys that were kept, from 0, as entries that aren't objects were
        // skipped. One out of range leaves the description without values.
        const std::int32_t index = SafeRead::Int(Properties, "desc_values_from_effect_index"_sym);
        if (index >= 0 && index < std::ssize(keyParams))
            AddDescriptionData(*keyParams[index], {});
    } else
        for (std::size_t i = 0; i < keyParams.size(); ++i)
            AddDescriptionData(*keyParams[i], indexed && i > 0 ? base::Concat("___", i + 1) : std::string());
    // The keys' data brings its "effect_string" along, which is no value for a placeholder. It is
    // taken out of a copy that then replaces the whole object.
    Json::Dictionary values = *std::as_const(DescriptionData).AsDictionary();
    values.Remove("effect_string"_sym);
    DescriptionData = Json(std::move(values));
}

// Adds the values for the description's placeholders: "amount" is that of the first key, "amount___2" of the second.
void EffectDef::AddDescriptionData(const EffectKeyParams& params, const std::string& suffix)
{
    const Json::Dictionary* const values = params.Data().AsDictionary();
    if (!values || values->IsEmpty())
        return;
    for (const auto& [key, value] : *values)
        if (suffix.empty())
            DescriptionData.Set(key.Text(), value);
        else
            DescriptionData.Set(base::Concat(key.Text(), suffix), value);
    // Runs after the values were copied, since it is handed DescriptionData together with the
    // key's text and suffix.
    const EffectStringInfo info = EffectKeyDef::ProcessEffectStringAndData(
        params.OriginalEffectString, DescriptionData, suffix, params.LevelParamReplacementKey());
    // With no name to replace, the plain values are enough. Past this point params must have an
    // EffectLevelInfo.
    if (info.LevelReplacementParamName.IsEmpty())
        return;
    // Remembers how to compute the value for a level later on, while the line below stores the
    // value without one.
    descriptionLevelReplacements[info.LevelReplacementParamName]
        = {.Info = params.EffectLevelInfo, .LevelSource = {}, .Growth = params.Growth};
    // Lists of upgrades describe what no running effect has a level for yet.
    DescriptionData.Set(
        info.LevelReplacementParamName, params.EffectLevelInfo->GetValueAsParamObject(nullptr, params.Growth, nullptr));
}

// Needs at least one key, and Requirements, Properties and requiresOwnerSlot must already be read.
// It sets its fields anew each time, so it can be called again after a change.
void EffectDef::Derive()
{
    // A key depends on the owner's place if its target needs the slot or if it stops working on
    // the bench, whether its definition or its own data says so.
    const auto hasPlace = [](const Ref<EffectKeyParams>& params) {
        return (params->Target && params->Target->NeedsFormationBaseSlot()) || params->Def->TurnOffWhenBenched
            || params->TurnOffWhenBenched;
    };
    BaseEffectKeyParams = keyParams.front();
    const auto aimed
        = std::ranges::find_if(keyParams, [](const Ref<EffectKeyParams>& params) { return params->Target != nullptr; });
    TargetEffectKeyParams = aimed == keyParams.end() ? nullptr : aimed->Get();

    const bool asksPlace = requiresOwnerSlot
        || std::ranges::any_of(Requirements,
            [](const Ref<EffectRequirement>& requirement) { return requirement->IsFormationRequirement(); });
    HasFormationComponents = asksPlace || std::ranges::any_of(keyParams, hasPlace);
    // Not the same as HasFormationComponents: a StaticDPSOnly key that turns off when benched
    // counts there but not here, and a key marked IsFormationEffect without any tie to a place
    // counts here but not there.
    const bool isAbility = asksPlace || std::ranges::any_of(keyParams, [&](const Ref<EffectKeyParams>& params) {
        return !params->Def->StaticDPSOnly && (hasPlace(params) || params->Def->IsFormationEffect);
    });
    // The property has the last word; what was worked out from the keys is just the default.
    IsFormationAbility = SafeRead::Bool(Properties, "is_formation_ability"_sym, isAbility);
    isPositionalAbility = SafeRead::Bool(Properties, "is_positional_ability"_sym);
    HasDPSEffects
        = std::ranges::any_of(keyParams, [](const Ref<EffectKeyParams>& params) { return params->Def->IsDPSEffect; });
}

// The target's kind is asked only when the property doesn't already say positional, and without a
// target the answer is no. IsFormationAbility isn't looked at, so this can be true without it.
bool EffectDef::IsPositionalFormationAbility() const
{
    return IsBuffIncomingFormationAbilitiesTarget
        && (isPositionalAbility
            || (TargetEffectKeyParams && TargetEffectKeyParams->Target
                && !TargetEffectKeyParams->Target->IsNonPositional()));
}

// Never true together with the positional one, but both are false for an effect that is neither.
bool EffectDef::IsNonPositionalFormationAbility() const
{
    return IsFormationAbility && !IsPositionalFormationAbility();
}

std::string EffectDef::DescriptionString() const
{
    const std::vector<std::string> texts = OstvarsGameDataSet::GetAllDescriptionStrings(Description);
    return texts.empty() ? std::string() : texts.front();
}

// Replaces the whole Description, including any other texts it held; the placeholder values stay
// as they are.
void EffectDef::SetDescriptionString(std::string_view text)
{
    Description = WithText(text);
}

// --- Effects that keys add to others

const Dictionary<Symbol, Symbol>& EffectDef::AddedEffectFromBuffEffect()
{
    // Maps a buff key to the effect it adds. The amount comes from GetAdditionalEffectAmount, so a
    // new pair here or in the global table below also needs a branch there, or no amount is
    // returned for it.
    static const Dictionary<Symbol, Symbol> effects{{"add_health_mult_to_formation_ability"_sym, "health_mult"_sym}};
    return effects;
}

const Dictionary<Symbol, Symbol>& EffectDef::AddedGlobalEffectFromBuffEffect()
{
    static const Dictionary<Symbol, Symbol> effects{
        {"add_percent_global_dps_to_formation_abilities"_sym, "global_dps_mult_fa_amount_percent"_sym}};
    return effects;
}

std::optional<Quad> EffectDef::GetAdditionalEffectAmount(
    OstvarsGameController* controller, EffectKeyCollection* keys, Symbol buffKey)
{
    if (!controller || !keys)
        return {};
    const auto valueFrom = [&](Quad start, EffectKeyCombineMode mode) {
        return keys->GetEffectKeyValue(buffKey, {}, start, mode, controller->ControllerQueryParams());
    };
    if (buffKey == "add_health_mult_to_formation_ability"_sym) {
        // Factors multiply, hence the start at 1, and the result is turned into whole percent:
        // 1.255 becomes 25. A factor of 1 or less adds nothing.
        const Quad factor = valueFrom(1, EffectKeyCombineMode::Multiplicative);
        constexpr double rounding = 1e-6; // 10 % arrive as 9.9999…
        return factor > 1 ? std::optional(Quad::Floor((factor - 1) * 100 + rounding)) : std::nullopt;
    }
    if (buffKey == "add_percent_global_dps_to_formation_abilities"_sym) {
        // These are percentages already, so they are summed from 0 and returned unrounded; a sum
        // of 0 or less adds nothing.
        const Quad percent = valueFrom(0, EffectKeyCombineMode::Additive);
        return percent > 0 ? std::optional(percent) : std::nullopt;
    }
    return {};
}

const Dictionary<Symbol, std::int32_t>& EffectDef::AreaEffectIDsByAreaTypeTag()
{
    // Fixed in code rather than read from the definitions. Being static, the table stays valid for
    // callers that keep the reference.
    static const Dictionary<Symbol, std::int32_t> ids{
        {"outdoors"_sym, 470}, {"underground"_sym, 471}, {"hellish"_sym, 484}, {"yllsarith"_sym, 1247}};
    return ids;
}

}
