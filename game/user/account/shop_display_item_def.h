/*
 * Holds the display settings of a shop item for one place, such as a card or the opened item. The
 * Show flags start as off, and ReadData lays further data over these defaults, one layer at a
 * time. The getters then combine the settings with the item's own colours and rarity, while the
 * static functions answer from fixed tables and need no object.
 */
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
    // May be null: the getters then do without the item's colours and rarity.
    ShopItemDef* Item = nullptr;
    bool IsPreview = false; // a card
    bool IsView = false; // the opened item
    bool IsGemsOnly = false;

    std::string SizeStyle = "square";
    std::int32_t TopHeight = 0; // at most one of the two isn't 0
    std::int32_t BottomHeight = 84;
    std::int32_t ClosedBottomHeight = 20;
    bool DynamicHeight = false;
    std::string GraphicStyle;
    Vector2 GraphicOffset;
    float GraphicScale = 1;
    // The two time scales are factors: each layer multiplies them, while GraphicScale is replaced.
    float LimitedTimeScale = 1;
    float ViewLimitedTimeScale = 1;
    std::int32_t DescriptionMaxLines = 2;
    std::string GemItemTopTextKey;

    bool AlwaysShowHeroGraphic = false;
    bool DisableBackButton = false;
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

    void ReadData(const Json&); // a further layer: changes what it names

    bool Hoverable() const;
    Color RarityColor() const;
    Color BorderColor() const;
    Color FadeColor() const { return BorderColor(); }
    // Nothing if neither the item nor the data name a colour; a border falls back to white
    // instead.
    std::optional<Color> BackgroundColor() const;
    std::optional<Color> BackgroundSubColor() const;
    std::int32_t BackgroundGraphicID() const; // 0: none
    Vector2 GetSize() const { return GetStyleSize(SizeStyle); }

    // An unknown style has the size of "square", 384 by 384.
    static Vector2 GetStyleSize(std::string_view style);
    static std::string GetPositionStyle(std::string_view style); // where graphics of this style are anchored
    static Color RarityColors(Rarity);

private:
    // The colour that the text names; nothing for an empty text.
    std::optional<Color> ColorFrom(const std::string& text) const;

    // "#RRGGBB", "from_rarity" or empty
    std::string borderColor;
    std::string backgroundColor;
    std::string backgroundSubColor;
    // 0 or less leaves the choice to the item's rarity.
    std::int32_t backgroundGraphicID = 0;
};

}
