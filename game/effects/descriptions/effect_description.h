#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/effect_key_leveling_param.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Makes the texts that tell players what effects, attacks and upgrades do. It stands on the stack:
//
//     EffectDescription text(controller, source);
//     text.InitFromDescriptionString("Deals $amount% damage$(if has for_time) for $(seconds_plural for_time)$fi",
//     data); return text.GetDescription();
//
// What stands behind $ is a keyword or a value of the data; ^ is a line break, $$ a $. A template may also be a
// dictionary with "pre", "desc" or "conditions", and "post": the first condition that holds gives the text.
class EffectDescription : public base::Object
{
public:
    enum class Mode { Normal, AllVariants };

    // Controller and source may be none. Flags: "static_desc" leaves out what changes during play; "short_form",
    // "incoming_desc".
    EffectDescription(OstvarsGameController*, IEffectSource*, EffectDescriptionType = EffectDescriptionType::Normal,
        std::initializer_list<Symbol> flags = {});
    EffectDescription(OstvarsGameController*, IEffectSource*, EffectDescriptionType, Set<Symbol> flags);
    EffectDescription GetNewSubDescription() const; // same settings and data but no bonus, not yet initialised

    // Call one of these first.
    void InitFromDescriptionString(const Json& templateTextOrDictionary, const Json& data = {});
    void InitFromEffectString(std::string_view effectString, const Json& data = {}, bool dataAmountOverridesKey = false,
        std::optional<std::string> overrideDescription = {});
    std::string GetDescription() const; // as often as wanted
    bool UsedParam(std::string_view) const; // by any text so far

    void UpdateData(const Json&);
    void AddData(Symbol, Json);
    void RemoveData(Symbol);
    void SetTargetHero(Hero*); // also sets the name
    std::string TargetName;
    bool Plural = false;
    std::int32_t AdditiveCount = 1;
    void SetBonus(Quad);
    void SetBonus(Ref<EffectBonusHandler>);
    Set<Symbol> AdditionalBonusAppliedParams; // values that the bonus strengthens, besides "amount"
    void AddLevelReplacementInfo(std::string_view key, const EffectKeyLevelingParam&); // empty key: for all

    EffectKeyDef* Def() const { return def; }
    IEffectSource* Source() const { return source; }
    OstvarsGameController* Controller() const { return controller; }
    EffectDescriptionType Type() const { return type; }
    bool HasFlag(Symbol flag) const { return flags.Contains(flag); }
    bool StaticDescription() const { return HasFlag("static_desc"_sym); }
    bool ShortForm() const { return HasFlag("short_form"_sym); }

    // For its keywords and conditions
    using Words = std::span<const std::string_view>;
    const Json& Data() const { return data; }
    Hero* TargetHero() const { return targetHero; }
    struct Value {
        std::string Text;
        std::optional<Quad> Number;
    };
    Value GetValue(std::string_view key, double mult = 1, bool round = false) const; // with its bonus
    Quad GetBonus(std::int32_t index = 0) const; // 1 without bonuses
    std::string MakeReplacement(std::string_view token) const;
    bool CheckCondition(Symbol name, Words parameters) const;

    static std::string GetEffectTargetDescription(
        Symbol target, bool plural); // a template; "SOURCE" for an unknown one

    // For the developers' list of all texts: in the other mode a dictionary gives every text that it can become.
    static inline Mode DescriptionMode;
    static inline Callback<void(std::string_view templateText, const std::vector<std::string>& variants)>
        OnMultiDescription;

private:
    class Variants;
    class Conditions;

    void SetTemplate(const Json&);
    void ReplaceLevelValues();
    std::string Choose(const Json& templateValue, Variants*) const;
    std::string ChooseText(const Json& part, Variants*) const;
    std::string ChooseByCondition(std::span<const Json> entries, Variants*) const;
    std::string Render(std::string_view templateText, Variants*) const;
    std::string GetAllVariants() const;
    bool CheckWords(Words) const; // "not has amount"
    bool IsPurchased() const;

    OstvarsGameController* const controller;
    IEffectSource* const source;
    const EffectDescriptionType type;
    Set<Symbol> flags;
    EffectKeyDef* def = nullptr;
    Json data = Json::Dictionary();
    Hero* targetHero = nullptr;
    Ref<EffectBonusHandler> bonus;
    EffectKeyLevelingParam levelInfo; // for every key
    Dictionary<Symbol, EffectKeyLevelingParam> levelInfos;

    std::string rawDescription;
    Json rawVariants;
    bool inited = false;
    mutable Set<std::string> usedParams;
};

}
