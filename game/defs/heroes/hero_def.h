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

// Which forms of a hero are asked. Most have one only.
enum class DefQueryType { Current, Base, All };

// Which value of a statistic that has several.
enum class StatQueryType { First, Min, Max };

// The kind of damage that levels raise: of clicks or of attacks.
enum class DamageType { CLK, DPS };

// A figure that stands beside the hero and belongs to him.
struct Companion {
    std::int32_t GraphicId = 0;
    float OffsetX = 0;
    float OffsetY = 0;
    float Scale = 1;
    bool Visible = true;
    float OverrideDepth = 0;
    Ref<AnimationSequencesDef> Sequences;
};

// One hero, as the tables have him. His state in the account and its parties is in Hero.
class HeroDef : public engine::DataDef, public IChestCardSource
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    Ref<HeroDef> Copy() const; // names, graphic, tags, companions; nothing that fights

    std::string Name() const; // override or name, with the postfix
    std::string EnglishName() const { return englishName + namePostfix; }
    bool SetNameOverride(std::string_view); // whether it changed; only the hero and its handlers set these
    void SetNamePostfix(std::string_view);

    // Looks
    std::int32_t Graphic = 0;
    std::int32_t GraphicLarge() const { return Graphic; }
    std::int32_t GraphicXL() const { return graphicXL > 0 ? graphicXL : Graphic; }
    std::int32_t GraphicHead = 0;
    std::int32_t PortraitGraphic = 0;
    std::int32_t ConsolePortraitGraphic = 3260;
    std::int32_t CardGraphic = 0;
    Vector2 PortraitCenterOffset{82, 63};
    float PortraitGraphicScale = 1;
    Vector2 SlotOffset;
    Vector2 LargeDisplayOffset;
    std::int32_t EyeHeight = 115; // above the feet
    bool HitHitsCompanions = false;
    bool OverlaysTargetSlot = false;
    std::vector<std::int32_t> PainSounds;
    AnimationSequencesDef AnimationFrames;
    std::vector<Companion> CompanionGraphics;

    // Strength. Costs and health grow with the level by curves, damage evenly.
    double BaseHealth = 0;
    Quad BaseDamage;
    Quad BaseCost;
    Quad BaseClickDamage;
    DamageType HeroDamage = DamageType::DPS;
    Quad GetLevelUpCost(std::int32_t level) const;
    double GetHealthAtLevel(std::int32_t level) const;
    Quad GetBaseDPSAtLevel(std::int32_t level) const;
    Quad GetBaseClickDamageAtLevel(std::int32_t level) const;
    std::int32_t InitialBaseOverwhelm = 5;
    std::int32_t OverwhelmStartIncrease = -1;

    // The registry's attacks, to read: the hero has his own.
    std::int32_t BaseAttackID = 0;
    std::int32_t UltimateAttackID = 0;
    AttackDef* BaseAttack() const; // or none
    AttackDef* UltimateAttack() const; // or none
    std::vector<AttackDef*> GetBaseAttacks(DefQueryType = DefQueryType::Current) const; // entries may be none

    // Effects
    std::vector<Ref<HeroPermanentEffect>> PermanentEffects;
    HeroPermanentEffect* GetPermanentEffectByName(std::string_view) const;
    EffectDef* TrialsEffectDef() const;
    std::vector<LegendaryEffectDef*> LegendaryEffectDefs() const;
    Json EffectWhenLoadedWithUltCooldown; // text or dictionary
    std::optional<float> EffectWhenLoadedWithUltMinCooldown; // seconds

    // His character
    CharacterSheetDetails CharacterDetails;
    std::int32_t GetStatFromString(Symbol, DefQueryType = DefQueryType::Current) const;
    std::int32_t GetStatFromString(Symbol, StatQueryType) const; // of the base form
    std::vector<std::int32_t> GetStatsFromString(Symbol, DefQueryType = DefQueryType::Current) const;
    bool IsAbilityScoreStat(Symbol) const;
    bool IsAbilityScoresHidden(DefQueryType = DefQueryType::Current) const;
    std::string TagText() const; // gender, race, class

    Set<Symbol> Tags;
    Set<Symbol> ClassTags;
    Set<Symbol> RaceTags;
    bool HasTag(Symbol tag) const { return Tags.Contains(tag); }
    bool ParseTagExpression(std::string_view, bool fallback = false) const;
    std::vector<const Set<Symbol>*> GetTags(DefQueryType = DefQueryType::Current) const;
    bool IsEvergreen() const { return HasTag("evergreen"_sym); }
    bool HasGender() const { return HasTag("female"_sym) || HasTag("male"_sym); }

    std::span<AffiliationDef* const> Affiliations() const { return affiliations; }
    std::string AffiliationString(std::string_view separator, std::string_view none = "None") const;
    std::string AffiliatedHeroesString(std::string_view separator = ", ") const; // all members, himself too
    // Without a test the definition's own tags count.
    std::int32_t RoleCount(const Callback<bool(Symbol)>& hasTag = {}) const;
    std::string RoleString(
        std::string_view separator, std::string_view none = "None", const Callback<bool(Symbol)>& hasTag = {}) const;

    // Forms of a hero that has several
    Ref<HeroDef> BaseHeroDef; // or none
    std::vector<Ref<HeroDef>> AllHeroes;
    HeroDef& GetQueryHeroDef(DefQueryType = DefQueryType::Current);

    // Heroes of one seat take turns.
    std::int32_t SeatID = -1;
    HeroDef* SwapHero() const; // the first other one, or none
    std::vector<std::int32_t> SwapHeroIDs() const;
    std::string SwapString() const;
    std::span<UpgradeDef* const> Upgrades() const;

    // Availability. Dependants are allowed whenever this hero is.
    std::optional<std::int32_t> ForceAllowIfOtherAllowed;
    Set<std::int32_t> ForceAllowIfAnyOthersAllowed;
    bool AllowOfflineProgression = false;
    static bool IsAlwaysPurchasable(std::int32_t heroID);
    static const Set<std::int32_t>& ForceAllowDependants(std::int32_t heroID);

    // Shop
    Cost* GetCost() const { return cost; } // or none
    Json ShopData;
    Json Data; // the record last read
    Json Properties;
    std::int32_t GoldChestID = -1;
    std::int32_t GoldenEpicID = 0;
    std::int32_t Popularity = 0;
    std::vector<std::int32_t> HeroPackIDs{26, 27, 28};
    std::vector<std::int32_t> DefaultFeatSlotUnlocks;
    std::vector<std::int32_t> EventUpgradeGraphicIDs; // three lists of equal length
    std::vector<std::string> EventUpgradeNames;
    std::vector<std::string> EventUpgradeDescriptions;
    engine::SimpleTimeRemaining TimeToEvent;
    bool AvailableInNextEvent = false;
    bool AvailableInTimeGate = false;
    bool IsAvailableNow = false;
    base::Date DateAvailable;
    std::string SpotlightURL;
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;

private:
    // From each level on another factor for every further level.
    using Curve = std::vector<std::pair<std::int32_t, double>>;
    static Curve ReadCurve(const Json& record, Symbol key);
    static Quad GetCurveValue(const Curve&, std::int32_t level, Quad base);

    void ReadProperties();
    void ReadCompanions();
    void ReadPermanentEffects();
    void ReadForms(const Json& record);
    void GenerateAutomaticTags();
    void FindAffiliations();
    std::string GenderText() const;
    std::vector<const HeroDef*> Forms(DefQueryType) const;

    std::string name;
    std::string englishName;
    std::string namePostfix;
    std::string nameOverride; // empty: none
    std::int32_t graphicXL = 0;
    Curve costCurve;
    Curve healthCurve;
    std::vector<AffiliationDef*> affiliations;
    std::int32_t trialsEffectID = 0;
    std::vector<std::int32_t> legendaryEffectIDs;
    Ref<Cost> cost;
    mutable Ref<ChestCardDef> chestCard; // made when first asked for
    mutable Ref<ChestLootDetails> chestLoot;
};

}
