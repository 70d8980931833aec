/*
 * Checks the stock of potions: the lists in which they appear, what using them takes away, and how
 * uses not yet saved are reconciled with the server's numbers. Every use gets a running number
 * after the last one saved, and a save lists the pending uses. Whenever the server gives a count,
 * the pending uses are subtracted from it, so a potion already drunk does not come back.
 */
#include "game/user/account/user_buff_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "tests/game/battle/battle_party.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

struct Potions : BattleParty {
    Potions()
    {
        Define(R"({"buff_defines": [
            {"id": 3, "name": "Small", "effect": "global_dps_multiplier_mult,50", "duration": 60},
            {"id": 34, "name": "Large", "effect": "global_dps_multiplier_mult,90", "duration": 700000},
            {"id": 40, "name": "Hidden", "duration": 60, "properties": {"dont_show_on_buff_panel": true}},
            {"id": 50, "name": "Other", "duration": 60},
            {"id": 1797, "name": "Moved", "duration": 60}]})");
        Begin({.heroes = {{.id = 1001}}});
        Read(7);
    }
    // lastUse is the highest use number the server has stored. The amounts are those of the
    // server, without any later use, and come both as text and as numbers.
    void Read(std::int32_t lastUse)
    {
        Json details = *Json::Parse(R"({"buffs": [{"buff_id": 3, "inventory_amount": "4"},
            {"buff_id": 34, "inventory_amount": 2}, {"buff_id": 40, "inventory_amount": 1},
            {"buff_id": 50, "inventory_amount": 1}, {"buff_id": 1797, "inventory_amount": 1},
            {"buff_id": 0, "inventory_amount": 1}]})");
        details.Set("last_buff_saved"_sym, lastUse);
        Handler().ReadData(details);
    }
    UserBuffHandler& Handler() const { return UserData::Instance().BuffHandler(); }
    static std::vector<std::int32_t> IDs(const std::vector<Ref<BuffDef>>& buffs)
    {
        std::vector<std::int32_t> ids;
        for (const Ref<BuffDef>& buff : buffs)
            ids.push_back(buff->ID);
        return ids;
    }
    std::string Uses() const
    {
        Json save;
        Handler().AddSaveData(save, false);
        return save["used_buffs"_sym].Write();
    }
};

}

TEST_F(Potions, AreShownInTheirOrder)
{
    // Potion 40 is hidden by its property, and the entry with ID 0 is ignored.
    EXPECT_THAT(IDs(Handler().BuffsForInventory()), testing::ElementsAre(3, 34, 1797, 50));
    // Potion 34 lasts 700000 seconds, just over eight days, and is left out.
    EXPECT_THAT(IDs(Handler().BuffsForTikkor()), testing::ElementsAre(3, 50, 1797)) << "none that lasts a week";
    // 4 + 2 + 1 + 1 + 1 = 9: the hidden potion counts here, the entry with ID 0 does not.
    EXPECT_EQ(Handler().GetNumInventoryBuffs(), 9);
    // Reserves three of the four small potions, so the shown amount is 4 - 3 = 1.
    Handler().BackgroundProgressPotionCache[2][3] = 3;
    EXPECT_EQ(Handler().InventoryBuffsByID()[3]->InventoryAmount(), 1);
    // More are reserved than the one in stock, so potion 50 disappears from the list.
    Handler().BackgroundProgressPotionCache[3][50] = 3;
    EXPECT_THAT(IDs(Handler().BuffsForInventory()), testing::ElementsAre(1797, 3, 34));
    EXPECT_EQ(Handler().GetInventoryAmount(3), 4) << "they are taken later";
    Handler().BackgroundProgressPotionCache.Clear();
}

TEST_F(Potions, AreTakenWhenTheyAreUsed)
{
    OstvarsGameController& controller = *Party().Controller();
    EXPECT_TRUE(Handler().UserActivateBuff(controller, 3, true, 2, true));
    EXPECT_EQ(Handler().GetInventoryAmount(3), 2);
    ASSERT_TRUE(Party().BuffHandler().GetActiveBuff(3));
    EXPECT_TRUE(Party().GetActiveCampaignData().EffectKeys().HasEffect(
        "global_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents));
    EXPECT_TRUE(Handler().UseBuffWithoutActivating(50));
    // There was only one, so the second use is refused and gets no number; the save below ends at
    // 10.
    EXPECT_FALSE(Handler().UseBuffWithoutActivating(50));
    EXPECT_EQ(Handler().LastBuffUsedID(), 50);
    // The last saved use was 7, so the two small potions are uses 8 and 9, and potion 50 is use
    // 10.
    EXPECT_EQ(Uses(), R"([{"id":"8","buff_id":"3"},{"id":"9","buff_id":"3"},{"id":"10","buff_id":"50"}])");
    // The server now knows use 8 but not 9, so one is taken from its count: 4 - 1 = 3. Numbering
    // goes on at 11, after the uses still pending.
    Read(8); // before the other uses were saved
    EXPECT_EQ(Handler().GetInventoryAmount(3), 3);
    EXPECT_TRUE(Handler().UseBuffWithoutActivating(3));
    EXPECT_THAT(Uses(), testing::EndsWith(R"({"id":"11","buff_id":"3"}])"));
    // Asking for three with two left returns false, yet the two are used up.
    EXPECT_FALSE(Handler().UserActivateBuff(controller, 3, true, 3, false)) << "there are two";
    EXPECT_EQ(Handler().GetInventoryAmount(3), 0);
}

TEST_F(Potions, StayUsedWhenTheServerTellsItsCount)
{
    ASSERT_TRUE(Handler().UseBuffWithoutActivating(3));
    // Called for its effect: writing the save marks the first use as on its way, while the next
    // one is not part of it.
    Uses(); // a save leaves
    ASSERT_TRUE(Handler().UseBuffWithoutActivating(3));
    Handler().SetBuffInventoryCount(3, 9);
    // Both uses are still unconfirmed: 9 - 2 = 7.
    EXPECT_EQ(Handler().GetInventoryAmount(3), 7) << "it knows of neither use";
    // Confirms only the use that was in the save, so the next count loses one: 8 - 1 = 7.
    Handler().SaveFinished({});
    Handler().SetBuffInventoryCount(3, 8);
    EXPECT_EQ(Handler().GetInventoryAmount(3), 7) << "the second came after the save";
    Handler().AddBuffInventory(3, 1);
    EXPECT_EQ(Handler().GetInventoryAmount(3), 8);
    // One use is still pending, but the amount stops at 0 instead of becoming -1.
    Handler().SetBuffInventoryCount(3, 0);
    EXPECT_EQ(Handler().GetInventoryAmount(3), 0);
}
