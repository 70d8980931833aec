#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// How one item is shown in one place; UserShopHandler keeps it.
class ShopDisplayItemDef : public base::Object
{
public:
    ShopItemDef* Item = nullptr;
    std::string SizeStyle;
    std::string GraphicStyle;
    std::string GemItemTopTextKey;
    bool IsPreview = false;
    bool IsView = false;
    bool IsGemsOnly = false;
    bool AlwaysShowHeroGraphic = false;
    bool DisableBackButton = false;
    bool DynamicHeight = false;
    bool HideLineSplit = false;
    bool ShowAbilitiesAttacks = false;
    bool ShowBuffDisplay = false;
    bool ShowChestHeroes = false;
    bool ShowChestPacks = false;
    bool ShowClaim = false;
    bool ShowClaimBonus = false;
    bool ShowCornerGraphic = false;
    bool ShowDescription = false;
    bool ShowFadeDown = false;
    bool ShowFadeUp = false;
    bool ShowGemItem = false;
    bool ShowGraphic = false;
    bool ShowHeroInfo = false;
    bool ShowHeroPacks = false;
    bool ShowLimitedTime = false;
    bool ShowMessage = false;
    bool ShowMoreAvailableHeroPacks = false;
    bool ShowMultiPremiumDisplay = false;
    bool ShowPackFeaturedValdrun = false;
    bool ShowPackGraphic = false;
    bool ShowPackItems = false;
    bool ShowPercentOff = false;
    bool ShowPityTimer = false;
    bool ShowPrice = false;
    bool ShowRarityBackground = false;
    bool ShowRemainingStock = false;
    bool ShowSeasonPassPurchaseDisplay = false;
    bool ShowSwap = false;
    bool ShowTags = false;
    bool ShowTitle = false;
    bool ShowTypes = false;
    bool ShowViewCornerGraphic = false;
    bool ShowViewLimitedTime = false;
    std::int32_t TopHeight = 0;
    std::int32_t BottomHeight = 0;
    std::int32_t ClosedBottomHeight = 0;
    std::int32_t DescriptionMaxLines = 0;
    Vector2 GraphicOffset;
    float GraphicScale = 0;
    float LimitedTimeScale = 0;
    float ViewLimitedTimeScale = 0;
    bool Hoverable() const;
    Color BorderColor() const;
    Color FadeColor() const;
    Color RarityColor() const;
    std::optional<Color> BackgroundColor() const;
    std::optional<Color> BackgroundSubColor() const;
    std::int32_t BackgroundGraphicID() const;
    Vector2 GetSize() const;
    static Vector2 GetStyleSize(std::string_view style);
    static std::string GetPositionStyle(std::string_view style);
    static Color RarityColors(Rarity);
};

}
