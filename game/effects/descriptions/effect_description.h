#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Makes texts of templates; stands on the stack: EffectDescription text(controller, source);
// text.InitFromDescriptionString(raw, data); return text.GetDescription().
class EffectDescription : public base::Object
{
public:
    enum class Mode { Normal, AllVariants };
    EffectDescription(OstvarsGameController*, IEffectSource*, EffectDescriptionType = EffectDescriptionType::Normal,
        std::initializer_list<Symbol> flags = {});
    // Both may be none; flags "static_desc", "short_form", "incoming_desc".
    EffectDescription(OstvarsGameController*, IEffectSource*, EffectDescriptionType, Set<Symbol> flags);
    // A dictionary is a template with conditions.
    void InitFromDescriptionString(std::string_view templateText, const Json& data = {});
    void InitFromDescriptionString(const Json& templateValue, const Json& data = {});
    void InitFromEffectString(std::string_view effectString, const Json& data = {}, bool dataAmountOverridesKey = false,
        std::optional<std::string> overrideDescription = {});
    std::string GetDescription() const; // after one of the two, as often as wanted
    void UpdateData(const Json&);
    void AddData(Symbol, Json);
    EffectDescription GetNewSubDescription() const; // same settings and data, not yet initialised
    void SetTargetHero(Hero*); // also sets the name
    std::string TargetName;
    bool Plural = false;
    std::int32_t AdditiveCount = 1;
    void SetBonus(Quad);
    void SetBonus(Ref<EffectBonusHandler>);
    Set<Symbol> AdditionalBonusAppliedParams;
    void AddLevelReplacementInfo(std::string_view key, const EffectKeyLevelingParam&); // empty key: for all
    bool UsedParam(std::string_view);
    EffectKeyDef* Def() const;
    IEffectSource* Source() const;
    bool StaticDescription() const;
    bool ShortForm() const;
    static std::string GetEffectTargetDescription(Symbol target, bool plural); // "SOURCE" for an unknown one
    static inline Mode DescriptionMode;
    // developers' tool only.
    static inline Callback<void(std::string_view templateText, const std::vector<std::string>& variants)>
        OnMultiDescription;

    // Placeholders and conditions of heroes stand in one table each, which calls the handlers' getters; no handler or a
    // static description: empty text, false.
};

}
