/*
 * Plays the demo account against a play server through client requests, then checks what the
 * game's user data and definition objects make of the answers. Requests act on the server; the
 * handlers in UserData follow only when an answer is read into them, so the tests send their
 * requests, call Read(), and then look. UserData, the game data set and Game are singletons that
 * outlive a test, which is why the fixture loads the definitions and clears the game instances
 * anew for each one. Some tests hold references across a second Read() and so also check that
 * objects are updated in place.
 */
#include "base/codec.h"
#include "base/text.h"
#include "game/app/game.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_results.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/play_history_def.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/cost.h"
#include "game/defs/features/layout_def.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/tikkor_flow.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_stream_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/stats/challenge_set.h"
#include "tests/game/battle/battle_party.h"
#include "tests/playserver/client.h"

namespace game
{

// An account on the play server with the demo's features, as the game reads it.
struct DemoAccount : BattleParty {
    struct Server : playserver::PlayServerTest {
        // GoogleTest declares TestBody as pure virtual, so without this empty body Server would be
        // abstract and could not be a member. The framework runs DemoAccount and not this inner
        // object, so it calls neither SetUp nor TearDown on it.
        void TestBody() override { }
        using PlayServerTest::Pass;
        using PlayServerTest::port;
    };

    DemoAccount()
    {
        // By now the base class and all members are built, so the server has its port and the
        // client has been given it. The definitions are loaded and old game instances dropped
        // before the client starts to play, so that nothing from an earlier test is left when the
        // account is read.
        UseDemoContent();
        LoadDefinitions();
        Game::Instance().ClearGameInstances();
        client.Play();
    }
    void Read()
    {
        // Tests call this again after a batch of requests, as handlers keep showing the state of
        // the last call until then. References taken from the handlers before a repeated call are
        // used after it too.
        client.Play();
        user.ReadUserData(client.Ask("getuserdetails", {{"instance_key", "-2"}}));
    }
    // Does an adventure as far as the area, for a patron or nobody.
    void Walk(const char* adventure, const char* area, const char* patron = "0")
    {
        // The reset before the objective leaves whatever the party was doing, and the one at the
        // end closes the adventure at the area just saved. Each call therefore makes two resets,
        // which ReadsItsJournal counts on.
        client.Ask("softreset", {{"game_instance_id", "1"}});
        client.Ask("setcurrentobjective",
            {{"game_instance_id", "1"}, {"adventure_id", adventure}, {"patron_id", patron}, {"patron_tier", "1"}});
        // The area is pasted into the JSON without quotes, so it has to be the text of a plain
        // number, such as "51".
        client.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )", area, "}]}"));
        client.Ask("softreset", {{"game_instance_id", "1"}});
    }

    // Members are built in the order they are declared, and the client takes the port from the
    // server, so the server must stay first. They are destroyed in reverse, so the client goes
    // while the server still exists.
    Server server;
    playserver::Client client{server.port};
    UserData& user = UserData::Instance();
};

TEST_F(DemoAccount, KnowsItsPatrons)
{
    Read();
    const UserPatronHandler& patrons = user.PatronHandler();
    ASSERT_EQ(patrons.AllPatrons().size(), 3u);
    // Bound before the walks and used again after the second Read(), so the patron has to be
    // filled in place. A handler that made new patrons on each read would leave this reference
    // behind.
    PatronDef& blot = *patrons.GetPatronByID(1);
    EXPECT_TRUE(!blot.Unlocked() && !blot.UnlockRequirementsMet());
    Walk("9001", "51");
    Walk("9002", "51");
    client.Ask("unlockpatron", {{"patron_id", "1"}});
    // Walked for patron 1, unlike the two walks above, so it has to come after the unlock. The
    // influence and perk tier below are read after this one adventure.
    Walk("9001", "71", "1");
    Read();
    EXPECT_TRUE(blot.Unlocked());
    EXPECT_EQ(blot.InfluenceCurrentAmount, 500);
    EXPECT_EQ(blot.PerkTierNumber(), 3);
    EXPECT_EQ(blot.ShopItems.size(), 3u);
    EXPECT_TRUE(blot.ShopItems[0]->CanPurchase());
    EXPECT_EQ(patrons.GetPatronPerks(1).size(), 6u);
    EXPECT_TRUE(blot.CanPurchasePerk(*patrons.GetPatronPerks(1)[0]));
    const ChallengeSet* const errands = user.ChallengeHandler().GetChallengeSetByID(1);
    // ASSERT ends the test on a null pointer, where EXPECT would go on to dereference it in the
    // next lines.
    ASSERT_TRUE(errands && errands->Active());
    EXPECT_EQ(errands->GetChallengesByWeek(1).size(), 4u);
    EXPECT_TRUE(errands->GetChallengesByWeek(1)[0]->IsActive());
}

// A game that is left open gets them with the account, in the place of those that dialogs point at.
TEST_F(DemoAccount, TakesOverNewDefinitions)
{
    Read();
    const UserPatronHandler& patrons = user.PatronHandler();
    const UserHeroHandler& heroes = user.HeroHandler();
    // This and the next two references are taken before the new definitions arrive and are not
    // fetched again. The checks at the end pass only if the new values are written into these very
    // objects.
    const PatronDef& blot = *patrons.GetPatronByID(1);
    const ResetUpgradeDef& blessing = *user.ResetUpgradeHandler().ResetTierDefs()[0]->UpgradeDefs[0];
    const Cost& flasks = OstvarsGameDataSet::Instance().TrialsDifficultyDefines()[0]->CostOptions.at(0);
    // The records are partial: patron 1 brings only a name, while patron 9 and hero 1099 are
    // added. The upgrade's ID is taken from the object itself, so the record fits whichever
    // upgrade stands first in the first tier.
    const std::string changes = base::Concat(R"({"patron_defines": [{"id": 1, "name": "Lady Blot"}, {"id": 9}],
        "hero_defines": [{"id": 1001, "seat_id": 3}, {"id": 1099, "seat_id": 14}],
        "attack_defines": [{"id": 3001, "name": "Lock the Door"}],
        "trials_difficulty_defines": [{"id": 1, "cost": [{"difficulty_token_id": "normal", "count": 7}]}],
        "reset_upgrade_defines": [{"id": )",
        blessing.ID, R"(, "name": "More Lamps"}]})");
    OstvarsGameDataSet::Instance().ReadData(*Json::Parse(changes), true);
    // The definitions go into the data set first and the account is read afterwards, so the
    // handlers meet the new patron and heroes during this read.
    Read();
    EXPECT_EQ(blot.Name, "Lady Blot");
    EXPECT_TRUE(patrons.GetPatronByID(9));
    EXPECT_EQ(blessing.Name, "More Lamps");
    // This refers to an entry inside the difficulty's cost options, so the new cost has to be
    // written over the old entry, its "count" of 7 becoming the Amount.
    EXPECT_EQ(flasks.Amount, 7);
    Hero* const hedda = heroes.GetHeroByID(1001);
    // A hero who changes seats must leave the old seat's list and stand in the new one exactly
    // once. Counting, rather than searching, also catches a hero listed twice.
    EXPECT_EQ(std::ranges::count(heroes.GetHeroesOwnedBySeatID(1), hedda), 0);
    EXPECT_EQ(std::ranges::count(heroes.GetHeroesOwnedBySeatID(3), hedda), 1);
    EXPECT_EQ(hedda->BaseAttack()->Name, "Lock the Door");
    EXPECT_TRUE(heroes.GetHeroByID(1099));
    // The highest seat follows from the new hero 1099, who sits in seat 14.
    EXPECT_EQ(heroes.MaxSeat(), 14);
}

TEST_F(DemoAccount, CanFinishTheRoadForItselfAndForAPatron)
{
    Read();
    // The answers below are read into a copy, so the campaign in the shared data set is not the
    // object that gets filled with this account's progress.
    const Ref<CampaignDef> road = OstvarsGameDataSet::Instance().GetCampaignDefByID(901)->Copy();
    const auto walkAll = [&](std::int32_t patron) {
        // Each round asks the server for the campaign, then walks every adventure that is open and
        // not yet done. An adventure opened by a walk shows up only in the next round's answer, so
        // the rounds go on until one adds nothing.
        for (std::size_t before = 0;;) {
            const Json answer = client.Ask("getcampaigndetails", {{"game_instance_id", "1"}});
            road->ReadUserData(*playserver::FindRecord(answer["campaigns"_sym], "campaign_id"_sym, 901));
            const std::vector<std::int32_t>& done = road->GetCompletedAdventureIDs(patron, 1);
            // Holds the last count plus one, so that the starting 0 cannot match even when nothing
            // is done. With counts of 0, 2 and 2, the comparisons are 0 with 1, 1 with 3, and 3
            // with 3, which ends the loop.
            if (std::exchange(before, done.size() + 1) == done.size() + 1)
                return road->GetCampaignProgress(patron);
            for (const Ref<AdventureDef>& adventure : road->Adventures()) {
                // Only the walk itself falls back to nobody. Whether the adventure is available or
                // completed is still asked for the patron whose road this is.
                const std::int32_t sent = adventure->IsPatronEligible() ? patron : 0; // as the map does
                if (road->IsAdventureAvailable(adventure->ID, patron, 1)
                    && !road->IsAdventureCompleted(adventure->ID, patron, 1))
                    Walk(std::to_string(adventure->ID).c_str(), "301", std::to_string(sent).c_str());
            }
        }
    };
    EXPECT_EQ(walkAll(0), 1);
    // The patron's round comes second because a fresh account does not meet the unlock
    // requirements, as KnowsItsPatrons checks.
    client.Ask("unlockpatron", {{"patron_id", "1"}});
    EXPECT_EQ(walkAll(1), 1);
}

TEST_F(DemoAccount, SeesEventsGatesAndTrials)
{
    Walk("9001", "51");
    // The clock is moved on before Read(), so that the events, gates and trials are read as they
    // stand 18 days later.
    server.Pass(18 * 86'400); // a Monday, on which Soup Week begins
    Read();
    const SpecialEventHandler* const soup = user.SpecialEvents().GetActiveEvent();
    ASSERT_TRUE(soup && soup->Campaign && soup->EventToken);
    EXPECT_TRUE(!soup->Years[0]->Unlocked && soup->Years[1]->Unlocked);
    EXPECT_EQ(soup->Years[1]->Objectives.size(), 3u);
    EXPECT_EQ(soup->Years[1]->Heroes.size(), 1u);
    // Whole days: the division drops the part of a day already gone, so 13 means at least 13 and
    // less than 14 days left.
    EXPECT_EQ(soup->TimeLeft() / 86'400, 13);

    const UserTimeGateHandler& gates = user.TimeGateHandler();
    ASSERT_EQ(gates.AvailableGates().size(), 3u);
    EXPECT_EQ(gates.AvailableGates()[0]->ValdrunName(), "Greta");
    EXPECT_TRUE(gates.AvailableGates()[0]->GetAdventureDef());
    EXPECT_EQ(gates.AvailableGates()[0]->Rewards.size(), 3u);
    EXPECT_TRUE(gates.ResetCurrency());

    const UserTrialsHandler& trials = user.TrialsHandler();
    EXPECT_EQ(trials.Roles().size(), 5u);
    EXPECT_EQ(trials.Difficulties().size(), 4u);
    EXPECT_TRUE(trials.NeedsUsername());
    EXPECT_EQ(trials.GetDifficultyTokenCount("normal"_sym), 3);
    EXPECT_EQ(trials.GetDifficultyRewards(*trials.Difficulties()[0]).size(), 2u);
    // The campaign is opened before a role is picked in it, and both happen on the server, so
    // ActiveCampaign() is looked at only after the next Read().
    client.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}});
    client.Ask("trialspickrolehero", {{"role_id", "1"}, {"hero_id", "1001"}, {"cost_choice", "0"}});
    Read();
    ASSERT_TRUE(trials.ActiveCampaign());
    EXPECT_TRUE(trials.ActiveCampaign()->ActivePlayer->Chosen());
    // The pick makes this account's own player ready, but the party as a whole is not, so the two
    // questions must give different answers.
    EXPECT_TRUE(trials.ActiveCampaign()->IsCurrentPlayersReady());
    EXPECT_FALSE(trials.ActiveCampaign()->IsAllPlayersReady());
}

TEST_F(DemoAccount, TakesPartInTheSeason)
{
    Walk("9001", "51");
    Read();
    const UserSeasonsHandler& seasons = user.SeasonsHandler();
    const UserSeasonData* const season = seasons.GetUserDataForActiveSeason();
    ASSERT_TRUE(season);
    EXPECT_EQ(season->Level, 1);
    EXPECT_TRUE(season->TimeToEnd.Active());
    EXPECT_EQ(seasons.GetRewards(6, RewardQueryFlags::NormalTrack).size(), 31u);
    // At level 1 the first of these two rewards is open and the second is still locked, which
    // checks both sides of the boundary.
    EXPECT_FALSE(seasons.GetUserSeasonRewardData(601)->IsLocked());
    EXPECT_TRUE(seasons.GetUserSeasonRewardData(602)->IsLocked());
    const ChallengeSet* const quests = seasons.GetChallengeSetForActiveSeason();
    ASSERT_TRUE(quests);
    // Counts only challenges that are active now, so the numbers below are those open at this
    // point of the season and not all that it holds.
    const auto count = [&](SeasonChallengeType type) {
        return std::ranges::count_if(quests->ChallengesByID,
            [=](const auto& one) { return one.value->GetSeasonChallengeType() == type && one.value->IsActive(); });
    };
    EXPECT_EQ(count(SeasonChallengeType::Daily), 3);
    EXPECT_EQ(count(SeasonChallengeType::Milestone), 4);
    EXPECT_EQ(count(SeasonChallengeType::Weekly), 11);
    EXPECT_GT(seasons.GetTimeToNextChallengeWeek(6), 0);
    ASSERT_TRUE(seasons.GetSeasonResetCurrencyDef(6));
    EXPECT_TRUE(seasons.GetSeasonResetCurrencyDef(6)->ConvertToAll);
}

TEST_F(DemoAccount, FindsTheShopFull)
{
    Read();
    UserShopHandler& shop = user.ShopHandler();
    EXPECT_TRUE(shop.FreeClaimAvailable());
    const Json answer = client.Ask("getshop");
    // One answer feeds both handlers, so deals and shop items describe the same moment.
    user.PackageDealsHandler().ReadData(answer);
    shop.ReadData(answer);
    for (const std::string_view category : {"recommend", "chest", "gem", "premium", "corrupted_gem"}) {
        EXPECT_TRUE(OstvarsGameDataSet::Instance().GetShopCategoryByName(category)) << category;
        const std::vector<ShopItemDef*> items = shop.GetItems(category);
        EXPECT_FALSE(items.empty()) << category;
        for (ShopItemDef* const item : items) {
            const ShopDisplayItemDef& display = shop.GetItemDisplay(*item, category, "preview", 0);
            EXPECT_TRUE(display.ShowTitle && !item->Name.empty() && item->GraphicID > 0) << item->Key();
            // Each item needs some way to be had: a free claim, a price, or items the user holds.
            // An item with none of these would be a dead entry in the shop.
            EXPECT_TRUE(display.ShowClaim || !item->Prices.empty() || !item->UserItems.empty()) << item->Key();
        }
    }
    const std::vector<std::string> skins = {"skin"};
    // The extra list narrows the category to the items that fit "skin".
    EXPECT_EQ(shop.GetItems("gem", skins).size(), 2u);
}

TEST_F(DemoAccount, OwnsWhatItWasGiven)
{
    client.Ask("purchasefreepremiumitem", {{"premium_item_id", "101"}}); // two chests, and one in the basket
    client.Ask("claimfreeitem", {{"free_item_id", "1"}});
    client.Ask("purchasetikkorcore", {{"core_id", "1"}});
    Read();
    EXPECT_TRUE(user.PackageDealsHandler().GetDealByPremiumItem(101)->BonusAvailable());
    EXPECT_EQ(user.BuffHandler().GetInventoryAmount(3), 1);
    ASSERT_TRUE(user.TikkorHandler().GetTikkorCoreData(1));

    // The pieces that come with the first core reach from its spring to the roll call.
    const TikkorFlow flow(*OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(1), {{0, 101, 101, 0}}, 1);
    // The layout is written out in the test and not taken from the account. Its single row has
    // four places, two of them empty, and Reached must have four entries, so the empty ends count
    // as well.
    EXPECT_EQ(flow.Reached.size(), 4u);
}

TEST_F(DemoAccount, ReadsItsJournal)
{
    // The order of these requests matters: the journal lists the newest entry first, so the
    // expected string at the end names them backwards, from the walk's two resets to this pack.
    client.Ask("purchasefreepremiumitem", {{"premium_item_id", "101"}});
    client.Ask("redeemcoupon", {{"code", "FORTY2LAMPS!"}});
    client.Ask("claimfreeitem", {{"free_item_id", "1"}});
    // The text that is hashed opens with the same 2 that is sent as gold_per_second, so the two
    // have to be changed together.
    client.Ask("openGenericChest",
        {{"chest_type_id", "1"}, {"count", "3"}, {"game_instance_id", "1"}, {"gold_per_second", "2"},
            {"checksum", base::Md5(base::AsBytes(std::string("2localplayserverchestopeningtexts")))}});
    client.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 6, "expect_boss_loot": true}]})");
    // Reporting the offline progress and then marking it as seen makes one "back" entry between
    // the boss and the resets.
    client.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 6,
        "offline_progress_details": {"offline_gold_gained": "5", "stop_reason": "timeout"}}]})");
    client.Ask("setseenofflineprogress", {{"game_instance_id", "1"}});
    client.Ask("buygemitem", {{"item_type", "click_skin"}, {"item_id", "2"}}); // too dear: no entry
    client.Ask("purchasefeat", {{"feat_id", "1"}}); // 60 of 52 gems
    Walk("9001", "51");
    Read();
    const Json page = client.Ask("getPlayHistory", {{"page", "1"}});
    // Set on the class and not on a row, so it has to come before the rows are read.
    PlayHistoryDef::SetServerOffset(page["date"_sym].To<std::string>({}));
    std::string kinds;
    for (const Json& entry : page["entries"_sym].Items()) {
        PlayHistoryDef row;
        row.ReadData(entry);
        EXPECT_FALSE(row.Skip()) << entry.Write();
        // A row adds its word only if the right part is active and its details fit, so a wrong
        // count shows up as a missing word in the string. The one std::pair written out gives the
        // whole list its element type.
        for (const auto& [active, kind] :
            {std::pair(row.ChestInfoInstance.Active && row.ChestInfoInstance.ChestsUsed == 3, "chests "),
                {row.RedeemInfoInstance.Active && row.RedeemInfoInstance.ChestIdsAndCounts.size() == 1, "code "},
                {row.PremiumInfoInstance.Active && row.PremiumInfoInstance.Loot.size() == 4, "pack "},
                {row.AwardedLootInstance.Active && row.AwardedLootInstance.Loot.size() == 1, "gift "},
                {row.BossInfoInstance.Active && row.BossInfoInstance.AfterGems == 52, "boss "},
                {row.WelcomeBackV2Instance.Active, "back "},
                {row.ResetInfoInstance.Active && row.ResetInfoInstance.AfterGems >= 52, "reset "}})
            if (active)
                kinds += kind;
    }
    EXPECT_EQ(kinds, "reset reset back boss chests gift code pack ");
}

TEST_F(DemoAccount, IsAskedEveryDay)
{
    Read();
    // Makes a new StreamDef for each answer, so the state before the vote stays as it was and can
    // be compared with the one after.
    const auto ask = [&] {
        const auto stream = New<StreamDef>();
        stream->ReadData(client.Ask("getstreamweekvotedetails")["stream_vote_dialog_data"_sym]);
        return stream;
    };
    const auto before = ask();
    // Checked from left to right, and the test ends here if there is no active day, since the
    // lines below dereference it.
    ASSERT_TRUE(before->Active() && before->ActiveDay() && before->VoteAvailable());
    EXPECT_EQ(before->ActiveDay()->GetVoteIndexAnswer(1), "They have already");
    // Votes for the same index whose answer was just checked, with the week and day taken from the
    // first answer, so no fixed IDs are needed.
    client.Ask("caststreamvote",
        {{"week", base::Concat(before->ActiveWeek()->ID)}, {"day", base::Concat(before->ActiveDay()->ID)},
            {"vote_index", "1"}});
    const auto after = ask();
    EXPECT_TRUE(!after->VoteAvailable() && after->RewardAvailable() && after->AvailableVoteTokens == 1);
    EXPECT_EQ(after->ActiveWeek()->ShopItems.size(), 3u);

    LayoutDef page;
    page.ReadData(client.Ask("getdynamicdialog", {{"dialog", "evening_notice"}})["dialog_data"_sym]);
    EXPECT_EQ(page.Elements.size(), 3u);
}

}
