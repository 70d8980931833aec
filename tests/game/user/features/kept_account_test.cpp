/*
 * Plays the game's account code against a play server on the local machine and checks that the
 * player owns the same after a save and a fresh read. Ask() makes a server call wait for its
 * answer, Have() lists belongings as text, Do() compares them around an action, and Pay() does so
 * after lost answers. A typical test enriches the account file, moves the server's time, begins a
 * party, logs in and then acts. Do() collects the changes in a log, which many tests compare with
 * a stored text.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_base.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_trials_effect_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/cost.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_shop_item_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"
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
#include "game/user/stats/user_stat_handler.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/web/web_request.h"
#include "playserver/rounds.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/playserver/client.h"
#include "tests/support/server_answers.h"
#include "tests/support/stored_text.h"

#include <map>

namespace game
{

namespace
{

// All in seconds: soupWeek is 18 days or 1,555,200, and cellarComesUp is 28 days or 2,419,200.
// They are handed to Pass(), and soupWeek also serves as an offset when a season's round is looked
// up.
constexpr std::int64_t day = 86'400, soupWeek = 18 * day, cellarComesUp = soupWeek + 10 * day;

// The player does something, the account is saved, and the server then tells it as the game has it.
struct KeptAccount : BattleParty {
    // The server's test fixture used as a plain member. It needs a TestBody() to be created at
    // all, and the using lines make its members reachable for the tests.
    struct Server : playserver::PlayServerTest {
        void TestBody() override { }
        using PlayServerTest::Control;
        using PlayServerTest::Pass;
        using PlayServerTest::port;
        using PlayServerTest::Restart;

        // Changes the account's file while the server is off.
        void Enrich(const std::function<void(Json& details)>& change)
        {
            // The server is ended before its file is read and comes back only after the file is
            // written, so it starts with the changed account.
            server.reset();
            const std::string path = (settings.data + "/1.json");
            Json file = *Json::Parse(*platform::ReadFile(path));
            Json details = file["details"_sym];
            change(details);
            file.Set("details"_sym, std::move(details));
            // Set for each enriched account, whatever else the change does.
            file.Set("completed_adventures"_sym, Json::List{9001, 9002});
            ASSERT_TRUE(platform::WriteFile(path, file.Write()));
            Restart();
        }
    };
    using Owned = std::map<std::string, std::string>;

    // Enrich() builds on this: the account's file has to exist before a test changes it.
    KeptAccount()
    {
        UseDemoContent();
        playserver::Client(server.port).Play(); // makes the account
    }
    // The body runs before the members are destroyed, so requests and workers end while the server
    // is still there.
    ~KeptAccount() override
    {
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }

    void Wait() { tests::AwaitAnswers(); }
    // Makes a call and waits, so that steps which build on one another can be written in sequence.
    // The callback writes into a local variable, which is why the wait has to come before the
    // return. If no answer is given, the result is an empty Json.
    Json Ask(const std::function<void(engine::RequestResponse)>& call)
    {
        Json answer;
        call(Bind(&calls, [&answer](const Json& given) { answer = given; }));
        Wait();
        return answer;
    }
    void Login()
    {
        Connect();
        Read();
    }
    // Two calls in a fixed order: the first gives the user id and hash and stores them in the
    // settings, the second opens the session. The key it returns is needed by AskDetails().
    void Connect()
    {
        engine::EngineSettings::Instance().WebRoot = base::Concat("http://127.0.0.1:", server.port, "/");
        GameSettings& settings = GameSettings::Instance();
        settings.PlatformID = "device";
        const Json login = Ask([&](engine::RequestResponse done) { calls.GetUserDetailsFromPlatformIDCall(done); });
        settings.UserID = login.Read("user_id"_sym, 0);
        settings.Hash = login.Read("hash"_sym, std::string());
        key = Ask([&](engine::RequestResponse done) {
            calls.InitializeMobileSessionCall(done);
        }).Read("instance_key"_sym, std::int64_t(0));
    }
    // Also takes over the instance id from the answer, so a save that follows is made under the
    // one the server gave last.
    Json AskDetails()
    {
        const Json answer = Ask([&](engine::RequestResponse done) { calls.GetUserDetailsCall(done, key); });
        GameSettings::Instance().SetInstanceID(answer["details"_sym].Read("instance_id"_sym, std::int64_t(0)));
        return answer;
    }
    void Read()
    {
        const Json answer = AskDetails();
        ASSERT_TRUE(answer.Has("details"_sym));
        user.ReadUserData(answer);
        // Reading an account can set off further requests, and these should be answered before a
        // test looks at the result.
        Wait();
    }
    // Saves the account alone: the list of parties is emptied, so their progress is not sent. The
    // document is written to text once, because the checksum must belong to exactly the text that
    // goes out. Afterwards the game carries out what the answer brings.
    void Save()
    {
        Json document = user.GetUserSaveData(true);
        document.Set("game_instances"_sym, Json::List());
        const std::string text = document.Write();
        const Json answer = Ask([&](engine::RequestResponse done) {
            calls.SaveUserDetailsCall(text, GameSettings::Instance().SaveChecksum(text), done, false);
        });
        EXPECT_TRUE(answer.Read("success"_sym, false));
        user.ReadActions(nullptr, answer);
    }

    // Lists the belongings by name, for instance "chest 2" with "3" for three chests of type 2.
    // Being a map it is sorted, which keeps the order of the log the same between runs. Kinds
    // without an id have a name that ends in a space.
    Owned Have() const
    {
        Owned have;
        const auto add = [&have](std::string_view kind, auto id, const auto& what) {
            // A plain zero is left out, so having none and having no entry are the same. Joined
            // values are kept even if they are all zero: a favor without any amount is listed as
            // "0/0".
            if (const std::string text = base::Concat(what); text != "0")
                have[base::Concat(kind, " ", id)] = text;
        };
        add("gems", "", user.RedRubies());
        add("corrupted gems", "", user.SpecialEvents().GetCorruptedGemDisplayAmount().ToString());
        add("points", "", user.LegendaryHandler().Points());
        for (const auto& [type, count] : user.ChestHandler().ChestCounts())
            add("chest", type, count);
        for (const Ref<BuffDef>& potion : OstvarsGameDataSet::Instance().BuffDefines())
            add("potion", potion->ID, user.BuffHandler().GetInventoryAmount(potion->ID));
        for (const Ref<SpecialEventHandler>& event : user.SpecialEvents().Events()) {
            if (event->EventToken)
                add("tokens of event", event->EventID, event->EventToken->UserCount);
            // A locked year gives 0 and thus no entry, so unlocking one appears in the log as
            // something new.
            for (const Ref<SpecialEventYearData>& year : event->Years)
                add(base::Concat("year of event ", event->EventID), year->Year, year->Unlocked ? 1 : 0);
        }
        // Gild, enchantment and legendary effect, divided by slashes. An item of gild 1 without
        // enchantment or legendary effect reads "1/0/".
        for (const Ref<LootDef>& item : user.LootHandler().CurrentLoot())
            add("worn", item->ID,
                base::Concat(std::int32_t(item->Gild), "/", item->Enchant.value_or(0), "/",
                    item->IsLegendary() ? base::Concat(item->Legendary->Level, "/", item->Legendary->EffectID) : ""));
        for (const Ref<LootDef>& item : user.LootHandler().InventoryLoot())
            add("found", item->ID, item->Count);
        for (const auto& [id, piece] : user.TikkorHandler().PieceInventory())
            add("piece", id, piece->Amount);
        add("components", "", user.TikkorHandler().TikkorComponentPieces);
        for (const Ref<TikkorCoreData>& core : user.TikkorHandler().TikkorSaves())
            add("core", core->CoreID, base::Concat(core->InstanceID, "/", core->ExpTotal, "/", core->TargetArea()));
        add("gate pieces", "", user.TimeGateHandler().GatePieces);
        // Locked patrons are left out altogether, as their joined amounts would be listed even
        // when they are zero.
        for (const Ref<PatronDef>& patron : user.PatronHandler().AllPatrons())
            if (patron->Unlocked())
                add("patron", patron->ID,
                    base::Concat(patron->CurrencyCurrentAmount, "/", patron->InfluenceCurrentAmount, "/",
                        patron->InfluenceTotalSpent));
        for (const Ref<PatronPerkDef>& perk : user.PatronHandler().AllPerks())
            add("perk", perk->ID, perk->Level);
        for (const Ref<ResetTierDef>& tier : user.ResetUpgradeHandler().ResetTierDefs())
            for (const Ref<ResetUpgradeDef>& blessing : tier->UpgradeDefs)
                add("blessing", blessing->ID, blessing->Progress);
        for (const ResetCurrencyDef* const favor : user.ResetCurrencyHandler().ResetCurrencyDefs())
            add("favor", favor->ID, base::Concat(favor->CurrentAmount, "/", favor->AmountSpent));
        for (const auto& [kind, count] : user.TrialsHandler().DifficultyTokenInventory)
            add("vials", kind.Text(), count);
        for (const HeroFeatDef* const feat : user.FeatHandler().UnlockedFeats())
            add("feat", feat->ID, "unlocked");
        for (const Hero* const hero : user.HeroHandler().Heroes()) {
            const std::int32_t id = hero->Def().ID;
            add("hero", id, hero->Owned ? 1 : 0);
            std::string feats;
            // The slots are kept in order and an empty one is written as 0: feat 1 followed by an
            // empty slot gives "1,0,". A feat in the wrong slot is therefore noticed as well.
            for (const HeroFeatDef* const feat : user.FeatHandler().GetHeroFeatSlots(id))
                feats += base::Concat(feat ? feat->ID : 0, ",");
            if (!feats.empty())
                add("feats of hero", id, feats);
        }
        for (const HeroSkinDef* const skin : user.HeroHandler().UnlockedSkins())
            add("skin", skin->ID, 1);
        for (const auto& [id, familiar] : user.FamiliarHandler().FamiliarsByID())
            add("familiar", id, 1);
        for (const Ref<ClickSkinDef>& skin : user.ClickSkinHandler().ClickSkins())
            add("click skin", skin->ID, skin->Active ? "active" : "there");
        // Only the active season is listed, with level, experience, currency and bonus tokens.
        const UserSeasonsHandler& seasons = user.SeasonsHandler();
        const std::int32_t season = seasons.ActiveSeasonID;
        add("season", season,
            base::Concat(seasons.GetSeasonLevel(season), "/", seasons.GetSeasonLevelXP(season), "/",
                seasons.GetSeasonCurrency(season), "/", seasons.GetSeasonBonusTokens(season)));
        return have;
    }
    // Once it was saved and told again. What has changed by it is written down.
    void Do(std::string_view what, const std::function<void()>& act)
    {
        // The log shows the difference to this state, while the check below compares what the game
        // counts itself with what the server tells afterwards.
        const Owned before = Have();
        act();
        // An action may still wait for its answer, and what that brings belongs to the state after
        // it.
        Wait();
        const Owned after = Have();
        Save();
        Read();
        // The game and the server reckon separately. If one of them books something else than the
        // other, the account read back differs from what the game had before.
        EXPECT_EQ(Have(), after) << what;
        log += base::Concat(what, "\n");
        // New things are written with their amount, changed ones with both: "chest 1: 10 → 12" for
        // two chests bought in addition to ten.
        for (const auto& [name, amount] : after)
            if (const auto old = before.find(name); old == before.end())
                log += base::Concat("    ", name, ": ", amount, "\n");
            else if (old->second != amount)
                log += base::Concat("    ", name, ": ", old->second, " → ", amount, "\n");
        // What was used up has no entry any more and would be missed by the loop above.
        for (const auto& [name, amount] : before)
            if (!after.contains(name))
                log += base::Concat("    ", name, ": ", amount, " → none\n");
    }
    // All attempts are booked and get no answer. The player gives up asking, tries again, and pays once.
    void Pay(std::string_view what, const std::function<void()>& act)
    {
        // Closes each message as soon as it appears, which stands for the player who gives up
        // asking. Without it the request would wait for somebody to press a button.
        struct Boxes : engine::RequestBoxes {
            void ShowMessage(const Message& message) override { message.Closed(); }
        };
        const Owned before = Have();
        engine::RequestBoxes::Install(New<Boxes>());
        // Has to be ordered before the action, as it applies to the requests that come next.
        server.Control("next", R"({"cut": 20, "times": 3})");
        act();
        tests::AwaitAnswers(0.1f);
        // As long as no answer has arrived, the game must show neither the price as paid nor the
        // goods as received.
        EXPECT_EQ(Have(), before) << what;
        // The same action again, this time with an answer. If the server had booked the lost
        // attempts separately, the account would differ from the game's own count or from the
        // stored log.
        Do(what, act);
    }
    // Dialogs that show loot credit it without its chests: these are counted when the answer comes.
    LootCallback Dialog()
    {
        // The party is looked up when the loot arrives, not when the callback is made, so a test
        // has to set it before the answer.
        return Bind(&user, [this](const ChestLootList& loot) { user.LootHandler().AddChestLoots(party, loot, true); });
    }
    // The same for calls that also tell whether they succeeded; a failure is reported by the test
    // instead of passing as empty loot.
    Callback<void(bool success, const ChestLootList&)> FromShop()
    {
        return Bind(&user, [this](bool success, const ChestLootList& loot) {
            EXPECT_TRUE(success);
            user.LootHandler().AddChestLoots(party, loot, true);
        });
    }

    // The first of the members, so it is created before and destroyed after the others.
    Server server;
    std::int64_t key = 0;
    UserData& user = UserData::Instance();
    ServerRequests& calls = ServerRequests::Instance();
    // Null until a test has begun its party and set it. Loot callbacks and the actions after a
    // potion are given this party.
    QuellaneGameInstance* party = nullptr;
    // Grows with each Do() and thus also with each Pay(). Where a test calls ExpectStored(), it
    // covers what was done up to there.
    std::string log;
};

}

TEST_F(KeptAccount, CountsADailyQuestBeforeTheServerDoes)
{
    server.Pass(cellarComesUp);
    Begin({.heroes = {{.id = 1001}}});
    party = &Party();
    Login();
    const SpecialEventHandler* const cellar = user.SpecialEvents().GetActiveEmergenceEvent();
    ASSERT_TRUE(cellar);
    // Raises the counted value of the day's quest to its goal, as playing would. This alone tells
    // the server nothing.
    const auto completeQuest = [&] {
        for (const auto& [id, quest] : cellar->EventChallengeSet()->ChallengesByID)
            if (quest->IsActiveEmergenceChallenge)
                cellar->EventChallengeSet()->UpdateUserStatValue(id, quest->Goal(), false);
    };
    // Stands for a new start of the game: the account is emptied and read again. The number of
    // resets has to be set between Read() and InitActive(), since it decides whether events are
    // there for the player.
    const auto readAgain = [this] {
        user.Reset();
        Read();
        user.StatHandler().Resets = 1; // events are for whoever has finished an adventure
        user.InitActive();
    };
    completeQuest();
    Save();
    server.Pass(day);
    readAgain();
    EXPECT_EQ(cellar->CompletedEmergenceQuestDays, std::vector{1});
    completeQuest();
    readAgain(); // before it is saved
    // The server has been told of the first day only. The second was completed without a save and
    // still has to count after the account was read anew.
    EXPECT_EQ(cellar->CompletedEmergenceQuestDays, (std::vector{1, 2}));
}

TEST_F(KeptAccount, OfWhoeverShops)
{
    // These are the means for what follows. The 3 chests of type 2 are all opened below, and of
    // potion 6 one of the two is used.
    server.Enrich([](Json& details) {
        details.Set("red_rubies"_sym, 20'000);
        details.Set("chests"_sym, Json::Dictionary{{"1"_sym, Json(10)}, {"2"_sym, Json(3)}});
        details.Set("loot"_sym, *Json::Parse(R"([{"hero_id": 1001, "slot_id": 1, "rarity": 2, "count": 1}])"));
        details.Set("buffs"_sym, *Json::Parse(R"([{"buff_id": 4, "inventory_amount": 3},
            {"buff_id": 5, "inventory_amount": 1}, {"buff_id": 6, "inventory_amount": 2}])"));
    });
    // The event with the corrupted gems has to be running at login, as the test takes it for
    // granted further down.
    server.Pass(cellarComesUp);
    Begin({.heroes = {{.id = 1001}}});
    party = &Party();
    Login();
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Uses a potion on hero 1001 through the server. How many are left is taken from the answer,
    // and -1 would stand out if it were missing. The potion's id is captured by value, because the
    // callback runs after this function has returned.
    const auto bring = [&](std::int32_t potion, std::int32_t count) {
        calls.UseServerBuff(potion, 1001, 1, count, Bind(&user, [this, potion](const Json& answer) {
            user.BuffHandler().SetBuffInventoryCount(potion, answer.Read("buffs_remaining"_sym, -1));
            user.ReadActions(party, answer);
        }));
    };
    Do("two hours of the smith", [&] { bring(4, 2); });
    EXPECT_GT(user.LootHandler().CurrentLoot().front()->Enchant, 0);
    Do("a good polish", [&] { bring(5, 1); });
    EXPECT_EQ(user.LootHandler().CurrentLoot().front()->Gild, Shininess::Shiny);
    Pay("a pot for everybody", [&] { user.BuffHandler().UserActivateBuff(*Party().Controller(), 6, true, 1, true); });
    // Two were there. The lost attempts and the successful one together may cost a single potion.
    EXPECT_EQ(user.BuffHandler().GetInventoryAmount(6), 1);

    Pay("buying chests", [&] { user.ChestHandler().BuyJeweledChest(1, 2, {}); });
    Pay("opening chests",
        [&] { user.LootHandler().OpenGenericChest(Party(), *definitions.GetChestTypeDefByID(1), 8, Dialog()); });
    Pay("opening golden chests",
        [&] { user.LootHandler().OpenGenericChest(Party(), *definitions.GetChestTypeDefByID(2), 3, Dialog()); });
    Pay("the free basket", [&] { user.ShopHandler().ClaimFreeItem(1, Dialog()); });
    SpecialEventHandler* const cellar = user.SpecialEvents().GetActiveEmergenceEvent();
    ASSERT_TRUE(cellar);
    EXPECT_TRUE(definitions.GetMonsterDefByID(2001)->DropCorruptedGemOnDeath());
    // Dropped gems are the game's own count at first. The save within the action tells the server
    // of them, and only then does the count outside of the event, with which the shop compares its
    // prices, reach 50.
    Do("finding corrupted gems", [&] {
        cellar->EventGem->ConfirmDroppedAmount(50);
        Save();
        EXPECT_EQ(CorruptedGemInfo::EventIndependent().InventoryCount(), 50) << "prices are compared with these";
    });
    Do("what they buy", [&] { user.ShopHandler().PurchaseCorruptedGemShopItem(1, 1, FromShop()); });
    // Of the 50 gems found before, 40 have gone to the shop.
    EXPECT_EQ(cellar->EventGem->InventoryCount(), 10);
    // Reports each quest of the event as completed, those of other days too. Just the one of the
    // current day may be entered; the list numbers the days one higher than CurrentDay() does.
    for (const auto& [id, quest] : cellar->EventChallengeSet()->ChallengesByID)
        user.EventDispatcher().FireChallengeCompleted(*quest);
    EXPECT_EQ(cellar->CompletedEmergenceQuestDays, std::vector{cellar->CurrentDay() + 1}) << "only that of the day";
    // The answer is first turned into a list of loot and then handed to the same callback that
    // dialogs use, so both ways of crediting are covered.
    Do("a code", [&] {
        calls.RedeemCode("FORTY2LAMPS!", Bind(&user, [&](const Json& answer) {
            Dialog()(user.LootHandler().ProcessChestLoot(party, answer, false, LootSourceType::Promotion));
        }));
    });
    // The pack is taken outside of Do() and so leaves no entry in the log. Its answer is dropped,
    // so it is Read() that tells the game of the pack whose bonus is claimed next.
    Ask([&](engine::RequestResponse done) { calls.PurchaseFreePremiumItem(101, done); });
    Read();
    Pay("what comes with a pack",
        [&] { user.PackageDealsHandler().ClaimPremiumBonus(*definitions.GetPremiumItemDefByID(101), Dialog()); });
    Pay("a skin", [&] { user.HeroHandler().BuyHeroSkin(1, {}); });
    Pay("a familiar", [&] { user.FamiliarHandler().BuyFamiliar(1, {}); });
    Pay("a click skin", [&] { user.ClickSkinHandler().BuyClickSkin(2, {}); });
    Pay("a feat", [&] { user.FeatHandler().PurchaseFeat(*definitions.GetHeroFeatDefByID(1), {}); });
    Pay("a core", [&] { user.TikkorHandler().PurchaseTikkorCore(2, TikkorCostType::Gems, 400); });
}

TEST_F(KeptAccount, OfWhoeverPlaysAlong)
{
    // Seasons come in rounds, and the account's entry must carry the number of the one running in
    // soupWeek. It is worked out with the server's own function, so it follows the definition if
    // that changes.
    const std::int64_t round
        = playserver::FindRound(Definition("season_defines"_sym, 5)["when"_sym], 1'760'000'000 + soupWeek).number;
    server.Enrich([round](Json& details) {
        const Json rich = *Json::Parse(base::Concat(R"({"red_rubies": 20000, "chests": {"1": 10},
            "stats": {"resets": 4, "multiplayer_points": 20000}, "time_gates": {"time_gate_key_pieces": 12},
            "buffs": [{"buff_id": 51, "inventory_amount": 3}], "votes": {"tokens": 8},
            "season_details": [{"id": 5, "round": )",
            round, R"(, "level": 10, "currency": 500, "bonus_tokens": 5}],
            "patrons": [{"patron_id": 2, "unlocked": 1, "currency_current_amount": 500,
                "influence_current_amount": 3000, "influence_total_earned": 3000}]})"));
        // Each entry replaces the one of the same name as a whole.
        for (const auto& [key, value] : *rich.AsDictionary())
            details.Set(key.AsSymbol(), value);
        // This list is already in the account. Only favors 1 and 22 are raised to 1000; replacing
        // the list would lose the others.
        Json favors = details["reset_currencies"_sym];
        for (Json& favor : *favors.AsList())
            if (const std::int32_t id = favor.Read("currency_id"_sym, 0); id == 1 || id == 22)
                favor.Set("current_amount"_sym, 1000);
        details.Set("reset_currencies"_sym, std::move(favors));
    });
    server.Pass(soupWeek);
    Begin({.heroes = {{.id = 1001}}});
    party = &Party();
    Login();

    SpecialEventHandler* const soup = user.SpecialEvents().GetActiveEvent();
    ASSERT_TRUE(soup && soup->EventToken);
    // Tokens are credited by the game and reach the server with the save in Do(). They have to be
    // there before the chests and the year are bought.
    Do("finding tokens", [&] { soup->EventToken->AddTokens(1000); });
    Pay("two chests of the event",
        [&] { user.ChestHandler().BuyChests(*OstvarsGameDataSet::Instance().GetChestTypeDefByID(11), 2, {}); });
    Pay("a year of the event", [&] { soup->UnlockYear(0, {}); });
    Pay("a gate",
        [&] { user.TimeGateHandler().OpenTimeGate(user.TimeGateHandler().AvailableGates()[0]->ValdrunID, {}); });

    ResetUpgradeDef& blessing = *user.ResetUpgradeHandler().ResetTierDefs()[0]->UpgradeDefs[0];
    // Five purchases are gathered in the game and sent as one request. When its answer is lost,
    // all five levels and their price have to be taken back, or the check in Pay() finds a
    // difference. The second attempt then buys them from the start.
    Pay("five levels of a blessing", [&] {
        for (int i = 0; i < 5; ++i)
            user.ResetUpgradeHandler().PurchaseResetUpgrade(blessing);
        user.ResetUpgradeHandler().RequestPurchaseResetUpgrades({});
    });
    Pay("giving them back", [&] { user.ResetUpgradeHandler().ResetResetUpgrades(1, {}); });
    Pay("converting a favor", [&] { user.ResetCurrencyHandler().ConvertResetCurrency(22, 1); });
    // The account has been read several times since the gate was opened, and it must still be
    // open.
    EXPECT_TRUE(user.TimeGateHandler().ActiveTimeGate());
    Pay("closing the gate", [&] { user.TimeGateHandler().CloseTimeGate({}); });
    EXPECT_FALSE(user.TimeGateHandler().ActiveTimeGate());

    UserPatronHandler& patrons = user.PatronHandler();
    // Looked up at each use instead of being kept, as the account is read again between the
    // purchases.
    const auto perk = [&] { return patrons.GetPatronPerks(2).front(); };
    Pay("a patron", [&] { patrons.UnlockPatron(*patrons.GetPatronByID(1), {}); });
    // No request is sent by hand here, unlike below. The two levels have to reach the server on
    // their own before Do() reads the account again.
    Do("two levels of a perk", [&] {
        patrons.PurchasePatronPerk(*perk());
        patrons.PurchasePatronPerk(*perk());
    });
    // Here the gathered purchase is sent at once. Otherwise Pay() would have no request whose
    // answer could be lost.
    Pay("another, as the dialog closes", [&] {
        patrons.PurchasePatronPerk(*perk());
        patrons.RequestPurchasePatronPerks();
    });
    Pay("giving perks back", [&] { patrons.ResetPatronPerks(*patrons.GetPatronByID(2)); });
    Pay("from the patron's shop",
        [&] { patrons.PurchasePatronShopItem(*patrons.GetPatronByID(2)->ShopItems.front(), Dialog()); });

    UserTrialsHandler& trials = user.TrialsHandler();
    // Only carries the wish for difficulty 1. The campaign itself is afterwards taken from
    // ActiveCampaign().
    const auto wanted = New<TrialsCampaignDef>(trials);
    wanted->DifficultyID = 1;
    Do("a campaign", [&] { trials.CreateCampaign(*wanted, &trials.GetDifficultyByID(1)->CostOptions[0], false, {}); });
    // Creating, choosing a role and starting build on one another, and each step needs the answer
    // to the one before. Hence the waits in between; the potions come last, as they are for a
    // running campaign.
    trials.PickRoleHero(trials.ActiveCampaign(), trials.Roles()[0], &GetHero(1001).Def(), nullptr, {});
    Wait();
    trials.StartCampaign(*trials.ActiveCampaign(), {});
    Wait();
    Pay("potions for it", [&] { trials.ActivateBuff(*trials.GetUserBuffByID(51), 2, {}); });

    const std::int32_t rewards[] = {501, 503, 504, 505};
    Pay("rewards of the season", [&] { user.SeasonsHandler().PurchaseRewards(rewards, {}); });
    StreamDef& stream = *user.StreamHandler().Def();
    Pay("an answer of the day", [&] { user.StreamHandler().CastVote(*stream.ActiveWeek(), *stream.ActiveDay(), 1); });
    Pay("what answers buy", [&] { user.StreamHandler().BuyReward(*stream.ActiveWeek()->ShopItems[1]); });
    // The core must have arrived before it can be given to the party, so the action waits in the
    // middle. Do() then checks purchase and placement together.
    Do("a core for the party", [&] {
        user.TikkorHandler().PurchaseTikkorCore(1, TikkorCostType::Silver, 3);
        Wait();
        user.TikkorHandler().SwapCoreToInstance(1, 1);
    });

    server.Pass(7 * day); // the campaign is over
    // The server's time has moved on, but the game learns that the campaign is over only by
    // reading the account.
    Read();
    TrialsCampaignDef* const over = trials.PendingUnclaimedCampaign();
    ASSERT_TRUE(over);
    Pay("what the campaign brings", [&] { trials.ClaimRewards(*over, {}); });
    // Compared before the last step: rewards drawn by lot need not be the same each time, so Do()
    // checks them but they stay out of the stored text.
    ExpectStored(log);
    base::Log::TakeWarnings({"A favor could not be converted"}); // at the first try
    Do("rewards by lot", [&] { user.SeasonsHandler().RedeemBonusTokens(5, 4, {}); });
}

// The server ends before its answer arrives, so the report of the night comes twice.
TEST_F(KeptAccount, OfWhoeverIsAwayForANight)
{
    // The night is 28,800 seconds long.
    constexpr std::int32_t night = 8 * 3600, specialization = 4006;
    Begin(TenHeroes(500));
    // The choice is put into the hero's own save data and read back, so that it is part of the
    // report like one made by the player.
    Json hero = GetHero(1001).GetSaveData();
    hero.Set("specialization_choices"_sym, Json::List{specialization});
    GetHero(1001).ReadUserData(hero);
    BeginCatchUp(night);
    // The party is without display while it catches up, and the loop ends once all of the night is
    // played.
    while (Party().IsHeadless())
        Run(2, 0.2);

    // Unlike Save(), this sends the party too. The text is made once and used for both reports, so
    // the second is an exact repetition of the first.
    Json document = user.GetUserSaveData(true);
    document.Set("game_instances"_sym, Json::List{*Party().GetSaveObject(true)});
    const std::string text = document.Write();
    // Opens a session, sends the night and gives back what the server has kept of it. The details
    // are asked for before the save, as they bring the instance id, and once more after it for the
    // result.
    const auto report = [&] {
        Connect();
        AskDetails();
        const Json answer = Ask([&](engine::RequestResponse done) {
            calls.SaveUserDetailsCall(text, GameSettings::Instance().SaveChecksum(text), done, false);
        });
        EXPECT_TRUE(answer.Read("success"_sym, false));
        const Json details = AskDetails()["details"_sym];
        // Chosen because a night booked twice would show here: in the statistics, the gold or the
        // progress the player has not seen yet.
        Json kept;
        kept.Set("choices"_sym, details["heroes"_sym].Items()[0]["specialization_choices"_sym]);
        kept.Set("stats"_sym, details["stats"_sym]);
        kept.Set("gold"_sym, details["game_instances"_sym].Items()[0]["gold"_sym]);
        kept.Set("unseen"_sym,
            Ask([&](engine::RequestResponse done) { calls.GetUnseenOfflineProgress(1, done); })["results"_sym]);
        return kept;
    };
    const Json kept = report();
    EXPECT_EQ(kept["choices"_sym], Json(Json::List{specialization}));
    // Compared as text, in the form in which the party itself writes its gold.
    EXPECT_EQ(kept["gold"_sym], Json(Party().GetActiveCampaignData().Gold().ToString()));
    server.Restart();
    // The restarted server knows the first report only from what it has stored. It must accept the
    // same text again and end with the same values.
    EXPECT_EQ(report(), kept);
    base::Log::TakeWarnings({"downloads wait"}); // no test needs these pictures
}

TEST_F(KeptAccount, OfWhoeverSignsTheBook)
{
    server.Enrich([](Json& details) {
        // The quests are entered as completed but not as claimed, so that Claim() has something to
        // bring for each of them.
        Json::List quests;
        for (const int id : {1, 2, 4, 7, 11}) // all kinds of rewards
            quests.push_back(Json::Dictionary{{"id"_sym, Json(id)}, {"complete_date"_sym, Json(1)}});
        details.Set("guidequest"_sym, std::move(quests));
    });
    Begin({.heroes = {{.id = 1001}}});
    party = &Party();
    Login();
    MakeDialogLayers(*root);
    const auto quests = New<GuideQuestHandler>();
    // A single action for all five quests, so their rewards are added up in one entry of the log.
    Do("what the quests bring", [&] { quests->Claim(); });
    ExpectStored(log);
}

TEST_F(KeptAccount, OfWhoeverReachesTheEndOfASeason)
{
    constexpr std::int32_t season = 5, pass = 105;
    // As the season's entry must belong to the running round, its number is looked up for the time
    // that is passed below.
    const std::int64_t round
        = playserver::FindRound(Definition("season_defines"_sym, season)["when"_sym], 1'760'000'000 + soupWeek).number;
    server.Enrich([round](Json& details) {
        details.Set("season_details"_sym,
            *Json::Parse(base::Concat(R"([{"id": 5, "level": 30, "currency": 5000, "round": )", round, "}]")));
        details.Set("unlocked_hero_skins"_sym, Json::List{2}); // the season's own comes as gems
    });
    server.Pass(soupWeek);
    Begin({.heroes = {{.id = 1001}}});
    party = &Party();
    Login();
    // The pass is taken before the rewards are claimed, and has its own entry in the log.
    Do("the pass", [&] {
        user.PackageDealsHandler().TakeFreePack(
            *OstvarsGameDataSet::Instance().GetPremiumItemDefByID(pass), FromShop());
    });
    // The ids come from the definitions, so a reward added to the season is claimed here without a
    // change and shows up in the stored text.
    std::vector<std::int32_t> rewards;
    for (const SeasonRewardDef* const reward : OstvarsGameDataSet::Instance().GetSeasonRewardsBySeasonID(season))
        rewards.push_back(reward->ID);
    Do("all rewards", [&] { user.SeasonsHandler().PurchaseRewards(rewards, {}); });
    ExpectStored(log);
}

TEST_F(KeptAccount, OfWhoeverWonTheTrials)
{
    server.Enrich([](Json& details) {
        // A campaign that is won and not yet claimed, with the player of this account as its host.
        // Nothing has to be played: it is pending as soon as the account is read.
        details.Set("trials_data"_sym, *Json::Parse(R"({"host": 1, "campaign_id": 1001,
            "difficulty_token_inventory": {"normal": 2}, "campaigns": [{"campaign_id": 1001, "difficulty_id": 1,
                "started_at": 1, "day": 3, "zhavarr_defeated": true, "players": [{"account": 1, "name": "Quiet Kettle",
                    "role_id": 1, "hero_id": 1001, "total_damage": 1e9}]}]})"));
    });
    Begin({.heroes = {{.id = 1001}}});
    party = &Party();
    Login();
    UserTrialsHandler& trials = user.TrialsHandler();
    ASSERT_TRUE(trials.PendingUnclaimedCampaign() && trials.PendingUnclaimedCampaignIsWinner());
    Do("the prize", [&] { trials.ClaimRewards(*trials.PendingUnclaimedCampaign(), {}); });
    // Do() has read the account again, so the campaign must be gone on the server as well and
    // cannot be claimed a second time.
    EXPECT_FALSE(trials.PendingUnclaimedCampaign());
    ExpectStored(log);
}

TEST_F(KeptAccount, OfWhoeverClimbsWellEquipped)
{
    server.Enrich([](Json& details) {
        Json::List loot;
        // Six items with enchantments of 248, 249, 250, 247, 248 and 249. They add up to 1491 and
        // average 248.5, so the game and the server also have to agree on a value that is not
        // whole.
        for (const int slot : {1, 2, 3, 4, 5, 6})
            loot.push_back(Json::Dictionary{
                {"hero_id"_sym, 1003}, {"slot_id"_sym, slot}, {"rarity"_sym, 4}, {"enchant"_sym, 247 + slot % 4}});
        details.Set("loot"_sym, std::move(loot));
    });
    Begin({.heroes = {{.id = 1003}}});
    // Speaks to the server directly. This test does not log in through the game; it hands the
    // server's answers to ReadUserData() itself.
    playserver::Client client(server.port);
    // Reads the account as the server has it now and compares the strength in two places: worked
    // out from the hero, and as the campaign's player has it. Called before the start and again
    // after a run, as both must stay the same.
    const auto expectEffectAsChosen = [&] {
        client.Play();
        user.ReadUserData(client.Ask("getuserdetails", {{"instance_key", "-2"}}));
        // The list in which a hero is chosen promises an effect of this strength.
        EXPECT_EQ(HeroTrialsEffectSource(GetHero(1003)).GetMultBonus(), 2);
        EXPECT_EQ(user.TrialsHandler().ActiveCampaign()->ActivePlayer->GetMultBonus(), 2);
    };
    client.Play();
    client.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}});
    client.Ask("trialspickrolehero", {{"role_id", "1"}, {"hero_id", "1003"}});
    expectEffectAsChosen();

    client.Ask("trialsstartcampaign", {{"campaign_id", "1001"}});
    // The run lies between two resets: the first clears the way for the adventure, then the damage
    // is saved, and the second ends the run so that the server can reckon with it.
    client.Ask("softreset", {{"game_instance_id", "1"}});
    client.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", "9201"}});
    client.Save(R"({"game_instances": [{"game_instance_id": 1, "stats": {"this_reset_damage_dealt": "2e12"}}]})");
    client.Ask("softreset", {{"game_instance_id", "1"}});
    expectEffectAsChosen();
    TrialsPlayerDef& player = *user.TrialsHandler().ActiveCampaign()->ActivePlayer;
    // Works out the game's own figure, which the last check then compares with the one from the
    // server.
    player.UpdateActivePlayer();
    // 12 × 1.18 is 14.16 and 12 × 1.09 × 1.09 is about 14.26, so both ways of adding the bonus
    // come to 14.
    EXPECT_EQ(player.ServerDPS, 14); // 12, and twice 9 % more
    EXPECT_EQ(player.ActiveDPS, player.ServerDPS);
}

// The party stands on the mountain.
TEST_F(KeptAccount, OfWhoeverDrinksInTheTrials)
{
    // Defined before Begin(), so that the party finds adventure 9001 in campaign 25 when it
    // starts.
    Define(R"({"adventure_defines": [{"id": 9001, "campaign_id": 25}]})");
    server.Enrich(
        [](Json& details) { details.Set("buffs"_sym, *Json::Parse(R"([{"buff_id": 51, "inventory_amount": 3}])")); });
    Begin({.heroes = {{.id = 1001}}});
    party = &Party();
    Login();
    UserTrialsHandler& trials = user.TrialsHandler();
    // Looks at the campaign's own effects and leaves out those of its parents, so that an effect
    // from elsewhere cannot be taken for that of the potion.
    const auto stronger = [&] {
        return Party().GetActiveCampaignData().EffectKeys().HasEffect(
            "assault_party_dps_mult"_sym, ParentMode::DontIncludeParents);
    };
    const auto wanted = New<TrialsCampaignDef>(trials);
    wanted->DifficultyID = 1;
    trials.CreateCampaign(*wanted, &trials.GetDifficultyByID(1)->CostOptions[0], false, {});
    Wait();
    trials.PickRoleHero(trials.ActiveCampaign(), trials.Roles()[0], &GetHero(1001).Def(), nullptr, {});
    Wait();
    trials.StartCampaign(*trials.ActiveCampaign(), {});
    Wait();
    EXPECT_FALSE(stronger());
    trials.ActivateBuff(*trials.GetUserBuffByID(51), 2, {});
    Wait();
    EXPECT_TRUE(stronger());
    // Drinking must not force the party to start over, or it would lose its run to a potion.
    EXPECT_EQ(trials.ForceResetRequired(&Party()), TrialsForceResetStatus::NoResetRequired);
    // The effect belongs to the party in the trials and has to be taken from it when it is
    // deactivated.
    trials.InstanceDeactivated(Party());
    EXPECT_FALSE(stronger());
}

// The hero's box looks whether the hero may be levelled as soon as it hears of a change.
TEST_F(KeptAccount, OfAHeroWhoLeavesTheTrials)
{
    // A listener that asks back while the event is still being reported. It gets the right answer
    // only if the trials handler has updated its own state before it reports the change.
    struct Box : base::Object {
        void Changed(Hero& hero) { serves = UserData::Instance().TrialsHandler().IsAssaultHero(hero); }
        bool serves = false;
    } box;
    Begin({.heroes = {{.id = 1001}}});
    Login();
    UserTrialsHandler& trials = user.TrialsHandler();
    const auto wanted = New<TrialsCampaignDef>(trials);
    wanted->DifficultyID = 1;
    trials.CreateCampaign(*wanted, &trials.GetDifficultyByID(1)->CostOptions[0], false, {});
    Wait();
    // Added after the campaign was created, so the box hears what choosing the hero sets off.
    user.EventDispatcher().HeroChanged.Add(Bind<&Box::Changed>(&box));
    trials.PickRoleHero(trials.ActiveCampaign(), trials.Roles()[0], &GetHero(1001).Def(), nullptr, {});
    Wait();
    EXPECT_TRUE(box.serves);
    // No role and no hero means that the player gives up the place.
    trials.PickRoleHero(trials.ActiveCampaign(), nullptr, nullptr, nullptr, {});
    Wait();
    // Had the change been reported before the hero was forgotten, the box would still have seen
    // the hero as serving.
    EXPECT_FALSE(box.serves);
}

}
