#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

struct AdditionalShopGraphicData {
    std::int32_t GraphicID = 0;
    std::int32_t Sequence = 0;
    Vector2 Offset;
    float Scale = 0;
    float Rotation = 0;
};

class HeroSkinDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t HeroID = 0;
    bool InFlashSales = false;
    bool IsPremium = false;
    bool IsAvailable = false;
    Cost& GetCost();
    Json Properties;
    Json Availabilities;
    Json SkinProperties;
    Json ShopData;
    Ref<HeroSkinDef> Copy() const;
    std::int32_t BaseGraphicID() const;
    std::int32_t LargeGraphicID() const;
    std::int32_t XLGraphicID() const; // fall back to it
    std::int32_t PortraitGraphic() const;
    std::int32_t GemCost() const;
    bool ShowOnlyIfOwned() const;
    bool IsSkinUnlocked() const;
    std::string GetShopItemKey() const;
    std::int32_t GetShootFrame(std::int32_t) const;
    std::int32_t GetVisualEffectGraphicID(std::int32_t) const;
    std::int32_t GetProjectileGraphicID(std::int32_t) const; // −1 none
    float GetShootOffsetX(std::int32_t) const;
    float GetShootOffsetY(std::int32_t) const; // 0 none
    std::vector<AdditionalShopGraphicData> AdditionalShopGraphics;
    void MakeDefault(const HeroDef&);
    void MakeRandom(const HeroDef&);
    void MakeRandomWithDefault(const HeroDef&); // on a new one
    bool IsDefaultSkin() const;
    bool IsRandomSkin() const;
    bool IsRandomSkinWithDefault() const;
    bool IsAnyRandomSkin() const;
    static constexpr std::int32_t DefaultSkinID = 100000;
    static constexpr std::int32_t RandomSkinID = 1000000;
    static constexpr std::int32_t RandomSkinWithDefaultID = 1000001;
};

}
