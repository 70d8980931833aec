/*
 * Tests the store where favor buys blessings and where the favor of a finished event is converted.
 * Handlers book purchases and conversions in the shared definitions at once and tell the server
 * later, so the tests look at balances, levels and recorded calls before and after the reply, for
 * consent as well as denial. FavorAccount prepares the account; BlessingsStore adds the clicks,
 * the passing of time and a server that replies with the text in answer. Two tests at the end deal
 * with the order of favors and the layout of conversion targets.
 */
#include "engine/core/enter_frame_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/dialogs/blessings/blessing_convert_panel.h"
#include "game/dialogs/blessings/blessings_store_dialog.h"
#include "game/dialogs/blessings/favor_deals.h"
#include "game/dialogs/campaign_map/divine_currency_display.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// An account with 1000 wicks, a blessing that costs 10, 20, 40 of them, and 40 buckles of a fair that is over.
class FavorAccount : public BattleParty
{
protected:
    // Stands in a class of its own because the fixture below binds references to these definitions
    // in its member initialisers. Those run after this constructor, so the definitions exist by
    // then.
    FavorAccount()
    {
        Logs = false;
        Define(R"({"reset_currency_defines": [
                {"id": 1, "name": "Wicks", "properties": {"can_convert_to": true}}, {"id": 22, "name": "Buckles"}],
            "reset_tier_defines": [{"id": 1, "reset_currency_id": 1, "tier_id": 1, "requirements": []}],
            "reset_upgrade_defines": [{"id": 5, "reset_currency_id": 1, "tier_id": 1, "type": 1, "levels": 3,
                "name": "Soup", "cost": {"base_cost": 10, "scaling": 2},
                "effects": [{"effect_string": "gold_multiplier_mult,$replace", "per_level": 20}]}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        // The 44 wicks on offer are the 40 buckles one to one and a bonus of 4.
        UserData::Instance().ResetCurrencyHandler().ReadData(*Json::Parse(R"({"reset_currencies": [
            {"currency_id": 1, "current_amount": 1000},
            {"currency_id": 22, "current_amount": 40, "force_convert": true,
                "convert_data": [{"currency_id": 1, "amount": 44, "base_amount": 40, "bonus_amount": 4}]}]})"));
        // Otherwise a question would come between the click and a larger purchase.
        // AsksBeforeMuchIsSpent turns it on again.
        GameSettings::Instance().DontShowUpgradeWarning = true;
    }
};

class BlessingsStore : public FavorAccount
{
protected:
    // Splits the time into frames of a tenth, so that Play(1) takes animations through ten steps
    // instead of one leap.
    void Play(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f)
            Pass(0.1f);
    }
    static void Pass(float seconds)
    {
        engine::EnterFrameManager::Instance().EnterFrame(0, seconds);
        base::Object::Sweep();
    }
    // Frames of a thousandth keep the dialogs almost still, so waiting for a reply doesn't also
    // finish their animations.
    void Wait()
    {
        server.Await([] { Pass(0.001f); });
    }
    // A failed ASSERT leaves just this function, and the test goes on without the click. The
    // second played at the end gives a newly opened question time to appear before the next click
    // looks for its buttons.
    void Click(std::string_view nameOrLabel)
    {
        engine::DrawableButton* const button = FindButton(*root, nameOrLabel);
        ASSERT_TRUE(button && button->Enabled()) << nameOrLabel;
        button->Clicked();
        Play(1);
    }
    BlessingsStoreDialog& Open(bool forced = false)
    {
        BlessingsStoreDialog& store = static_cast<BlessingsStoreDialog&>(
            GameDialogs::Instance().ShowBlessingsDialog(Party().Controller(), forced, forced ? &buckles : nullptr));
        Play(1);
        return store;
    }

    UserData& user = UserData::Instance();
    // The balances and the level are kept in the definitions themselves, so these references show
    // at once what the dialog and the handlers change.
    ResetCurrencyDef& wicks = *OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(1);
    ResetCurrencyDef& buckles = *OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(22);
    ResetUpgradeDef& soup = *user.ResetUpgradeHandler().ResetTierDefs().front()->UpgradeDefs.front();
    std::string answer = R"({"success": true, "okay": true})";
    std::string asked, lastUrl;
    tests::ServerAnswers server{[this](std::string_view call, std::string_view url) {
        asked += std::string(call) + " ";
        lastUrl = url;
        return answer;
    }};
};

}

TEST_F(BlessingsStore, StaysOpenUntilAFavorIsConverted)
{
    BlessingsStoreDialog& store = Open(true);
    // Hiding has no effect as long as AllowClose is false, and answering the question with No
    // doesn't change that.
    store.Hide();
    EXPECT_FALSE(store.AllowClose || store.IsHiding());
    Click("Convert");
    Click("No");
    EXPECT_FALSE(store.AllowClose);
    Click("Convert");
    Click("Yes");
    // Both balances move before the reply has come: 1000 + 44 and 40 - 40. The same Hide that was
    // ignored above works after it.
    EXPECT_EQ(wicks.CurrentAmount, 1044);
    EXPECT_EQ(buckles.CurrentAmount, 0);
    Wait();
    EXPECT_EQ(asked, "convertresetcurrency ");
    store.Hide();
    Play(1);
    EXPECT_FALSE(store.Active());
}

TEST_F(BlessingsStore, ConvertsWhatItIsHeldOpenFor)
{
    buckles.ReadUserData(*Json::Parse(R"({"current_amount": 40, "force_convert": true, "convert_start_time": 3600,
        "convert_data": [{"currency_id": 1, "amount": 44, "base_amount": 40, "bonus_amount": 4}]})"));
    const BlessingsStoreDialog& store = Open(true);
    Click("Convert");
    Click("Yes");
    Wait();
    EXPECT_TRUE(store.AllowClose);
}

TEST_F(BlessingsStore, UpdatesTheFavorShownBelowIt)
{
    // This display isn't part of the store and has to follow the balance by itself: 1000 - 10 =
    // 990 after the blessing, then 990 + 44 = 1,034.
    const auto onMap = New<DivineCurrencyDisplay>();
    onMap->Init(&wicks, nullptr);
    user.ResetUpgradeHandler().PurchaseResetUpgrade(soup);
    EXPECT_THAT(ShownTexts(*onMap), testing::HasSubstr("x990"));
    user.ResetCurrencyHandler().ConvertResetCurrency(buckles.ID, wicks.ID, {});
    Wait();
    EXPECT_THAT(ShownTexts(*onMap), testing::HasSubstr("x1,034"));
}

// The account was read anew, and the server has converted it meanwhile.
TEST_F(BlessingsStore, LetsThePlayerGoWhenNothingIsLeftToConvert)
{
    const BlessingsStoreDialog& store = Open(true);
    // Opening again must return the store that is open already rather than lay a second one over
    // it.
    EXPECT_EQ(&Open(true), &store);
    // Emptied behind the store's back; a single frame has to be enough for it to notice.
    buckles.CurrentAmount = 0;
    Play(0.1f);
    EXPECT_TRUE(store.AllowClose);
}

TEST_F(BlessingsStore, PausesWhileAFavorMustGoAtOnce)
{
    // The battle stands still from the opening until Yes. The question alone doesn't release it,
    // and the release doesn't wait for the server.
    buckles.HardForceConvert = true;
    const OstvarsGameController& controller = *Party().Controller();
    Open(true);
    EXPECT_TRUE(controller.Paused());
    Click("Convert");
    EXPECT_TRUE(controller.Paused());
    Click("Yes");
    EXPECT_FALSE(controller.Paused());
    Wait();
}

TEST_F(BlessingsStore, SendsAllPurchasesWhenItCloses)
{
    // Two levels cost 10 + 20, so both rounds come to 970. Nothing is sent while the store is
    // open; closing it puts both levels into one call.
    for (const bool works : {true, false}) {
        BlessingsStoreDialog& store = Open();
        Click("buy Soup");
        Click("buy Soup");
        EXPECT_EQ(soup.Progress, 2);
        EXPECT_EQ(wicks.CurrentAmount, 970);
        EXPECT_EQ(asked, "");
        if (!works)
            answer = R"({"success": true, "okay": false})";
        store.Hide();
        Play(1);
        Wait();
        EXPECT_EQ(std::exchange(asked, {}), "purchaseresetupgrade ");
        // A denial takes back the levels, the wicks and the sum counted as spent.
        EXPECT_EQ(soup.Progress, works ? 2 : 0);
        EXPECT_EQ(wicks.CurrentAmount, works ? 970 : 1000);
        EXPECT_EQ(wicks.AmountSpent, works ? 30 : 0);
        // The next round expects the same numbers, so this one's purchases are undone by hand.
        soup.Progress = 0;
        wicks.CurrentAmount = 1000;
        wicks.AmountSpent = 0;
    }
    EXPECT_TRUE(FindButton(*root, "Ok")); // says that it failed
}

TEST_F(BlessingsStore, TellsWhyNothingWasSold)
{
    answer = R"({"success": true, "okay": false, "fail_message": "Soup is dearer now"})";
    BlessingsStoreDialog& store = Open();
    Click("buy Soup");
    store.Hide();
    Play(1);
    Wait();
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Soup is dearer now"));
}

// The server may have booked what got no answer.
TEST_F(BlessingsStore, BuysUnderTheSameNumbersAgain)
{
    UserResetUpgradeHandler& blessings = user.ResetUpgradeHandler();
    // Buys, sends and returns the URL from "numbers=" on. Brackets and comma are encoded there, so
    // %5B1%2C2%5D reads [1,2].
    const auto numbersOf = [&](int levels) {
        for (int i = 0; i < levels; ++i)
            blessings.PurchaseResetUpgrade(soup);
        blessings.RequestPurchaseResetUpgrades({});
        Wait();
        return lastUrl.substr(lastUrl.find("numbers="));
    };
    // A denied purchase gives its number back: 1 is used again, followed by 2. Once 7 has been
    // read as the last purchase, counting goes on with 8.
    answer = R"({"success": true, "okay": false})";
    EXPECT_TRUE(numbersOf(1).starts_with("numbers=%5B1%5D"));
    answer = R"({"success": true, "okay": true})";
    EXPECT_TRUE(numbersOf(2).starts_with("numbers=%5B1%2C2%5D"));
    blessings.ReadData(*Json::Parse(R"({"last_reset_upgrade_purchase": 7})")); // from another computer
    EXPECT_TRUE(numbersOf(1).starts_with("numbers=%5B8%5D"));
}

TEST_F(BlessingsStore, HasTheNewPriceAfterADenial)
{
    answer = R"({"success": true, "okay": false,
        "defines": {"reset_upgrade_defines": [{"id": 5, "cost": {"base_cost": 40, "scaling": 1}}]}})";
    // Paid at the old price of 10, then denied along with a new price of 40. Refunding the new
    // price would give 990 + 40 = 1030.
    user.ResetUpgradeHandler().PurchaseResetUpgrade(soup);
    user.ResetUpgradeHandler().RequestPurchaseResetUpgrades({});
    Wait();
    EXPECT_EQ(wicks.CurrentAmount, 1000);
    EXPECT_EQ(soup.GetCost().GetLevelCost(soup.Progress), 40);
}

TEST_F(BlessingsStore, ShowsPricesBesideTheirIconFromTheStart)
{
    Open();
    const engine::DrawableButton& button = *FindButton(*root, "buy Soup");
    const engine::Drawable& price = *button.GetText();
    // The text would start at middle if it were centred. The icon pushes it to the right, and that
    // must be so before a purchase has changed the text.
    const float atFirst = price.X(), middle = (button.Background().Width() - price.TextAreaWidth()) / 2;
    EXPECT_GT(atFirst, middle);
    Click("buy Soup");
    EXPECT_EQ(price.X(), atFirst);
}

// An answer may have been written before the server heard of them, or afterwards.
TEST_F(BlessingsStore, KeepsNewBlessingsWhenDataComesAnew)
{
    UserResetUpgradeHandler& blessings = user.ResetUpgradeHandler();
    // Reads data into the running game and expects both levels, the 970 left and the 30 spent,
    // whatever state that data describes.
    const auto expectTwoLevelsAfter = [&](std::string_view told) {
        blessings.ReadInPlay(*Json::Parse(told));
        EXPECT_EQ(soup.Progress, 2) << told;
        EXPECT_EQ(wicks.CurrentAmount, 970) << told;
        EXPECT_EQ(wicks.AmountSpent, 30) << told;
    };
    constexpr std::string_view before = R"({"reset_currencies": [{"currency_id": 1, "current_amount": 1000}],
        "reset_upgrade_levels": {"5": 0}})";
    EXPECT_TRUE(blessings.PurchaseResetUpgrade(soup) && blessings.PurchaseResetUpgrade(soup));
    // Without the levels there is nothing in the data to tell whether the purchases are already in
    // the balance.
    constexpr std::string_view balancesBefore = R"({"reset_currencies": [{"currency_id": 1, "current_amount": 1000}]})";
    expectTwoLevelsAfter(before);
    expectTwoLevelsAfter(balancesBefore);
    answer = R"({"success": true, "okay": false})";
    // From here on the purchases are under way. Data that includes them must not have the 30 taken
    // off again, which would leave 940, and data that lacks them still needs it.
    blessings.RequestPurchaseResetUpgrades({});
    expectTwoLevelsAfter(R"({"reset_currencies": [{"currency_id": 1, "current_amount": 970, "total_spent": 30}],
        "reset_upgrade_levels": {"5": 2}})");
    expectTwoLevelsAfter(before);
    expectTwoLevelsAfter(balancesBefore);
    // The denial comes last and has to undo the purchases exactly once, in spite of all that was
    // read in between.
    Wait();
    EXPECT_EQ(soup.Progress, 0);
    EXPECT_EQ(wicks.CurrentAmount, 1000);
}

TEST_F(BlessingsStore, RefundsNothingThatTheAccountNoLongerHas)
{
    answer = R"({"success": true, "okay": false})";
    BlessingsStoreDialog& store = Open();
    Click("buy Soup");
    store.Hide();
    // The purchase is gone from the account when the denial arrives. A blind refund would end at
    // 1010 wicks and level -1.
    soup.Progress = 0; // the account is read anew before the answer comes
    wicks.CurrentAmount = 1000;
    Wait();
    EXPECT_EQ(soup.Progress, 0);
    EXPECT_EQ(wicks.CurrentAmount, 1000);
}

TEST_F(BlessingsStore, AsksBeforeMuchIsSpent)
{
    GameSettings::Instance().DontShowUpgradeWarning = false;
    Open();
    // 10 of 1000 is one percent and passes without a question. The next level costs 20 of 990,
    // about two percent, and is asked about; Nope buys nothing, and the question comes again next
    // time.
    Click("buy Soup"); // exactly a hundredth
    EXPECT_EQ(soup.Progress, 1);
    Click("buy Soup");
    EXPECT_EQ(soup.Progress, 1);
    Click("Nope");
    EXPECT_EQ(soup.Progress, 1);
    Click("buy Soup");
    Click("Yep");
    EXPECT_EQ(soup.Progress, 2);
}

TEST_F(BlessingsStore, SendsPurchasesBeforeTheyAreTakenBack)
{
    BlessingsStoreDialog& store = Open();
    Click("buy Soup");
    Click("Reset Blessings");
    Click("Yep");
    Wait();
    EXPECT_EQ(soup.Progress, 0);
    // The purchase left 990, and 9 of the 10 paid come back. It has to reach the server before the
    // reset, which would otherwise find no level to take back; closing the store afterwards adds
    // no third call.
    EXPECT_EQ(wicks.CurrentAmount, 999); // one of ten, as it is rounded up
    store.Hide();
    Wait();
    EXPECT_EQ(asked, "purchaseresetupgrade resetresetupgrades ");
}

TEST(FavorDeals, PutsFavorsInOrder)
{
    const auto order = [](std::int32_t activeEvent) {
        // Keeps the favors alive while the list to be sorted holds bare pointers to them.
        std::vector<Ref<ResetCurrencyDef>> owned;
        std::vector<ResetCurrencyDef*> favors;
        for (const std::int32_t id : {31, 22, 4, 17, 2, 21, 1}) {
            owned.push_back(New<ResetCurrencyDef>());
            owned.back()->ID = id;
            owned.back()->IsPermanent = id < 3;
            owned.back()->IsSeasons = id == 4;
            favors.push_back(owned.back());
        }
        FavorDeals::Sort(favors, activeEvent);
        std::string ids;
        for (const ResetCurrencyDef* const favor : favors)
            ids += std::to_string(favor->ID) + " ";
        return ids;
    };
    // The permanent 1 and 2 lead, and 17 follows in both cases. With no event, 4 precedes the
    // others, which rise by ID. With 22 active the line begins there, goes up to 31, turns back to
    // 21 and ends with 4.
    EXPECT_EQ(order(0), "1 2 17 4 21 22 31 ");
    EXPECT_EQ(order(22), "1 2 17 22 31 21 4 ");
}

// The favor of an event may turn into that of each campaign.
TEST_F(BlessingsStore, ShowsManyTargetsBesideEachOther)
{
    std::string targets;
    for (int i = 0; i < 24; ++i)
        targets += std::string(i > 0 ? ", " : "") + R"({"currency_id": 1, "amount": 5})";
    const auto favor = New<ResetCurrencyDef>();
    favor->ReadData(*Json::Parse(R"({"id": 23, "name": "Spoons", "properties": {"convert_to_all": true}})"));
    favor->ReadUserData(*Json::Parse(R"({"current_amount": 5, "convert_data": [)" + targets + "]}"));
    const auto panel = New<BlessingConvertPanel>(Vector2{930, 400});
    root->addChild(panel);
    panel->ShowChoice(*favor);
    std::vector<Vector2> tiles;
    for (const engine::Drawable* const child : panel->GetAllChildren())
        if (std::ranges::any_of(child->GetAllChildren(), [](const auto* part) { return part->Text() == "Wicks"; }))
            tiles.push_back(child->Position());
    // Checked first, because the loop below would pass on an empty list.
    ASSERT_EQ(tiles.size(), 24u);
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        // With 70 by 80 for a tile, its corner has to stay within 860 by 320 to fit the panel.
        // Neighbours must lie a whole tile apart in at least one direction.
        EXPECT_TRUE((Rect{0, 0, 930 - 70, 400 - 80}).Contains(tiles[i])) << i;
        if (i > 0) {
            EXPECT_TRUE(tiles[i].x - tiles[i - 1].x >= 70 || tiles[i].y - tiles[i - 1].y >= 80) << i;
        }
    }
}
