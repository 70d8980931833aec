/*
 * Runs purchases, saves and chest openings against a scripted server and checks balances, unlocks
 * and callbacks afterwards. A test sets the answer, starts a request and waits for delivery; the
 * fixture meanwhile records the name and number of the calls. Balances and ownership carry over
 * from one step to the next within a test, so the steps can't be reordered freely. Several answers
 * leave fields out on purpose, to show which values come from the server and which are worked out
 * or kept locally.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/cost.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// An account with 100 gems, and a server that says what the test wants.
class Purchases : public BattleParty
{
protected:
    Purchases()
    {
        // The prices here are the basis for the sums in the tests: 30 for the skin, 10 for the
        // feat and 50 for a chest. The definitions are in place before the party begins.
        Define(R"({"hero_skin_defines": [{"id": 7, "hero_id": 1001, "cost": {"soft_currency": 30}}],
            "click_skin_defines": [{"id": 1}, {"id": 4}],
            "hero_feat_defines": [{"id": 5, "hero_id": 1001, "sources": [{"source": "gems", "cost": 10}]}],
            "chest_type_defines": [{"id": 1, "details": {"cost": {"soft_currency": 50}}}],
            "patron_defines": [{"id": 2, "name": "Knurr"}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        user.SetRedRubies(100);
    }
    void Wait() { server.Await(); }
    // How many cards a purchase brings to show, −1 when nobody hears of it.
    std::int32_t Cards(const std::function<void(LootCallback)>& buy)
    {
        // A refusal delivers an empty list and gives 0, which keeps it apart from a callback that
        // didn't run. The variable is captured by reference, so the wait must come before the
        // return.
        std::int32_t cards = -1;
        buy(Bind(&user, [&cards](const ChestLootList& loot) { cards = static_cast<std::int32_t>(loot.size()); }));
        Wait();
        return cards;
    }

    UserData& user = UserData::Instance();
    std::string answer;
    std::string asked;
    int calls = 0;
    // Declared last because its lambda uses the members above: it is built after them and
    // destroyed before them.
    tests::ServerAnswers server{[this](std::string_view call) -> std::string {
        // Answered without being recorded, so that calls and asked speak of the purchases
        // themselves.
        if (call == "reportanalyticsshop") // follows every purchase
            return R"({"success": true})";
        ++calls;
        asked = call;
        return answer;
    }};
};

// Stands in for a quest: it adds up the opened chests whatever their type.
struct ChestCounter : base::Object {
    void Opened(ChestTypeDef&, std::int32_t opened, const ChestLootList&) { count += opened; }
    std::int32_t count = 0;
};

}

TEST_F(Purchases, BringWhatTheServerSold)
{
    const auto buySkin = [this](LootCallback done) { user.HeroHandler().BuyHeroSkin(7, done); };
    answer = R"({"success": true, "okay": false})";
    // The callback runs even on a refusal, with no cards, and the balance stays as it was.
    EXPECT_EQ(Cards(buySkin), 0);
    EXPECT_EQ(user.RedRubies(), 100);
    // The new balance is the server's figure, here 100 - 30 = 70.
    answer = R"({"success": true, "okay": true, "skin_id": 7, "currency_remaining": 70})";
    EXPECT_EQ(Cards(buySkin), 1);
    EXPECT_TRUE(user.RedRubies() == 70 && user.HeroHandler().GetUnlockedHeroSkins(1001).Contains(7));
    EXPECT_TRUE(Cards(buySkin) == 0 && calls == 2); // owned: nothing is sent

    answer = R"({"success": true, "okay": true, "hero_id": 1003, "currency_remaining": 60})";
    EXPECT_EQ(Cards([this](LootCallback done) { user.HeroHandler().BuyHero(1003, done); }), 1);
    EXPECT_TRUE(GetHero(1003).Owned && asked == "buygemitem");
    answer = R"({"success": true, "okay": true, "click_skin_id": 4, "currency_remaining": 50})";
    EXPECT_EQ(Cards([this](LootCallback done) { user.ClickSkinHandler().BuyClickSkin(4, done); }), 1);
    EXPECT_TRUE(user.RedRubies() == 50 && user.ClickSkinHandler().ClickSkins().front()->ID == 4);

    // A missing balance must leave the 50 alone instead of being read as zero.
    answer = R"({"success": true, "okay": true, "hero_id": 1002})"; // without the new balance
    EXPECT_EQ(Cards([this](LootCallback done) { user.HeroHandler().BuyHero(1002, done); }), 1);
    EXPECT_EQ(user.RedRubies(), 50);
}

TEST_F(Purchases, OfFeatsAndChestsTellWhetherTheyWorked)
{
    HeroFeatDef& feat = *OstvarsGameDataSet::Instance().GetHeroFeatDefByID(5);
    // The price is read from the feat that the callback receives, so the text shows which
    // definition was in force when the answer was handled.
    const auto buyFeat = [&] {
        std::string told;
        user.FeatHandler().PurchaseFeat(feat, Bind(&user, [&told](HeroFeatDef& wanted, bool success) {
            told += base::Concat(
                success ? "bought" : "refused", " at ", static_cast<int>(wanted.GemSource()->GetCost().Amount));
        }));
        Wait();
        return told;
    };
    answer = R"({"success": true, "okay": false, "defines": {"hero_feat_defines": [
        {"id": 5, "hero_id": 1001, "sources": [{"source": "gems", "cost": 20}]}]}})";
    EXPECT_EQ(buyFeat(), "refused at 20") << "the list is filled anew with the price of now";
    // The definition still says 20, and so does the callback, but the account pays the price in
    // the answer: 100 - 15 = 85.
    answer = R"({"success": true, "okay": true, "price": 15})"; // it has become cheaper since
    EXPECT_EQ(buyFeat(), "bought at 20");
    EXPECT_TRUE(user.FeatHandler().IsFeatUnlocked(feat) && user.RedRubies() == 85);

    const auto buyChests = [&] {
        std::string told;
        user.ChestHandler().BuyJeweledChest(
            1, 1, Bind(&user, [&told](bool success, const ChestLootList&) { told += success ? "bought" : "refused"; }));
        Wait();
        return told;
    };
    answer = R"({"success": true, "okay": false})";
    EXPECT_EQ(buyChests(), "refused");
    // The balance is taken over from the answer as it stands: 85 - 50 would be 35, but the account
    // ends at 40.
    answer = R"({"success": true, "okay": true, "chest_count": 1, "currency_spent": 50, "currency_remaining": 40})";
    EXPECT_EQ(buyChests(), "bought");
    EXPECT_TRUE(user.ChestHandler().GetChestCount(1) == 1 && user.RedRubies() == 40);
    // The purchase is still reported as bought, while the chest count and the rubies keep their
    // last known values; nothing is estimated from the price.
    answer = R"({"success": true, "okay": true})"; // without the new balances
    EXPECT_EQ(buyChests(), "bought");
    EXPECT_TRUE(user.ChestHandler().GetChestCount(1) == 1 && user.RedRubies() == 40);
}

TEST_F(Purchases, OfADoubleClickArePaidOnce)
{
    UserPatronHandler& patrons = user.PatronHandler();
    // Even an account without patron data must get patron 2 from the definitions, since the next
    // line uses it unchecked.
    patrons.ReadData(Json::Dictionary());
    patrons.GetPatronByID(2)->CurrencyCurrentAmount = 100;
    const auto acorns = New<PatronShopItemDef>();
    acorns->ReadData(*Json::Parse(R"({"id": 9, "patron_id": 2, "cost": {"patron_currency": 40}})"));
    // The record doesn't say whether the item is on sale, so the test sets it.
    acorns->Available = true;
    // Both purchases start before the wait, so the second meets the first still unanswered. The
    // counter restarts at zero, and the result is how many requests reached the server.
    const auto twice = [this](const std::function<void()>& buy) {
        calls = 0;
        buy();
        buy();
        Wait();
        return calls;
    };
    const auto buyAcorns = [&] { patrons.PurchasePatronShopItem(*acorns, {}); };
    const auto left = [&patrons] { return patrons.GetPatronByID(2)->CurrencyCurrentAmount; };
    answer = R"({"success": true, "okay": false, "fail_message": "Sold out"})";
    EXPECT_EQ(twice(buyAcorns), 1);
    EXPECT_EQ(left(), 100);
    // This answer has no balance, so the cost of the item is subtracted locally: 100 - 40 = 60,
    // where paying twice would leave 20. That a request goes out at all shows that the refusal
    // before it lifted the block.
    answer = R"({"success": true, "okay": true})";
    EXPECT_EQ(twice(buyAcorns), 1);
    EXPECT_EQ(left(), 60);
    buyAcorns(); // after the answer it is another one
    Wait();
    EXPECT_EQ(left(), 20);

    // Chests and time gates keep the same rule. Both are called with an empty callback, which they
    // have to accept.
    EXPECT_EQ(twice([this] { user.ChestHandler().BuyJeweledChest(1, 1, {}); }), 1);
    EXPECT_EQ(twice([this] { user.TimeGateHandler().OpenTimeGate(1001, {}); }), 1);
}

// A save of heroes without the gold that they have cost would be a present.
TEST_F(Purchases, MarkThePartyUntilASaveArrives)
{
    GameSettings::Instance().UseNewSaveHandler = true;
    Party().GetActiveCampaignData().SetGold(1e9);
    // Cleared first, so that the mark checked below can come only from the level-up.
    Party().IsDirty = false;
    GetHero(1001).BulkLevelUp(Party(), 1, true, false, false);
    EXPECT_TRUE(Party().IsDirty);
    // The failure comes first and leaves the party marked, which gives the second round something
    // to clear.
    for (const bool arrives : {false, true}) {
        answer = arrives ? R"({"success": true})" : R"({"success": false, "failure_reason": "no"})";
        user.SaveHandler().SaveInstance(Party());
        // The mark is gone as soon as the save is sent, before any answer. A failure has to set it
        // again, or the unsaved changes would be forgotten.
        EXPECT_FALSE(Party().IsDirty);
        Wait();
        EXPECT_EQ(Party().IsDirty, !arrives);
        base::Log::TakeWarnings({"failed: no"});
    }
}

TEST_F(Purchases, OpenedWithoutAnAnswerCountForQuests)
{
    ChestTypeDef& type = *OstvarsGameDataSet::Instance().GetChestTypeDefByID(1);
    UserChestHandler& chests = user.ChestHandler();
    const auto quest = New<ChestCounter>();
    user.EventDispatcher().OpenedChests.Add(Bind<&ChestCounter::Opened>(quest.Get()));
    // Reads an account and then runs an update before returning the total, so openings that are
    // noticed in either step are included.
    const auto read = [&](std::string_view account) {
        chests.ReadData(*Json::Parse(account));
        chests.Update(0, false);
        return quest->count;
    };
    // The first reading is just a starting point: nine chests owned says nothing about chests
    // opened.
    EXPECT_EQ(read(R"({"chests": {"1": 9}})"), 0);
    // The count fell from 9 to 7 without an opening being reported, so two are taken as opened.
    EXPECT_EQ(read(R"({"chests": {"1": 7}})"), 2);
    // Two more are opened without an answer, then one with it.
    answer = R"({"success": true, "okay": true, "loot_details": [],
        "actions": [{"action": "update_chest_count", "chest_type_id": 1, "count": 4}]})";
    // One chest is asked for, but the count drops from 7 to 4. The answer brings no loot, hence no
    // cards.
    EXPECT_EQ(Cards([&](LootCallback done) { user.LootHandler().OpenGenericChest(Party(), type, 1, done); }), 0);
    // The 2 from before and 7 - 4 = 3 make 5. Reading the same count of 4 again must add nothing,
    // or the chest with an answer would be counted twice.
    EXPECT_EQ(read(R"({"chests": {"1": 4}})"), 5);
}
