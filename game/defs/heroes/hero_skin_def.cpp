/*
 * Reads hero skins from their records and answers questions about their graphics, attack changes,
 * availability and chest cards. ReadData fills the fields from one record; AllDataLoaded completes
 * an empty description later, since that takes the hero's definition. Graphics are looked up in
 * Properties at each call, whereas attack changes are unpacked once into attackOverrides. The same
 * class also represents no skin or a random one, through reserved ids and the hero's own graphics.
 */
#include "game/defs/heroes/hero_skin_def.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

// A dictionary inside the record, or what was there.
void ReadDictionary(Json& into, const Json& data, Symbol key)
{
    if (data.Has(key))
        into = SafeRead::DictStrObj(data, key);
}

}

void HeroSkinDef::ReadData(const Json& record)
{
    // The present value is passed as the fallback, so a record that leaves one of these fields out
    // can be read over an earlier one.
    ID = SafeRead::Int(record, "id"_sym, ID);
    Name = SafeRead::GetString(record, "name"_sym, Name);
    Description = SafeRead::GetString(record, "description"_sym, Description);
    HeroID = SafeRead::Int(record, "hero_id"_sym, HeroID);
    if (record.Has("cost"_sym))
        cost.ReadData(SafeRead::DictStrObj(record, "cost"_sym));
    ReadDictionary(Properties, record, "details"_sym);
    ReadDictionary(Availabilities, record, "availabilities"_sym);
    ReadDictionary(SkinProperties, record, "properties"_sym);

    // Properties may still be those of an earlier record, so the overrides are rebuilt from
    // scratch; without this, entries missing from a new dictionary would stay in force.
    attackOverrides.Clear();
    if (Properties.Has("attack_overrides"_sym))
        for (const auto& [attack, data] : SafeRead::DictIntObj(Properties, "attack_overrides"_sym))
            attackOverrides.Add(attack,
                {SafeRead::Int(data, "shoot_frame"_sym, -1),
                    {SafeRead::Float(data, "shoot_offset_x"_sym), SafeRead::Float(data, "shoot_offset_y"_sym)},
                    SafeRead::Int(data, "visual_effect_graphic_id"_sym, -1),
                    SafeRead::Int(data, "projectile_graphic_id"_sym, -1)});
    // Comes from Properties and not from the record, so it has to follow the reading of "details".
    ReadDictionary(ShopData, Properties, "shop_data"_sym);
    AdditionalShopGraphics.clear();
    for (const Json* data : SafeRead::ListDictStrObj(Properties, "additional_shop_graphics"_sym))
        AdditionalShopGraphics.push_back({SafeRead::Int(data, "graphic_id"_sym), SafeRead::Int(data, "sequence"_sym),
            SafeRead::Vector2(data, "offset"_sym), SafeRead::Float(data, "scale"_sym, 1),
            SafeRead::Float(data, "rotation"_sym)});

    InFlashSales = SafeRead::Bool(SkinProperties, "in_flash_sale"_sym);
    // A skin in flash sales counts as premium even if its record says otherwise.
    IsPremium = InFlashSales || SafeRead::Bool(SkinProperties, "is_premium"_sym);
    IsAvailable = SafeRead::Bool(SkinProperties, "is_available"_sym);
    // The card is made from Name, Description and the base graphic, so one made before this read
    // would show the old values.
    RenewCards(*this, chestCard, chestLoot);
}

void HeroSkinDef::AllDataLoaded()
{
    const HeroDef* hero = OstvarsGameDataSet::Instance().GetHeroDefByID(HeroID);
    // A description from the record is never replaced, and a skin whose hero is unknown keeps its
    // empty one.
    if (!Description.empty() || !hero)
        return;
    // For a hero named Mira the default text gives "A skin for Mira!". The exclamation mark is
    // added outside the text, so a translation should not bring its own.
    Description = Text("a_skin_for"_sym, "A skin for $name", {{"$name", hero->Name()}}) + "!";
    RenewCards(*this, chestCard, chestLoot); // others may have asked for them before
}

// Copies the fields below and no others. Nothing calls this yet.
Ref<HeroSkinDef> HeroSkinDef::Copy() const
{
    const Ref<HeroSkinDef> copy = New<HeroSkinDef>();
    copy->ID = ID;
    copy->Name = Name;
    copy->Description = Description;
    copy->HeroID = HeroID;
    copy->Properties = Properties;
    copy->attackOverrides = attackOverrides;
    copy->AdditionalShopGraphics = AdditionalShopGraphics;
    copy->InFlashSales = InFlashSales;
    copy->IsPremium = IsPremium;
    copy->IsAvailable = IsAvailable;
    return copy;
}

std::int32_t HeroSkinDef::BaseGraphicID() const
{
    return SafeRead::Int(Properties, "base_graphic_id"_sym, -1);
}

std::int32_t HeroSkinDef::LargeGraphicID() const
{
    return SafeRead::Int(Properties, "large_graphic_id"_sym, BaseGraphicID());
}

std::int32_t HeroSkinDef::XLGraphicID() const
{
    // The fallbacks form a chain: with only base_graphic_id set, to 40, this asks LargeGraphicID,
    // which asks BaseGraphicID, and all three return 40.
    return SafeRead::Int(Properties, "xl_graphic_id"_sym, LargeGraphicID());
}

std::int32_t HeroSkinDef::PortraitGraphic() const
{
    return SafeRead::Int(Properties, "portrait_graphic_id"_sym, -1);
}

std::int32_t HeroSkinDef::GetShootFrame(std::int32_t attackID) const
{
    return OverrideOf(attackID).shootFrame;
}

float HeroSkinDef::GetShootOffsetX(std::int32_t attackID) const
{
    return OverrideOf(attackID).shootOffset.x;
}

float HeroSkinDef::GetShootOffsetY(std::int32_t attackID) const
{
    return OverrideOf(attackID).shootOffset.y;
}

std::int32_t HeroSkinDef::GetVisualEffectGraphicID(std::int32_t attackID) const
{
    return OverrideOf(attackID).visualEffectGraphic;
}

std::int32_t HeroSkinDef::GetProjectileGraphicID(std::int32_t attackID) const
{
    return OverrideOf(attackID).projectileGraphic;
}

bool HeroSkinDef::ShowOnlyIfOwned() const
{
    const Json::Dictionary* availabilities = Availabilities.AsDictionary();
    const bool offered = availabilities && !availabilities->IsEmpty();
    // A negative cost hides the skin only if nothing else offers it: at −1 with an entry in
    // Availabilities the result is false, without one it is true. The flag in SkinProperties hides
    // it in either case.
    return SafeRead::Bool(SkinProperties, "show_only_if_owned"_sym) || (!offered && GemCost() < 0);
}

bool HeroSkinDef::IsSkinUnlocked() const
{
    // The reserved ids are answered first, without asking the account.
    return IsDefaultSkin() || IsAnyRandomSkin()
        || UserData::Instance().HeroHandler().GetUnlockedHeroSkins(HeroID).Contains(ID);
}

std::string HeroSkinDef::GetShopItemKey() const
{
    return base::Concat("skin_", ID);
}

void HeroSkinDef::MakeDefault(const HeroDef& hero)
{
    StandFor(DefaultSkinID, Text("no_skin"_sym, "No Skin"), hero);
}

void HeroSkinDef::MakeRandom(const HeroDef& hero)
{
    StandFor(RandomSkinID, Text("random_skin"_sym, "Random\nChosen on each adventure start"), hero);
}

void HeroSkinDef::MakeRandomWithDefault(const HeroDef& hero)
{
    StandFor(RandomSkinWithDefaultID,
        Text("random_skin_with_default"_sym, "Random (inc. Default)\nChosen on each adventure start"), hero);
}

// Sets ID, Name and Properties only. HeroID and the rest stay as they were, so a caller that needs
// them sets them separately.
void HeroSkinDef::StandFor(std::int32_t id, std::string text, const HeroDef& hero)
{
    ID = id;
    Name = std::move(text);
    // No "xl_graphic_id" is given, so XLGraphicID falls back on the hero's large graphic.
    Properties = Json::Dictionary{{"base_graphic_id"_sym, hero.Graphic}, {"large_graphic_id"_sym, hero.GraphicLarge()},
        {"portrait_graphic_id"_sym, hero.PortraitGraphic}};
}

ChestCardDef* HeroSkinDef::GetChestCardDef() const
{
    // Later calls return the same card, so a change to Name or Description doesn't reach it until
    // the card is renewed.
    if (chestCard)
        return chestCard;
    // Skins have no rarity field; their cards are all made as epic trinkets.
    chestCard = ChestCardDef::Of(CardType::Trinket, Rarity::Epic, Name, Description, BaseGraphicID());
    chestCard->CardHeroID = HeroID;
    chestCard->CardSlotID = -1;
    return chestCard;
}

ChestLootDetails* HeroSkinDef::GetChestLootDetails() const
{
    // GetChestCardDef makes the card first if nobody has asked for it yet.
    if (!chestLoot)
        chestLoot = ChestLootDetails::Of(
            LootType::Skin, ID, &ChestLootDetails::AddSkinID, &ChestLootDetails::AddSkinAmount, *GetChestCardDef());
    return chestLoot;
}

}
