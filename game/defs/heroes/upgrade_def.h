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

// The hero keeps copies with what is bought.
class UpgradeDef : public engine::DataDef, public IEffectSource, public IEffectOwner
{
public:
    void ReadData(const Json& record) override;
    std::int32_t HeroID = 0;
    std::int32_t RequiredLevel = 0;
    std::int32_t RequiredUpgradeID = 0; // 0 none
    std::int32_t Graphic = 0;
    bool IsDefaultEnabled = false;
    bool IsPurchased = false;
    std::string TipText;
    std::int32_t SpecializationHeroGraphicID = 0;
    std::string SpecializationHeroName;
    std::string Name() const;
    std::string Description() const;
    std::string SpecializationName() const;
    std::string SpecializationDescription() const; // placeholders filled for the party on the screen
    void SetName(std::string_view);
    void SetDescription(std::string_view); // on one of your own
    bool IsSpecialization() const;
    std::vector<Ref<EffectDef>> EffectDefs; // never empty, none is none
    EffectKeyCollection& EffectKeys() override;
    Hero* AsHero() override; // the account's
    UpgradeType Type() const;
    std::string ButtonGraphicName() const;
    std::string IconGraphicName() const;
    std::int32_t ConsoleIconSequenceFrame() const;
    std::int32_t IconGraphicID() const;
    std::int32_t SpecializationGraphic() const;
    static const UpgradeTypeData& GetUpgradeTypeDataByUpgradeType(UpgradeType);
    double GetFinalCost(ActiveCampaignData*) const;
    bool MeetsRequiredLevel(ActiveCampaignData*); // false without one
    bool IsValidSpecialization(OstvarsGameController&, bool isTikkorSpecSaveContext = false) const;
    std::string GetBaseDescription(OstvarsGameController*, Hero* = nullptr) const;
    std::string GetCustomDescription(OstvarsGameController*, std::span<const Json> data, Hero*) const;
    std::string GetUpgradeGroupKey() const;
    std::optional<std::string> TryGetAnyTagFilter();
    // Key without "$".
    static std::optional<std::string> DoStaticReplacement(QuellaneGameInstance&, std::string_view key);
    static std::optional<std::int32_t> GetSpecIconByStaticSpecIconReplaceKey(QuellaneGameInstance&, Symbol);
    static void ClearStaticReplacementCacheForGameInstance(std::int32_t partyID);
    Ref<UpgradeDef> Copy() const; // not bought

    base::Object& AsObject() override { return *this; }
    UpgradeDef* AsUpgradeDef() override { return this; }
};

struct UpgradeTypeData {
    std::string ButtonGraphicName;
    std::string IconGraphicName;
    std::int32_t ConsoleIconSequenceFrame = 0;
};

}
