#pragma once

#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

class HeroFeatDef : public engine::DataDef, public IEffectSource, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::int32_t HeroID = 0;
    std::int32_t Order = 0;
    std::int32_t GraphicID = 0;
    std::int32_t Rarity = 0; // the record's number
    std::string Name;
    std::string Description;
    bool InFlashSales = false;
    bool IsAvailable = false;
    bool IsValidAsPositionalFeat = false;
    Json ShopData;
    Ref<HeroFeatDef> Copy() const;
    std::vector<Ref<FeatEffect>> FeatEffects;
    std::vector<Ref<FeatSource>> Sources;
    FeatSource* GemSource() const;
    FeatSource* PremiumSource() const;
    FeatSource* PrioritizedSource() const; // the one to show
    bool ShowUnlocked() const;
    bool ShowLocked() const; // whether to list it while unlocked, locked
    std::string GetEffectDescription(OstvarsGameController*, Hero* = nullptr) const;
    std::optional<ASIInfo> GetASIInfo() const; // , none when it raises no ability score; IsAbilityScoreIncrease

    base::Object& AsObject() override { return *this; }
};

class FeatEffect : public base::Object
{
public:
    Json EffectData;
    EffectDef* GetEffectDef() const;
    std::int32_t FeatEffectsOrder() const;
};

class FeatSource : public base::Object
{
public:
    Symbol Source;
    std::string Tooltip;
    Cost& GetCost(); // gems
    std::int32_t GraphicID = 0;
    std::int32_t ChestID = 0;
    std::int32_t Odds = 0;
    std::int32_t AdventureID = 0;
    std::int32_t PromotionID = 0;
    std::int32_t PremiumItemID = 0;
    std::int32_t PatronID = 0;
    std::int32_t SeasonID = 0;
    bool IsDefault() const;
    bool IsGems() const;
    bool IsCorruptedGems() const;
    bool IsChest() const;
    bool IsPremium() const;
    bool IsPatron() const;
    bool IsSeason() const;
};

struct ASIInfo {
    Symbol StatName;
    std::int32_t Amount = 0;
};

}
