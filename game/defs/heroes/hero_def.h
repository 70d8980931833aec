#pragma once

#include "base/date.h"
#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/character_sheet_details.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

// Of a hero with several forms.
enum class DefQueryType { Current, Base, All };

enum class StatQueryType { First, Min, Max };

enum class DamageType { CLK, DPS };

struct Companion {
    std::int32_t GraphicId = 0;
    float OffsetX = 0;
    float OffsetY = 0;
    float Scale = 0;
    bool Visible = false;
    float OverrideDepth = 0;
    Ref<AnimationSequencesDef> Sequences;
};

class HeroDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name() const; // override or name, with the postfix
    std::string EnglishName() const;
    bool SetNameOverride(std::string_view); // whether it changed
    void SetNamePostfix(std::string_view); // only the hero and its handlers set them
    std::int32_t SeatID = 0;
    std::int32_t Graphic = 0;
    std::int32_t GraphicHead = 0;
    std::int32_t PortraitGraphic = 0;
    std::int32_t ConsolePortraitGraphic = 0;
    std::int32_t CardGraphic = 0;
    std::int32_t GraphicLarge() const;
    std::int32_t GraphicXL() const; // fall back to the smaller ones
    Vector2 PortraitCenterOffset;
    Vector2 SlotOffset;
    Vector2 LargeDisplayOffset;
    float PortraitGraphicScale = 0;
    std::int32_t EyeHeight = 0;
    bool HitHitsCompanions = false;
    bool OverlaysTargetSlot = false;
    std::vector<std::int32_t> PainSounds;
    AnimationSequencesDef AnimationFrames;
    std::vector<Companion> CompanionGraphics;
    double BaseHealth = 0;
    Quad BaseDamage;
    Quad BaseCost;
    Quad BaseClickDamage;
    DamageType HeroDamage{};
    Quad GetLevelUpCost(std::int32_t level) const;
    double GetHealthAtLevel(std::int32_t) const;
    Quad GetBaseDPSAtLevel(std::int32_t) const;
    Quad GetBaseClickDamageAtLevel(std::int32_t) const;
    std::int32_t BaseAttackID = 0;
    std::int32_t UltimateAttackID = 0;
    AttackDef* BaseAttack() const;
    AttackDef* UltimateAttack() const; // the registry's, to read; the hero uses its own
    std::int32_t InitialBaseOverwhelm = 0;
    std::int32_t OverwhelmStartIncrease = -1;
    std::vector<Ref<HeroPermanentEffect>> PermanentEffects;
    HeroPermanentEffect* GetPermanentEffectByName(std::string_view) const;
    EffectDef* TrialsEffectDef() const;
    std::vector<LegendaryEffectDef*> LegendaryEffectDefs() const;
    Json EffectWhenLoadedWithUltCooldown;
    std::optional<float> EffectWhenLoadedWithUltMinCooldown;
    CharacterSheetDetails CharacterDetails;
    std::int32_t GetStatFromString(Symbol, DefQueryType = DefQueryType::Current) const;
    std::int32_t GetStatFromString(Symbol, StatQueryType) const;
    std::vector<std::int32_t> GetStatsFromString(Symbol, DefQueryType = DefQueryType::Current) const;
    bool IsAbilityScoreStat(Symbol) const;
    bool IsAbilityScoresHidden(DefQueryType = DefQueryType::Current) const;
    std::string TagText() const; // gender, race, class
    Set<Symbol> Tags;
    Set<Symbol> ClassTags;
    Set<Symbol> RaceTags;
    bool HasTag(Symbol) const;
    bool ParseTagExpression(std::string_view, bool fallback = false);
    std::vector<const Set<Symbol>*> GetTags(DefQueryType = DefQueryType::Current) const;
    bool IsEvergreen() const;
    bool HasGender() const;
    std::span<AffiliationDef* const> Affiliations() const;
    std::string AffiliationString(std::string_view separator, std::string_view none = "None");
    std::string AffiliatedHeroesString() const;
    std::string AffiliatedHeroesString(std::string_view separator); // else a comma
    std::int32_t RoleCount(Callback<bool(Symbol)> hasTag = {});
    std::string RoleString(
        std::string_view separator, std::string_view none = "None", Callback<bool(Symbol)> hasTag = {});
    Ref<HeroDef> BaseHeroDef;
    std::vector<Ref<HeroDef>> AllHeroes;
    HeroDef& GetQueryHeroDef(DefQueryType = DefQueryType::Current) const;
    std::vector<AttackDef*> GetBaseAttacks(DefQueryType = DefQueryType::Current) const; // entries may be none
    HeroDef* SwapHero() const;
    std::vector<std::int32_t> SwapHeroIDs() const;
    std::string SwapString() const;
    std::span<UpgradeDef* const> Upgrades() const;
    std::optional<std::int32_t> ForceAllowIfOtherAllowed;
    Set<std::int32_t> ForceAllowIfAnyOthersAllowed;
    bool AllowOfflineProgression = false;
    static bool IsAlwaysPurchasable(std::int32_t heroID);
    static const Set<std::int32_t>& ForceAllowDependants(std::int32_t heroID);
    Cost* GetCost() const;
    Json ShopData;
    Json Data;
    Json Properties;
    std::int32_t GoldChestID = -1;
    std::int32_t GoldenEpicID = 0;
    std::int32_t Popularity = 0;
    std::vector<std::int32_t> HeroPackIDs;
    std::vector<std::int32_t> DefaultFeatSlotUnlocks;
    std::vector<std::int32_t> EventUpgradeGraphicIDs;
    std::vector<std::string> EventUpgradeNames;
    std::vector<std::string> EventUpgradeDescriptions;
    engine::SimpleTimeRemaining TimeToEvent;
    bool AvailableInNextEvent = false;
    bool AvailableInTimeGate = false;
    bool IsAvailableNow = false;
    base::Date DateAvailable;
    std::string SpotlightURL;
    Ref<HeroDef> Copy() const; // names, graphic, tags, companions; nothing that fights
};

}
