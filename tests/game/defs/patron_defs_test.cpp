/*
 * Checks a patron's state as it follows from its definition, the server's user data and local
 * purchases. SetUp reads a small set of tables and gives each test its own copy of patron 1, and
 * Read applies user data to that copy. The tests then cover locked patrons, the prices and limits
 * of perks and shop items, and the timers that run down with the frames.
 */
#include "engine/core/enter_frame_manager.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_shop_item_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

struct PatronTest : testing::Test {
    Ref<PatronDef> patron;

    void SetUp() override
    {
        auto& definitions = OstvarsGameDataSet::Instance();
        definitions.ReadData(Json::Parse(R"({
            "patron_defines": [{"id": 1, "name": "Blot", "currency_name": "Coin", "max_level": 2,
                "restrictions_text": {"1": "easy", "2": "hard"}, "game_changes": {"1": [{"type": "a"}]},
                "unlock_requirements": [{"condition": "total_influence", "influence": 5}]}],
            "patron_perk_defines": [{"id": 1, "patron_id": 1, "tier_id": 1, "levels": 3,
                "cost": {"base_cost": 10, "scaling": 1.5}}],
            "patron_perk_tier_defines": [{"id": 1, "patron_id": 1, "tier_id": 1}, {"id": 2, "patron_id": 2}],
            "patron_shop_item_defines": [{"id": 4, "patron_id": 1, "order": 9}, {"id": 5, "order": 1}]})")
                                 .value(),
            true);
        // A copy takes the user data, so the definition in the shared set stays as it was read.
        patron = definitions.GetPatronDefByID(1)->Copy();
    }
    void Read(std::string_view text) { patron->ReadUserData(Json::Parse(text).value()); }
};

TEST_F(PatronTest, TheServerJudgesRequirementsOfALockedOne)
{
    // The record gives neither value: the short name falls back to the name, and the plural is
    // "Coin" with an s.
    EXPECT_TRUE(patron->ShortName == "Blot" && patron->CurrencyNamePlural == "Coins");
    // An unlocked value of 2 does not count as unlocked, and then the tier is ignored and stays 0.
    // A single false among the requirements is enough to fail them.
    Read(R"({"unlocked": 2, "tier": 1, "meets_requirements": [false, true]})");
    EXPECT_TRUE(!patron->Unlocked() && patron->Tier == 0 && !patron->UnlockRequirementsMet());
    Read(R"({"meets_requirements": [true]})");
    // CanUnlock goes by the server's answer here, so it manages without a user.
    EXPECT_TRUE(patron->UnlockRequirementsMet() && patron->CanUnlock(nullptr));
    EXPECT_TRUE(patron->ActiveTierGameChange().empty());
}

TEST_F(PatronTest, SellsPerksAndItems)
{
    Read(R"({"unlocked": 1, "tier": 1, "influence_current_amount": 14, "next_shop_reset": 0,
        "progress_bars": [{"id": "perks_unlocked", "count": 1, "goal": 4}],
        "shop_items": {"4": {"available": true, "available_amount": 1}, "7": {}, "5": {}}})");
    EXPECT_EQ(patron->ActiveTierGameChange().size(), 1u);
    // The restriction texts count from 1 and the tiers from 0, so tier 1 shows text "2". The game
    // changes are keyed by the tier itself.
    EXPECT_EQ(patron->GetRestrictionsString("- "), "- hard");
    EXPECT_EQ(patron->PerkTierNumber(), 1);

    const auto perk = OstvarsGameDataSet::Instance().PatronPerkDefines()[0]->Copy();
    // The first level costs 10 and 14 are there. The second costs 10 * 1.5 = 15, which is too much
    // until the amount is raised.
    EXPECT_TRUE(patron->CanPurchasePerk(*perk));
    perk->ReadUserData(Json::Parse(R"({"level": 1})").value());
    EXPECT_EQ(perk->PurchaseCost(), 15);
    EXPECT_FALSE(patron->CanPurchasePerk(*perk)) << "too dear";
    patron->InfluenceCurrentAmount = 1000;
    EXPECT_TRUE(patron->CanPurchasePerk(*perk));
    perk->Level = 3;
    EXPECT_FALSE(patron->CanPurchasePerk(*perk)) << "has all levels";
    EXPECT_FALSE(patron->CanPurchasePerkTier(2));
    // A purchase moves the progress bar at once, from 1 to 2 of 4, without new data from the
    // server.
    patron->PerkPurchased();
    EXPECT_EQ(patron->GetProgress()[0]->Percent, 0.5f);

    // Item 7 has no definition and is left out. The rest are sorted by "order", so item 5 with 1
    // comes before item 4 with 9.
    ASSERT_EQ(patron->ShopItems.size(), 2u);
    PatronShopItemDef& item = *patron->ShopItems[1];
    EXPECT_EQ(item.ID, 4);
    // Buying the last one also ends the item's availability, but only on the patron's own copy.
    item.Purchase();
    EXPECT_TRUE(!item.Available && item.AvailableAmount == 0);
    EXPECT_FALSE(OstvarsGameDataSet::Instance().GetPatronShopItemDefByID(4)->Available);
}

TEST_F(PatronTest, ItsWeekIsTheServers)
{
    Read(R"({"unlocked": 1, "next_shop_reset": 100, "next_free_play_reset": 200})");
    for (const float gameTime : {0.f, 50.f}) // new timers ignore their first pass
        engine::EnterFrameManager::Instance().EnterFrame(gameTime, gameTime / 10);
    // The second argument of EnterFrame counts, not the game time: the passes bring 0 and 5
    // seconds, so 100 becomes 95.
    EXPECT_EQ(patron->NextShopReset.TimeLeft(), 95);
    EXPECT_EQ(patron->NextFreeplayReset.TimeLeft(), 195);
    engine::EnterFrameManager::Instance().EnterFrame(1, 100);
    EXPECT_EQ(patron->NextShopReset.TimeLeft(), 0) << "how long the next one lasts, only the server knows";
}

}
