/*
 * Combines the definition of a premium item with the account's prices, sale and bonus, and puts
 * its contents into words. JSON effects are the source of the loot: SetLoot turns them into
 * details and then picks the featured hero. ReadData runs first, AllDataLoaded fills in loot that
 * had to wait, and ReadUserData then lays the user's state on top. Once a store has told its own
 * price, that price is shown in place of the user's, while the ratios still come from the base and
 * user costs.
 */
#include "game/defs/items/premium_item_def.h"

#include "base/number.h"
#include "base/text.h"
#include "game/defs/features/promotion_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/payments_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_flash_sale_handler.h"

namespace game
{

namespace
{

void SetPrice(Cost& cost, Quad amount)
{
    cost.Type = CostType::Fiat;
    cost.Amount = amount;
}

}

void PremiumItemDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    // Both keys fill the same ID, and this one wins if a record has both. They come before the
    // costs, which take the ID over.
    read("premium_item"_sym, ID);
    read("name"_sym, Name);
    read("analytics_name"_sym, AnalyticsName);
    read("description"_sym, Description);
    // The base price and the user's price start out equal, so there is no discount until the
    // account sends other amounts. A cost of 499 becomes 4.99.
    if (record.Has("cost"_sym))
        for (Cost* cost : {&BaseCost, &userCost}) {
            SetPrice(*cost, SafeRead::Double(record, "cost"_sym) / 100); // cents
            cost->DefID = ID;
        }
    // Entries under both keys are joined into one list, with those of "effect" first. That order
    // counts, as the first fitting loot decides the featured hero.
    effects = SafeRead::ListObject(record, "effect"_sym);
    const Json::List& more = SafeRead::ListObject(record, "effects"_sym);
    effects.insert(effects.end(), more.begin(), more.end());
    if (record["properties"_sym].AsDictionary())
        ReadProperties(record);

    Loot.clear(); // made when all that it may name has been read
    if (OstvarsGameDataSet::Instance().AllDataLoaded())
        SetLoot();
    ItemType = FindType();
}

void PremiumItemDef::ReadProperties(const Json& record)
{
    const Json& properties = record["properties"_sym];
    const FieldReader read(properties);
    UseInternalPurchaseFreePremiumItemCall
        = SafeRead::Bool(properties, "use_internal_purchase_free_premium_item_call"_sym);
    // This flag lies beside the properties in the record, not inside them.
    ShowNotification = !SafeRead::Bool(record, "hide_notification"_sym);
    // The notice is also kept in ownNotice, because a sale's notice takes the place of
    // NotificationDef and this one has to come back afterwards.
    if (const Json& notice = properties["notification"_sym]; ShowNotification && notice.AsDictionary())
        NotificationDef = ownNotice = New<StackDisplayNotificationDef>(StackDisplayNotificationType::Golden,
            SafeRead::Int(notice, "notification_background_id"_sym), SafeRead::Int(notice, "notification_icon_id"_sym),
            SafeRead::GetString(notice, "notification_text"_sym));
    read("contained_pack_ids"_sym, ContainedPacks);
    read("dynamic"_sym, dynamic);
    read("short_description"_sym, shortDescription);
    read("shop_data"_sym, ShopData);
}

void PremiumItemDef::AllDataLoaded()
{
    // Loot that ReadData has already built is left alone. The rest had to wait, since finding the
    // featured hero looks up other definitions.
    if (Loot.empty())
        SetLoot();
}

void PremiumItemDef::SetFlashSale(FlashSale* to)
{
    flashSale = to;
}

// --- What it gives

void PremiumItemDef::SetLoot()
{
    Loot.clear();
    for (const Json& effect : effects)
        if (effect.AsDictionary())
            Loot.push_back(New<ChestLootDetails>(effect, false, LootSourceType::Premium));
    // Comes after the loop because it walks the finished loot.
    FeaturedHeroID = FindFeaturedHero();
}

std::int32_t PremiumItemDef::FindFeaturedHero() const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // The first entry that leads to a hero decides. One whose definition can't be found is passed
    // over, and so is a chest that isn't a hero's. The result is 0 if nothing fits.
    for (const ChestLootDetails* details : Loot)
        switch (details->Type) {
        case LootType::Loot:
            if (const LootDef* const item = definitions.GetLootDefByID(details->AddLootID))
                return item->HeroID;
            break;
        case LootType::Hero:
            return details->AddHeroID;
        case LootType::Chest:
            if (const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(details->AddChestID);
                chest && chest->IsHeroChest())
                return chest->Heroes.front();
            break;
        case LootType::Skin:
            if (const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(details->AddSkinID))
                return skin->HeroID;
            break;
        case LootType::Feat:
            if (const HeroFeatDef* const feat = definitions.GetHeroFeatDefByID(details->AddFeatID))
                return feat->HeroID;
            break;
        default:
            break;
        }
    return 0;
}

PremiumItemType PremiumItemDef::FindType() const
{
    using enum PremiumItemType;
    // Tried in this order with a case-sensitive search, so "Starter Pack Bundle" is a BundlePack,
    // because "Bundle" comes first.
    constexpr std::pair<std::string_view, PremiumItemType> names[]
        = {{"Bundle", BundlePack}, {"Familiar", FamiliarPack}, {"Renown", RenownPack}, {"Founder's Pack", FoundersPack},
            {"Founders Pack", FoundersPack}, {"Skin & Feat", SkinAndFeatPack}, {"Skin and Feat", SkinAndFeatPack},
            {"Starter Pack", StarterPack}, {"Theme Pack", ThemePack}};
    // A flash sale or wild offer goes before a daily deal, and both go before the names in the
    // table.
    if (IsFlashSale() || AnalyticsName.find("Wild Offer") != std::string::npos)
        return WildOffer;
    if (IsDailyDeal)
        return DailyDeal;
    for (const auto& [name, type] : names)
        if (AnalyticsName.find(name) != std::string::npos)
            return type;
    return Unknown;
}

std::vector<ChestLootDetails*> PremiumItemDef::GetTypeLoot(LootType type) const
{
    std::vector<ChestLootDetails*> found;
    for (const Ref<ChestLootDetails>& details : Loot)
        if (details->Type == type)
            found.push_back(details);
    return found;
}

ChestLootDetails* PremiumItemDef::GetChestLoot() const
{
    const auto found
        = std::ranges::find_if(Loot, [](const ChestLootDetails* details) { return details->AddChestAmount > 0; });
    return found == Loot.end() ? nullptr : found->Get();
}

std::int32_t PremiumItemDef::GetOfferChestCount() const
{
    // The first effect with the key decides, and later ones aren't added up.
    for (const Json& effect : effects)
        if (effect.Has("weekly_party_chests"_sym))
            return SafeRead::Int(effect, "count"_sym);
    return 0;
}

std::int32_t PremiumItemDef::GetOfferShinyCount() const
{
    // Both keys must be in the same effect, so an entry with chests but no shinies is skipped.
    for (const Json& effect : effects)
        if (effect.Has("weekly_party_chests"_sym) && effect.Has("shinies"_sym))
            return SafeRead::Int(effect, "shinies"_sym);
    return 0;
}

std::string PremiumItemDef::GetShopItemKey() const
{
    return base::Concat("premium_", ID);
}

void PremiumItemDef::InitPatronShopPackage(PatronShopItemDef& item)
{
    // Keeps ReadUserData from replacing these effects with the loot that the account sends.
    dynamic = true;
    effects = item.Effects;
    SetLoot();
    // Taken as it is, whereas ReadData divides its cost by 100.
    if (item.ShopProperties.Has("value_amount"_sym))
        SetPrice(value, SafeRead::Int(item.ShopProperties, "value_amount"_sym));
    if (SafeRead::Bool(item.ShopProperties, "hide_value_string"_sym))
        ValueText.clear();
}

// --- What the account adds: this user's price, a sale, the bonus

void PremiumItemDef::ReadUserData(const Json& record)
{
    const FieldReader read(record);
    read("cost"_sym, userCost.Amount);
    // Read second, so it wins over "cost" if the record has both.
    read("cost_dollars"_sym, userCost.Amount);
    // Must come before the multiplier below, which works on the base price: an original cost of 10
    // and a multiplier of 3 give a value of 30. An amount of 0 or less keeps the defined price.
    if (const double original = SafeRead::Double(record, "original_cost"_sym); original > 0)
        BaseCost.Amount = original;
    value.Type = CostType::Fiat;
    if (record.Has("value_multiplier"_sym))
        value.Amount = BaseCost.Amount * SafeRead::Float(record, "value_multiplier"_sym);
    // A stated amount overrides the one worked out from the multiplier.
    if (record.Has("value_amount"_sym))
        value.Amount = SafeRead::Int(record, "value_amount"_sym);
    if (record.Has("value_key"_sym))
        ValueText = Text(SafeRead::GetSymbol(record, "value_key"_sym));
    // Dynamic items keep the effects they were given.
    if (record.Has("loot"_sym) && !dynamic) {
        effects = SafeRead::ListObject(record, "loot"_sym);
        SetLoot();
    }
    // Clamped so that the cast lands on one of the four states. Without the key it is -1, which
    // means not bought.
    bonus = static_cast<Bonus>(std::clamp(SafeRead::Int(record, "bonus_status"_sym, -1), -1, 2));
    BonusItems.clear();
    for (const Json* item : SafeRead::ListDictStrObj(record, "bonus_item"_sym))
        BonusItems.push_back(New<ChestLootDetails>(*item));
    if (record.Has("seconds_remaining"_sym))
        saleTimeRemaining.Init(SafeRead::Int(record, "seconds_remaining"_sym));
    // Read after "seconds_remaining", so it wins if both are there.
    if (record.Has("sale_time_remaining"_sym))
        saleTimeRemaining.Init(base::ToInt32(SafeRead::Double(record, "sale_time_remaining"_sym)));
    onSale = SafeRead::Bool(record, "sale"_sym);
    discountID = SafeRead::Int(record, "discount_id"_sym);
    discountText = SafeRead::GetString(record, "discount"_sym);
    IsDailyDeal = SafeRead::Bool(record, "daily_deal"_sym);
    // Comes last, as it uses the discount text, the daily deal flag and the loot set above.
    ReadNotification(record);
}

void PremiumItemDef::ReadNotification(const Json& record)
{
    ConsoleNotificationGraphicID = SafeRead::Int(record, "sale_notification_console"_sym);
    ConsoleNotificationText = SafeRead::GetString(record, "console_notification_text"_sym);
    NotificationShopCategory = SafeRead::GetString(record, "notification_shop_category"_sym);
    NotificationShopItemKey = SafeRead::GetString(record, "notification_shop_item_key"_sym);
    const std::int32_t background = SafeRead::Int(record, "sale_notification"_sym);
    const std::int32_t blankBackground = SafeRead::Int(record, "blank_sale_notification"_sym);
    // Either background is enough for a sale notice. Without both, the item goes back to its own
    // notice, which may be none.
    if (background <= 0 && blankBackground <= 0) {
        NotificationDef = ownNotice; // an earlier sale is over
        return;
    }
    NotificationDef = New<StackDisplayNotificationDef>(
        StackDisplayNotificationType::Sale, background, -1, DiscountText(), 0, true, 0, blankBackground);
    // An ordinary sale is done here; the icon and foreground below are for daily deals.
    if (!IsDailyDeal)
        return;
    NotificationDef->NotificationType = StackDisplayNotificationType::DailyDeal;
    NotificationDef->ForegroundGraphicID = SafeRead::Int(record, "foreground_sale_notification"_sym);
    if (Loot.empty())
        return;
    // A familiar is preferred for the icon, and without one the first loot is used. Loot isn't
    // empty at this point, so front() is valid.
    const auto familiars = GetTypeLoot(LootType::Familiar);
    if (!GetTypeLoot(LootType::Skin).empty())
        NotificationDef->IconGraphicID = 0; // the skin's hero is shown in front
    else
        NotificationDef->IconGraphicID = (familiars.empty() ? Loot.front().Get() : familiars.front())->CardGraphic;
}

std::int32_t PremiumItemDef::PercentOff() const
{
    // Also guards the division below against a base of 0.
    if (BaseCost.Amount <= 0)
        return 0;
    const float part = static_cast<float>(userCost.Amount / BaseCost.Amount);
    // A price of 15 with a base of 20 is 25 percent off. Halves go to the even number: 7 of 8 is
    // 12.5, which becomes 12.
    return base::ToInt32(base::RoundEven((1 - part) * 100));
}

void PremiumItemDef::RemoveSale()
{
    if (!onSale)
        return;
    // The daily deal ends along with the sale. The user's price must go back to the base as well,
    // or PercentOff would still report a discount.
    onSale = IsDailyDeal = false;
    userCost.Amount = BaseCost.Amount;
    saleTimeRemaining.Init(0);
}

std::string PremiumItemDef::DisplayBaseCost() const
{
    // The base is told as a multiple of the shown cost, so it appears in the store's currency:
    // with a base of 20 and a user price of 10, it is twice the shown price. A user price of 0 or
    // less gives a factor of 1.
    return ShownCost().GetAmountString(userCost.Amount > 0 ? static_cast<float>(BaseCost.Amount / userCost.Amount) : 1);
}

void PremiumItemDef::SetStorePrice(std::string_view price)
{
    // A new Cost each time, so the symbol and side of an earlier price can't linger. From here on
    // it is what ActiveCost and ShownCost return.
    storeCost = New<Cost>();
    PaymentsController::ReadPrice(price, *storeCost);
}

void PremiumItemDef::SetStorePricesSuggestSale(bool suggest)
{
    // Without a sale there is nothing to undo. This has to run after ReadUserData, which sets the
    // sale again from its record.
    if (!onSale || suggest)
        return;
    onSale = false;
    userCost.Amount = BaseCost.Amount;
    discountID = 0;
    discountText.clear();
    saleTimeRemaining.Init(0);
}

std::string PremiumItemDef::Shop3DisplayValueText() const
{
    if (ShownCost().Amount <= 0 || value.Amount <= 0)
        return {}; // its worth is told as a multiple of the price
    // In the price that this user sees, which may differ from the list's.
    const Quad reference = Sale() && userCost.Amount != 0 ? userCost.Amount : BaseCost.Amount;
    // A value of 50 at a sale price of 10 gives 5, so the text shows five times the shown cost.
    // Without a sale the base price is the measure.
    const float multiplier = reference > 0 ? static_cast<float>(value.Amount / reference) : 1;
    return Text("value_text"_sym, "Text Not Found", {{"$value", ShownCost().GetAmountString(multiplier, true, 0)}});
}

// --- Contents in words

std::string PremiumItemDef::ShinyText(std::int32_t count) const
{
    if (count < 1)
        return {};
    // Brings its own line break, so callers can append the result without checking whether it is
    // empty.
    return "\n"
        + (count == 1 ? Text("1_shiny_contents"_sym)
                      : Text("x_shiny_contents"_sym, "Text Not Found", {{"$value", count}}));
}

std::string PremiumItemDef::GetContentsText(HeroDef* hero, ChestTypeDef* chest, bool skipChests) const
{
    std::string text = Text("pack_contents_header"_sym);
    bool anyChests = false;
    for (const ChestLootDetails* details : Loot) {
        const bool hasChests = details->AddChestAmount > 0;
        // Noted even when the chest line is skipped, so the promotion below still appears. The
        // shiny line stays too.
        anyChests |= hasChests;
        if (!hasChests || !skipChests)
            text += "\n- " + details->GetText(hero, chest);
        text += ShinyText(details->AddChestShinyAmount);
    }
    // The promotion is asked for only if the pack has chests and a chest type was given, which
    // also keeps a null chest from being used.
    if (const PromotionDef* const promotion = anyChests && chest ? chest->ActivePromotion() : nullptr)
        for (const ChestLootDetails* details : promotion->PromoLoot)
            text += "\n" + details->GetText(hero, chest);
    return text;
}

std::string PremiumItemDef::GetContentsText(UserOfferDef& offer) const
{
    // The shinies come from the raw effects and not from the loot, whose entries with chests are
    // left out below.
    std::string text = Text("pack_contents_header"_sym) + ShinyText(GetOfferShinyCount());
    if (offer.Loot)
        text += "\n" + offer.Loot->CardName;
    for (const ChestLootDetails* details : Loot)
        if (details->AddChestAmount < 1 && details->Type != LootType::None)
            text += "\n" + details->GetText(nullptr, nullptr);
    // This line is added only as long as the offer hasn't been bought before.
    if (!offer.IsPreviouslyPurchased)
        text += "\n" + Text("weekly_party_buff_buff_desc"_sym, "Text Not Found", {{"$amount", 100}});
    return text;
}

}
