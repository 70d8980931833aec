/*
 * Turns data records into key definitions, and effect strings into named values. ReadData() takes
 * the key first, then the value names, properties and descriptions, and last derives two flags
 * from the key. ProcessEffectStringAndData() relies on those value names: the first part of a
 * string finds the definition, and the other parts go into the data under the names found by their
 * place. Bonus caps are not kept in the definition but in a table reached through
 * EffectKeyCollection.
 */
#include "game/defs/effects/effect_key_def.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/actions/effect_action_parser.h"
#include "game/effects/collection/effect_key_collection.h"

namespace game
{

namespace
{

EffectKeyOwner OwnerOf(std::string_view name)
{
    // In the order of EffectKeyOwner
    constexpr std::string_view names[] = {"auto", "global", "hero", "area", "upgrade", "all_heroes", "resurrect",
        "permanent_hero_effect", "loot", "buff"};
    // The place in the list is cast to the enum: "area" is at 3 and gives AreaDefault. An unknown
    // name gives Auto.
    const auto found = std::ranges::find(names, name);
    return found == std::end(names) ? EffectKeyOwner::Auto : static_cast<EffectKeyOwner>(found - names);
}

// "double", "int" or "str"
ParamType TypeOf(std::string_view word)
{
    return word == "int" ? ParamType::Int : word == "str" ? ParamType::String : ParamType::Double;
}

// A text that is no number reads as 0.
Json ReadAs(ParamType type, std::string_view text)
{
    switch (type) {
    case ParamType::String:
        return text;
    case ParamType::Int:
        return base::ParseInteger(base::Trim(text)).value_or(0);
    case ParamType::Double:
        return base::ParseReal(base::Trim(text)).value_or(0);
    }
    return text;
}

}

void EffectKeyDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "effect_key_id"_sym, ID);
    // The key must be known before ReadProperties(), which files the cap under it, and before the
    // two flags at the end, which are derived from it.
    Key = SafeRead::GetSymbol(record, "key"_sym, Key);
    if (const std::string names = SafeRead::GetString(record, "param_names"_sym); !names.empty())
        ReadParams(names);
    if (record.Has("owner"_sym))
        Owner = OwnerOf(SafeRead::GetString(record, "owner"_sym));
    if (const Json& properties = record["properties"_sym]; properties.AsDictionary())
        ReadProperties(properties);
    if (const Json& texts = record["descriptions"_sym]; texts.AsDictionary()) {
        using enum EffectDescriptionType;
        const std::pair<EffectDescriptionType, Symbol> types[]
            = {{Normal, "desc"_sym}, {Short, "short"_sym}, {Bonus, "bonus"_sym}};
        descriptions.Clear();
        // "all" wins over the separate texts and then serves all three types. A type with no text
        // gets no entry, and GetDescriptionWithConditions() answers for it with the fallback.
        for (const auto& [type, name] : types)
            if (const Symbol key = texts.Has("all"_sym) ? "all"_sym : name; texts.Has(key))
                descriptions[type] = texts[key];
    }
    IsDPSEffect = EffectKeyCollection::EffectInChain(Key, "hero_dps_mod"_sym);
    IsInstantAction = EffectActionParser::IsAction(Key);
}

// "amount,int count,[str] tags": type and name of each value behind the key. "#" begins a comment.
void EffectKeyDef::ReadParams(std::string_view names)
{
    // Drops the default "amount" at place 0 as well, so a record with names has to list each value
    // it uses.
    effectParams.Clear();
    std::int32_t place = -1;
    for (const std::string_view entry : base::Split(names, ",")) {
        // Empty entries count too, because places must match those in the effect string:
        // "amount,,int count" fills places 0 and 2.
        ++place;
        if (entry.empty())
            continue;
        // The split at commas came first, so a comment reaches only to the next comma.
        const std::vector<std::string_view> words = base::Split(entry.substr(0, entry.find('#')), " ");
        if (words.size() == 1) {
            effectParams[place] = {.Name = Symbol(words[0]), .Type = ParamType::Double};
            continue;
        }
        std::string_view type = words[0];
        // "[str]" is a list of "str". A bare "[]" is too short to count as a list and reads as a
        // double.
        const bool isList = type.size() > 2 && type.starts_with('[');
        if (isList)
            type = type.substr(1, type.size() - 2);
        effectParams[place] = {.Name = Symbol(words[1]), .IsList = isList, .Type = TypeOf(type)};
    }
}

void EffectKeyDef::ReadProperties(const Json& properties)
{
    // A field changes only when its key is there, so defaults such as IsPercentBonus = true
    // survive a dictionary that does not mention them.
    const auto flag = [&](bool& field, Symbol key) {
        if (properties.Has(key))
            field = SafeRead::Bool(properties, key);
    };
    flag(Negative, "negative"_sym);
    // The data says whether there is a target description; the field holds the opposite.
    if (properties.Has("has_target_description"_sym))
        NoTargetDescription = !SafeRead::Bool(properties, "has_target_description"_sym);
    flag(IsPercentBonus, "percent_bonus"_sym);
    AmountFuncName = SafeRead::GetSymbol(properties, "amount_func"_sym, AmountFuncName);
    if (SafeRead::Bool(properties, "amount_calc_after_bonus"_sym))
        AmountCalcLocation = AmountCalculationLocation::AfterBonus;
    StacksMultiply = SafeRead::Bool(properties, "stacks_multiply"_sym, StacksMultiply);
    flag(ExcludeSelfTags, "exclude_self_tags"_sym);
    if (properties.Has("time_stack_type"_sym))
        TimeStackType = GetTimeStackType(SafeRead::GetString(properties, "time_stack_type"_sym));
    if (SafeRead::Bool(properties, "bonus_display"_sym))
        BonusDisplay = BonusDisplayType::General;
    // Read after "bonus_display", so HeroSpecific wins when both are set.
    if (SafeRead::Bool(properties, "bonus_display_per_hero"_sym))
        BonusDisplay = BonusDisplayType::HeroSpecific;
    BonusIsSeconds = SafeRead::Bool(properties, "bonus_is_seconds"_sym);
    BonusDisplayAbs = SafeRead::Bool(properties, "bonus_display_abs"_sym);
    // An empty list still makes a set, which differs from having none: descriptions then no longer
    // fall back on the table of amount keys.
    if (properties.Has("bonus_keys"_sym))
        BonusKeys = SafeRead::SymbolSet(properties, "bonus_keys"_sym);
    flag(ManualBonusCalc, "manual_bonus_calc"_sym);
    ForceTargetID = SafeRead::NullableInt(properties, "force_target_id"_sym, ForceTargetID);
    flag(IsFormationEffect, "formation_effect"_sym);
    flag(TurnOffWhenBenched, "off_when_benched"_sym);
    CurrentValueBonusDesc = SafeRead::GetString(properties, "current_value_bonus_desc"_sym, CurrentValueBonusDesc);
    flag(StaticDPSOnly, "static_dps_only"_sym);
    if (properties.Has("effect_key_cap"_sym)) {
        // The cap is a percentage and becomes a multiplier: 400 gives 1 + 4 = 5, and for a
        // negative key 75 gives 1 - 0.75 = 0.25. Negative must therefore be read before this.
        const double cap = SafeRead::Double(properties, "effect_key_cap"_sym) / 100;
        EffectKeyCollection::EffectKeyBonusCaps()[Key] = Negative ? 1 - cap : 1 + cap;
    }
    flag(AlwaysOn, "always_on"_sym);
    if (properties.Has("blacklist_effect_ids"_sym))
        BlacklistEffectIds = SafeRead::IntSet(properties, "blacklist_effect_ids"_sym);
    if (properties.Has("blacklist_upgrade_ids"_sym))
        BlacklistUpgradeIds = SafeRead::IntSet(properties, "blacklist_upgrade_ids"_sym);
    if (properties.Has("blacklist_targeting_names"_sym))
        BlacklistTargetingNames = SafeRead::SymbolSet(properties, "blacklist_targeting_names"_sym);
    if (properties.Has("blacklist_effect_key_names"_sym))
        BlacklistEffectKeyNames = SafeRead::SymbolSet(properties, "blacklist_effect_key_names"_sym);
}

// The result refers to the stored description or to the static fallback. A stored one is gone once
// ReadData() clears the descriptions.
const Json& EffectKeyDef::GetDescriptionWithConditions(EffectDescriptionType type) const
{
    static const Json none = "NO DESCRIPTION";
    const Json* const found = descriptions.Find(type);
    return found ? *found : none;
}

std::string EffectKeyDef::GetDescriptionString(EffectDescriptionType type) const
{
    // Of several texts under conditions only the first is returned; the conditions are not checked
    // here.
    const std::vector<std::string> texts
        = OstvarsGameDataSet::GetAllDescriptionStrings(GetDescriptionWithConditions(type));
    return texts.empty() ? std::string() : texts.front();
}

EffectKeyTimeStacking EffectKeyDef::GetTimeStackType(std::string_view name)
{
    // In the order of EffectKeyTimeStacking
    constexpr std::string_view names[]
        = {"time_reset", "time_add", "none", "none_and_reset_others", "none_and_always_reset_others"};
    const auto found = std::ranges::find(names, name);
    // An unknown name gives TimeAdd, while a definition whose properties lack the entry keeps
    // TimeReset, the first value of the enum.
    return found == std::end(names) ? EffectKeyTimeStacking::TimeAdd
                                    : static_cast<EffectKeyTimeStacking>(found - names);
}

bool EffectKeyDef::StackingResetsOthers(EffectKeyTimeStacking stacking)
{
    return stacking == EffectKeyTimeStacking::NoneAndResetOthers
        || stacking == EffectKeyTimeStacking::NoneAndAlwaysResetOthers;
}

// With the default value names, "hero_dps_multiplier_mult,50" sets data["amount"] to 50; with the
// suffix "_2" it sets "amount_2". Values already in data under these names are overwritten.
EffectStringInfo EffectKeyDef::ProcessEffectStringAndData(
    std::string_view given, Json& data, std::string_view suffix, std::string_view levelReplacementKey)
{
    const auto named = [suffix](Symbol name) { return suffix.empty() ? name : Symbol(base::Concat(name, suffix)); };
    EffectStringInfo info;
    info.EffectString = SafeRead::GetString(data, named("effect_string"_sym), given);
    // The parts are views into info.EffectString, which must not change until the loop is done.
    const std::vector<std::string_view> parts = base::Split(info.EffectString, ",");
    info.Def = &OstvarsGameDataSet::Instance().GetEffectKeyDefByKey(Symbol(parts.front()));
    for (std::size_t i = 1; i < parts.size(); ++i) {
        // Part 0 is the key, so part i belongs to place i - 1. Parts without a definition for
        // their place are dropped.
        const EffectKeyParam* const param = info.Def->effectParams.Find(static_cast<std::int32_t>(i) - 1);
        if (!param)
            continue;
        const Symbol name = named(param->Name);
        if (param->IsList) {
            Json::List list;
            // A list takes all the remaining parts and moves the outer index to the end, so
            // nothing after it is read: with a list of ints at place 0, "key,1,2,3" gives [1, 2,
            // 3].
            for (; i < parts.size(); ++i)
                list.push_back(ReadAs(param->Type, parts[i]));
            data.Set(name, std::move(list));
        } else if (!levelReplacementKey.empty() && parts[i] == levelReplacementKey) {
            // The placeholder is stored as 0 and its name reported, suffix included, so that the
            // caller can put in the value for a level. If several parts match, the last name is
            // kept.
            info.LevelReplacementParamName = name;
            data.Set(name, ReadAs(param->Type, "0"));
        } else
            data.Set(name, ReadAs(param->Type, parts[i]));
    }
    return info;
}

}
