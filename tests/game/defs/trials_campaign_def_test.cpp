/*
 * Checks a trials campaign as it is read from JSON and then run: the party's damage bonus, the
 * boss's health going down, rewards, the player's own damage and messages. The campaign belongs to
 * a UserTrialsHandler and looks up heroes, effects and difficulties in the shared
 * OstvarsGameDataSet, which SetUp fills before a test reads its first record. Damage advances with
 * the frames the tests send, not with real time. Several tests read more than once, because a
 * record without a field can mean keeping the old value.
 */
#include "game/defs/campaigns/trials_campaign_def.h"

#include "base/clock.h"
#include "engine/core/enter_frame_manager.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_sending_stone_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_trials_handler.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

// Counts how often the event it is bound to has fired.
struct Watcher : base::Object {
    void Heard() { ++count; }
    int count = 0;
};

// The handler is declared before the campaign because the campaign is constructed from it; members
// are made in this order.
struct TrialsTest : testing::Test {
    Ref<UserTrialsHandler> handler = New<UserTrialsHandler>(UserData::Instance());
    Ref<TrialsCampaignDef> campaign = New<TrialsCampaignDef>(*handler);

    void SetUp() override
    {
        // The bonus is found by a chain: hero 1 names effect 5, its effect string adds 10 percent,
        // and the key of that string is capped at 20. Difficulty 3 gives the boss 25 health.
        OstvarsGameDataSet::Instance().ReadData(Json::Parse(R"({
            "effect_key_defines": [{"id": 1, "key": "assault_party_dps_mult", "param_names": "amount", "properties": {"effect_key_cap": 20}}],
            "effect_defines": [{"id": 5, "description": "$amount %", "effect_keys": [{"effect_string": "assault_party_dps_mult,10"}]}],
            "hero_defines": [{"id": 1, "name": "A", "properties": {"trials_effect_id": 5}}],
            "trials_role_defines": [{"id": 1}],
            "trials_difficulty_defines": [{"id": 3, "zhavarr_health": 25, "cost": [{"cost": "soft_currency"}]}]})")
                                                    .value(),
            true);
    }
    void Read(std::string_view text) { campaign->ReadData(Json::Parse(text).value()); }
};

TEST_F(TrialsTest, HeroesRaiseThePartysDamageUpToACap)
{
    // The second seat has a hero but no player's name, so it is open. Anna's hero alone gives 1 +
    // 10 / 100 = 1.1.
    Read(R"({"players": [{"name": "Anna", "hero_id": 1}, {"hero_id": 1}]})");
    EXPECT_DOUBLE_EQ(campaign->GetAssaultPartyDPSMult(), 1.1) << "open seats don't count";
    EXPECT_FALSE(campaign->AssaultPartyDPSMultAtCap());
    // With Bert in the second seat, the two heroes reach the cap of 20, and the multiplier stands
    // at 1.2.
    Read(R"({"players": [{"name": "Anna", "hero_id": 1}, {"name": "Bert", "hero_id": 1, "ilvls": 25}]})");
    EXPECT_DOUBLE_EQ(campaign->GetAssaultPartyDPSMult(), 1.2);
    EXPECT_TRUE(campaign->AssaultPartyDPSMultAtCap());
}

TEST_F(TrialsTest, DamageGrowsEachSecondUntilTheBossFalls)
{
    const auto watcher = New<Watcher>();
    // Bound before the first read, so a defeat reported at any point would be counted.
    campaign->OnZhavarrClientDefeated.Add(Bind<&Watcher::Heard>(watcher));
    // The active player index 4 is past the single player in the list, which must give no active
    // player rather than a read out of range.
    Read(R"({"difficulty_id": 3, "started": true, "ends_in": 60, "active_player_index": 4,
        "players": [{"name": "Anna", "dps": 10}]})");
    EXPECT_TRUE(campaign->ZhavarrCurrentHealth() == 25 && !campaign->ActivePlayer && !campaign->IsOver());
    auto& frames = engine::EnterFrameManager::Instance();
    frames.EnterFrame(0, 0); // the timer ignores it
    // Four seconds at 10 damage make 40. The boss's 25 health is used up in the third second, yet
    // damage goes on counting in the fourth, and the defeat must still be reported just once.
    for (int second = 0; second < 4; ++second) {
        frames.EnterFrame(0, 1);
        frames.EnterFrame(0, 0);
    }
    EXPECT_EQ(campaign->TotalZhavarrDamage, Quad(40));
    EXPECT_EQ(watcher->count, 1);
    // An empty record ends the time left but keeps the players.
    Read("{}");
    frames.EnterFrame(0, 1);
    EXPECT_EQ(campaign->TimeLeftWeek(), 0);
    EXPECT_EQ(campaign->Players.size(), 1u);
}

TEST_F(TrialsTest, ADefeatBringsOtherRewardsThanPromised)
{
    Read(R"({"rewards": [{"reward": "red_rubies", "amount": 250}, {"reward": "chest", "chest_type_id": 1}]})");
    EXPECT_EQ(campaign->Rewards.size(), 2u);
    // A new list replaces the two promised rewards instead of adding to them. The empty record
    // after it has no list and leaves that one reward in place.
    for (const std::string_view later : {R"({"rewards": [{"reward": "generic", "name": "7 Scales"}]})", "{}"}) {
        Read(later);
        ASSERT_EQ(campaign->Rewards.size(), 1u);
        EXPECT_EQ(campaign->Rewards.front()->Name, "7 Scales");
    }
}

TEST_F(TrialsTest, OwnDamageCountsByItsDigits)
{
    struct Case {
        int damage, dps;
    };
    // Damage adds one less than its number of digits to the bonus of 2: 0 adds nothing, 999 adds 2
    // and 1500 adds 3.
    for (const Case& c : {Case{0, 2}, Case{999, 4}, Case{1500, 5}}) {
        Read(R"({"players": [{"name": "Annabella Stone", "bonus_dps": 2, "trials_adventure_damage_done": )"
            + std::to_string(c.damage) + "}]}");
        EXPECT_EQ(campaign->ActivePlayer->DPS(), c.dps);
    }
    // The name is cut after 12 characters, "Annabella St", and dots mark the cut.
    EXPECT_EQ(campaign->CampaignName(), "Annabella St...'s Campaign");
}

TEST_F(TrialsTest, MessagesTellTheirAge)
{
    handler->LastSendingStoneRead = 1;
    // The clock runs in milliseconds and the handler's time in seconds, hence the division.
    handler->ReadTime = std::uint32_t(base::Clock::Now() / 1000);
    Read(R"({"sending_stone_messages": [{"seconds_ago": 86400}, {"seconds_ago": 7300}, {"seconds_ago": 3500},
        {"seconds_ago": 5}]})");
    std::vector<std::string> ages;
    // New messages are gathered before old ones, and the ages must then run from the latest to the
    // oldest, the reverse of the record. 5 seconds show as a full minute, 3500 as 58 minutes and
    // 7300 as 2 hours, with the rest dropped.
    for (const auto* list : {&campaign->NewSendingStones, &campaign->OldSendingStones})
        for (const TrialsSendingStoneDef* stone : *list)
            ages.push_back(stone->TimeAgo());
    EXPECT_THAT(ages, ElementsAre("1m", "58m", "2h", "1d"));
}

}
