/*
 * Checks what the shop shows: prices, sales, bonuses, the kinds and loot of premium items, and
 * offers made of several things. A premium item gets its lasting values from ReadData and the
 * state of the account from ReadUserData, which may lower the price or replace the notification
 * for a time. PaymentsController turns the price texts of stores into amounts and back, depending
 * on the culture of the device. The tests with skins and offers fill the shared OstvarsGameDataSet
 * first, because those records refer to each other by id.
 */
#include "engine/foundation/utils_number.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/items/payments_controller.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/features/chest_loot_details.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

struct PremiumItemTest : testing::Test {
    Ref<PremiumItemDef> item = New<PremiumItemDef>();

    void ReadUser(std::string_view text) { item->ReadUserData(Json::Parse(text).value()); }
};

TEST_F(PremiumItemTest, ASaleLowersThePriceUntilItIsRemoved)
{
    item->ReadData(Json::Parse(R"({"id": 42, "name": "Pack", "cost": 1000,
        "properties": {"notification": {"notification_text": "New!"}}})")
            .value());
    // The cost is in cents, so 1000 is shown as $10.
    EXPECT_TRUE(item->DisplayCost() == "$10" && item->GetShopItemKey() == "premium_42");
    // The price in dollars wins over "cost", and an original cost of 0 leaves the defined $10 as
    // the base price. The time is compared loosely because the clock runs on during the test.
    ReadUser(R"({"cost": 1, "cost_dollars": 7.5, "original_cost": 0, "sale": true, "discount": "-25%",
        "seconds_remaining": 60, "sale_notification": 5})");
    EXPECT_TRUE(item->Sale() && item->PercentOff() == 25 && item->GetSaleTimeRemaining() > 50);
    EXPECT_TRUE(item->DisplayCost() == "$7.5" && item->DisplayBaseCost() == "$10");
    EXPECT_EQ(item->NotificationDef->Description, "-25%");
    item->RemoveSale();
    EXPECT_TRUE(!item->Sale() && item->PercentOff() == 0 && item->GetSaleTimeRemaining() == 0);
    // The next user data has no sale, and so the item's own notification returns in place of the
    // discount.
    ReadUser("{}");
    EXPECT_EQ(item->NotificationDef->Description, "New!");
    // A second record changes just the keys it has, so the name stays. A free item must also give
    // 0 percent, where a division by its price would fail.
    item->ReadData(Json::Parse(R"({"cost": 0})").value());
    EXPECT_TRUE(item->PercentOff() == 0 && item->DisplayCost() == "Free" && item->Name == "Pack");
}

TEST_F(PremiumItemTest, KnowsItsKindByItsName)
{
    using enum PremiumItemType;
    // The kind is found by parts of the analytics name. The first name holds two of them, and the
    // offer decides; a bare "bundle" matches none.
    const std::pair<std::string_view, PremiumItemType> cases[] = {{"Starter Pack, Wild Offer", WildOffer},
        {"Founder's Pack Bundle", BundlePack}, {"Skin & Feat: Anna", SkinAndFeatPack}, {"bundle", Unknown}};
    for (const auto& [name, type] : cases) {
        item->ReadData(Json::Dictionary{{"analytics_name"_sym, Json(name)}});
        EXPECT_EQ(item->ItemType, type) << name;
    }
}

TEST_F(PremiumItemTest, TheBonusIsClaimedOnce)
{
    // The mere presence of bonus_status marks the item as bought: 0 leaves a bonus to claim, 2
    // means there is none, and without the key nothing was bought.
    ReadUser(R"({"bonus_status": 0})");
    EXPECT_TRUE(item->IsPurchased() && item->BonusAvailable());
    item->SetBonusClaimed();
    EXPECT_TRUE(item->BonusClaimed() && !item->BonusAvailable());
    ReadUser(R"({"bonus_status": 2})"); // it has none
    EXPECT_TRUE(item->IsPurchased() && !item->BonusAvailable() && !item->BonusClaimed());
    ReadUser("{}");
    EXPECT_FALSE(item->IsPurchased());
}

TEST_F(PremiumItemTest, DescribesSkinsThatHaveNoTextOfTheirOwn)
{
    // Neither skin has a description, so the text is made from the name of its owner: skin 3 leads
    // to hero 1, and familiar skin 4 to familiar 2.
    OstvarsGameDataSet::Instance().ReadData(*Json::Parse(R"({"hero_defines": [{"id": 1, "name": "Ivo"}],
        "familiar_defines": [{"id": 2, "name": "Pip"}], "hero_skin_defines": [{"id": 3, "hero_id": 1}],
        "familiar_skin_defines": [{"id": 4, "familiar_id": 2}], "premium_item_defines": [{"id": 5, "effect": [
            {"type": "unlock_hero_skin", "skin_id": 3}, {"type": "unlock_familiar_skin", "familiar_skin_id": 4}]}]})"),
        true);
    std::string texts;
    for (const ChestLootDetails* loot : OstvarsGameDataSet::Instance().GetPremiumItemDefByID(5)->Loot)
        texts += loot->CardDescription + " ";
    EXPECT_EQ(texts, "A skin for Ivo! A skin for Pip! ");
}

TEST(PaymentsController, ReadsThePricesOfStores)
{
    EXPECT_EQ(PaymentsController::GetCurrencySymbol("EUR"), "€");
    // Currency codes are matched with their case, and an unknown one gives no symbol.
    EXPECT_EQ(PaymentsController::GetCurrencySymbol("usd"), "");
    // The result is the number of decimal places, not a number to divide by: none for yen, three
    // for Kuwaiti dinars.
    EXPECT_EQ(PaymentsController::GetCentsDivisorForCurrencyCode("JPY"), 0);
    EXPECT_EQ(PaymentsController::GetCentsDivisorForCurrencyCode("KWD"), 3);
    EXPECT_EQ(PaymentsController::GetCentsDivisorForCurrencyCode("COP"), 2);
    struct Case {
        std::string_view text, symbol;
        bool right;
        double amount;
    };
    // The symbol may stand on either side, and a text without a number costs 0. The comma groups
    // thousands here, and writing the price again must give the very same text.
    for (const Case& c : {Case{"$4.99", "$", false, 4.99}, Case{"19.99 zł", "zł", true, 19.99},
             Case{"Free", "$", false, 0}, Case{"1,234.5 kr", "kr", true, 1234.5}}) {
        Cost price;
        PaymentsController::ReadPrice(c.text, price);
        EXPECT_TRUE(price.FiatSymbol == c.symbol && price.RightSymbol == c.right) << c.text;
        EXPECT_NEAR(double(price.Amount), c.amount, 1e-9) << c.text;
        EXPECT_EQ(price.GetAmountString(), c.text);
    }
    // From here on the comma separates the decimals and the point groups thousands, so this must
    // come after the cases above.
    engine::Utils::SetDeviceCulture({",", "."});
    for (const std::string_view text : {"1.234,5 €", "1.234,5"}) {
        Cost price;
        PaymentsController::ReadPrice(text, price);
        EXPECT_NEAR(double(price.Amount), 1234.5, 1e-9) << text;
    }
}

TEST(UserOfferDef, LeavesOutWhatIsUnknown)
{
    OstvarsGameDataSet::Instance().ReadData(Json::Parse(R"({"premium_item_defines": [{"id": 3}],
        "chest_type_defines": [{"id": 5, "store_graphic_id": 7, "details": {"card_description": "a"}}]})")
                                                .value(),
        true);
    const auto offer = New<UserOfferDef>();
    EXPECT_EQ(offer->Name, "Unnamed Offer");
    // Reading twice must fill the lists anew and not double them. Chest 6 and pack 4 are not
    // defined and drop out, and graphic 7 comes from chest 5.
    for (int time = 0; time < 2; ++time)
        offer->ReadData(Json::Parse(R"({"chest_ids": [5, 6], "premium_pack_ids": [3, 4]})").value());
    EXPECT_THAT(offer->GraphicIDs, ElementsAre(7));
    EXPECT_THAT(offer->PremiumItemIDs, ElementsAre(3));
    // The default name lasts until a record is read, and a record without a name leaves it empty.
    EXPECT_TRUE(offer->Name.empty() && offer->Chests().size() == 1 && !offer->Buff);
}

}
