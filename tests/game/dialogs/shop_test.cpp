/*
 * Tests the shop from its single displays up to the whole dialog, with definitions made for the
 * purpose and a scripted server. Tests set `answer`, click, and call Wait to let the answer come
 * in; then they check the player's gems and chests, the texts on the screen and how many calls
 * were made. Much of it concerns what happens between a click and its answer: displays are
 * cleared, lent again from a pool or closed meanwhile, yet purchases must count once and reach the
 * right place. The later tests cover gamepad selection, failure messages and how the shop, the
 * chest dialog and the party's pause depend on each other.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_button_prompt.h"
#include "engine/display/graphic_def.h"
#include "engine/display/scaling_text.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/dialogs/message_box.h"
#include "engine/ui/dialogs/request_dialogs.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/scroll/scroll_window_base.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/coderedemption/code_redemption_lockbox.h"
#include "game/dialogs/coderedemption/redeem_code.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_chest/chest.h"
#include "game/dialogs/shop/shop3_dialog.h"
#include "game/dialogs/shop3/available_packs_dialog.h"
#include "game/dialogs/shop3/buff_item_purchase_display.h"
#include "game/dialogs/shop3/chest_item_purchase_display.h"
#include "game/dialogs/shop3/claim_display.h"
#include "game/dialogs/shop3/currency_display.h"
#include "game/dialogs/shop3/decor/corner_display.h"
#include "game/dialogs/shop3/decor/dot_display.h"
#include "game/dialogs/shop3/decor/hero_name_display.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/decor/limited_time_display.h"
#include "game/dialogs/shop3/decor/percent_off_display.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/decor/type_item.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/dialogs/shop3/gem_item_purchase_display.h"
#include "game/dialogs/shop3/graphics/graphic_display.h"
#include "game/dialogs/shop3/graphics/hero_chest_arc_graphic_display.h"
#include "game/dialogs/shop3/graphics/item_arc_graphic_display.h"
#include "game/dialogs/shop3/graphics/multi_hero_display.h"
#include "game/dialogs/shop3/hero_filter_dialog.h"
#include "game/dialogs/shop3/item_display.h"
#include "game/dialogs/shop3/pack_item_purchase_display.h"
#include "game/dialogs/shop3/pack_row.h"
#include "game/dialogs/shop3/pass_plus_display.h"
#include "game/dialogs/shop3/purchase_panel.h"
#include "game/dialogs/shop3/shop3_panel.h"
#include "game/dialogs/shop3/view_display.h"
#include "game/server/server_requests.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_promotion_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "platform/app/time.h"
#include "platform/graphics/glyph_mesh.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

class ShopDisplays : public BattleParty
{
protected:
    // The player starts with 100 gems and hero 1001. Skin 7 and chest 2 cost 30 gems each, while
    // packs 5 and 6 are free. The numbers in the tests, such as 70 gems left after a purchase,
    // follow from these.
    ShopDisplays()
    {
        Logs = false;
        Define(
            R"({"hero_skin_defines": [{"id": 7, "hero_id": 1001, "name": "Night Shift", "cost": {"soft_currency": 30}}],
            "chest_type_defines": [{"id": 2, "name": "Gold Chest", "details": {"cost": {"soft_currency": 30}}}, {"id": 3, "name": "Pot", "store_graphic_id": 902}],
            "premium_item_defines": [{"id": 5, "name": "Picnic", "cost": 0, "effects": [{"chest_type_id": 1, "count": 2}],
                "properties": {"use_internal_purchase_free_premium_item_call": true}},
                {"id": 6, "name": "Pots", "cost": 0, "effects": [{"chest_type_id": 3, "count": 2}]}]})");
        Define(
            R"({"season_defines": [{"id": 3}], "season_reward_tier_defines": [{"id": 31, "season_id": 3, "tier_id": 1},
            {"id": 32, "season_id": 3, "tier_id": 2}],
        "season_reward_defines": [{"id": 301, "season_id": 3, "tier_id": 1, "required_level": 2, "cool_rank": 9},
            {"id": 302, "season_id": 3, "tier_id": 1, "required_level": 4, "cool_rank": 1},
            {"id": 303, "season_id": 3, "tier_id": 1, "required_level": 5, "cool_rank": 2},
            {"id": 304, "season_id": 3, "tier_id": 2, "cool_rank": 5}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        user.SetRedRubies(100);
        // A bonus_status of -1 leaves the free pack 5 still to be taken; tests that need it taken
        // send 0.
        user.PackageDealsHandler().ReadData(
            *base::Json::Parse(R"({"package_deals": [{"item_id": 5, "bonus_status": -1}]})"));
    }
    void Wait() { server.Await(); }
    UserData& user = UserData::Instance();
    // Purchases are refused unless a test replaces this.
    std::string answer = R"({"success": true, "okay": false, "fail_message": "Sold out"})";
    int calls = 0;
    // Reports for statistics get an answer of their own and aren't counted, so `calls` holds only
    // the calls that the tests are about.
    tests::ServerAnswers server{[this](std::string_view call) -> std::string {
        if (call == "reportanalyticsshop")
            return R"({"success": true})";
        ++calls;
        return answer;
    }};
};

using Look = std::pair<Color, platform::TextLook>;

// Collects colour and text style of each ScalingText below the node, in the order of the children.
// The style is read from the first child, so a ScalingText must have one.
std::vector<Look> LooksOf(engine::Drawable& node)
{
    if (dynamic_cast<engine::ScalingText*>(&node))
        return {{node.Tint(), node.GetAllChildren().front()->tmpText().Look()}};
    std::vector<Look> looks;
    for (engine::Drawable* const child : node.GetAllChildren())
        std::ranges::copy(LooksOf(*child), std::back_inserter(looks));
    return looks;
}

// The layer of the mask that cuts off a card's picture.
std::int32_t PictureMaskOf(engine::Drawable& node)
{
    // The search ends at the first masked node of a branch. Among branches the highest layer wins,
    // and -1 means that nothing is masked.
    if (node.IsMasked())
        return engine::DrawableProperties::Masked::Of(node).RealValue().Layer;
    std::int32_t layer = -1;
    for (engine::Drawable* const child : node.GetAllChildren())
        layer = std::max(layer, PictureMaskOf(*child));
    return layer;
}

}

// The price is 30 of 100 gems. A refusal must leave the gems alone and enable the button again.
// After that, two clicks before the answer make one call, which leaves 70 gems, one card and a
// disabled button.
TEST_F(ShopDisplays, SpendGemsAtOnceAndOnce)
{
    const auto item = New<ShopItemDef>();
    item->ReadData(*base::Json::Parse(R"({"type": "skin", "type_id": 7})"));
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = item;
    const auto display = New<GemItemPurchaseDisplay>();
    std::size_t cards = 0;
    // Adds up the cards of all answers, so a reward that was reported twice would show.
    display->OnPurchased = Bind(&user, [&cards](const ChestLootList& loot) { cards += loot.size(); });
    display->Init(*shown);
    auto& buy = static_cast<engine::DrawableButton&>(*display->childByName("buy"));
    buy.Clicked(); // refused
    Wait();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(cards, 0u);
    EXPECT_TRUE(buy.Enabled() && user.RedRubies() == 100);
    answer = R"({"success": true, "okay": true, "skin_id": 7, "currency_remaining": 70})";
    buy.Clicked();
    buy.Clicked();
    Wait();
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(cards, 1u);
    EXPECT_EQ(user.RedRubies(), 70);
    EXPECT_FALSE(buy.Enabled());
    display->Clear();
}

TEST_F(ShopDisplays, GemsAreThePriceOfWhatAlsoComesInPacks)
{
    const auto shown = New<ShopDisplayItemDef>();
    const auto item = New<ShopItemDef>();
    shown->Item = item;
    shown->Item->ReadData(*base::Json::Parse(R"({"type": "skin", "type_id": 7})"));
    // The item has both a price of 30 gems and a free pack; the display for gems has to show the
    // 30.
    shown->Item->UserItems = {OstvarsGameDataSet::Instance().GetPremiumItemDefByID(5)}; // a free one
    const auto display = New<GemItemPurchaseDisplay>();
    display->Init(*shown);
    EXPECT_TRUE(Shows(*display, "30"));
    EXPECT_FALSE(Shows(*display, "Free"));
    display->Clear();
}

// The pool of its picture keeps the place where another card has put it.
TEST_F(ShopDisplays, HeroesStandBehindTheirChests)
{
    // A picture is returned to the pool with a position left on it, so that the next display is
    // lent exactly this one.
    const Ref<engine::Drawable> used = engine::Drawable::GetPoolDrawableByGraphicID(901);
    used->SetPosition({127, 225});
    engine::Drawable::ReturnPoolDrawableByGraphicID(used, 901);
    const auto hero = New<HeroChestGraphic>();
    hero->Init(901, 0, 0);
    hero->Layout(1);
    // Makes sure that it is the same picture; otherwise the check of its position would prove
    // nothing.
    EXPECT_EQ(hero->GetAllChildren().front(), used);
    EXPECT_EQ(used->Position(), Vector2());
    hero->Clear();
}

// The picture is 100 by 80 and the card 300 by 200. Centred, it stands at (300 - 100) / 2 = 100
// and (200 - 80) / 2 = 60; as a portrait it reaches the bottom, at 200 - 80 = 120. Full, it grows
// by 2.5 to 250 by 200, which leaves 25 on each side.
TEST_F(ShopDisplays, PicturesStandWithinTheirCards)
{
    const Ref<engine::Drawable> picture = engine::Drawable::GetPoolDrawableByGraphicID(901);
    picture->Sprite().SetAsBox(100, 80);
    engine::Drawable::ReturnPoolDrawableByGraphicID(picture, 901);
    const auto shown = New<ShopDisplayItemDef>();
    const auto item = New<ShopItemDef>();
    shown->Item = item;
    item->Type = "premium";
    item->GraphicID = 901;
    const auto display = New<GraphicDisplay>();
    for (const auto& [style, size, place] :
        {std::tuple("", "square", Vector2{0, 0}), {"center", "square", Vector2{100, 60}},
            {"portrait", "square", Vector2{100, 120}}, {"full", "tall", Vector2{25, 0}}}) {
        shown->GraphicStyle = style;
        shown->SizeStyle = size;
        // The same display is filled again without Clear, and the pool lends it the same picture
        // each time, so nothing of the previous style may remain.
        display->Init(*shown);
        display->Layout(300, 200, 1, 200, 1);
        EXPECT_EQ(display->GetAllChildren().front(), picture);
        EXPECT_EQ(picture->Position(), place) << style;
    }
    display->Clear();
}

TEST_F(ShopDisplays, CountsOfChestsAreAsLargeAsTheChests)
{
    const auto shown = New<ShopDisplayItemDef>();
    const auto item = New<ShopItemDef>();
    shown->Item = item;
    item->Type = "premium";
    item->UserItems = {OstvarsGameDataSet::Instance().GetPremiumItemDefByID(6)};
    const auto display = New<GraphicDisplay>();
    std::vector<float> heights;
    for (const std::string_view size : {"square", "tall"}) {
        shown->SizeStyle = size;
        display->Init(*shown);
        display->Layout(300, 200, 1, 200, 1);
        // The count x2 comes from the two chests in pack 6.
        for (const engine::Drawable* const part : display->GetAllChildren())
            if (part->Text() == "x2")
                heights.push_back(part->TextHeight());
    }
    // One height for each style; a count that wasn't found, or was found twice, would spoil the
    // comparison.
    ASSERT_EQ(heights.size(), 2u);
    EXPECT_NEAR(heights[1] / heights[0], 2.4f, 0.1f);
    display->Clear();

    const auto hero = New<HeroChestGraphic>(); // one of several in a pack
    // The count is the last child, and its height has to follow the scale of the layout: twice the
    // scale, twice the height.
    const auto heightAt = [&hero](float scale) {
        hero->Layout(scale);
        return hero->GetAllChildren().back()->TextHeight();
    };
    hero->Init(0, 0, 2);
    EXPECT_NEAR(heightAt(2) / heightAt(1), 2, 0.1f);
    hero->Clear();
}

TEST_F(ShopDisplays, ClaimsAreCreditedWhoeverShowsThem)
{
    const auto claim = New<ClaimDisplay>();
    claim->Init(1);
    // The answer brings 25 gems, which makes 125, and the next free claim is 28800 seconds or
    // eight hours away.
    answer = R"({"success": true, "okay": true, "loot": [{"award_gems": 25}], "time_to_free_claim": 28800})";
    static_cast<engine::DrawableButton&>(*claim->childByName("claim")).Clicked();
    Wait();
    EXPECT_EQ(user.RedRubies(), 125);
    // What came rises and fades, once.
    engine::Drawable* reward = nullptr;
    // The rising text is a ScalingText inside one of the display's parts.
    for (const engine::Drawable* const part : claim->GetAllChildren())
        for (engine::Drawable* const text : part->GetAllChildren())
            if (dynamic_cast<engine::ScalingText*>(text))
                reward = text;
    std::string shown;
    // Notes once a second, after ten frames of 0.1, whether the text can be seen. It shows for six
    // seconds and then stays away for the other six, so the animation doesn't start over.
    for (int second = 0; second < 12; ++second) {
        for (int i = 0; i < 10; ++i)
            engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
        shown += reward && reward->Alpha() > 0 ? '#' : '.';
    }
    EXPECT_EQ(shown, "######......");
    claim->Clear();
}

TEST_F(ShopDisplays, GiveABonusThoughTheShopIsFilledAnewBeforeTheThanks)
{
    const auto claim = New<ClaimDisplay>();
    claim->Init(*user.PackageDealsHandler().GetDealByPremiumItem(5));
    static_cast<engine::DrawableButton&>(*claim->childByName("claim")).Clicked();
    // Clears the display while its question is still open. The later click on Thanks! must still
    // send the claim and credit its 25 gems, so the question can't depend on what the display
    // holds.
    claim->Clear();
    answer = R"({"success": true, "okay": true, "loot_details": [{"award_gems": 25}]})";
    Click(*root, "Thanks!");
    Wait();
    EXPECT_EQ(user.RedRubies(), 125);
}

TEST_F(ShopDisplays, TellWhenThereIsAGiftAgain)
{
    constexpr std::string_view countdown = "Only for a while"; // its title without the game's texts
    // The gift is available now, as the time to the next one is 0.
    user.ShopHandler().ReadData(*base::Json::Parse(R"({"time_to_free_claim": 0, "shop_data": {"all_items": [
        {"type": "free_claim", "type_id": 1, "title": "Basket"}]}})"));
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = user.ShopHandler().AllShopItems().front();
    shown->ShowClaim = shown->ShowLimitedTime = shown->ShowPrice = true;
    const auto card = New<ItemDisplay>();
    card->Init(*shown);
    // While the gift can be taken, neither the countdown nor the later date may show.
    EXPECT_FALSE(Shows(*card, countdown) || Shows(*card, "Free later"));
    answer = R"({"success": true, "okay": true, "loot": [{"award_gems": 25}], "time_to_free_claim": 28800})";
    FindButton(*card, "claim")->Clicked();
    Wait();
    EXPECT_TRUE(Shows(*card, countdown) && Shows(*card, "Free later"));
    // Lets both waits end, the item's own and the player's, as if the eight hours were over. The
    // card has to notice within a few frames, without a new Init.
    user.ShopHandler().AllShopItems().front()->TimeRemaining.Init(0);
    user.ShopHandler().SetTimeToFreeClaim(0);
    for (int frame = 0; frame < 3; ++frame)
        engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
    EXPECT_FALSE(Shows(*card, countdown) || Shows(*card, "Free later"));
    EXPECT_TRUE(FindButton(*card, "claim")->Visible());
    card->Clear();
}

TEST_F(ShopDisplays, PromisePromotionsOnlyWithTheirChests)
{
    user.PromotionHandler().ReadData(*base::Json::Parse(
        R"({"promotions": [{"promotion_id": 2, "end_date": null, "properties": {"shop": {"skin_id": 7}}}]})"));
    // Builds a chest or pack with TypeID 2, the number of the promotion, and tells whether its
    // view names the promotion's skin. Only the chest does, and only while the loot's own chest ID
    // isn't 2.
    const auto promises = [&](std::string_view itemType, std::int32_t chestID) {
        const auto item = New<ShopItemDef>();
        item->Type = itemType;
        item->TypeID = 2;
        const auto shown = New<ShopDisplayItemDef>();
        shown->Item = item;
        const auto loot = New<ChestLootDetails>();
        loot->AddChestAmount = 1;
        loot->AddChestID = chestID;
        const auto view = New<ViewDisplay>();
        view->Init(*loot, *shown, nullptr);
        const bool promised = Shows(*view, "NIGHT SHIFT");
        view->Clear();
        return promised;
    };
    EXPECT_TRUE(promises("chest", 0));
    EXPECT_FALSE(promises("chest", 2));
    EXPECT_FALSE(promises("premium", 0));
}

// The display goes back to its pool between the click and the answer, and the next card gets the
// same object. The gems and chests of the answer must still be credited, but the new card must not
// take the purchase for its own.
TEST_F(ShopDisplays, WhoLeavesBeforeTheAnswerStillGetsWhatItBrings)
{
    const auto item = New<ShopItemDef>();
    item->ReadData(*base::Json::Parse(R"({"type": "free_claim", "type_id": 1})"));
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = item;
    const Ref<GemItemPurchaseDisplay> display = GemItemPurchaseDisplay::Pool().GetNextObject();
    display->Init(*shown);
    answer = R"({"success": true, "okay": true, "loot": [{"award_gems": 25}, {"chest_type_id": 1, "count": 2}],
        "time_to_free_claim": 28800})";
    static_cast<engine::DrawableButton&>(*display->childByName("buy")).Clicked();
    display->ReturnToPool();
    const Ref<GemItemPurchaseDisplay> next = GemItemPurchaseDisplay::Pool().GetNextObject();
    // The test only means something if the pool lends the very same display again.
    ASSERT_EQ(next, display);
    next->OnPurchased = Bind(&user, [](const ChestLootList&) { ADD_FAILURE() << "this one isn't bought"; });
    // Another item now stands in the display that still has a call under way.
    item->TypeID = 2;
    next->Init(*shown);
    Wait();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(user.RedRubies(), 125);
    EXPECT_EQ(user.ChestHandler().GetChestCount(1), 2);
    // The first answer must not disable the new item's button.
    EXPECT_TRUE(static_cast<engine::DrawableButton&>(*next->childByName("buy")).Enabled());
    // A new Init does take the eight hours into account that the answer has brought, and so
    // disables the button.
    next->Init(*shown);
    EXPECT_FALSE(static_cast<engine::DrawableButton&>(*next->childByName("buy")).Enabled()) << "it must be waited for";
    EXPECT_TRUE(Shows(*next, "Take It") && Shows(*next, "Free later"));
    next->ReturnToPool();
}

// The chest costs 30 gems: with 23 there are 7 missing, with 29 only one, which takes the
// singular, and with 30 nothing is said.
TEST_F(ShopDisplays, SayWhatIsMissingForAPurchase)
{
    const auto row = New<ChestOptionRow>();
    const auto shows = [&](std::int32_t gems, std::string_view text) {
        user.SetRedRubies(gems);
        row->Init(*OstvarsGameDataSet::Instance().GetChestTypeDefByID(2), nullptr, nullptr);
        return Shows(*row, text);
    };
    EXPECT_TRUE(shows(23, "You need 7 more Gems"));
    EXPECT_TRUE(shows(29, "You need 1 more Gem"));
    EXPECT_FALSE(shows(30, "You need"));
    row->Clear();
}

TEST_F(ShopDisplays, PotionsTellHowManyAreBought)
{
    Define(R"({"buff_defines": [{"id": 9, "name": "Ale"}]})");
    // The definition is added after the fixture has loaded its own, so its table has to be loaded
    // again.
    LoadDefinitions({"buff_defines"_sym});
    const auto item = New<ShopItemDef>();
    item->ReadData(*base::Json::Parse(R"({"type": "skin", "type_id": 7})")); // for its price
    // Read as a skin for its price of 30 gems, then turned into the kind of item that holds a
    // potion.
    item->Type = "corrupted_gem";
    item->LootDetails = {New<ChestLootDetails>()};
    item->LootDetails.front()->AddBuffID = 9;
    const auto row = New<BuffOptionRow>();
    row->Init(*item);
    row->Layout(400, 100, 1);
    // The loot names no amount, and the row still has to show one potion.
    EXPECT_TRUE(Shows(*row, "1"));
    row->Clear();
}

// The question was asked about chest 2. Before it is confirmed, the row is filled with chest 3,
// yet the purchase must start for chest 2. The question therefore has to keep its own chest and
// not ask the row for it.
TEST_F(ShopDisplays, BuyWhatWasConfirmed)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const auto row = New<ChestOptionRow>();
    row->Init(*definitions.GetChestTypeDefByID(2), nullptr, nullptr);
    FindButton(*row, "buy")->Clicked();
    row->Clear(); // as when the shop is refreshed under the question
    row->Init(*definitions.GetChestTypeDefByID(3), nullptr, nullptr);
    std::int32_t asked = 0;
    row->OnChestsStartPurchase = Bind(&user, [&asked](ChestTypeDef& chest, std::int32_t) { asked = chest.ID; });
    FindButton(*root, "Buy")->Clicked();
    EXPECT_EQ(asked, 2);
    Wait();
    row->Clear();
}

TEST_F(ShopDisplays, ChestsOfTheNewsletterAreCounted)
{
    // The two chests appear both in the loot and in the action that sets the count. The player
    // must have 2 in the end, not 4.
    answer = R"({"success": true, "okay": true, "loot_details": [{"chest_type_id": 1, "count": 2}],
        "actions": [{"action": "update_chest_count", "chest_type_id": 1, "count": 2}]})";
    GameDialogs::Instance().ShowAutoCreditCoupon(Party().Controller(), 1);
    FindButton(*root, "Claim!")->Clicked();
    Wait();
    EXPECT_EQ(user.ChestHandler().GetChestCount(1), 2);
}

TEST_F(ShopDisplays, ChestsForWatchingStreamsAreCounted)
{
    // There is no action with a count here, so the loot itself has to raise it.
    Party().Controller()->ProcessTwitchBenefitCallback(
        *base::Json::Parse(R"({"loot_details": [{"chest_type_id": 1, "count": 2}]})"));
    EXPECT_EQ(user.ChestHandler().GetChestCount(1), 2);
}

// Two clicks in a row make one call. As it is refused, nothing is taken and the button works
// again. The second try succeeds and marks the pack through package_deals, so a further click
// sends nothing and the total stays at two calls.
TEST_F(ShopDisplays, FreePacksAreTakenOnce)
{
    PremiumItemDef& pack = *OstvarsGameDataSet::Instance().GetPremiumItemDefByID(5);
    EXPECT_EQ(pack.Shop3DisplayValueText(), "");
    const auto button = New<engine::DrawableButton>("", "?");
    PrepareTakeButton(*button, pack);
    int taken = 0;
    const auto take = [&] { TakePack(*button, pack, Bind(&user, [&taken](const ChestLootList&) { ++taken; })); };
    take();
    take();
    Wait();
    EXPECT_TRUE(calls == 1 && taken == 0 && button->Enabled());
    answer
        = R"({"success": true, "okay": true, "loot_details": [], "package_deals": [{"item_id": 5, "bonus_status": 0}]})";
    take();
    Wait();
    take();
    EXPECT_TRUE(calls == 2 && taken == 1 && pack.IsPurchased());
    EXPECT_FALSE(button->Enabled());
    // Prepared anew for a pack that is taken, the button hides, and the price reads Taken instead
    // of Free.
    PrepareTakeButton(*button, pack);
    EXPECT_FALSE(button->Visible());
    const auto price = New<PriceDisplay>();
    price->Init(nullptr, &pack, false);
    EXPECT_TRUE(Shows(*price, "Taken") && !Shows(*price, "Free"));
    price->Clear();
}

TEST_F(ShopDisplays, CardsDontOfferAFreePackTwice)
{
    PremiumItemDef& pack = *OstvarsGameDataSet::Instance().GetPremiumItemDefByID(5);
    const auto shown = New<ShopDisplayItemDef>();
    shown->ShowPrice = true;
    const auto item = New<ShopItemDef>();
    shown->Item = item;
    shown->Item->UserItems = {&pack};
    // Builds a new card for each set of prices and lists which of four texts it shows, in this
    // fixed order.
    const auto price = [&](std::vector<Ref<Cost>> gems) {
        shown->Item->Prices = std::move(gems);
        const auto card = New<ItemDisplay>();
        card->Init(*shown);
        std::string texts;
        for (const std::string_view text : {"Starting at", "30", "Free", "Taken"})
            if (Shows(*card, text))
                texts += base::Concat(text, ". ");
        card->Clear();
        return texts;
    };
    const Ref<Cost> gems = New<Cost>(OstvarsGameDataSet::Instance().GetChestTypeDefByID(2)->GetCost());
    // With gems and a free pack there are two ways to pay, hence Starting at. Once the pack is
    // taken only the 30 gems remain, and without them the card says Taken.
    EXPECT_EQ(price({gems}), "Starting at. 30. Free. ");
    EXPECT_EQ(price({}), "Free. ");
    // A bonus_status of 0 marks the pack as taken.
    pack.ReadUserData(*base::Json::Parse(R"({"bonus_status": 0})"));
    EXPECT_EQ(price({gems}), "30. ");
    EXPECT_EQ(price({}), "Taken. ");
}

TEST_F(ShopDisplays, ABonusBringsNoPriceBack)
{
    PremiumItemDef& pack = *OstvarsGameDataSet::Instance().GetPremiumItemDefByID(5);
    pack.ReadUserData(*base::Json::Parse(R"({"bonus_status": 0})"));
    const auto shown = New<ShopDisplayItemDef>();
    shown->ShowPrice = shown->ShowClaimBonus = true;
    const auto item = New<ShopItemDef>();
    shown->Item = item;
    shown->Item->UserItems = {&pack};
    // The item is bought already, but its bonus can still be claimed, so the card offers the claim
    // in place of a price.
    shown->Item->IsPurchased = shown->Item->PackData.BonusAvailable = true;
    const auto card = New<ItemDisplay>();
    card->Init(*shown);
    EXPECT_FALSE(Shows(*card, "Taken"));
    answer = R"({"success": true, "okay": true, "loot_details": []})";
    FindButton(*card, "claim")->Clicked();
    FindButton(*root, "Thanks!")->Clicked();
    Wait();
    EXPECT_EQ(calls, 1);
    // The claim's answer changes the card; it must not bring the word Taken in place of the
    // button.
    EXPECT_FALSE(Shows(*card, "Taken"));
    card->Clear();
}

TEST_F(ShopDisplays, OwnedItemsIgnoreTheGamepad)
{
    engine::EngineSettings::Instance().IsConsole = true;
    const auto item = New<ShopItemDef>();
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = item;
    shown->IsPreview = true;
    const auto card = New<ItemDisplay>();
    // The card is used first for an item that can be bought and then for an owned one.
    // OnGamepadButton tells whether the press was taken, so what the first round leaves behind
    // must not make the second one true.
    for (const bool isOwned : {false, true}) { // by the same card
        item->IsPurchased = isOwned;
        card->Init(*shown);
        EXPECT_EQ(card->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down), !isOwned);
        card->Clear();
    }
}

// Each place is 64 wide with 4 between them, so n places take 68n - 4: two heroes need 132. Seven
// heroes need four places, as five of them share two clusters. Fifteen need six places, and one
// hero is left over as +1.
TEST_F(ShopDisplays, StripsCountHeroesWithoutAPlace)
{
    std::vector<std::int32_t> ids(15, 1001);
    const auto strip = New<MultiHeroDisplay>();
    const auto width = [&](std::size_t count) {
        // The same strip is filled each time, so the width also shows that earlier heroes are
        // gone.
        strip->Init("", std::span(ids).first(count), 2, 5);
        strip->Layout(64, 1, 1000);
        return strip->Width();
    };
    EXPECT_EQ(width(0), 0);
    EXPECT_EQ(width(2), 132);
    EXPECT_EQ(width(7), 4 * 68 - 4); // five of them in two clusters
    EXPECT_FALSE(Shows(*strip, "+1"));
    EXPECT_EQ(width(15), 6 * 68 - 4);
    EXPECT_TRUE(Shows(*strip, "+1"));
    strip->Clear();
}

// Takes the levels above the first number up to the second, and puts the highest cool_rank first.
// From 2 to 5 that gives 303 with rank 2 and 302 with rank 1, while 301 at level 2 is out. An
// empty range gives nothing. Up to level 6, one past the last, reward 304 of the second tier joins
// in and leads with rank 5.
TEST_F(ShopDisplays, PassPlusNamesTheBestOfTheNextLevels)
{
    const auto names = [](std::int32_t after, std::int32_t upTo) {
        std::string ids;
        for (const SeasonRewardDef* const reward : PassPlusDisplay::RewardsOfLevels(3, after, upTo))
            ids += base::Concat(reward->ID, " ");
        return ids;
    };
    EXPECT_EQ(names(2, 5), "303 302 ");
    EXPECT_EQ(names(2, 2), "");
    EXPECT_EQ(names(4, 6), "304 303 "); // beyond the track's end
}

// The shop stands over the chest dialog; whichever closes first, the party rests until both are gone.
TEST_F(ShopDisplays, ReusedDecorationsKeepTheirLook)
{
    // Fills a decoration, clears it and fills it again in the same way; colours and text styles
    // must be equal both times.
    const auto check = [&]<class T>(const Ref<T>& shown, std::string_view name, const auto& init) {
        SCOPED_TRACE(name);
        init(*shown);
        const std::vector<Look> first = LooksOf(*shown);
        // At least one text has to differ from plain white. Otherwise a decoration that lost its
        // look on Clear would pass unnoticed.
        EXPECT_TRUE(std::ranges::any_of(first, [](const Look& look) { return look != Look{Color::White, {}}; }));
        shown->Clear();
        init(*shown);
        EXPECT_TRUE(LooksOf(*shown) == first);
    };
    check(New<BannerDisplay>(), "banner", [](auto& shown) { shown.Init("New", {}, {}, "Zhavarr18"); });
    check(New<PointedBanner>(), "pointed banner", [](auto& shown) { shown.Init("New"); });
    check(New<TitleDisplay>(), "title", [](auto& shown) { shown.Init("Picnic"); });
    check(New<DescriptionDisplay>(), "description", [](auto& shown) { shown.Init("With ants"); });
    check(New<TagsDisplay>(), "tags", [](auto& shown) { shown.Init("Human"); });
    check(New<PurchasedDisplay>(), "purchased", [](auto& shown) { shown.Init(""); });
    check(New<PercentOffDisplay>(), "percent off", [](auto& shown) { shown.Init(20); });
    check(New<LimitedTimeDisplay>(), "limited time", [](auto& shown) { shown.Init(engine::SimpleTimeRemaining(100)); });
    check(New<TypeItem>(), "type", [](auto& shown) { shown.Init("circle_8", 2); });
    check(New<HeroChestGraphic>(), "hero's chests", [](auto& shown) { shown.Init(0, 0, 2); });
    check(New<ItemGraphic>(), "item", [](auto& shown) { shown.Init(0, 2, ItemGraphic::Look::Item); });
    check(New<ShopCurrencyDisplay>(), "currency", [](auto& shown) { shown.Init(nullptr); });
    check(New<MultiHeroDisplay>(), "heroes", [](auto& shown) { shown.Init("Heroes", {}, 2, 5); });
}

TEST_F(ShopDisplays, TilesChosenWhilePointedAtAreReused)
{
    struct Listener : base::Object {
        void Entered(Box&) { ++entered; }
        int entered = 0;
    };
    const auto listener = New<Listener>();
    const auto tile = New<Box>();
    // The tile is cleared while it is still selected. In the second round it must notice being
    // entered again, or the count would stay at 1. Clear must also have dropped the first
    // listener, or the count would reach 3.
    for (int i = 0; i < 2; ++i) {
        tile->SetClickable(true);
        tile->OnEnter.Add(Bind<&Listener::Entered>(listener));
        tile->OnGamepadSelectionChanged(true);
        tile->Clicked();
        tile->Clear();
    }
    EXPECT_EQ(listener->entered, 2);
}

TEST_F(ShopDisplays, CornerPicturesAreCentredOnceLoaded)
{
    const auto corner = New<CornerDisplay>();
    // Laid out before the picture has a size; the position can only be right after it has loaded.
    corner->Layout(400, 200, 2);
    engine::Drawable& picture = *corner->Content().GetAllChildren().front();
    picture.Sprite().SetAsBox(60, 30);
    // Reports the picture as loaded by hand. At scale 2 it covers 120 by 60, and half of what is
    // left of the content is its place.
    picture.OnGraphicLoaded(picture);
    EXPECT_EQ(picture.Position(), (Vector2{corner->ContentWidth - 120, corner->ContentHeight - 60} / 2));
}

TEST_F(ShopDisplays, ThePercentageOffLiesAcrossTheCorner)
{
    const auto ribbon = New<PercentOffDisplay>();
    ribbon->Init(30);
    ribbon->Layout(1);
    engine::Drawable& band = *ribbon->GetAllChildren().front();
    // Y grows downwards, so a point further along the band has to lie at a greater y.
    EXPECT_LT(band.LocalToGlobal({0, 0}).y, band.LocalToGlobal({100, 0}).y) << "it goes down to the right";
    ribbon->Clear();
}

// As the wares for gems stand when the dearest come first: a wide card shifts those of its row.
TEST_F(ShopDisplays, CardsOfDifferentWidthsCutTheirPicturesOffByThemselves)
{
    const auto item = New<ShopItemDef>();
    item->ReadData(*base::Json::Parse(R"({"type": "skin", "type_id": 7})"));
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = item;
    const auto page = New<engine::Drawable>();
    // The first card is 320 wide and the others 256, with gaps of 8. The second row is therefore
    // out of step with the first: card 0 ends at 320 and stands above both card 3 and card 4,
    // which starts at 264.
    const base::Rect places[] = {{0, 0, 320, 256}, {328, 0, 256, 256}, {592, 0, 256, 256}, {0, 264, 256, 256},
        {264, 264, 256, 256}, {528, 264, 256, 256}, {792, 264, 256, 256}};
    std::vector<Ref<ItemDisplay>> cards;
    for (const base::Rect& place : places) {
        cards.push_back(New<ItemDisplay>());
        cards.back()->Init(*shown);
        cards.back()->Layout(place.width, place.height, 1);
        cards.back()->SetPosition({place.x, place.y});
        page->addChild(cards.back());
        // Called once the card has its size, its place and its parent, as its layer has to differ
        // from those of the cards around it.
        cards.back()->SeparateMask();
    }
    // Pairs that lie next to each other or one above the other. Cards further apart may share a
    // layer.
    const std::pair<std::size_t, std::size_t> touching[]
        = {{0, 1}, {1, 2}, {3, 4}, {4, 5}, {5, 6}, {0, 3}, {0, 4}, {1, 4}, {1, 5}, {2, 5}, {2, 6}};
    for (const auto& [one, other] : touching)
        EXPECT_NE(PictureMaskOf(*cards[one]), PictureMaskOf(*cards[other])) << one << " shows on " << other;
    for (const Ref<ItemDisplay>& card : cards)
        card->Clear();
}

TEST_F(ShopDisplays, CardsForgetTheStockThatHasExpired)
{
    const auto item = New<ShopItemDef>();
    // Three pieces are left, and they expire five seconds from the server's present time.
    item->ReadData(*base::Json::Parse(base::Concat(
        R"({"type": "skin", "type_id": 7, "user_remaining_stock": 3, "stock_expires": true, "stock_expires_amount": 3,
            "do_shop_expiry_timer": true, "stock_expires_date": )",
        std::int64_t(user.ServerReferenceTime()) + 5, "}")));
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = item;
    shown->ShowRemainingStock = true;
    const auto row = New<engine::Drawable>();
    const auto neighbour = New<ItemDisplay>(), card = New<ItemDisplay>();
    for (ItemDisplay* const each : {neighbour.Get(), card.Get()}) {
        row->addChild(each);
        each->Init(*shown);
        each->Layout(0, 0, 1);
    }
    card->SeparateMask();
    EXPECT_TRUE(Shows(*card, "Remaining Stock: 3"));
    EXPECT_NE(PictureMaskOf(*card), PictureMaskOf(*neighbour));
    // Ten seconds pass, twice as long as the stock lasts.
    for (int i = 0; i < 10; ++i)
        engine::EnterFrameManager::Instance().EnterFrame(1, 1);
    EXPECT_EQ(item->UserRemainingStock, 0);
    EXPECT_FALSE(Shows(*card, "Remaining Stock: 3"));
    // The card fills itself anew when the stock is gone. It must keep a mask layer apart from its
    // neighbour's without SeparateMask being called again.
    EXPECT_NE(PictureMaskOf(*card), PictureMaskOf(*neighbour)) << "its picture would show on the neighbour";
    card->Clear();
    neighbour->Clear();
}

TEST_F(ShopDisplays, CardsShowTheUsualPriceWhenASaleEnds)
{
    // The sale asks 3 instead of 6, which is 50% off, and ends in five seconds.
    user.PackageDealsHandler().ReadData(*base::Json::Parse(
        R"({"package_deals": [{"item_id": 5, "cost": 3, "original_cost": 6, "sale": true, "discount_id": 1, "seconds_remaining": 5}]})"));
    const auto item = New<ShopItemDef>();
    item->ReadData(*base::Json::Parse(R"({"type": "premium", "type_id": 5})"));
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = item;
    shown->IsPreview = shown->ShowPrice = shown->ShowLimitedTime = shown->ShowPercentOff = true;
    const auto card = New<ItemDisplay>();
    card->Init(*shown);
    card->Layout(0, 0, 1);
    const auto tells = [&] {
        std::string texts;
        for (const std::string_view text : {"$3", "$6", "Only for a while", "50% off!"})
            if (Shows(*card, text))
                texts += base::Concat(text, ". ");
        return texts;
    };
    EXPECT_EQ(tells(), "$3. $6. Only for a while. 50% off!. ");
    const std::int64_t start = base::Clock::Now();
    for (int second = 1; second <= 6; ++second) {
        // The wall clock counts in milliseconds and is moved together with the frames. After six
        // seconds the sale is over, and only the usual $6 may remain.
        platform::Time::SetWallClock(start + 1000 * second);
        engine::EnterFrameManager::Instance().EnterFrame(1, 1);
    }
    EXPECT_EQ(tells(), "$6. ");
    card->Clear();
    // The clock is shared by the whole process, so it has to run normally again for the next test.
    platform::Time::Reset();
}

TEST_F(ShopDisplays, CorruptedGemsAreCountedAgainAfterAPurchase)
{
    Define(
        R"({"stat_defines": [{"id": 1, "name": "corrupted_gems_earned"}, {"id": 2, "name": "corrupted_gems_spent"}]})");
    LoadDefinitions({"stat_defines"_sym});
    // 50 are earned and none spent.
    user.StatHandler().ReadData(*base::Json::Parse(R"({"stats": {"corrupted_gems_earned": 50}})"));
    const auto counter = New<ShopCurrencyDisplay>();
    counter->Init(CorruptedGemInfo::EventIndependent());
    EXPECT_TRUE(Shows(*counter, "50"));
    // The purchase changes only the statistics: 50 earned less 20 spent makes 30. The counter has
    // to follow without another Init.
    answer = R"({"success": true, "okay": true, "purchase_result": {"loot_details": []},
        "actions": [{"action": "update_stat", "stat": "corrupted_gems_spent", "value": 20}]})";
    user.ShopHandler().PurchaseCorruptedGemShopItem(1, 1, {});
    Wait();
    EXPECT_TRUE(Shows(*counter, "30"));
    counter->Clear();
}

// Packs 81 and 82 both bring hero 1002. Pack 81 belongs to two shop items but must be offered
// once, by the item that is the pack itself. Pack 82 has no such item, as it is only a way to pay
// for another, so it isn't offered.
TEST_F(ShopDisplays, OfferEachFurtherPackOfAHeroOnce)
{
    Define(R"({"premium_item_defines": [{"id": 81, "name": "Tent", "effects": [{"hero_id": 1002}]},
        {"id": 82, "name": "Sold by another item only", "effects": [{"hero_id": 1002}]}]})");
    LoadDefinitions({"premium_item_defines"_sym});
    user.PackageDealsHandler().ReadData(
        *base::Json::Parse(R"({"package_deals": [{"item_id": 5}, {"item_id": 81}, {"item_id": 82}]})"));
    user.ShopHandler().ReadData(*base::Json::Parse(R"({"shop_data": {"all_items": [
        {"type": "premium", "type_id": 81, "cost_premium_ids": [81]},
        {"type": "premium", "type_id": 5, "cost_premium_ids": [81, 82]}],
        "items": {"premium": [{"type": "premium", "type_id": 81}, {"type": "premium", "type_id": 5}]}}})"));
    const auto shown = New<ShopDisplayItemDef>();
    const auto item = New<ShopItemDef>();
    shown->Item = item;
    shown->ShowMoreAvailableHeroPacks = true;
    const auto view = New<ViewDisplay>();
    view->Init(*New<ChestLootDetails>(*base::Json::Parse(R"({"hero_id": 1002})"), true), *shown, nullptr);
    FindButton(*view, "more packs")->Clicked();
    std::vector<const ShopItemDef*> offered;
    // The lambda gets itself as an argument because it has no name to call itself by.
    const auto collect = [&offered](const auto& self, engine::Drawable& node) -> void {
        if (const auto* const card = dynamic_cast<ItemDisplay*>(&node))
            offered.push_back(card->DisplayData()->Item);
        for (engine::Drawable* const child : node.GetAllChildren())
            self(self, *child);
    };
    // The dialog opened last is the one with the further packs.
    collect(collect, *engine::DialogManager::Instance().ActiveDialogs().back());
    EXPECT_THAT(offered, testing::ElementsAre(user.ShopHandler().GetItem("premium_81")));
    view->Clear();
    engine::DialogManager::Instance().HideAllActiveDialogs();
}

TEST_F(ShopDisplays, ManyPacksOfAHeroStayOnTheScreen)
{
    std::vector<std::int32_t> ids;
    std::string packs, items;
    // Makes thirty packs, 101 to 130, with a shop item for each; the comma is left out before the
    // first.
    for (std::int32_t id = 101; id <= 130; ++id) {
        const std::string_view comma = ids.empty() ? "" : ",";
        packs += base::Concat(comma, R"({"id": )", id, R"(, "name": "Tent"})");
        items += base::Concat(comma, R"({"type": "premium", "new_page": true, "type_id": )", id, "}");
        ids.push_back(id);
    }
    Define(base::Concat(R"({"premium_item_defines": [)", packs, "]}"));
    LoadDefinitions({"premium_item_defines"_sym});
    user.ShopHandler().ReadData(*base::Json::Parse(
        base::Concat(R"({"shop_data": {"all_items": [)", items, R"(], "items": {"premium": []}}})")));
    const base::Rect screen = engine::EngineSettings::Instance().ScreenRect();
    // Three packs fit on one page, thirty may not. In both cases the dialog must not outgrow the
    // screen.
    for (const std::size_t count : {3u, 30u}) {
        std::int32_t chosen = 0;
        engine::Dialog& dialog = GameDialogs::Instance().ShowAvailablePacksDialog(
            std::span(ids).first(count), Bind(&user, [&chosen](std::int32_t id) { chosen = id; }));
        std::vector<ItemDisplay*> cards;
        const auto collect = [&cards](const auto& self, engine::Drawable& node) -> void {
            if (auto* const card = dynamic_cast<ItemDisplay*>(&node))
                cards.push_back(card);
            for (engine::Drawable* const child : node.GetAllChildren())
                self(self, *child);
        };
        collect(collect, dialog);
        EXPECT_GE(cards.size(), 3u);
        EXPECT_LE(dialog.DialogWidth, std::int32_t(screen.width)) << count;
        EXPECT_LE(dialog.DialogHeight, std::int32_t(screen.height)) << count;
        ASSERT_FALSE(cards.empty());
        // Only if some packs were held back is there a page to turn. Turning it has to add cards
        // to those that are there, not replace them.
        if (const std::size_t onFirstPage = cards.size(); onFirstPage < count) {
            dialog.OnGamepadOwnerAxis(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {0, -1});
            cards.clear();
            collect(collect, dialog);
            EXPECT_GT(cards.size(), onFirstPage) << "a gamepad turns the page, too";
        }
        // The last card is clicked because it comes from the page that was added, if there was
        // one.
        const std::int32_t wanted = cards.back()->DisplayData()->Item->TypeID;
        cards.back()->OnClick();
        EXPECT_EQ(chosen, wanted);
    }
}

TEST_F(ShopDisplays, AGamepadChoosesWhoseWaresAreShown)
{
    engine::EngineSettings::Instance().IsConsole = true;
    std::int32_t chosen = 0;
    // The filter offers one hero only, so the element that is found must report 1001.
    const HeroFilterDialog& dialog = GameDialogs::Instance().ShowHeroFilterDialog(
        std::array{1001}, Bind(&user, [&chosen](std::int32_t id) { chosen = id; }));
    for (engine::IGamepadElement* const element : dialog.GetAllGamepadElements())
        if (dynamic_cast<HeroNameDisplay*>(element))
            for (const auto mode : {engine::GamepadButtonMode::Down, engine::GamepadButtonMode::Up})
                element->OnGamepadButton(engine::GamepadButton::A, mode);
    EXPECT_EQ(chosen, 1001);
}

TEST_F(ShopDisplays, AGamepadReachesPacksBesideAGemPrice)
{
    engine::EngineSettings::Instance().IsConsole = true;
    OstvarsGameDataSet::Instance().GetHeroDefByID(1001)->HeroPackIDs = {5};
    const auto item = New<ShopItemDef>();
    item->ReadData(*base::Json::Parse(R"({"type": "hero", "type_id": 1001})"));
    const auto shown = New<ShopDisplayItemDef>();
    shown->Item = item;
    shown->ShowGemItem = true;
    // Lists what a gamepad can select on the card, and whether the buy button shows its prompt.
    const auto choices = [&shown] {
        const auto card = New<ItemDisplay>();
        card->Init(*shown);
        std::string found;
        for (const engine::IGamepadElement* const element : card->GetAllGamepadElements())
            found += dynamic_cast<const PackRow*>(element) ? "pack " : "gems ";
        for (engine::Drawable* const part : FindButton(*card, "buy")->GetAllChildren())
            if (dynamic_cast<engine::DrawableButtonPrompt*>(part) && part->Visible())
                found += "prompt";
        card->Clear();
        return found;
    };
    // With the gem price alone there is nothing to choose from: the card has no elements, and A
    // buys directly, as the prompt says. Beside a pack both become elements and the prompt goes.
    // The last round sees to it that displays used with packs show the prompt again.
    EXPECT_EQ(choices(), "prompt") << "A buys it";
    shown->ShowHeroPacks = true;
    EXPECT_EQ(choices(), "pack gems ") << "none is selected";
    shown->ShowHeroPacks = false;
    EXPECT_EQ(choices(), "prompt") << "from the pool";
}

TEST_F(ShopDisplays, AGamepadComesBackToAnOfferOnALaterPage)
{
    engine::EngineSettings::Instance().IsConsole = true;
    OstvarsGameDataSet::Instance().ReadData(
        *Json::Parse(R"({"shop_category_defines": [{"id": 1, "name": "new"}]})"), true);
    // The chest begins a new page, so its card isn't among the first that the shelf builds.
    answer = R"({"success": true, "shop_data": {
        "all_items": [{"type": "skin", "type_id": 7}, {"type": "chest", "type_id": 2, "new_page": true}],
        "items": {"new": [{"type": "skin", "type_id": 7}, {"type": "chest", "type_id": 2}]}}})";
    const auto shop = New<Shop3Panel>();
    root->addChild(shop);
    engine::GamepadManager::Instance().PushOwner(*shop);
    shop->Layout(1280, 720, 0.6f);
    shop->Init(nullptr, "new"_sym, "");
    // Asked for before the answer is here, so the panel has to remember the key until its wares
    // arrive.
    shop->ShowItem("chest_2"); // as a notification does
    Wait();
    // Back on the shelf, the selection has to be on the chest, which means that its page was built
    // as well.
    shop->Leave();
    const auto* card = dynamic_cast<ItemDisplay*>(engine::GamepadManager::Instance().SelectedElement());
    ASSERT_TRUE(card);
    EXPECT_EQ(card->DisplayData()->Item->Key(), "chest_2");
    engine::GamepadManager::Instance().RemoveOwner(*shop);
    shop->Clear();
    shop->RemoveFromParent();
}

// Its cards lie over the shop while the shelf is filled anew.
TEST_F(ShopDisplays, AGamepadComesBackToWhatItBought)
{
    engine::EngineSettings::Instance().IsConsole = true;
    OstvarsGameDataSet::Instance().ReadData(
        *Json::Parse(R"({"shop_category_defines": [{"id": 1, "name": "new"}]})"), true);
    const std::string chest = R"({"type": "chest", "type_id": 2})", skin = R"({"type": "skin", "type_id": 7})",
                      picnic = R"({"type": "premium", "type_id": 5})";
    // An answer whose shelf and skin can be varied: before the purchase the skin is for sale,
    // afterwards it is owned.
    const auto wares = [&](bool isBought, const std::string& shelf) {
        return base::Concat(R"({"success": true, "shop_data": {"all_items": [)", chest, ",", picnic,
            R"(, {"type": "skin", "type_id": 7, "is_purchased": )", isBought ? "true" : "false",
            R"(}], "items": {"new": [)", shelf, "]}}}");
    };
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    struct Case {
        std::string shelf; // after the purchase
        std::string_view selected;
    };
    // In the first case the bought skin has moved to the end of the shelf and must be found there.
    // In the second it is gone, and the card now in its old second place, the picnic, is selected
    // instead.
    for (const auto& [shelf, selected] : {Case{base::Concat(chest, ",", picnic, ",", skin), "skin_7"},
             Case{base::Concat(chest, ",", picnic), "premium_5"}}) {
        SCOPED_TRACE(selected);
        const auto shop = New<Shop3Panel>();
        root->addChild(shop);
        gamepads.PushOwner(*shop);
        shop->Layout(1280, 720, 0.6f);
        answer = wares(false, base::Concat(chest, ",", skin, ",", picnic));
        shop->Init(nullptr, "new"_sym, "");
        Wait();
        // The shelf is chest, skin, picnic, so index 1 is the skin; pressing A opens its page.
        gamepads.SelectElement(shop->GetAllGamepadElements()[1]);
        gamepads.ButtonPressed(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        gamepads.ButtonPressed(engine::GamepadButton::A, engine::GamepadButtonMode::Up);
        ASSERT_TRUE(shop->GetPurchasePanel().HasParent());
        const auto cards = New<Shop3Panel>(); // in place of their dialog
        // While another owner has the gamepad, the shop can't select anything. It has to remember
        // its place until RemoveOwner gives the gamepad back.
        gamepads.PushOwner(*cards);
        answer = wares(true, shelf);
        shop->Init(nullptr, {}, "");
        Wait();
        gamepads.RemoveOwner(*cards);
        const auto* const card = dynamic_cast<ItemDisplay*>(gamepads.SelectedElement());
        EXPECT_EQ(card ? card->DisplayData()->Item->Key() : "none", selected);
        gamepads.RemoveOwner(*shop);
        shop->Clear();
        shop->RemoveFromParent();
    }
}

// The display is lent again with its list.
TEST_F(ShopDisplays, EachPackBeginsWithItsBestParts)
{
    const auto shown = New<ShopDisplayItemDef>();
    const auto item = New<ShopItemDef>();
    const auto pack = New<PremiumItemDef>();
    shown->Item = item;
    item->UserItems = {pack};
    const auto display = New<PackItemPurchaseDisplay>();
    // Changes the number of parts in the pack and fills the same display again.
    const auto show = [&](std::size_t parts) {
        pack->Loot.assign(parts, New<ChestLootDetails>());
        display->Init(*shown);
        display->Layout(400, 1);
    };
    show(40);
    engine::ScrollWindowBase* list = nullptr;
    for (engine::Drawable* const part : display->GetAllChildren())
        if (auto* const found = dynamic_cast<engine::ScrollWindowBase*>(part))
            list = found;
    ASSERT_TRUE(list);
    list->SetScrollPercent(1, true);
    // A new layout has other measures, yet a list that stood at its end must still stand exactly
    // there.
    display->Layout(300, 1);
    EXPECT_EQ(list->GetScrollPercent(), 1); // not beyond the end
    // Another pack begins at the top, although the list was left at the bottom.
    show(20);
    EXPECT_EQ(list->GetScrollPercent(), 0);
    display->Clear();
}

// The chosen dot has alpha 1 and the others 0.5. Halfway from one page to another, the old dot and
// the new one meet at 0.75.
TEST_F(ShopDisplays, DotsFadeFromPageToPage)
{
    const auto dots = New<DotDisplay>();
    const auto alphas = [&] {
        std::vector<float> found;
        for (engine::Drawable* const dot : dots->GetAllChildren().front()->GetAllChildren())
            found.push_back(dot->Alpha());
        return found;
    };
    dots->Init(3);
    EXPECT_EQ(alphas(), (std::vector{1.f, 0.5f, 0.5f}));
    dots->SetSelected(2, 0.5f);
    EXPECT_EQ(alphas(), (std::vector{0.75f, 0.5f, 0.75f}));
    // The first change is completed before the next begins, so that the second fade starts from
    // dot 2 and leaves dot 0 at 0.5.
    dots->SetSelected(2, 1);
    dots->SetSelected(1, 0.5f);
    EXPECT_EQ(alphas(), (std::vector{0.5f, 0.75f, 0.75f}));
    // The third dot must go, and the first is chosen again.
    dots->Init(2); // fewer than before
    EXPECT_EQ(alphas(), (std::vector{1.f, 0.5f}));
}

// Opening the shop also opens the chest dialog beneath it. Once the player has used that dialog,
// closing the shop leaves it open, and the party stays paused until it closes too.
TEST_F(ShopDisplays, ThePartyRestsUntilTheChestsBelowTheShopAreClosed)
{
    OstvarsGameController& controller = *Party().Controller();
    engine::Dialog& shop = GameDialogs::Instance().ShowShopDialog("test", &controller, {});
    OpenChestDialog* const chests = OpenChestDialog::FindOpen();
    ASSERT_TRUE(chests);
    // Ends the opening animation by hand, so that the shop counts as fully shown without any
    // frames passing.
    shop.Transitioner->Stop();
    shop.OnShowFinish();
    EXPECT_TRUE(controller.Paused());
    chests->VisitShopClicked(); // now the player comes from there
    shop.Hide(true);
    EXPECT_TRUE(controller.Paused());
    chests->Hide(true);
    EXPECT_FALSE(controller.Paused());
    Wait();
}

// The sign that a call has failed is small, and soon gone.
TEST_F(ShopDisplays, AFailureIsToldInOneBox)
{
    engine::RequestBoxes::Install(New<engine::RequestDialogs>());
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    // Counts the boxes that aren't on their way out, as one that is closing may still be in the
    // list.
    const auto boxes = [&dialogs] {
        auto all = dialogs.GetAllActiveDialogs("GenericConfirmationDialog"_sym);
        return std::ranges::count(all, false, &engine::Dialog::IsHiding);
    };
    // Which text is shown depends on what the answer holds: a failure_reason follows the general
    // sentence, a fail_message or error_msg replaces it, and without any of them the general
    // sentence stands alone.
    const std::pair<std::string_view, std::string_view> failures[]{
        {R"({"success": false, "failure_reason": "The till is stuck"})", "Something went wrong\n\nThe till is stuck"},
        {R"({"success": true, "okay": false})", "Something went wrong"},
        {R"({"success": true, "okay": false, "fail_message": "Sold out"})", "Sold out"},
        {R"({"success": true, "okay": false, "purchase_result": {"error_msg": "Too dear"}})", "Too dear"}};
    const Ref<LootDef> item = New<LootDef>();
    const Ref<BuffDef> potion = New<BuffDef>();
    // Five ways to spend something, each with its own handling of the answer; all must tell a
    // failure in the same way.
    const std::pair<const char*, std::function<void()>> purchases[]{
        {"chest", [this] { user.ChestHandler().BuyJeweledChest(2, 1, {}); }},
        {"gem", [this] { user.ShopHandler().PurchaseCorruptedGemShopItem(1, 1, {}); }},
        {"code", [] { RedeemCode("SOUP", nullptr, {}); }}, // which has a box of its own
        {"legendary item", [&] { user.LegendaryHandler().CraftLegendaryEquipment(*item, {}); }},
        {"trials", [&] { user.TrialsHandler().ActivateBuff(*potion, 1, {}); }},
    };
    // Boxes are counted from here on, so none may be left from before.
    dialogs.HideAllActiveDialogs();
    for (const auto& [name, buy] : purchases) {
        for (const auto& [failure, text] : failures) {
            SCOPED_TRACE(base::Concat(name, " ", failure));
            answer = failure;
            buy();
            Wait();
            EXPECT_TRUE(FindText(*root, text));
            EXPECT_EQ(boxes(), 1);
            dialogs.HideAllActiveDialogs();
        }
        SCOPED_TRACE(name);
        answer = R"({"success": false, "internet_error": true})";
        buy();
        bool isAsked = false;
        // An internet error brings a question instead of an answer, and the call waits for the
        // player. The step that runs while waiting looks for this question and closes it, or the
        // wait would go on.
        server.Await([&] {
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.001f);
            base::Object::Sweep();
            if (auto* const question = dialogs.GetActiveDialog<engine::MessageBox>(engine::UseLayer::DialogsOver)) {
                isAsked = true;
                question->Hide(true); // "Not now"
            }
        });
        EXPECT_TRUE(isAsked);
        EXPECT_EQ(boxes(), 0) << "the question has told the player";
    }
    answer = failures[0].first;
    // Loading the shop tells its failure as well, even though nothing is being bought.
    user.ShopHandler().GetShop({});
    Wait();
    EXPECT_EQ(boxes(), 1);
    dialogs.HideAllActiveDialogs();
    ServerRequests::Instance().GetUserGameInstanceDetailsCall(Bind(&user, [](const Json&) { }), 2);
    Wait();
    EXPECT_EQ(boxes(), 0) << "parties in the background are loaded again every minute";
    // The failures above are meant to be logged, so their warnings are taken out of the log here.
    base::Log::TakeWarnings({"failed: The till is stuck"});
}

TEST_F(ShopDisplays, TheShopClosesWhenItsWaresDontCome)
{
    answer = R"({"success": false, "failure_reason": "Being painted"})";
    engine::Dialog& shop = GameDialogs::Instance().ShowShopDialog("test", Party().Controller(), {});
    Wait();
    EXPECT_TRUE(shop.IsHiding() || !shop.Active());
    // Gives the closing shop time to go.
    Run(2);
    base::Log::TakeWarnings({"server call getshop failed: Being painted"});
}

TEST_F(ShopDisplays, TheShopAsksForThePricesAnewWhenAnOfferEnds)
{
    answer = R"({"success": true, "shop_data": {"all_items": [{"type": "skin", "type_id": 7, "time_remaining": 3}]}})";
    engine::Dialog& shop = GameDialogs::Instance().ShowShopDialog("test", Party().Controller(), {});
    Wait();
    // Starts the count anew, lets five seconds pass in frames of one second, and returns the calls
    // made.
    const auto callsWithin5Seconds = [this] {
        calls = 0;
        for (int second = 0; second < 5; ++second)
            engine::EnterFrameManager::Instance().EnterFrame(1, 1);
        Wait();
        return calls;
    };
    // The offer ends after three seconds and brings exactly one new request. A hidden shop must
    // make none.
    EXPECT_EQ(callsWithin5Seconds(), 1);
    shop.Hide(true);
    EXPECT_EQ(callsWithin5Seconds(), 0);
    answer = R"({"success": true, "shop_data": {"all_items": [
        {"type": "skin", "type_id": 7}, {"type": "free_claim", "type_id": 1, "time_remaining": 3}]}})";
    GameDialogs::Instance().ShowShopDialog("test", Party().Controller(), {});
    Wait();
    EXPECT_EQ(callsWithin5Seconds(), 0) << "a free item that comes back would change its place";
}

TEST_F(ShopDisplays, TheShopShowsThePriceThatTheServerAsksNow)
{
    answer = R"({"success": true, "shop_data": {"all_items": [{"type": "skin", "type_id": 7}]}})";
    GameDialogs::Instance().ShowShopDialog("test", Party().Controller(), {});
    Wait();
    // The refusal carries a new definition of the skin, at 80 gems instead of 30. It has to be
    // stored although the purchase failed.
    answer = R"({"success": true, "okay": false, "fail_message": "The price has changed",
        "defines": {"hero_skin_defines": [{"id": 7, "hero_id": 1001, "cost": {"soft_currency": 80}}]}})";
    calls = 0;
    user.HeroHandler().BuyHeroSkin(7, {});
    Wait();
    EXPECT_EQ(OstvarsGameDataSet::Instance().GetHeroSkinDefByID(7)->GemCost(), 80);
    // One call is the purchase, the other asks for the shop again because a price has changed.
    EXPECT_EQ(calls, 2) << "the shop fills its pages anew";
}

TEST_F(ShopDisplays, TheShopLeavesThePageOfAnOfferThatHasEnded)
{
    OstvarsGameDataSet::Instance().ReadData(
        *Json::Parse(R"({"shop_category_defines": [{"id": 1, "name": "new"}]})"), true);
    answer = R"({"success": true, "shop_data": {"all_items": [{"type": "skin", "type_id": 7, "time_remaining": 3}],
        "items": {"new": [{"type": "skin", "type_id": 7}]}}})";
    auto& shop = dynamic_cast<Shop3Dialog&>(
        GameDialogs::Instance().ShowShopDialog("test", Party().Controller(), {.category = "new"_sym}));
    Wait();
    // Opens the offer's own page. That the purchase panel has a parent means that this page is
    // shown.
    shop.Panel().ShowItem("skin_7");
    EXPECT_TRUE(shop.Panel().GetPurchasePanel().HasParent());
    // The next answer has an empty shelf. It is set before the three seconds are over, when the
    // shop asks for it.
    answer = R"({"success": true, "shop_data": {"items": {"new": []}}})";
    for (int second = 0; second < 5; ++second)
        engine::EnterFrameManager::Instance().EnterFrame(1, 1);
    Wait();
    EXPECT_FALSE(shop.Panel().GetPurchasePanel().HasParent());
}

TEST_F(ShopDisplays, TheShopLeavesThePageOfWhatThePlayerHas)
{
    const auto wares = [](bool isBought) {
        return base::Concat(R"({"success": true, "shop_data": {"all_items": [{"type": "skin", "type_id": 7,
            "is_purchased": )",
            isBought ? "true" : "false", R"(}], "items": {"new": [{"type": "skin", "type_id": 7}]}}})");
    };
    answer = wares(false);
    const auto shop = New<Shop3Panel>();
    root->addChild(shop);
    const auto load = [&] {
        shop->Init(nullptr, {}, "");
        Wait();
    };
    load();
    shop->ShowItem("skin_7");
    // Loading the same wares again must not throw the player off the page; only the answer in
    // which the skin is bought does that.
    load();
    EXPECT_TRUE(shop->GetPurchasePanel().HasParent());
    answer = wares(true);
    load();
    EXPECT_FALSE(shop->GetPurchasePanel().HasParent());
    shop->Clear();
    shop->RemoveFromParent();
}

TEST_F(ShopDisplays, WhoChoosesHowManyToBuyGoesOnWhenAnotherOfferEnds)
{
    answer = R"({"success": true, "shop_data": {"all_items": [
        {"type": "skin", "type_id": 7, "time_remaining": 3}, {"type": "chest", "type_id": 2}]}})";
    auto& shop = dynamic_cast<Shop3Dialog&>(GameDialogs::Instance().ShowShopDialog("test", Party().Controller(), {}));
    Wait();
    shop.Panel().ShowItem("chest_2");
    calls = 0;
    // The skin's offer ends after three of these seconds, while the page of the chest is open.
    // Reloading now would disturb the choice there, so the request is put off until Leave.
    for (int second = 0; second < 5; ++second)
        engine::EnterFrameManager::Instance().EnterFrame(1, 1);
    Wait();
    EXPECT_EQ(calls, 0);
    shop.Panel().Leave();
    Wait();
    // The request that was put off is made once the page is left.
    EXPECT_EQ(calls, 1);
}

// The offer's wares arrive while a message box is open, so it has to wait. It also waits while the
// party isn't on an adventure, even without any dialog open. When both are settled it appears
// once, though it was asked for twice.
TEST_F(ShopDisplays, AnOfferWaitsUntilThePlayerHasClosedWhatHeIsReading)
{
    answer = R"({"success": true, "shop_data": {"all_items": [{"type": "chest", "type_id": 2}]}})";
    const auto offer = [this] {
        GameDialogs::Instance().ShowShopSpotlightDialog(
            Party().Controller(), *Json::Parse(R"({"properties": {"item_keys": ["chest_2"]}})"));
    };
    offer();
    GameDialogs::Instance().ShowPrettyMessageBox("Read this", "OK");
    Wait();
    const auto isOffered = [] { return engine::DialogManager::Instance().IsOpen("ShopSpotlightDialog"_sym); };
    EXPECT_FALSE(isOffered());
    const auto setOnAdventure = [this](bool to) {
        Party().AtReadTimeWillBeOnAdventure = to;
        Party().ResetHandler().ReadData({});
    };
    setOnAdventure(false); // the screen about the completed one has no dialog
    engine::DialogManager::Instance().HideAllActiveDialogs();
    Run(0.2);
    EXPECT_FALSE(isOffered());
    // The party is on its way again, but a new message box opens before any frame passes, so the
    // offer still has nowhere to appear.
    setOnAdventure(true);

    GameDialogs::Instance().ShowPrettyMessageBox("Read this", "OK");
    Run(0.2);
    offer(); // again, because the account was read anew
    engine::DialogManager::Instance().HideAllActiveDialogs();
    Wait();
    EXPECT_TRUE(isOffered());
    calls = 0;
    // The player closes the offer, and the server is told so with one call.
    engine::DialogManager::Instance().HideAllActiveDialogs();
    Run(0.2);
    EXPECT_FALSE(isOffered()) << "once is enough";
    Wait();
    EXPECT_EQ(calls, 1) << "the server needn't offer it again";

    offer();
    Wait();
    EXPECT_TRUE(isOffered());
    calls = 0;
    // Dismissed for a reload, the offer counts as unseen: no call tells the server that it was
    // closed.
    engine::DialogManager::Instance().DismissReloadDialogs(); // not by the player
    Wait();
    EXPECT_EQ(calls, 0);
}

// "Something went wrong" only appears if there isn't a box about the connection.
TEST_F(ShopDisplays, OneBoxTellsThatACallFailed)
{
    engine::RequestBoxes::Install(New<engine::RequestDialogs>());
    // Makes a call with the given failure and tells whether the general box came up, then clears
    // the screen for the next one.
    const auto saysSomethingWentWrong = [this](std::string_view failure, const std::function<void()>& call) {
        answer = failure;
        call();
        Wait();
        const bool says = engine::DialogManager::Instance().IsOpen("GenericConfirmationDialog"_sym);
        engine::DialogManager::Instance().HideAllActiveDialogs();
        return says;
    };
    const auto askForShop = [this] { user.ShopHandler().GetShop({}, "", "", 2); };
    const auto redeem = [] { RedeemCode("lamp", nullptr, {}); };
    const auto redeemAndOpen = [this] { user.ChestHandler().RedeemCodeAndOpen("lamp"); };
    const std::string_view offline = R"({"success": false, "internet_error": true})",
                           updated = R"({"success": false, "error_code": 6})";
    // Loading the shop and both ways of redeeming a code have to leave the message to the box
    // about the connection.
    EXPECT_FALSE(saysSomethingWentWrong(offline, askForShop));
    EXPECT_FALSE(saysSomethingWentWrong(updated, redeem));
    EXPECT_FALSE(saysSomethingWentWrong(updated, redeemAndOpen));
}

// The chest dialog that came with the shop closes with it, and the party goes on. If somebody asks
// for the chests while the shop is open, they stay and must be closed on their own.
TEST_F(ShopDisplays, TheShopTakesTheChestsAlongThatNobodyAskedFor)
{
    OstvarsGameController& controller = *Party().Controller();
    engine::Dialog& shop = GameDialogs::Instance().ShowShopDialog("test", &controller, {});
    ASSERT_TRUE(OpenChestDialog::FindOpen());
    shop.Transitioner->Stop();
    shop.OnShowFinish();
    shop.Hide(true);
    EXPECT_FALSE(OpenChestDialog::FindOpen());
    EXPECT_FALSE(controller.Paused());
    Wait();

    GameDialogs::Instance().ShowShopDialog("test", &controller, {});
    GameDialogs::Instance().ShowOpenChestDialog(&controller); // somebody asks for them meanwhile
    shop.Hide(true);
    ASSERT_TRUE(OpenChestDialog::FindOpen());
    OpenChestDialog::FindOpen()->Hide(true);
    Wait();
}

// Another lesson may keep the one on chests from ending.
TEST_F(ShopDisplays, OnlyTheFirstChestHidesTheOthers)
{
    // Opens the chest dialog anew and returns its texts, so each call reflects the counts of that
    // moment.
    const auto list = [this] {
        OpenChestDialog& chests = GameDialogs::Instance().ShowOpenChestDialog(Party().Controller());
        const std::string texts = ShownTexts(chests);
        chests.Hide(true);
        return texts;
    };
    user.ChestHandler().SetChestCount(1, 2, false);
    user.ChestHandler().SetChestCount(2, 3, false);
    // The three gold chests stay out of the list until the count of the first kind goes from 2 to
    // 1.
    EXPECT_THAT(list(), testing::Not(testing::HasSubstr("x3")));
    user.ChestHandler().SetChestCount(1, 1, true);
    EXPECT_THAT(list(), testing::HasSubstr("x3"));
    Wait();
}

TEST_F(ShopDisplays, PurchasesArentGivenToChestsThatAreLeaving)
{
    OstvarsGameController& controller = *Party().Controller();
    OpenChestDialog& leaving = GameDialogs::Instance().ShowOpenChestDialog(&controller);
    auto& shop = dynamic_cast<Shop3Dialog&>(GameDialogs::Instance().ShowShopDialog("test", &controller, {}));
    // Without the argument true it closes gradually, so the old dialog still exists when the
    // purchase arrives.
    leaving.Hide();
    ASSERT_TRUE(leaving.IsHiding());
    const auto gems = New<ChestLootDetails>();
    gems->AddSoftCurrencyAmount = 5;
    shop.Panel().GetPurchasePanel().OnPurchased({gems});

    // Must find a dialog that isn't leaving, so the purchase has gone to a new one.
    OpenChestDialog* const chests = OpenChestDialog::FindOpen();
    ASSERT_TRUE(chests);
    chests->Hide(true); // credits what it hasn't shown
    // 100 gems and the 5 that were bought, credited once though their card wasn't shown.
    EXPECT_EQ(user.RedRubies(), 105);
    shop.Hide(true);
    Wait();
}

// The shop asks for it once it has closed itself.
TEST_F(ShopDisplays, ClosingChestsAskForNoCode)
{
    OpenChestDialog& chests = GameDialogs::Instance().ShowOpenChestDialog(Party().Controller());
    const HotKeyManager& hotKeys = *Party().Controller()->GetHotKeyManager();
    Run(2);
    // Starts the closing animation; from here on the dialog is still there but on its way out.
    chests.Hide();
    ASSERT_TRUE(chests.IsHiding());
    chests.KeepKeys(true);
    EXPECT_FALSE(hotKeys.Enabled) << "what is typed is for the code";
    chests.CodeLockboxClicked();
    // Asked for a code while closing, it must give the hot keys back and open nothing. Otherwise
    // they would stay off with no box to type into.
    EXPECT_TRUE(hotKeys.Enabled);
    Run(5);
    EXPECT_FALSE(engine::DialogManager::Instance().GetActiveDialog<CodeRedemptionLockbox>());
    Wait();
}

// Its dialog can't be left before it has burst.
TEST_F(ShopDisplays, AChestBurstsThoughItsGraphicHasFailedBefore)
{
    const auto chest = New<Chest>();
    root->addChild(chest);
    // Asks for a graphic and reports it as failed before the chest is filled with the same name.
    chest->ChestGraphic().LoadFromGraphicName("lost");
    chest->ChestGraphic().Graphic()->LoadFailed(false);
    bool hasBurst = false;
    chest->OnExplosionMidWay = Bind(chest, [&hasBurst] { hasBurst = true; });
    chest->Init(nullptr, ChestLootList(), "lost", 1);
    chest->StartOpenChest();
    // The opening has to go on by time alone, as there is no graphic whose animation could end.
    Run(10);
    EXPECT_TRUE(hasBurst);
    chest->CloseChest({});
    // Now a graphic does load. The chest was closed before, so it has to show sequence 0 and not
    // catch up with the opening.
    chest->ChestGraphic().LoadFromGraphicName("CodeRedemptionChest");
    Run(1);
    EXPECT_TRUE(chest->ChestGraphic().Loaded());
    EXPECT_EQ(chest->ChestGraphic().GetSequence(), 0) << "it stays closed when its graphic comes at last";
    chest->RemoveFromParent();
    base::Log::TakeWarnings({"Graphic Failed to Load"});
}
