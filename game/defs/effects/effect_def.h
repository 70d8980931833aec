#pragma once

#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/effect_key_leveling_param.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

enum class EffectBuffType { Buff, Debuff, Dynamic };

struct DescriptionOptions {
    Hero* targetHero = nullptr;
    std::string overrideTargetName;
    double appliedRate = 1;
    const Json* overrideData = nullptr;
    std::vector<std::string> extraDescFlags;
};

// The tables' live for the whole run; one made from a text belongs to its maker: keep the Ref. Only its maker writes
// into it, right after making it; others Copy() it first.
class EffectDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    static inline std::int32_t NextAvailableTmpID = 0; // of those made from texts; above those of the table
    // data["effect_string"] wins; "effect_def,1322" or "1322" gives the table's, or none; any other text a new one.
    static Ref<EffectDef> GetEffectDefFromString(std::string_view effectString, const Json& data = {});
    static Ref<EffectDef> GetEffectDefFromJSONObject(const Json&); // of a text or dictionary, else none
    static std::vector<Ref<EffectDef>> GetEffectDefsFromJSONObjectList(std::span<const Json>); // gaps
    Ref<EffectDef> Copy() const; // for changes to a single use
    const std::vector<Ref<EffectKeyParams>>& KeyParams() const { return keyParams; } // never empty
    EffectKeyParams* BaseEffectKeyParams = nullptr; // the first
    EffectKeyParams* TargetEffectKeyParams = nullptr; // the first with a target, or none
    std::vector<Ref<EffectRequirement>> Requirements;
    Ref<EffectApplyTimerInfo> GlobalTimerInfo;
    Ref<EffectStackInfo> GlobalStackInfo; // none when absent
    std::int32_t GraphicId = 0;
    std::string Name;
    std::string OwnerName;
    Symbol TrackingName;
    Symbol PoolName;
    Symbol StaticSpecIconReplaceKey;
    EffectBuffType BuffType{};
    Json Properties;
    Json Description;
    Json DescriptionData;
    std::int32_t DescForcedOrder = -1;
    std::optional<std::int32_t> DefaultBonusIndex;
    bool IsFormationAbility = false;
    bool HasFormationComponents = false;
    bool HasDPSEffects = false;
    bool OverrideCanUsurp = false;
    bool DisallowTikkorSave = false;
    bool CheckRequirementsOnSpecChoice = false;
    bool PerEffectIndexBonuses = false;
    bool IsDuplicatable = true;
    bool IsBuffIncomingFormationAbilitiesTarget = true;
    bool IsDataBackedEffectDef = true;
    bool RetainOnSlotChange = false;
    bool StacksOnReApply = false;
    bool StacksAcrossEffects = false;
    bool UseCollectionSource = false;
    std::optional<bool> UseOutgoingMultiplierOverride;
    std::optional<bool> IsReceiveAllFormationAbilitiesTarget;
    bool ShowDescription = true;
    bool ShowOutgoingDescription = true;
    bool ShowIncomingDescription = true;
    bool ShowIncomingDescriptionOnOwner = true;
    bool ShowOutgoingDescriptionWhenBenched = true;
    bool FormationCircleIcon = true;
    bool ShowInOwnerOutgoing = false;
    bool UseOutgoingDescriptionAlways = false;
    bool UseOutgoingDescriptionForOwner = false;
    bool IndividualTargetTimersDesc = false;
    bool IconWhenDisabled = false;
    bool IsPositionalFormationAbility() const;
    bool IsNonPositionalFormationAbility() const;
    std::string DescriptionString() const;
    void SetDescriptionString(std::string_view);
    std::string GetEffectDescription(OstvarsGameController*, IEffectSource*, const DescriptionOptions& = {}) const;
    // A description is a text or a dictionary with conditions.
    std::string GetCustomEffectDescription(OstvarsGameController*, const Json& description, const Json& data,
        IEffectSource*, const DescriptionOptions& = {}) const;
    std::string GetEffectDescription(
        EffectDescription&, EffectBonusHandler&, double appliedRate = 1, const Json* overrideData = nullptr) const;
    std::string GetCustomEffectDescription(
        const Json& description, const Json& data, EffectDescription&, EffectBonusHandler&, double appliedRate) const;
    void AddEffectLevelParamsTo(EffectDescription&, const EffectKeyLevelingParam* additional = nullptr);
    static std::optional<Quad> GetAdditionalEffectAmount(OstvarsGameController*, EffectKeyCollection*, Symbol buffKey);
    static const Dictionary<Symbol, Symbol>& AddedEffectFromBuffEffect();
    static const Dictionary<Symbol, Symbol>& AddedGlobalEffectFromBuffEffect();
    static const Dictionary<Symbol, std::int32_t>& AreaEffectIDsByAreaTypeTag();

private:
    void ReadGenerated(Json data);
    void ReadStacking(const Json& record);
    void ReadProperties();
    void ReadDescription(const Json& description);
    void AddDescriptionData(const EffectKeyParams&, const std::string& suffix);
    void Derive();
    std::vector<std::string> DescribeAdditionalEffects(const EffectDescription&, EffectBonusHandler&) const;

    std::vector<Ref<EffectKeyParams>> keyParams;
    bool requiresOwnerSlot = false;
    bool isPositionalAbility = false;
    Dictionary<Symbol, EffectKeyLevelingParam> descriptionLevelReplacements; // values that grow with a level
};

}
