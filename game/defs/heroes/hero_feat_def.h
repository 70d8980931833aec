/*
 * Defines a hero's feats as they come from the game data: what a feat does and how it can be
 * obtained. A HeroFeatDef holds a list of effects, each with an EffectDef that may be absent, and
 * a list of sources, each with a cost and the ids of whatever offers it. Questions about how to
 * get the feat go through the sources: GemSource and PremiumSource hand a test of FeatSource to
 * FirstSource.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/cost.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/defs/not_copied.h"
#include "game/names.h"

namespace game
{

class FeatEffect : public base::Object
{
public:
    explicit FeatEffect(const Json& record);
    Json EffectData;
    EffectDef* GetEffectDef() const { return effect; } // or none
    std::int32_t FeatEffectsOrder() const;

private:
    Ref<EffectDef> effect;
};

// One way to obtain a feat. An id that isn't above 0 is none.
class FeatSource : public base::Object
{
public:
    explicit FeatSource(const Json& record);
    Symbol Source;
    std::string Tooltip;
    // Dereferences without a check, so the constructor has to leave cost set for free sources,
    // too.
    Cost& GetCost() const { return *cost; } // gems
    std::int32_t GraphicID = 0;
    std::int32_t ChestID = 0;
    std::int32_t Odds = 0;
    std::int32_t AdventureID = 0;
    std::int32_t PromotionID = 0;
    std::int32_t PremiumItemID = 0;
    std::int32_t PatronID = 0;
    std::int32_t SeasonID = 0;
    // Kinds are told apart in two ways: by the Source symbol here and in IsCorruptedGems, by a
    // positive id from IsChest on. They don't exclude each other: with ChestID 5 and SeasonID 2
    // both tests are true.
    bool IsDefault() const { return Source == "default"_sym; }
    bool IsGems() const;
    bool IsCorruptedGems() const { return Source == "corrupted_gems"_sym; }
    bool IsChest() const { return ChestID > 0; }
    bool IsAdventure() const { return AdventureID > 0; }
    bool IsPromotion() const { return PromotionID > 0; }
    bool IsPremium() const { return PremiumItemID > 0; }
    bool IsPatron() const { return PatronID > 0; }
    bool IsSeason() const { return SeasonID > 0; }

private:
    Ref<Cost> cost;
};

struct ASIInfo {
    Symbol StatName;
    std::int32_t Amount = 0;
};

// A lasting bonus of one hero.
class HeroFeatDef : public engine::DataDef, public IEffectSource, public IChestCardSource
{
public:
    void ReadData(const Json& record) override;
    Ref<HeroFeatDef> Copy() const;

    std::int32_t HeroID = 0;
    std::int32_t Order = 0;
    std::int32_t GraphicID = 0;
    std::int32_t Rarity = 0; // the record's number
    std::string Name;
    std::string Description;
    Json ShopData;
    Hero* AsHero() override; // the account's
    HeroFeatDef* AsHeroFeatDef() override { return this; }

    std::vector<Ref<FeatEffect>> FeatEffects;
    std::string GetEffectDescription(OstvarsGameController*, Hero* = nullptr) const; // a line for each effect
    std::optional<ASIInfo> GetASIInfo() const; // none when it raises no ability score
    bool IsValidAsPositionalFeat = true;

    std::vector<Ref<FeatSource>> Sources;
    FeatSource* GemSource() const { return FirstSource(&FeatSource::IsGems); }
    FeatSource* PremiumSource() const { return FirstSource(&FeatSource::IsPremium); }
    FeatSource* PrioritizedSource() const; // the one to show
    bool InFlashSales = false;
    bool IsAvailable = false;
    bool ShowUnlocked() const; // whether to list it while unlocked
    bool ShowLocked() const; // shown while locked too

    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;
    base::Object& AsObject() override { return *this; }

private:
    // Takes the test as a pointer to a const method, so another kind needs only a parameterless
    // bool method in FeatSource to be searched for.
    FeatSource* FirstSource(bool (FeatSource::*kind)() const) const;
    std::int32_t SecondsUntilAvailable() const;

    // Optional, so that a feat without a time differs from one whose time is 0.
    std::optional<std::int32_t> availableTime; // seconds
    std::optional<std::int32_t> availableAtTime; // on the server's clock
    mutable NotCopied<Ref<ChestCardDef>> chestCard;
    mutable NotCopied<Ref<ChestLootDetails>> chestLoot;
};

}
