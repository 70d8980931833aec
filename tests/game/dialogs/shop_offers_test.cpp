/*
 * Tests the smaller parts of the shop one by one: price ranges, chest packs, the box for codes,
 * and decorations whose places or wording depend on counts. The fixture gives the player 100 gems
 * and a chest that costs 50, so what can be paid follows from small numbers. Parts are built
 * directly, laid out and then read back through their texts, buttons or positions. Only the codes
 * need the scripted server.
 */
#include "base/text.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/cost.h"
#include "game/defs/items/chest_card_def.h"
#include "game/dialogs/shop/card_offer.h"
#include "game/dialogs/shop/chest_pack_button.h"
#include "game/dialogs/shop/chest_pack_picker.h"
#include "game/dialogs/shop/floating_items.h"
#include "game/dialogs/shop/hero_fan.h"
#include "game/dialogs/shop/offer_badge.h"
#include "game/dialogs/shop/price_range.h"
#include "game/dialogs/shop/redeem_code_box.h"
#include "game/dialogs/shop/sale_notice.h"
#include "game/user/account/chest_pack_data.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_sale_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// A player with 100 gems, to whom silver chests are sold for 50.
class ShopOffers : public BattleParty
{
protected:
    ShopOffers()
    {
        Logs = false;
        Define(
            R"({"chest_type_defines": [{"id": 1, "name": "Silver Chest", "details": {"cost": {"soft_currency": 50}}}],
            "premium_item_defines": [{"id": 5, "name": "Picnic", "cost": 499}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        user.SetRedRubies(100);
    }
    static Ref<ChestPackData> Pack(std::string_view record) { return New<ChestPackData>(*base::Json::Parse(record)); }
    // Joins the visible texts depth first, so the result follows the order of the children, not
    // their places on the screen. The child of a ScalingText is left out because it would repeat
    // its parent's text.
    static std::string TextsOf(engine::Drawable& node)
    {
        if (!node.Visible())
            return {};
        std::string texts = dynamic_cast<engine::ScalingText*>(node.Parent()) ? "" : node.Text();
        for (engine::Drawable* const child : node.GetAllChildren())
            if (const std::string more = TextsOf(*child); !more.empty())
                texts += (texts.empty() ? "" : " ") + more;
        return texts;
    }

    UserData& user = UserData::Instance();
    std::string answer;
    std::string asked;
    // `answer` is read when the call arrives, so a test sets it before it clicks.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    }};
};

}

TEST_F(ShopOffers, PricesInTheGameComeBeforeMoney)
{
    const Ref<Cost> dear = PriceOf(*Pack(R"({"cost": 50, "rubies": true})")),
                    cheap = PriceOf(*Pack(R"({"cost": 20, "rubies": true})")),
                    money = PriceOf(*Pack(R"({"cost": 4.99})"));
    const auto range = New<PriceRange>();
    const auto shown = [&](std::vector<Ref<Cost>> prices) {
        range->Init(prices);
        range->Layout(1);
        return TextsOf(*range);
    };
    // Only the two ends of the range are shown. Prices in gems sort before money whatever the
    // numbers are, so it runs from 20 gems to $4.99 and leaves out the 50. The dash comes first
    // because it is an earlier child.
    EXPECT_EQ(shown({dear, money, cheap}), "- 20 $4.99");
    EXPECT_EQ(shown({dear, cheap}), "- 20 50");
    EXPECT_EQ(shown({dear}), "50");
    EXPECT_EQ(shown({}), "");
    EXPECT_EQ(range->Width(), 0);
}

TEST_F(ShopOffers, OnlyPacksThatCanBePaidAreSold)
{
    const auto picker = New<ChestPackPicker>();
    std::int32_t chosen = 0;
    // Adds up the chests, so a second pack that was wrongly sold would show in the sum.
    picker->OnChosen = Bind(&user, [&chosen](const ChestPackData& pack) { chosen += pack.RareChestCount; });
    const std::vector<Ref<ChestPackData>> packs = ChestPackPicker::PacksOf(nullptr);
    ASSERT_GE(packs.size(), 5u);
    // At 50 gems a chest, 500 is the price of ten.
    EXPECT_EQ(packs[3]->Cost, 500);
    picker->Init(packs, nullptr);
    picker->Layout(500);
    // Two rows of buttons with a gap of 6 between them.
    EXPECT_EQ(picker->Height(), 2 * ChestPackButton::FixedSize.y + 6);
    // One chest costs 50 of the 100 gems, but three cost 150, so the second click must choose
    // nothing and the sum stays 1.
    for (const std::int32_t count : {1, 3})
        FindButton(*picker, base::Concat("buy ", count, " of chest 1"))->Clicked();
    EXPECT_EQ(chosen, 1);

    // The event's pack counts what a sale adds.
    const auto sale = New<Sale>(*base::Json::Parse(R"({"time_left": 100, "properties": {"bonus_chests": {"5": 2}}})"));
    // The pack of item 5 holds 4 chests and the sale adds 2 to that item: x6 is shown beside the
    // usual x4. The new Init must also remove the earlier buttons.
    picker->Init(std::vector{Pack(R"({"item_id": 5, "chest_type_id": 1, "rare_chest_count": 4, "cost": 4.99})")}, sale);
    EXPECT_TRUE(Shows(*picker, "x6"));
    EXPECT_TRUE(Shows(*picker, "x4"));
    EXPECT_FALSE(FindButton(*picker, "buy 3 of chest 1"));
}

TEST_F(ShopOffers, CodesAreSentOnceTheyAreLongEnough)
{
    const auto box = New<RedeemCodeBox>();
    root->addChild(box);
    std::int32_t redeemed = 0;
    box->OnCodeRedeemed = Bind(&user, [&redeemed](const ChestLootList&) { ++redeemed; });
    box->Init(Party().Controller());
    box->Layout(400);
    engine::TextField* field = nullptr;
    for (engine::Drawable* const child : box->GetAllChildren())
        field = field ? field : dynamic_cast<engine::TextField*>(child);
    // Setting the text is followed by OnTextChanged by hand, and then the button is tried.
    const auto send = [&](std::string_view code) {
        field->SetText(code);
        field->OnTextChanged();
        FindButton(*box, "Submit")->Clicked();
        server.Await();
    };
    // Fifteen characters send nothing; sixteen are enough.
    send("fifteenletters!");
    EXPECT_EQ(asked, "");
    answer = R"({"success": true, "okay": false, "fail_message": "Nobody knows it"})";
    send("sixteenletters??");
    // A refusal is told in a dialog, empties the field and redeems nothing.
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen("GenericConfirmationDialog"_sym));
    EXPECT_EQ(redeemed, 0);
    EXPECT_EQ(field->Text(), "");
    answer = R"({"success": true, "okay": true, "loot_details": []})";
    send("sixteenletters!!");
    EXPECT_EQ(redeemed, 1);
}

TEST_F(ShopOffers, StandWhereTheyAreSeen)
{
    const auto fan = New<HeroFan>();
    // Hero 99999 doesn't exist and takes no place. The first hero stands in the middle and the
    // next ones to the right and left of it. Only 1001 belongs to the player, so the other two are
    // grey.
    fan->Init(std::vector{1001, 99999, 1002, 1003}, HeroFan::Missing::KnockedOut);
    fan->Layout(1);
    std::string places;
    for (const engine::Drawable* const figure : fan->getChildAt(0)->GetAllChildren())
        places += base::Concat(std::round(figure->X()), figure->Alpha() < 1 ? " grey, " : ", ");
    EXPECT_EQ(places, "0, 83 grey, -83 grey, ");

    const auto items = New<FloatingItems>();
    root->addChild(items);
    for (int i = 0; i < 3; ++i)
        items->Add(1);
    items->Layout(0.5f);
    EXPECT_EQ(items->getChildAt(2)->X(), 58);
    items->Clear();

    const auto badge = New<OfferBadge>();
    badge->InitShinyCards(3);
    EXPECT_TRUE(Shows(*badge, "Shinies!") && Shows(*badge, "x3"));
    badge->InitShinyCards(1);
    EXPECT_TRUE(Shows(*badge, "Shiny!"));

    const auto notice = New<SaleNotice>();
    root->addChild(notice);
    // 5400 seconds are 1 hour and 30 minutes.
    notice->Init(*New<Sale>(
        *base::Json::Parse(R"({"time_left": 5400, "properties": {"description": "Chests hold two more."}})")));
    notice->Layout(740);
    EXPECT_TRUE(Shows(*notice, "Chests hold two more."));
    EXPECT_TRUE(Shows(*notice, "Time Left: 1 hour 30 minutes"));
}
