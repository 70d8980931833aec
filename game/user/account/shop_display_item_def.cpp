/*
 * Reads display data into the fields and works out colours, sizes and graphics from them. ReadData
 * may run several times on one object, each layer over the one before, and keeps colours as text.
 * The getters turn that text into colours at each call, together with the item's own colours and
 * rarity, so a later change of the item shows without another read. The tables below hold the
 * fixed looks, sizes and anchors that the names in the data stand for.
 */
#include "game/user/account/shop_display_item_def.h"

#include "engine/core/util/utils_text.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/field_reader.h"
#include "game/user/account/shop_item_def.h"

namespace game
{

namespace
{

struct RarityLook {
    Color color;
    std::int32_t backgroundGraphic;
};

// The rarity's number is the row, without a range check, so the rows must follow the order of the
// enum, with one for each value.
const RarityLook& LookOf(Rarity rarity)
{
    static const RarityLook looks[] = {
        {Color::White, 0},
        {{0.5f, 0.5f, 0.5f, 1}, 14451},
        {Color::FromHex(0x358f04), 14455},
        {Color::FromHex(0x0077ff), 14454},
        {Color::FromHex(0xa100ff), 14452},
        {Color::FromHex(0xffc400), 14453},
    };
    return looks[static_cast<std::size_t>(rarity)];
}

// Names are compared whole, so the order doesn't matter. "square" has to stay: GetStyleSize calls
// itself with it for unknown names and would never end without it.
constexpr std::pair<std::string_view, Vector2> sizeStyles[] = {{"short", {480, 288}}, {"square_big", {480, 480}},
    {"tall", {480, 776}}, {"square", {384, 384}}, {"narrow", {256, 384}}, {"wide", {480, 384}}};

constexpr std::pair<std::string_view, std::string_view> positionStyles[]
    = {{"chest", "center"}, {"hero", "bottom"}, {"familiar", "bottom"}, {"portrait", "bottom"},
        {"click_skin", "bottom"}, {"tikkor_core", "center"}, {"card_and_hero", "bottom"}, {"buff", "center"}};

}

void ShopDisplayItemDef::ReadData(const Json& data)
{
    const FieldReader read(data);
    read("border_color"_sym, borderColor);
    read("background_color"_sym, backgroundColor);
    read("background_sub_color"_sym, backgroundSubColor);
    read("background_graphic_id"_sym, backgroundGraphicID);
    read("size_style"_sym, SizeStyle);
    // Naming the key, even with false, clears both heights, so the default 84 at the bottom goes
    // too. The heights are read after it so that the same layer can still set one. With both
    // top_height 40 and bottom_height 60 in a layer, the later step wins and leaves 0 and 60.
    if (data.Has("dynamic_height"_sym)) {
        DynamicHeight = SafeRead::Bool(data, "dynamic_height"_sym);
        TopHeight = BottomHeight = 0;
    }
    if (data.Has("top_height"_sym)) {
        TopHeight = SafeRead::Int(data, "top_height"_sym);
        BottomHeight = 0;
    }
    if (data.Has("bottom_height"_sym)) {
        BottomHeight = SafeRead::Int(data, "bottom_height"_sym);
        TopHeight = 0;
    }
    read("closed_bottom_height"_sym, ClosedBottomHeight);
    read("graphic_style"_sym, GraphicStyle);
    GraphicOffset = SafeRead::Vector2(data, "graphic_offset"_sym, GraphicOffset);
    read("graphic_scale"_sym, GraphicScale);
    // The two scales multiply over the layers instead of being replaced: 0.8 in one and 0.5 in the
    // next give 0.4.
    LimitedTimeScale *= SafeRead::Float(data, "limited_time_scale"_sym, 1);
    ViewLimitedTimeScale *= SafeRead::Float(data, "view_limited_time_scale"_sym, 1);
    read("description_max_lines"_sym, DescriptionMaxLines);
    read("gem_item_top_text_key"_sym, GemItemTopTextKey);

    read("always_show_hero_graphic"_sym, AlwaysShowHeroGraphic);
    read("disable_back_button"_sym, DisableBackButton);
    read("hide_line_split"_sym, HideLineSplit);
    read("show_ability_attacks"_sym, ShowAbilitiesAttacks);
    read("show_buff_display"_sym, ShowBuffDisplay);
    read("show_chest_heroes"_sym, ShowChestHeroes);
    read("show_chest_packs"_sym, ShowChestPacks);
    read("show_claim"_sym, ShowClaim);
    read("show_claim_bonus"_sym, ShowClaimBonus);
    read("show_corner_graphic"_sym, ShowCornerGraphic);
    read("show_description"_sym, ShowDescription);
    read("show_fade_down"_sym, ShowFadeDown);
    read("show_fade_up"_sym, ShowFadeUp);
    read("show_gem_item"_sym, ShowGemItem);
    read("show_graphic"_sym, ShowGraphic);
    read("show_hero_info"_sym, ShowHeroInfo);
    read("show_hero_packs"_sym, ShowHeroPacks);
    read("show_limited_time"_sym, ShowLimitedTime);
    read("show_message"_sym, ShowMessage);
    read("show_more_available_hero_packs"_sym, ShowMoreAvailableHeroPacks);
    read("show_multi_premium_display"_sym, ShowMultiPremiumDisplay);
    read("show_pack_featured_valdrun"_sym, ShowPackFeaturedValdrun);
    read("show_pack_graphic"_sym, ShowPackGraphic);
    read("show_pack_items"_sym, ShowPackItems);
    read("show_percent_off"_sym, ShowPercentOff);
    read("show_pity_timer"_sym, ShowPityTimer);
    read("show_price"_sym, ShowPrice);
    read("show_rarity_background"_sym, ShowRarityBackground);
    read("show_remaining_stock"_sym, ShowRemainingStock);
    read("show_season_pass_purchase_display"_sym, ShowSeasonPassPurchaseDisplay);
    read("show_swap"_sym, ShowSwap);
    read("show_tags"_sym, ShowTags);
    read("show_title"_sym, ShowTitle);
    read("show_types"_sym, ShowTypes);
    read("show_view_corner_graphic"_sym, ShowViewCornerGraphic);
    read("show_view_limited_time"_sym, ShowViewLimitedTime);
}

bool ShopDisplayItemDef::Hoverable() const
{
    if (!IsPreview)
        return false;
    // An item to claim or already purchased doesn't react to hovering, except on a console, where
    // each card does.
    return (!ShowClaim && !(Item && Item->IsPurchased)) || engine::IsConsole();
}

Color ShopDisplayItemDef::RarityColor() const
{
    return Item ? RarityColors(Item->GetRarity()) : Color::White;
}

std::optional<Color> ShopDisplayItemDef::ColorFrom(const std::string& text) const
{
    if (text.empty())
        return {};
    // Without an item, from_rarity gives white.
    return text == "from_rarity" ? RarityColor() : engine::Utils::HexToColor(text);
}

Color ShopDisplayItemDef::BorderColor() const
{
    return ColorFrom(borderColor).value_or(Color::White);
}

std::optional<Color> ShopDisplayItemDef::BackgroundColor() const
{
    // The item's own colour goes before that of the display data; with neither there's none.
    return Item && Item->ColorTop ? Item->ColorTop : ColorFrom(backgroundColor);
}

std::optional<Color> ShopDisplayItemDef::BackgroundSubColor() const
{
    return Item && Item->ColorBottom ? Item->ColorBottom : ColorFrom(backgroundSubColor);
}

std::int32_t ShopDisplayItemDef::BackgroundGraphicID() const
{
    if (backgroundGraphicID > 0)
        return backgroundGraphicID;
    // The first row has 0, so an item of the lowest rarity has no graphic unless the data name
    // one.
    return Item ? LookOf(Item->GetRarity()).backgroundGraphic : 0;
}

Vector2 ShopDisplayItemDef::GetStyleSize(std::string_view style)
{
    for (const auto& [name, size] : sizeStyles)
        if (name == style)
            return size;
    return GetStyleSize("square");
}

std::string ShopDisplayItemDef::GetPositionStyle(std::string_view style)
{
    for (const auto& [name, position] : positionStyles)
        if (name == style)
            return std::string(position);
    // An unknown style is taken for a position itself, so data can name one directly.
    return std::string(style);
}

Color ShopDisplayItemDef::RarityColors(Rarity rarity)
{
    return LookOf(rarity).color;
}

}
