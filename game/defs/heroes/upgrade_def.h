#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

enum class UpgradeType {
    SelfDPS,
    GlobalDPS,
    UnlockUltimate,
    UnlockAbility,
    UpgradeAbility,
    GoldFind,
    Specialization,
    IncreaseHealth,
    Taunt,
    DamageReduction,
    None
};

struct UpgradeTypeData {
    std::string ButtonGraphicName;
    std::string IconGraphicName;
    std::int32_t ConsoleIconSequenceFrame = 0;
};

// The hero keeps copies with what is bought.
//
// Texts have their placeholders ("$d_s1_guest") filled for the party on the screen.
class UpgradeDef : public engine::DataDef, public IEffectSource, public IEffectOwner
{
public:
    void ReadData(const Json& record) override;
    // Makes its effects. Most upgrades are never asked for in a run, so the definition set calls this when they are.
    void AllDataLoaded() override;
    bool HasEffects() const { return !EffectDefs.empty(); }
    void ForgetEffects() { EffectDefs.clear(); }
    Ref<UpgradeDef> Copy() const; // not bought

    std::int32_t HeroID = 0;
    std::int32_t RequiredLevel = 0;
    std::int32_t RequiredUpgradeID = 0; // 0 none
    std::int32_t Graphic = 0;
    bool IsDefaultEnabled = false;
    bool IsPurchased = false;
    double BaseCost = 0;
    double GetFinalCost(ActiveCampaignData*) const;
    bool MeetsRequiredLevel(ActiveCampaignData*) const; // false without one

    std::string Name() const { return Filled(name); }
    std::string Description() const { return Filled(description); }
    void SetName(std::string_view to) { name = to; } // on one of your own
    void SetDescription(std::string_view to) { description = to; }
    std::string TipText;

    // One of several between which the player chooses
    bool IsSpecialization() const { return !specializationName.empty(); }
    bool IsValidSpecialization(OstvarsGameController&, bool isTikkorSpecSaveContext = false) const;
    std::string SpecializationName() const { return Filled(specializationName); }
    std::string SpecializationDescription() const { return Filled(specializationDescription); }
    std::int32_t SpecializationGraphic() const;
    std::int32_t SpecializationHeroGraphicID = 0; // of the hero that it names
    std::string SpecializationHeroName;

    std::vector<Ref<EffectDef>> EffectDefs; // never empty in those that the definition set hands out, none is none
    EffectKeyCollection& EffectKeys() override; // kept by the party of its hero: PartyOf
    Hero* AsHero() override; // the account's
    std::string GetBaseDescription(OstvarsGameController*, Hero* = nullptr) const;
    std::string GetCustomDescription(OstvarsGameController*, std::span<const Json> data, Hero*) const;
    std::string GetUpgradeGroupKey() const; // the same for upgrades that differ in their amounts
    std::optional<std::string> TryGetAnyTagFilter() const;

    UpgradeType Type() const { return type.value_or(UpgradeType::None); }
    std::string ButtonGraphicName() const { return TypeData().ButtonGraphicName; }
    std::string IconGraphicName() const { return TypeData().IconGraphicName; }
    std::int32_t ConsoleIconSequenceFrame() const { return TypeData().ConsoleIconSequenceFrame; }
    std::int32_t IconGraphicID() const; // 0: none
    static const UpgradeTypeData& GetUpgradeTypeDataByUpgradeType(UpgradeType);

    // The text for a placeholder, whose key is given without its "$".
    static std::optional<std::string> DoStaticReplacement(QuellaneGameInstance&, std::string_view key);
    static std::optional<std::int32_t> GetSpecIconByStaticSpecIconReplaceKey(QuellaneGameInstance&, Symbol);
    static void ClearStaticReplacementCacheForGameInstance(std::int32_t) { } // nothing is kept

    base::Object& AsObject() override { return *this; }
    UpgradeDef* AsUpgradeDef() override { return this; }

private:
    std::string Filled(const std::string& text) const;
    const UpgradeTypeData& TypeData() const;
    Ref<EffectDef> MakeEffect(std::string_view effectString);
    std::span<const Ref<EffectDef>> DescribedEffects() const;

    std::string name;
    std::string description;
    std::string specializationName;
    std::string specializationDescription;
    std::int32_t specializationGraphic = 0;
    Symbol specializationIconKey;
    std::string effectString;
    std::optional<UpgradeType> type;
    std::optional<double> staticDPSMult;
};

}
