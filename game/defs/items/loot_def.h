#pragma once

#include "engine/data/data_def.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/defs/items/rarity.h"
#include "game/defs/not_copied.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class LootEffectInfo : public base::Object
{
public:
    explicit LootEffectInfo(const Json& record);
    std::string BaseEffectString;
    Json Data;
    EffectDef* GetEffectDef() const; // or none

private:
    mutable std::optional<Ref<EffectDef>> effect; // made when first asked for: few of all items are ever worn
};

// An item of equipment. The account has copies of the definitions.
class LootDef : public engine::DataDef,
                public IEffectSource,
                public IEffectOwner,
                public IEffectHasStaticBonus,
                public IChestCardSource
{
public:
    void ReadData(const Json& record) override;
    Ref<LootDef> Copy() const; // neither legendary nor new

    std::string Name;
    std::string Description;
    std::int32_t Graphic = 0;
    std::int32_t Odds = 0;
    std::int32_t HeroID = 0; // 0: trinket
    std::int32_t SlotID = 0; // 1 to 6
    bool AllowGE = false; // can be gilded in gold
    std::vector<Ref<LootEffectInfo>> Effects;
    EffectKeyCollection& EffectKeys() override; // kept by the party of its hero: PartyOf
    Hero* AsHero() override; // the account's, or none

    Rarity RarityValue() const { return IsLegendary() ? Rarity::Legendary : rarity; }
    bool IsLegendary() const;
    bool IsTrinket() const { return HeroID < 1; }
    std::string Key() const;
    static LootDef* GetLootByHSR(std::int32_t hero, std::int32_t slot, Rarity); // or none
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;

    // A copy's state
    Shininess Gild{};
    std::optional<double> Enchant;
    void SetRarity(Rarity to) { rarity = to; }
    std::int32_t Count = 1;
    bool IsNewItem = false;
    Ref<LegendaryLootDef> Legendary; // or none
    double GetAdditiveBonus() const override { return 0; }
    double GetMultBonus() const override; // by gild and enchant level
    void ReadUserData(const Json&);
    Json GetSaveData() const;

    std::uint32_t AppliedPigments = 0; // a bit for each id from 1
    bool HasAnyPigmentsApplied() const { return AppliedPigments != 0; }
    bool HasPigmentsApplied(std::uint32_t mask) const { return (AppliedPigments & mask) != 0; }
    std::int32_t AppliedPigmentCount() const { return std::popcount(AppliedPigments); }
    void ApplyPigments(std::uint32_t mask) { AppliedPigments |= mask; }
    void ClearAppliedPigments() { AppliedPigments = 0; }
    std::vector<EffectDef*> GetPigmentEffects() const;

    base::Object& AsObject() override { return *this; }
    LootDef* AsLootDef() override { return this; }

private:
    Rarity rarity{};
    Dictionary<std::int32_t, double> mostEnchantByGild;
    mutable NotCopied<Ref<ChestCardDef>> chestCard;
    mutable NotCopied<Ref<ChestLootDetails>> chestLoot;
};

}
