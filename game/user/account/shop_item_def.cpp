/*
 * Fills a shop item from the server's answer and takes expiring stock out of it. ReadData runs
 * again on the same object at each refresh: it clears the offer, lets the definition set its
 * fields, then lays the definition's shop data and the answer over them through ReadShopData. Most
 * fields that no layer names keep their earlier value, so lists are cleared before they're filled
 * anew. At the end a timer may be set for stock that expires, and StockExpired lowers the stock
 * when it fires.
 */
#include "game/user/account/shop_item_def.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/cost.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/field_reader.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_package_deals_handler.h"

namespace game
{

namespace
{

constexpr std::pair<std::string_view, Rarity> rarities[] = {{"trash", Rarity::Trash}, {"common", Rarity::Common},
    {"uncommon", Rarity::Uncommon}, {"rare", Rarity::Rare}, {"epic", Rarity::Epic}, {"legendary", Rarity::Legendary}};

}

std::string ShopItemDef::KeyOf(std::string_view type, std::int32_t typeID)
{
    return base::Concat(type, "_", typeID);
}

void ShopItemDef::ReadData(const Json& item)
{
    // Has to be stored, and the type and id read, before InitFromDefinition, which chooses the
    // definition by them and reads a user offer from Data.
    Data = item;
    const FieldReader read(item);
    read("type"_sym, Type);
    read("type_id"_sym, TypeID);
    // Before the definition, since that of a premium item sets message, discount and time again.
    EndOffer();
    InitFromDefinition();
    ReadShopData(DefData);
    ReadShopData(Data);
    // A timer from the last refresh would otherwise take stock away by an old date.
    expiryTimer.Stop();
    if (Expiry.HasExpiry && Expiry.DoShopExpiryTimer && expiryDateKnown)
        expiryTimer.Start(static_cast<float>(Expiry.TimeRemaining.TimeRemaining()),
            Bind<&ShopItemDef::StockExpired>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

// The server names an offer only as long as it lasts.
void ShopItemDef::EndOffer()
{
    Message.clear();
    PercentOff = 0;
    TimeRemainingKey.clear();
    TimeRemaining.Init(0);
    SoftCostTimeRemaining.Init(0);
}

void ShopItemDef::ReadShopData(const Json& data)
{
    if (!data.AsDictionary())
        return;
    const FieldReader read(data);
    read("new_page"_sym, NewPage);
    read("filler"_sym, Filler);
    for (const Symbol tag : SafeRead::ListSymbol(data, "tags"_sym))
        Tags.Add(tag);
    // An unknown name keeps the rarity that the item already has.
    if (data.Has("rarity"_sym)) {
        const std::string name = SafeRead::GetString(data, "rarity"_sym);
        for (const auto& [known, value] : rarities)
            if (known == name)
                rarity = value;
    }
    read("graphic_id"_sym, GraphicID);
    read("icon_graphic_id"_sym, IconGraphicID);
    read("corner_graphic_id"_sym, CornerGraphicID);
    read("message"_sym, Message);
    read("time_remaining_key"_sym, TimeRemainingKey);
    if (data.Has("time_remaining"_sym))
        TimeRemaining.Init(SafeRead::Int(data, "time_remaining"_sym));
    if (data.Has("soft_cost_time_remaining"_sym))
        SoftCostTimeRemaining.Init(SafeRead::Int(data, "soft_cost_time_remaining"_sym));
    read("percent_off"_sym, PercentOff);
    if (data.Has("shown_types"_sym))
        ShownTypes = SafeRead::ListString(data, "shown_types"_sym);
    read("disable_back_button"_sym, DisableBackButton);
    read("title"_sym, Name);
    read("description"_sym, Description);
    // One cost in the data replaces the whole list, such as several soft costs of a chest.
    if (data.Has("cost"_sym))
        Prices = {New<Cost>(data["cost"_sym])};
    // Ids without a deal leave no gap: of 5, 6 and 7 without a deal for 6, two remain.
    if (data.Has("cost_premium_ids"_sym)) {
        UserItems.clear();
        for (const std::int32_t id : SafeRead::ListInt(data, "cost_premium_ids"_sym))
            if (PremiumItemDef* const deal = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(id))
                UserItems.push_back(deal);
    }
    if (data.Has("premium_item_titles"_sym))
        UserItemTitles = SafeRead::ListString(data, "premium_item_titles"_sym);
    read("premium_item_graphics"_sym, UserItemGraphics);
    if (data.Has("premium_item_rarities"_sym)) {
        UserItemRarities.clear();
        for (const std::int32_t number : SafeRead::ListInt(data, "premium_item_rarities"_sym))
            UserItemRarities.push_back(game::GetRarity(number, Rarity::Trash));
    }
    read("tag_text"_sym, HeroData.Tags);
    read("slot_id"_sym, HeroData.SlotID);
    read("swap_hero_ids"_sym, HeroData.SwapHeroIDs);
    read("align"_sym, HeroData.Align);
    read("role"_sym, HeroData.Role);
    if (data.Has("loot_details"_sym)) {
        LootDetails.clear();
        for (const Json& loot : SafeRead::ListObject(data, "loot_details"_sym))
            LootDetails.push_back(New<ChestLootDetails>(loot, true));
    }
    read("action"_sym, Action);
    if (data.Has("color_top"_sym))
        ColorTop = engine::Utils::HexToColor(SafeRead::GetString(data, "color_top"_sym));
    if (data.Has("color_bottom"_sym))
        ColorBottom = engine::Utils::HexToColor(SafeRead::GetString(data, "color_bottom"_sym));
    if (data.Has("description_fonts"_sym))
        DescriptionFonts = SafeRead::ListString(data, "description_fonts"_sym);
    read("value_key"_sym, PackData.ValueKey);
    read("purchase_key"_sym, PurchaseKey);
    read("purchased_key"_sym, PurchasedKey);
    read("is_purchased"_sym, IsPurchased);
    read("user_remaining_stock"_sym, UserRemainingStock);
    ReadExpiry(data);
    read("preview_display_data_dirty"_sym, PreviewDisplayDataDirty);
    read("view_display_data_dirty"_sym, ViewDisplayDataDirty);
}

// --- Stock

void ShopItemDef::ReadExpiry(const Json& data)
{
    // Set even without the key, so the last data read decide: an answer that doesn't name it
    // switches off an expiry that the shop data asked for.
    Expiry.HasExpiry = SafeRead::Bool(data, "stock_expires"_sym);
    if (!data.Has("stock_expires"_sym))
        return;
    if (data.Has("stock_expires_date"_sym)) {
        // Subtracted in 64 bits and then clamped: date 1000 at server time 1300 gives -300, which
        // becomes 0, and a date too far off stops at the largest 32-bit number.
        const std::int64_t left
            = SafeRead::Long(data, "stock_expires_date"_sym) - std::int64_t(UserData::Instance().ServerReferenceTime());
        Expiry.TimeRemaining.Init(
            static_cast<std::int32_t>(std::clamp<std::int64_t>(left, 0, std::numeric_limits<std::int32_t>::max())));
        expiryDateKnown = true;
    }
    const FieldReader read(data);
    read("stock_expires_amount"_sym, Expiry.ExpiryQuantity);
    read("do_shop_expiry_timer"_sym, Expiry.DoShopExpiryTimer);
}

void ShopItemDef::StockExpired()
{
    Expiry.HasExpiry = false;
    // Never goes below zero: 5 with 3 expiring leave 2, and 2 with 3 expiring leave 0.
    if (UserRemainingStock > 0) // not into the number for an unlimited stock
        UserRemainingStock = std::max(0, UserRemainingStock - Expiry.ExpiryQuantity);
    // Last, so that whoever listens finds the stock already lowered.
    OnStockExpiry();
}

}
