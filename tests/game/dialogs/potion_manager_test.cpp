/*
 * Defines a few potions and checks how they are sorted into groups, what a group's row says about
 * the active ones and how the row scrolls when it holds too many. The groups come from the tags in
 * the definitions and are shared by all callers, so they have to follow when definitions are
 * loaded again. The row item is set up repeatedly with Init and then Layout, as its contents and
 * its room can both change.
 */
#include "engine/display/drawable_button.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/features/potion_group_item.h"
#include "game/dialogs/features/potion_inventory_item.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

class PotionGroups : public BattleParty
{
protected:
    PotionGroups()
    {
        Logs = false;
        // "Tea" has the tags of two groups, and "Old Tea" is marked as legacy, which has to keep
        // it out of them all.
        Define(R"({"buff_defines": [
            {"id": 1, "name": "Rare Tea", "rarity": 3, "duration": 90, "tags": ["potion", "duration", "dps"],
                "effect": "global_dps_multiplier_mult,100", "properties": {"inventory_graphic_id": 1}},
            {"id": 2, "name": "Tea", "rarity": 1, "duration": 3700, "tags": ["potion", "duration", "dps", "gold"],
                "effect": "global_dps_multiplier_mult,50", "properties": {"inventory_graphic_id": 1}},
            {"id": 3, "name": "Old Tea", "rarity": 1, "duration": 90, "tags": ["potion", "duration", "dps", "legacy"],
                "effect": "global_dps_multiplier_mult,50"}]})");
        Begin({.heroes = {{.id = 1001}}});
        UserData::Instance().BuffHandler().ReadData(*Json::Parse(
            R"({"buffs": [{"buff_id": 1, "inventory_amount": 2}, {"buff_id": 2, "inventory_amount": 1}]})"));
    }
};

TEST_F(PotionGroups, HoldThePotionsOfTheirKindTheRarestLast)
{
    const std::vector<BuffGroupDef>& groups = PotionManagerDialog::AllBuffGroups();
    ASSERT_EQ(groups.size(), 7u);
    // Sorted by rarity, not by id: potion 2 has rarity 1 and comes before potion 1 with rarity 3.
    EXPECT_THAT(groups[0].BuffIDs, testing::ElementsAre(2, 1));
    EXPECT_THAT(groups[1].BuffIDs, testing::ElementsAre(2));
    // Potion 2 is in the first two groups, and the search has to give the second of them.
    EXPECT_EQ(PotionManagerDialog::GetBuffGroupForBuffId(2), &groups[1]);
    EXPECT_EQ(PotionManagerDialog::GetBuffGroupForBuffId(3), nullptr);
    EXPECT_EQ(PotionManagerDialog::GetBuffGroupForFamiliarAssignment(6), &groups[6]);
    // The seven groups have the indices 0 to 6, so 7 is just past the end and gives null.
    EXPECT_EQ(PotionManagerDialog::GetBuffGroupForFamiliarAssignment(7), nullptr);

    // Potion 1 loses its "dps" tag and with it its place in the group, so groups kept from the
    // earlier definitions would be wrong.
    Define(R"({"buff_defines": [{"id": 1, "tags": ["potion"]}]})");
    LoadDefinitions();
    EXPECT_THAT(PotionManagerDialog::AllBuffGroups()[0].BuffIDs, testing::ElementsAre(2));
}

TEST_F(PotionGroups, TellWhatTheirPotionsDoTogether)
{
    const auto group = New<PotionGroupItem>();
    root->addChild(group);
    const auto shown = [&] {
        group->Init(Party(), PotionManagerDialog::AllBuffGroups()[0]);
        group->Layout({794, 90}, 2);
        return ShownTexts(*group);
    };
    EXPECT_THAT(shown(), testing::HasSubstr("No Active Potions"));
    for (const std::int32_t id : {1, 2})
        UserData::Instance().BuffHandler().UserActivateBuff(*Party().Controller(), id, true, 1, true);
    // The effects multiply: +100% and +50% make 2 * 1.5 = 3, which is shown as 200% more, where a
    // sum would give 150%. The 90 seconds read 1:30, and 3700 seconds read 1h 1m with the rest
    // dropped.
    EXPECT_THAT(shown(),
        testing::AllOf(testing::HasSubstr("200%"), testing::HasSubstr("1:30"), testing::HasSubstr("1h 1m"),
            testing::Not(testing::HasSubstr("No Active"))));
    Party().BuffHandler().GetActiveBuff(1)->RemainingTime = 30;
    // Brings the times up to date without setting up the whole row again.
    group->UpdateTimes();
    EXPECT_THAT(ShownTexts(*group), testing::HasSubstr("0:30"));
    group->Clear();
}

// A server may have fifty kinds, while the row has room for six.
TEST_F(PotionGroups, ScrollWhatTheirRowHasNoRoomFor)
{
    // A copy, since the shared group must keep its own potions. It gets 25 pairs, which makes 50
    // entries.
    BuffGroupDef many = PotionManagerDialog::AllBuffGroups()[0];
    many.BuffIDs.clear();
    for (std::int32_t i = 0; i < 25; ++i)
        many.BuffIDs.insert(many.BuffIDs.end(), {1, 2});
    const auto group = New<PotionGroupItem>();
    root->addChild(group);
    group->Init(Party(), many);
    group->Layout({794, 90}, 6);
    const auto inView = [&] {
        std::vector<std::string> names;
        for (const PotionInventoryItem* const potion : group->ShownPotions()) {
            // Six places of 78 end at the right edge of the row, so potions have to lie between
            // 326 and 794. Each is 70 wide.
            EXPECT_GE(potion->ScreenX(), 794 - 6 * 78);
            EXPECT_LE(potion->ScreenX() + 70, 794);
            names.emplace_back(potion->Name());
        }
        return names;
    };
    EXPECT_THAT(inView(), testing::ElementsAre("Rare Tea", "Tea", "Rare Tea", "Tea", "Rare Tea"));

    auto* const arrows = dynamic_cast<engine::LeftRightButtons*>(group->ShownPotions()[0]->TipBeside.Get());
    ASSERT_TRUE(arrows);
    EXPECT_FALSE(arrows->LeftButton().Enabled());
    // Each click moves on by the five potions in view, so nine clicks lead to the entries 45 to
    // 49. Counted from 0 the odd ones are "Tea", which is why the view starts with it.
    for (int i = 0; i < 9; ++i)
        arrows->RightButton().OnClick();
    // Gives the scrolling time to come to rest before the positions are checked.
    Run(1);
    EXPECT_THAT(inView(), testing::ElementsAre("Tea", "Rare Tea", "Tea", "Rare Tea", "Tea"));
    EXPECT_FALSE(arrows->RightButton().Enabled());

    // The next definitions may have few kinds.
    group->Init(Party(), PotionManagerDialog::AllBuffGroups()[0]);
    group->Layout({794, 90}, 2);
    EXPECT_EQ(group->ShownPotions().size(), 2u);
    // Two potions fit without scrolling, so they have to be placed in the group itself again.
    EXPECT_EQ(group->ShownPotions()[0]->Parent(), group);
    group->Clear();
}

}
