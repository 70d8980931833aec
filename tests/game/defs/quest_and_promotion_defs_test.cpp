/*
 * Parses small JSON records into quest, promotion and referral reward definitions and checks the
 * fields that come out, above all what absent, null or bad entries turn into. Most records go
 * through Read, which fills a new definition with one ReadData call, while promotions take their
 * record in the constructor. Monsters are found through the shared OstvarsGameDataSet, so they
 * have to be loaded before the quest that names them. Warnings gather in base::Log until
 * TakeWarnings hands them over for comparison.
 */
#include "base/log.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/features/promotion_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/features/referral_reward_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "tests/game/defs/read_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;
using testing::Pair;

namespace
{

TEST(QuestDef, ReadsItsKind)
{
    using enum QuestTypes;
    // A record without a type gives the same kind as type 0.
    const std::pair<std::string_view, QuestTypes> cases[] = {{"{}", Collect}, {R"({"type": 0})", Collect},
        {R"({"type": 2})", Kill}, {R"({"type": 4})", CollectFromMonster}, {R"({"type": 5})", KillStaticMonsters}};
    for (const auto& [record, type] : cases)
        EXPECT_EQ(Read<QuestDef>(record)->QuestType, type) << record;
    // The goal amount takes the place of AMOUNT in the description, so 8 gives "Defeat 8". No
    // progress sentence is given, so the expected one is a default.
    const auto quest = Read<QuestDef>(R"({"description": "Defeat AMOUNT", "goal_amount": 8, "goal_graphic_id": 3,
        "properties": {"monster_ids": [4]}})");
    EXPECT_EQ(quest->DefaultQuestDesc(), "Defeat 8");
    EXPECT_EQ(quest->ProgressSentence, "Enemies Defeated");
    EXPECT_TRUE(quest->QuestItemGraphic == 3 && quest->MonsterIDs.Contains(4));
}

TEST(QuestDef, CollectsFromMonsters)
{
    auto& definitions = OstvarsGameDataSet::Instance();
    definitions.ReadData(
        Json::Parse(R"({"monster_defines": [{"id": 4, "name": "Rat", "properties": {}}]})").value(), true);
    MonsterDef* const rat = definitions.GetMonsterDefByID(4);
    // Each entry holds a monster id and a number. "4,10" becomes the pair of the Rat and 10;
    // monster 9 was not loaded here, so "9,3" is dropped with a warning instead of leaving a null
    // monster in the list.
    const auto given = Read<QuestDef>(R"({"type": 4, "properties": {"given_monsters": ["4,10", "9,3"]}})");
    EXPECT_THAT(given->GivenMonsters, ElementsAre(Pair(rat, 10)));
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre("Given monster 9,3 not read"));

    const auto quest = New<QuestDef>();
    // Reading the same record twice must still leave one monster to collect, so a second read may
    // not append to the first.
    for (int time = 0; time < 2; ++time)
        quest->ReadData(Json::Parse(R"({"type": 4, "properties": {"spawn_range": "35",
            "monster_choices": [{"monster_id": 4, "quest_drop": 7}]}})")
                .value());
    // The range text holds a single number, 35, and the upper end comes out as 200.
    EXPECT_THAT(quest->MonsterToCollectSpawnRange, Pair(35, 200));
    ASSERT_EQ(quest->MonstersToCollect.size(), 1u);
    EXPECT_EQ(quest->MonstersToCollect[0]->Properties.Read("quest_drop"_sym, 0), 7);
    // The drop belongs to this quest's monster alone. Written to the shared Rat, it would show up
    // wherever else that definition is used.
    EXPECT_FALSE(rat->Properties.Has("quest_drop"_sym));
}

TEST(PromotionDef, EndsUnlessItsDateIsNull)
{
    const auto read = [](std::string_view record) { return New<PromotionDef>(Json::Parse(record).value()); };
    // An absent end date and a null one differ: the first gives year 1, the second year 9999.
    EXPECT_EQ(read("{}")->EndTime.year, 1);
    EXPECT_EQ(read(R"({"end_date": null})")->EndTime.year, 9999);
    EXPECT_EQ(read(R"({"end_date": "2026-05-01 12:00:00"})")->EndTime.month, 5);
    EXPECT_TRUE(read("{}")->ForRareChest());
    const auto promotion = read(R"({"properties": {"shop": {"hero_purchase": 3, "loot_id": 77},
        "notification": {"type": "offer", "priority": 4}}})");
    EXPECT_TRUE(promotion->ForHeroChest() && !promotion->ForRareChest() && promotion->PromoLoot.empty());
    EXPECT_EQ(promotion->NotificationDef->Priority, 4);
}

TEST(ReferralRewardDef, NeedsListsOfOneLength)
{
    const auto good = Read<ReferralRewardDef>(R"({"id": 1, "expiry_in_seconds": 60, "reward_requirements": [[{}], null],
        "reward_descriptions": ["a", "b"], "rewards": [[{}, {}], [{}]], "properties": {"max_referrals": 5}})");
    ASSERT_EQ(good->Rewards.size(), 2u);
    EXPECT_TRUE(good->Rewards[0].Rewards.size() == 2 && good->Rewards[1].Description == "b");
    EXPECT_TRUE(good->MaxReferrals == 5 && good->GetTimeLeft() > 50);

    // Two requirements and two rewards but one description: the whole setup is refused, so even
    // max_referrals, which is fine by itself, stays 0.
    const auto bad = Read<ReferralRewardDef>(R"({"reward_requirements": [[], []], "reward_descriptions": ["a"],
        "rewards": [[], []], "properties": {"max_referrals": 5}})");
    EXPECT_TRUE(bad->Rewards.empty() && bad->MaxReferrals == 0);
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre("Referral reward not set up properly."));
}

}
