/*
 * Checks the texts and defaults that chest types and chest cards draw from their records. The
 * first test loads heroes and chest types into the shared OstvarsGameDataSet and then looks chests
 * up by id, because a chest's description also names heroes from the other table. The second fills
 * one card by hand and compares it with its copy.
 */
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

TEST(ChestTypeDef, DescribesItsCards)
{
    auto& definitions = OstvarsGameDataSet::Instance();
    definitions.ReadData(Json::Parse(R"({
        "hero_defines": [{"id": 1, "name": "Anna"}, {"id": 2, "name": "Bert"}],
        "chest_type_defines": [
            {"id": 2, "name": "Gold Chest", "details": {"gold_is_quantum": true, "num_items": 5, "max_rarity": 4}},
            {"id": 9, "name": "Fen Chest", "details": {"num_items": 11, "min_rarity": 1, "max_rarity": 3,
                "forced_win": {"first_count": 8}, "rewards": [{"reward": "item", "for_ostvars": [1, 2]}, {}]}},
            {"id": 10, "name_plural": "Boxes", "details": {"card_description": "Full of things."}}]})")
                             .value(),
        true);
    const ChestTypeDef& gold = *definitions.GetChestTypeDefByID(2);
    EXPECT_EQ(gold.CardDescription, "Five cards between trash and epic with gear for non-event valdruns.");
    // The record names no premium items, so these four ids come from the definition itself.
    EXPECT_THAT(gold.PremiumItemIDs, ElementsAre(1, 2, 3, 4));
    EXPECT_EQ(gold.FirstForcedWin, -1);
    EXPECT_EQ(gold.GetPityString(1), "Guaranteed Epic Equipment in the next chest.");

    const ChestTypeDef& fens = *definitions.GetChestTypeDefByID(9);
    // Rewards naming heroes 1 and 2 turn into their names, and the empty second reward adds
    // nothing. Eleven is written in digits, while the five above is spelled out.
    EXPECT_EQ(fens.CardDescription, "11 cards between common and rare with gear for: Anna, Bert.");
    EXPECT_TRUE(fens.IsEventChest() && fens.FirstForcedWin == 8 && fens.ResetForcedWin == 0);
    EXPECT_EQ(fens.GetPityString(3), "Guaranteed Epic Equipment in 1 of the next 3 chests.");
    EXPECT_EQ(fens.GetChestCardDef(3).CardName, "3 Fen Chests");
    // Addresses are compared: asking twice for a count of 3 must give one and the same card
    // object.
    EXPECT_EQ(&fens.GetChestCardDef(3), &fens.GetChestCardDef(3));
    EXPECT_EQ(definitions.GetChestTypeDefByID(10)->CardDescription, "Full of things.");
}

TEST(ChestCardDef, CopiesWhatItShows)
{
    const auto card = New<ChestCardDef>();
    card->CardName = "Hat";
    card->CardLootAction = "equip"_sym;
    card->CardEffectTextOverride = "Warm";
    card->MaxCardEnchant = 3;
    const auto copy = card->Copy();
    // A copy keeps the name and the effect text but drops the loot action and the enchant limit.
    EXPECT_TRUE(copy->CardName == "Hat" && copy->CardLootAction.IsEmpty() && !copy->MaxCardEnchant);
    EXPECT_EQ(copy->GetEffectText(nullptr, Shininess::Gold, {}), "Warm");
    EXPECT_TRUE(copy->CardRarity == Rarity::Common && copy->ChestCardType == CardType::Buff);
    EXPECT_EQ(ChestCardDef::GoldenDef().CardShininess, Shininess::Gold);
}

}
