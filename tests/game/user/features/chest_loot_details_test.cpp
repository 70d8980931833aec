/*
 * Turns JSON reward records into loot details and checks what a card shows for them: the kind key,
 * name, rarity, graphic and the ids and amounts to credit. Read() builds the object from a text,
 * marked as coming from a real chest of a boss, and the tests then compare its public fields. The
 * item test fills the shared definition set first, since names of heroes, items, buffs and chests
 * come from there. The last test starts from an empty object and sets fields by hand.
 */
#include "game/user/features/chest_loot_details.h"

#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// The parse result is dereferenced unchecked, so the text has to be valid JSON. The two fixed
// arguments come back as IsFromRealChest and LootSource.
Ref<ChestLootDetails> Read(std::string_view record)
{
    return New<ChestLootDetails>(*Json::Parse(record), true, LootSourceType::Boss);
}

}

TEST(ChestLootDetails, FindsTheKindOfAReward)
{
    // A known type decides the key; an unknown one is passed over and the other fields are
    // searched. Where two ids are present, the active buff goes before the inventory buff. An item
    // id yields a loot key, and hero_id has no part in it.
    for (const auto& [record, key] : std::initializer_list<std::pair<std::string_view, std::string_view>>{
             {R"({"add_gold_amount": "50"})", "gold"},
             {R"({"type": "loot", "add_gold_amount": "50", "loot_id": 7})", "loot_7"}, // the type wins
             {R"({"type": "unheard_of", "gems": 5})", "gem"},
             {R"({"loot_item": "patron_currency", "patron_id": 2, "hero_id": 1})", "patron_currency_2"},
             {R"({"add_inventory_buff_id": 17, "add_buff_id": 18})", "active_buff_18"},
             {R"({"add_item_id": 10, "hero_id": 1})", "loot_10"},
             {R"({"unlock_tikkor_core": 3})", "tikkor_core_3"},
             {R"({"type": "tikkor_core_exp", "tikkor_core_id": 3, "award_tikkor_core_exp": 90})", "tikkor_core_exp_3"},
             {R"({"nothing": 1})", "none"},
         })
        EXPECT_EQ(Read(record)->Key(), key);
    // A record without a count stands for one piece, not for none.
    EXPECT_EQ(Read("{}")->Amount, 1);
    // Under this type the id given as add_inventory_buff_id lands in the active buff fields, and
    // count becomes its amount.
    const auto activeBuff = Read(R"({"type": "activate_buff", "count": 2, "add_inventory_buff_id": 17})");
    EXPECT_TRUE(activeBuff->AddActiveBuffID == 17 && activeBuff->AddActiveBuffAmount == 2);
    EXPECT_TRUE(activeBuff->IsFromRealChest && activeBuff->LootSource == LootSourceType::Boss);
}

TEST(ChestLootDetails, ShowsCurrencies)
{
    struct Case {
        std::string_view record;
        Rarity rarity;
        std::int32_t graphic;
        std::string_view name;
    };
    // Several cases sit on both sides of a limit: 99 gems are common and 100 uncommon, with
    // another graphic; 20,999 corrupted gems are uncommon and 21,000 rare. An amount of zero
    // leaves the number out of the name, and gold never shows its amount in this table's name.
    for (const Case& c : {
             Case{R"({"gems": 99})", Rarity::Common, 557, "99 Gems"},
             Case{R"({"award_gems": 100})", Rarity::Uncommon, 708, "100 Gems"},
             Case{R"({"add_soft_currency": 5000})", Rarity::Epic, 709, "5,000 Gems"},
             Case{R"({"award_corrupted_gems": 20999})", Rarity::Uncommon, 18788, "20,999 Corrupted Gems"},
             Case{R"({"award_corrupted_gems": 21000})", Rarity::Rare, 18788, "21,000 Corrupted Gems"},
             Case{R"({"award_corrupted_gems": 120000})", Rarity::Legendary, 18788, "120,000 Corrupted Gems"},
             Case{R"({"add_legendary_currency": 0})", Rarity::Epic, 11040, "Scales of Zhavarr"},
             Case{R"({"add_legendary_currency": 5})", Rarity::Legendary, 11040, "5 Scales of Zhavarr"},
             Case{R"({"type": "time_gate_piece", "count": 2})", Rarity::Rare, 3378, "Time Gate Piece x2"},
             Case{R"({"add_gold_amount": "2000"})", Rarity::Common, 213, "Gold"},
             Case{R"({"add_trials_campaign_currency": 3, "currency_type": "normal"})", Rarity::Rare, 11039,
                 "Lesser Vial of Zhavarr Blood x3"},
         }) {
        const auto loot = Read(c.record);
        EXPECT_EQ(loot->CardName, c.name);
        EXPECT_EQ(loot->CardRarity, c.rarity) << c.name;
        EXPECT_EQ(loot->CardGraphic, c.graphic) << c.name;
    }
}

TEST(ChestLootDetails, ShowsItemsAndChests)
{
    // The definitions must be in place before a record is read, because names are looked up by id.
    OstvarsGameDataSet::Instance().ReadData(*Json::Parse(R"({
        "hero_defines": [{"id": 1, "name": "Anna", "graphic_id": 70}],
        "buff_defines": [{"id": 4, "name": "Potion"}],
        "loot_defines": [{"id": 10, "hero_id": 1, "slot_id": 1, "rarity": 2, "name": "Hat"},
            {"id": 11, "hero_id": 1, "slot_id": 1, "rarity": 3, "name": "Helmet"}],
        "chest_type_defines": [{"id": 2, "name": "Gold Chest", "details": {}}]})"),
        true);

    // A duplicate names both the item 10 it would add and the item 11 that is taken apart. The
    // second one wins: nothing is added, and the card shows the helmet with its 3 points.
    const auto duplicate = Read(R"({"add_item_id": 10, "disenchant_item_id": 11, "disenchant_amount": 3,
        "recover_inventory_buff": {"id": 4}, "gild_level": 1})");
    EXPECT_TRUE(duplicate->AddLootID == 0 && duplicate->DisenchantLootID == 11 && duplicate->TypeID == 11);
    EXPECT_EQ(duplicate->CardName, "Helmet");
    EXPECT_EQ(duplicate->CardDisenchantPoints, 3);
    EXPECT_EQ(duplicate->CardShininess, Shininess::Shiny);
    // The recovered buff has no count in the record, so the message says 1x.
    EXPECT_EQ(duplicate->FlipMessage, "1x Potion recovered from this upgrade.");

    const auto chests = Read(R"({"type": "weekly_party_chests", "count": 3, "chest_type_id": 2})");
    EXPECT_TRUE(chests->IsUserOfferChest && chests->AddChestAmount == 3 && chests->AddChestID == 2);
    EXPECT_EQ(chests->CardName, "3 Gold Chests");

    // Unlike chests, potions keep their number out of the name; it is found in Count alone.
    const auto potions = Read(R"({"add_inventory_buff_id": 4, "count": 3})");
    EXPECT_EQ(potions->CardName, "Potion");
    EXPECT_EQ(potions->Count, 3);

    // The levels are keyed by slot as text, read back by number, and may be fractions.
    const auto levels = Read(R"({"type": "set_item_levels", "hero_id": 1, "count": 20, "new_levels": {"1": 5.5}})");
    EXPECT_EQ(levels->CardTitle, "20 levels for Anna's gear");
    EXPECT_EQ(levels->NewItemLevelsBySlotID.Get(1), 5.5);

    chests->ReadData(*Json::Parse(R"({"loot_id": 10})")); // nothing stays of what it was
    EXPECT_TRUE(chests->AddChestAmount == 0 && !chests->IsUserOfferChest && chests->AddLootID == 10);
    // The source is given to the constructor and is no part of the record, so a second read keeps
    // it.
    EXPECT_EQ(chests->LootSource, LootSourceType::Boss);
}

TEST(ChestLootDetails, NamesWhatAnOfferLeavesOpen)
{
    // Without shininess or chests the text is simply the card name. Once both are set and no chest
    // type is given, the name is not used any more, and the expected text ends in a space.
    const auto offer = New<ChestLootDetails>();
    offer->CardName = "3 Buffs";
    EXPECT_EQ(offer->GetText(nullptr, nullptr), "3 Buffs");
    offer->CardShininess = Shininess::Gold;
    offer->AddChestAmount = 1;
    EXPECT_EQ(offer->GetText(nullptr, nullptr), "Text Not Found ");
}
