#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A picture that the shop shows beside the skin.
struct AdditionalShopGraphicData {
    std::int32_t GraphicID = 0;
    std::int32_t Sequence = 0;
    Vector2 Offset;
    float Scale = 1;
    float Rotation = 0;
};

// Another look of a hero. A new one can also stand for his usual look or for a random one.
class HeroSkinDef : public engine::DataDef, public IChestCardSource
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    Ref<HeroSkinDef> Copy() const;

    std::string Name;
    std::string Description;
    std::int32_t HeroID = 1;

    // Graphics; those that are missing are those of the next smaller size, −1 for none.
    std::int32_t BaseGraphicID() const;
    std::int32_t LargeGraphicID() const;
    std::int32_t XLGraphicID() const;
    std::int32_t PortraitGraphic() const; // −1: none

    // Changes to an attack, by its id. −1: none; for offsets 0.
    std::int32_t GetShootFrame(std::int32_t attackID) const;
    float GetShootOffsetX(std::int32_t attackID) const;
    float GetShootOffsetY(std::int32_t attackID) const;
    std::int32_t GetVisualEffectGraphicID(std::int32_t attackID) const;
    std::int32_t GetProjectileGraphicID(std::int32_t attackID) const;

    // Shop
    Cost& GetCost() { return cost; }
    std::int32_t GemCost() const { return static_cast<std::int32_t>(cost.Amount); }
    bool InFlashSales = false;
    bool IsPremium = false;
    bool IsAvailable = false;
    bool ShowOnlyIfOwned() const;
    bool IsSkinUnlocked() const;
    std::string GetShopItemKey() const;
    std::vector<AdditionalShopGraphicData> AdditionalShopGraphics;
    Json Properties;
    Json Availabilities;
    Json SkinProperties;
    Json ShopData;
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;

    static constexpr std::int32_t DefaultSkinID = 100000;
    static constexpr std::int32_t RandomSkinID = 1000000;
    static constexpr std::int32_t RandomSkinWithDefaultID = 1000001;
    void MakeDefault(const HeroDef&);
    void MakeRandom(const HeroDef&);
    void MakeRandomWithDefault(const HeroDef&);
    bool IsDefaultSkin() const { return ID == DefaultSkinID; }
    bool IsRandomSkin() const { return ID == RandomSkinID; }
    bool IsRandomSkinWithDefault() const { return ID == RandomSkinWithDefaultID; }
    bool IsAnyRandomSkin() const { return IsRandomSkin() || IsRandomSkinWithDefault(); }

private:
    struct AttackOverride {
        std::int32_t shootFrame = -1;
        Vector2 shootOffset;
        std::int32_t visualEffectGraphic = -1;
        std::int32_t projectileGraphic = -1;
    };
    AttackOverride OverrideOf(std::int32_t attackID) const { return attackOverrides.Get(attackID); }
    void StandFor(std::int32_t id, std::string text, const HeroDef&);

    Cost cost;
    Dictionary<std::int32_t, AttackOverride> attackOverrides;
    mutable Ref<ChestCardDef> chestCard; // made when first asked for
    mutable Ref<ChestLootDetails> chestLoot;
};

}
