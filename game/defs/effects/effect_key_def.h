/*
 * Declares what is common to all uses of an effect key, and the enums its data is read into.
 * ReadData() fills a definition from a record. After that, ProcessEffectStringAndData() uses its
 * value names to turn an effect string into data, and returns the string used, the definition and
 * the name of a value that depends on a level.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// GetTimeStackType() casts a place in its list of names to this enum, so a new value needs its
// name at the same place there.
enum class EffectKeyTimeStacking { TimeReset, TimeAdd, None, NoneAndResetOthers, NoneAndAlwaysResetOthers };

enum class EffectKeyAllowedStacking { AnySameKey, SameEffectOnly };

// The order must match the list of names in OwnerOf(), which casts the place found to this enum.
enum class EffectKeyOwner {
    Auto,
    Global,
    Hero,
    AreaDefault,
    Upgrade,
    AllHeroes,
    Resurrect,
    PermanentHeroEffect,
    Loot,
    Buff
};

enum class AmountCalculationLocation { BeforeBonus, AfterBonus };

enum class BonusDisplayType { None, General, HeroSpecific };

enum class ParamType { String, Int, Double };

// By place behind the key, from 0.
struct EffectKeyParam {
    // As written in effect strings' data, without the suffix that ProcessEffectStringAndData() may
    // add.
    Symbol Name;
    bool IsList = false;
    ParamType Type{};
};

struct EffectStringInfo {
    std::string EffectString;
    // Not owned; it points to the definition that the game data set returned.
    EffectKeyDef* Def = nullptr;
    // Empty when no replacement key was given or no part matched it.
    Symbol LevelReplacementParamName;
};

// The common definition of all effect keys of one name: "hero_dps_multiplier_mult".
class EffectKeyDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Symbol Key;
    Symbol AmountFuncName;
    EffectKeyOwner Owner{};
    AmountCalculationLocation AmountCalcLocation{};
    EffectKeyTimeStacking TimeStackType{};
    BonusDisplayType BonusDisplay{};
    std::string CurrentValueBonusDesc;
    std::optional<std::int32_t> ForceTargetID;
    bool IsPercentBonus = true;
    bool Negative = false;
    bool StacksMultiply = false;
    // Holds the opposite of "has_target_description" in the data.
    bool NoTargetDescription = false;
    bool ExcludeSelfTags = false;
    bool ManualBonusCalc = false;
    // Derived from the key at the end of ReadData(), as is IsDPSEffect; a record cannot set either
    // directly.
    bool IsInstantAction = false;
    bool IsFormationEffect = false;
    bool TurnOffWhenBenched = false;
    bool StaticDPSOnly = false;
    bool AlwaysOn = false;
    bool BonusIsSeconds = false;
    bool BonusDisplayAbs = false;
    bool IsDPSEffect = false;
    std::optional<Set<Symbol>> BonusKeys; // only these values have bonuses; none: all
    Set<Symbol> BlacklistEffectKeyNames;
    Set<Symbol> BlacklistTargetingNames;
    Set<std::int32_t> BlacklistEffectIds;
    Set<std::int32_t> BlacklistUpgradeIds; // empty for none
    const Dictionary<std::int32_t, EffectKeyParam>& EffectParams() const { return effectParams; }
    const Json& GetDescriptionWithConditions(EffectDescriptionType) const; // text or dictionary
    std::string GetDescriptionString(EffectDescriptionType) const; // "NO DESCRIPTION" for none
    static EffectKeyTimeStacking GetTimeStackType(std::string_view);
    static bool StackingResetsOthers(EffectKeyTimeStacking);
    static std::span<const Symbol> GetAmountKeysForEffect(Symbol key);
    static void AddEffectUsesAmountKey(Symbol key, Symbol amountKey);
    // Writes the string's values under their names into data; its "effect_string" wins.
    static EffectStringInfo ProcessEffectStringAndData(std::string_view effectString, Json& data,
        std::string_view keySuffix = {}, std::string_view levelReplacementKey = {});

private:
    void ReadParams(std::string_view names);
    void ReadProperties(const Json& properties);

    // A key without "param_names" has this single value, so "key,50" reads as an amount of 50.
    Dictionary<std::int32_t, EffectKeyParam> effectParams{{0, {.Name = "amount"_sym, .Type = ParamType::Double}}};
    Dictionary<EffectDescriptionType, Json> descriptions; // a text or a dictionary with conditions
};

}
