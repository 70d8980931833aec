/*
 * Looks up the definition that an item's type and id name and copies its texts, graphics, prices,
 * loot and rarity into the item. InitFromDefinition picks the lookup by the type and passes the
 * result to the Init function for its class; the helpers above it work out rarities, deals and
 * graphics to preload. A type or id without a definition changes nothing, so values of an earlier
 * refresh stay. Shop data are just stored in DefData here, and ReadData applies them afterwards,
 * over the fields set here.
 */
#include "engine/core/util/utils_text.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/cost.h"
#include "game/defs/features/corrupted_gem_shop_item_def.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_package_deals_handler.h"

// The fields of a shop item that come from the definition of the thing that it sells.
namespace game
{

namespace
{

constexpr std::int32_t rareEventChestID = 230; // other chests of events are epic

// Frames of loot cards
constexpr std::int32_t epicFrameGraphicID = 15378;
constexpr std::int32_t featFrameGraphicID = 15379;
constexpr std::int32_t goldFrameGraphicID = 15380;
constexpr std::int32_t rareFrameGraphicID = 15381;
constexpr std::int32_t shinyFrameGraphicID = 15382;

// Keeps the order of the ids and skips those without a deal, so the list can be shorter or empty.
std::vector<PremiumItemDef*> DealsFor(std::span<const std::int32_t> premiumItemIDs)
{
    std::vector<PremiumItemDef*> deals;
    for (const std::int32_t id : premiumItemIDs)
        if (PremiumItemDef* const deal = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(id))
            deals.push_back(deal);
    return deals;
}

struct PriceStep {
    std::int32_t above; // gems
    Rarity rarity;
};

// The steps must go up, since the loop doesn't stop and the last one that the price exceeds wins.
// With the steps of a hero's skin, 20000 is still Uncommon, 20001 is Rare and 50000, above both
// steps, is Epic.
Rarity RarityByPrice(const Cost& cost, Rarity least, std::initializer_list<PriceStep> steps)
{
    Rarity rarity = least;
    for (const PriceStep& step : steps)
        if (cost.Amount > Quad(step.above))
            rarity = step.rarity;
    return rarity;
}

// The order decides where a chest fits several cases: the one event chest that is rare has to be
// caught before IsEventChest would make it epic.
Rarity RarityOf(const ChestTypeDef& chest)
{
    if (chest.ID == ChestTypeDef::SILVER_CHEST_ID)
        return Rarity::Common;
    if (chest.ID == ChestTypeDef::GOLD_CHEST_ID)
        return Rarity::Uncommon;
    if (chest.ID == rareEventChestID || chest.IsPatronChest())
        return Rarity::Rare;
    if (chest.IsEventChest())
        return Rarity::Epic;
    return chest.IsHeroChest() || chest.IsPremium ? Rarity::Rare : Rarity::Common;
}

// `before` is what an expensive pack of familiars keeps: shop data decide.
Rarity RarityOf(const PremiumItemDef& item, Rarity before)
{
    // Before the type, so a flash sale is epic whatever kind of pack it sells.
    if (item.IsFlashSale())
        return Rarity::Epic;
    switch (item.ItemType) {
    case PremiumItemType::BundlePack:
    case PremiumItemType::FoundersPack:
    case PremiumItemType::RenownPack:
        return Rarity::Legendary;
    case PremiumItemType::SkinAndFeatPack:
    case PremiumItemType::StarterPack:
        return Rarity::Rare;
    case PremiumItemType::ThemePack:
    case PremiumItemType::WildOffer:
    case PremiumItemType::DailyDeal:
        return Rarity::Epic;
    case PremiumItemType::FamiliarPack:
    case PremiumItemType::Unknown:
        break;
    }
    // The base cost, not the active one that the item shows as its price. A limit belongs to the
    // next step: below 6 is Uncommon, 6 itself is Rare, 12 is Epic. From 17 on the price no longer
    // decides.
    const Quad price = item.BaseCost.Amount;
    if (price < Quad(6))
        return Rarity::Uncommon;
    if (price < Quad(12))
        return Rarity::Rare;
    if (price < Quad(17))
        return Rarity::Epic;
    return item.ItemType == PremiumItemType::FamiliarPack ? before : Rarity::Common;
}

// The first match wins: a feat goes before shininess and shininess before rarity, so a shiny epic
// card has the shiny frame. 0 means no frame.
std::int32_t CardFrameOf(const ChestLootDetails& loot)
{
    if (loot.AddFeatID >= 1)
        return featFrameGraphicID;
    if (loot.CardShininess == Shininess::Shiny)
        return shinyFrameGraphicID;
    if (loot.CardShininess == Shininess::Gold)
        return goldFrameGraphicID;
    if (loot.CardRarity == Rarity::Rare)
        return rareFrameGraphicID;
    return loot.CardRarity == Rarity::Epic ? epicFrameGraphicID : 0;
}

// Adds what the display of one reward needs, for the preload list of a pack. If the definition of
// a reward isn't found, its graphic is left out.
void AddGraphicsOf(const ChestLootDetails& loot, std::vector<std::int32_t>& graphics)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    switch (loot.Type) {
    case LootType::Loot:
    case LootType::Feat:
        graphics.push_back(CardFrameOf(loot));
        break;
    case LootType::Hero:
        if (const HeroDef* const hero = definitions.GetHeroDefByID(loot.AddHeroID))
            graphics.push_back(hero->GraphicLarge());
        break;
    case LootType::Chest:
        graphics.push_back(loot.CardGraphic);
        if (const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(loot.AddChestID))
            graphics.push_back(chest->StoreGraphicID);
        if (loot.AddChestShinyAmount >= 1)
            graphics.push_back(shinyFrameGraphicID);
        break;
    case LootType::Familiar:
        if (const FamiliarDef* const familiar = definitions.GetFamiliarDefByID(loot.AddFamiliarID))
            graphics.push_back(familiar->XLGraphicID());
        break;
    case LootType::Skin:
        if (const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(loot.AddSkinID))
            graphics.push_back(skin->LargeGraphicID());
        break;
    case LootType::FamiliarSkin:
        if (const FamiliarSkinDef* const skin = definitions.GetFamiliarSkinDefByID(loot.AddFamiliarSkinID))
            graphics.push_back(skin->XLGraphicID());
        break;
    default:
        graphics.push_back(loot.CardGraphic);
    }
}

}

void ShopItemDef::InitFromDefinition()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Keeps the null check in one place; the type of the pointer chooses the overload.
    const auto init = [this](auto* def) {
        if (def)
            Init(*def);
    };
    if (Type == "chest")
        init(definitions.GetChestTypeDefByID(TypeID));
    else if (Type == "premium")
        init(definitions.GetPremiumItemDefByID(TypeID));
    else if (Type == "flash_sale") {
        // The type_id isn't used here: what is sold is whatever sale is active now, and without
        // one the fields stay.
        if (const FlashSale* const sale = UserData::Instance().FlashSaleHandler().GetActiveFlashSale())
            init(sale->PremiumItem);
    } else if (Type == "hero")
        init(definitions.GetHeroDefByID(TypeID));
    else if (Type == "skin")
        init(definitions.GetHeroSkinDefByID(TypeID));
    else if (Type == "familiar") {
        if (FamiliarDef* const familiar = definitions.GetFamiliarDefByID(TypeID))
            InitBought(*familiar, familiar->XLGraphicID(), familiar->XLGraphicID());
    } else if (Type == "familiar_skin") {
        if (FamiliarSkinDef* const skin = definitions.GetFamiliarSkinDefByID(TypeID))
            InitBought(*skin, skin->XLGraphicID(), skin->XLGraphicID());
    } else if (Type == "click_skin") {
        if (ClickSkinDef* const skin = definitions.GetClickSkinDefByID(TypeID)) {
            InitBought(*skin, skin->GraphicID, skin->IconID);
            // After InitBought, which has set it to the skin's graphic; with 0, LargeGraphicID
            // gives GraphicID.
            largeGraphicID = 0; // a tall card shows the graphic that shop data may name
        }
    } else if (Type == "buff")
        init(definitions.GetBuffDefByID(TypeID));
    else if (Type == "corrupted_gem")
        init(definitions.GetCorruptedGemShopItemByID(TypeID));
    else if (Type == "user_offer") {
        if (!OfferDef) // the same one again: packs of chests point at it
            OfferDef = New<UserOfferDef>();
        OfferDef->ReadData(Data);
        Init(*OfferDef);
    }
}

// Preloads the main graphic alone; a caller that needs more sets PreloadGraphicIDs after this
// call.
void ShopItemDef::SetGraphics(std::int32_t graphic, std::int32_t large, std::int32_t icon)
{
    GraphicID = graphic;
    largeGraphicID = large;
    IconGraphicID = icon;
    PreloadGraphicIDs = {graphic};
}

void ShopItemDef::Init(const ChestTypeDef& chest)
{
    DefData = chest.ShopData;
    GraphicID = chest.StoreGraphicID;
    IconGraphicID = chest.InventoryGraphicID;
    PreloadGraphicIDs = {chest.StoreGraphicID};
    Name = chest.Name;
    namePlural = chest.NamePlural;
    Description = chest.CardDescription;
    // The item lives on over refreshes, so without this the costs would pile up.
    Prices.clear();
    for (const Cost& cost : chest.SoftCosts())
        Prices.push_back(New<Cost>(cost));
    UserItems = DealsFor(chest.PremiumItemIDs);
    LootDetails = {&chest.GetChestLootDetails()};
    ChestData = {chest.ID, chest.GetChestHeroIDs()};
    rarity = RarityOf(chest);
}

void ShopItemDef::Init(PremiumItemDef& item)
{
    DefData = item.ShopData;
    PreloadGraphicIDs.clear();
    for (const Ref<ChestLootDetails>& loot : item.Loot)
        AddGraphicsOf(*loot, PreloadGraphicIDs);
    Name = item.Name;
    Description = item.ShortDescription();
    // The price comes from the item, while discount, time and bonus below come from its deal,
    // which may be another object.
    Prices = {&item.ActiveCost()};
    PremiumItemDef* deal
        = item.IsFlashSale() ? &item : UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(TypeID);
    // Without a deal the item stands for itself, so UserItems has one entry in either case.
    if (!deal)
        deal = &item;
    UserItems = {deal};
    Message = deal->DiscountText();
    TimeRemaining.Init(deal->GetSaleTimeRemaining());
    PercentOff = deal->PercentOff();
    IsPurchased = deal->IsPurchased();
    PackData.BonusAvailable = deal->BonusAvailable();
    PackData.BonusClaimed = deal->BonusClaimed();
    PackData.BonusItems = deal->BonusItems;
    // Its own present rarity goes in, so a familiar pack of 17 or more keeps what was read at the
    // last refresh.
    rarity = RarityOf(item, rarity);
}

void ShopItemDef::Init(HeroDef& hero)
{
    DefData = hero.ShopData;
    SetGraphics(hero.GraphicLarge(), hero.GraphicXL(), hero.PortraitGraphic);
    // After SetGraphics, which leaves just the large graphic in the list.
    PreloadGraphicIDs = {hero.GraphicLarge(), hero.PortraitGraphic};
    PortraitGraphicID = hero.ConsolePortraitGraphic;
    Name = hero.CharacterDetails.FullName;
    Description = hero.CharacterDetails.Backstory;
    // A hero without a cost keeps the prices that the item already has.
    if (Cost* const cost = hero.GetCost())
        Prices = {cost};
    UserItems = DealsFor(hero.HeroPackIDs);
    LootDetails = {hero.GetChestLootDetails()};
    for (const Symbol tag : hero.Tags)
        Tags.Add(tag);
    rarity = Rarity::Epic;
    // Replaces the whole struct, so the values of shop data are laid over it anew each time.
    // TimeToEvent points into the hero's definition, which has to outlive the use of this pointer.
    HeroData = {.Tags = hero.TagText(),
        .Align = hero.CharacterDetails.Alignment,
        .Role = hero.RoleString("/"),
        .SlotID = hero.SeatID,
        .SwapHeroIDs = hero.SwapHeroIDs(),
        .TimeToEvent = &hero.TimeToEvent,
        .Popularity = hero.Popularity};
    // Leaves the heroes that the player owns: of 3, 8 and 12 with 8 owned, just 8 remains. An id
    // that the handler doesn't know counts as not owned. A list from shop data comes later and
    // isn't filtered.
    std::erase_if(HeroData.SwapHeroIDs, [](std::int32_t id) {
        const Hero* const other = UserData::Instance().HeroHandler().GetHeroByID(id);
        return !other || !other->Owned;
    });
}

void ShopItemDef::Init(HeroSkinDef& skin)
{
    DefData = skin.ShopData;
    SetGraphics(skin.LargeGraphicID(), skin.XLGraphicID(), skin.PortraitGraphic());
    Name = skin.Name;
    Description = skin.Description;
    Prices = {&skin.GetCost()};
    LootDetails = {skin.GetChestLootDetails()};
    // The same form as the key of the hero's own item, such as hero_7 for hero 7.
    Tags.Add(Symbol(KeyOf("hero", skin.HeroID))); // found with the hero
    rarity = RarityByPrice(skin.GetCost(), Rarity::Uncommon, {{20000, Rarity::Rare}, {40000, Rarity::Epic}});
}

// Def needs ShopData, Name, Description, GetCost and GetChestLootDetails. GetCost has to return a
// reference, since Prices takes the address of the cost.
template <class Def>
void ShopItemDef::InitBought(Def& def, std::int32_t graphic, std::int32_t icon)
{
    DefData = def.ShopData;
    SetGraphics(graphic, graphic, icon);
    Name = def.Name;
    Description = def.Description;
    Prices = {&def.GetCost()};
    LootDetails = {def.GetChestLootDetails()};
    // Other steps than for a hero's skin: a price of 20001 is Rare there but Uncommon here.
    rarity = RarityByPrice(
        def.GetCost(), Rarity::Common, {{10000, Rarity::Uncommon}, {50000, Rarity::Rare}, {100000, Rarity::Epic}});
}

// Sets neither DefData nor Prices, so a buff's cost has to come from data read later.
void ShopItemDef::Init(const BuffDef& buff)
{
    GraphicID = buff.GraphicXL();
    IconGraphicID = buff.InventoryGraphic;
    PreloadGraphicIDs = {buff.GraphicXL(), buff.InventoryGraphic};
    Name = buff.Name;
    Description = buff.Description;
    LootDetails = {buff.GetChestLootDetails()};
    rarity = buff.RarityValue;
}

// For things that belong to a hero: the hero's graphic is the picture and the thing's own is the
// icon. Name, loot and rarity are left to the caller.
void ShopItemDef::InitForHero(const HeroDef& hero, std::int32_t icon, std::string_view description)
{
    SetGraphics(hero.GraphicLarge(), hero.GraphicXL(), icon);
    Description = engine::Utils::Replace(description, "$hero_name", hero.Name());
}

void ShopItemDef::Init(const LootDef& loot)
{
    // The picture and the description both need the hero, so without one the item stays as it was.
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(loot.HeroID);
    if (!hero)
        return;
    InitForHero(*hero, loot.Graphic, Text("loot_item_description"_sym, "Equipment for $hero_name."));
    Name = loot.Name;
    LootDetails = {loot.GetChestLootDetails()};
    rarity = loot.RarityValue();
    chestCard = loot.GetChestCardDef();
}

void ShopItemDef::Init(const HeroFeatDef& feat)
{
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(feat.HeroID);
    if (!hero)
        return;
    DefData = feat.ShopData;
    InitForHero(*hero, feat.GraphicID, Text("feat_item_description"_sym, "A Feat for $hero_name!"));
    Name = feat.Name;
    LootDetails = {feat.GetChestLootDetails()};
    rarity = game::GetRarity(feat.Rarity, Rarity::Common);
    chestCard = feat.GetChestCardDef();
}

void ShopItemDef::Init(const UserOfferDef& offer)
{
    // An offer has its graphics in GraphicIDs instead.
    GraphicID = 0;
    GraphicIDs = offer.GraphicIDs;
    Name = offer.Name;
    Description = offer.Description;
    UserItems = offer.PremiumItems;
    rarity = Rarity::Rare;
}

// Such an item looks like its first reward.
void ShopItemDef::Init(const CorruptedGemShopItemDef& item)
{
    // There's nothing to look like, so even the name stays.
    if (item.LootDetails.empty())
        return;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const Ref<ChestLootDetails> loot = item.LootDetails.front();
    const auto init = [this](auto* def) {
        if (def)
            Init(*def);
    };
    switch (loot->Type) {
    case LootType::Loot:
        if (const LootDef* const gear = definitions.GetLootDefByID(loot->AddLootID)) {
            // Sets the rarity and description of ordinary gear; both are replaced below, so this
            // has to come first.
            Init(*gear);
            rarity = Rarity::Epic;
            const HeroDef* const hero = definitions.GetHeroDefByID(gear->HeroID);
            Description
                = engine::Utils::Replace(Text("golden_epic_shop_desc"_sym, "Golden epic equipment for $heroName!"),
                    "$heroName", hero ? hero->Name() : "");
        }
        break;
    case LootType::Buff:
        init(definitions.GetBuffDefByID(loot->AddBuffID));
        break;
    case LootType::Chest:
        init(definitions.GetChestTypeDefByID(loot->AddChestID));
        break;
    case LootType::Skin:
        init(definitions.GetHeroSkinDefByID(loot->AddSkinID));
        break;
    case LootType::Feat:
        init(definitions.GetHeroFeatDefByID(loot->AddFeatID));
        break;
    default:
        break;
    }
    // After the switch, since the reward's own Init may have put its shop data, name and deals
    // into the item.
    DefData = item.ShopData;
    Name = item.Name;
    // A chest sets its own plural; without it NamePlural follows the name of this item.
    namePlural.reset();
    chestCard = loot;
    UserItems.clear();
    LootDetails = {loot};
}

}
