#pragma once

#include "engine/data/data_def.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

class LootDef : public engine::DataDef,
                public IEffectSource,
                public IEffectOwner,
                public IEffectHasStaticBonus,
                public IChestCardSource
{
public:
    EffectKeyCollection& EffectKeys() override;
    double GetAdditiveBonus() const override;
    double GetMultBonus() const override;
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t Graphic = 0;
    std::int32_t Odds = 0;
    std::int32_t HeroID = 0; // 0: trinket
    std::int32_t SlotID = 0; // 1 to 6
    bool AllowGE = false;
    std::vector<Ref<LootEffectInfo>> Effects;
    Rarity RarityValue() const; // legendary for a legendary item
    bool IsLegendary() const;
    bool IsTrinket() const;
    std::string Key() const;
    static LootDef* GetLootByHSR(std::int32_t hero, std::int32_t slot, Rarity);
    Shininess Gild{};
    std::optional<double> Enchant;
    std::int32_t Count = 0;
    bool IsNewItem = false;
    Ref<LegendaryLootDef> Legendary;
    std::uint32_t AppliedPigments = 0;
    bool HasAnyPigmentsApplied() const;
    bool HasPigmentsApplied(std::uint32_t mask) const;
    std::int32_t AppliedPigmentCount() const;
    void ApplyPigments(std::uint32_t);
    void ClearAppliedPigments();
    std::vector<EffectDef*> GetPigmentEffects() const;
    void ReadUserData(const Json&);
    Json GetSaveData() const;
    Ref<LootDef> Copy() const;

    base::Object& AsObject() override { return *this; }
    LootDef* AsLootDef() override { return this; }
};

class LootEffectInfo : public base::Object
{
public:
    std::string BaseEffectString;
    Json Data;
    EffectDef* GetEffectDef() const;
};

}
