/*
 * Checks how the contents of many opened chests are summed up, once by category for the results
 * dialog and once as plain stacks with an index back to each card. Make turns a short Entry into
 * the loot details the game code expects, and Describe turns the categorized result into text, so
 * that a single comparison covers categories, order, counts and rarities.
 */
#include "base/text.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/chests/all_chest_results_dialog.h"
#include "game/dialogs/chests/chest_loot_stacks.h"
#include "game/user/features/chest_loot_details.h"
#include "tests/engine/display_scene.h"

namespace game
{

using ChestSummary = DisplayScene;

namespace
{

// Tests name just the fields they need. Designated initializers must follow the order of
// declaration, so moving a field here breaks the calls that use it.
struct Entry {
    CardType type = CardType::Gear;
    std::string_view action;
    std::int32_t id = 0;
    Rarity rarity = Rarity::Common;
    double gold = 0;
    std::int32_t buff = 0;
    std::int32_t feat = 0;
    std::string title = {};
};

// The id goes to DisenchantLootID for the action "disenchant" and to AddLootID for any other. That
// is how a duplicate and a new item can share the id 7.
Ref<ChestLootDetails> Make(const Entry& entry)
{
    const auto loot = New<ChestLootDetails>();
    loot->ChestCardType = entry.type;
    loot->CardLootAction = Symbol(entry.action);
    (entry.action == "disenchant" ? loot->DisenchantLootID : loot->AddLootID) = entry.id;
    loot->CardRarity = entry.rarity;
    loot->CardShininess = Shininess::Bronze;
    loot->AddGoldAmount = entry.gold;
    loot->AddBuffID = entry.buff;
    loot->AddFeatID = entry.feat;
    loot->CardTitle = entry.title;
    return loot;
}

// Writes a line for each category present, such as "4: 2x2 (1)": category 4, rarity 2 twice, one
// rarity seen. Going through the categories by number makes the text independent of the
// dictionary's own order.
std::string Describe(const Dictionary<AllChestResultsCategory, StackedLoot>& loot)
{
    std::string text;
    for (std::int32_t category = 0; category <= std::int32_t(AllChestResultsCategory::Misc); ++category)
        if (const StackedLoot* const stacked = loot.Find(AllChestResultsCategory(category))) {
            text += base::Concat(category, ":");
            for (const auto& [entry, count] : stacked->LootAndCount)
                text += base::Concat(" ", std::int32_t(entry->CardRarity), "x", count);
            text += base::Concat(" (", stacked->SeenRarities, ")\n");
        }
    return text;
}

}

TEST_F(ChestSummary, SortsLootByKind)
{
    ChestLootList loot;
    // Twelve common and eight rare cards of 5 gold become two stacks, the rare one first: "3x8
    // 1x12".
    for (int i = 0; i < 20; ++i)
        loot.push_back(Make({.type = CardType::Gold, .rarity = i < 12 ? Rarity::Common : Rarity::Rare, .gold = 5}));
    // It lands in category 0 with the gold but keeps a stack of its own, the "1x1" at the end.
    loot.push_back(Make({.type = CardType::Buff, .buff = 18})); // a bag of gold
    loot.push_back(Make({.type = CardType::Buff, .rarity = Rarity::Epic, .buff = 3}));
    loot.push_back(Make({.action = "disenchant", .id = 7, .rarity = Rarity::Uncommon}));
    loot.push_back(Make({.action = "disenchant", .id = 7, .rarity = Rarity::Uncommon}));
    loot.push_back(Make({.action = "equip", .id = 7}));
    loot.push_back(Make({.type = CardType::Feat, .feat = 2}));
    // Gems stack by title, which gives "1x2 1x1" for two of 5 and one of 7.
    for (const char* const title : {"5 Gems", "7 Gems", "5 Gems"})
        loot.push_back(Make({.type = CardType::Gems, .title = title}));
    EXPECT_EQ(Describe(AllChestResultsDialog::GetCategorizedLoot(loot)),
        "0: 3x8 1x12 1x1 (2)\n1: 1x1 (1)\n2: 1x1 (1)\n3: 4x1 (1)\n4: 2x2 (1)\n5: 1x2 1x1 (1)\n");
    EXPECT_EQ(Describe(AllChestResultsDialog::GetCategorizedLoot({})), "");
    // Copies the list, because the dictionary it comes from is a temporary. The front stack is the
    // rare one: 8 cards of 5 gold make 40. The cards passed in must keep their own amounts, so the
    // sum can't be written into them.
    const auto gold = AllChestResultsDialog::GetCategorizedLoot(loot)[AllChestResultsCategory::Gold].LootAndCount;
    EXPECT_EQ(gold.front().first->AddGoldAmount, 40) << "of the whole stack";
    EXPECT_EQ(loot.back()->AddGoldAmount, 0);
    EXPECT_EQ(loot.front()->AddGoldAmount, 5) << "what is credited stays";
}

TEST_F(ChestSummary, PutsDuplicatesBesideTheNewItem)
{
    // StackOf has one entry per card, in the order given, and Counts one per stack. The two
    // equipped cards form stack 0, the disenchanted one of the same id follows as stack 1 although
    // it came first, and the gems move back to stack 2.
    const ChestLootStacks stacks({Make({.action = "disenchant", .id = 7}), Make({.type = CardType::Gems}),
        Make({.action = "equip", .id = 7}), Make({.action = "equip", .id = 7})});
    EXPECT_EQ(stacks.Counts, (std::vector<std::int32_t>{2, 1, 1}));
    EXPECT_EQ(stacks.StackOf, (std::vector<std::int32_t>{1, 2, 0, 0}));
}

}
