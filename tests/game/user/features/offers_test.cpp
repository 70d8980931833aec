/*
 * Feeds small server-style JSON records to the account's offer features and checks what they then
 * report. The tests build their own Sale or handler with New, let it read its record and only then
 * query it, so reading has to come first. State outside those objects is shared: the handlers are
 * built on the UserData singleton, the bundle test fills the global definitions, and the sale test
 * moves the wall clock.
 */
#include "game/defs/features/promotion_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/referral.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_promotion_handler.h"
#include "game/user/features/user_redistribute_handler.h"
#include "game/user/features/user_referral_handler.h"
#include "game/user/features/user_sale_handler.h"
#include "platform/app/time.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Offers, SalesAddChests)
{
    platform::Time::SetWallClock(1'700'000'000'000);
    const auto sale = New<Sale>(*Json::Parse(
        R"({"sale_id": 2, "time_left": 100, "properties": {"bonus_chests": {"5": 2}, "banner_graphic": 0}})"));
    // The keys of bonus_chests are premium item ids, so the sale covers item 5 with two chests; an
    // unlisted item yields zero.
    EXPECT_TRUE(sale->AppliesToPremiumItem(5) && !sale->AppliesToPremiumItem(6));
    EXPECT_TRUE(sale->GetBonusChests(5) == 2 && sale->GetBonusChests(6) == 0);
    // A banner graphic of 0 counts as none, while a title graphic missing from the record reads as
    // -1.
    EXPECT_TRUE(!sale->HasBannerGraphic() && sale->TitleGraphic == -1);
    // The clock is in milliseconds: 130,000 later is 130 seconds, and 100 - 130 = -30. The time
    // left of an expired sale goes below zero instead of stopping there.
    platform::Time::SetWallClock(1'700'000'130'000);
    EXPECT_EQ(sale->TimeLeft(), -30);
    platform::Time::Reset();
}

TEST(Offers, PromotionsStayTheSameUntilTheyEnd)
{
    const auto promotions = New<UserPromotionHandler>(UserData::Instance());
    const auto read = [&](std::string_view list) {
        promotions->ReadData(*Json::Parse(std::string(R"({"promotions": )").append(list).append("}")));
    };
    read(R"([{"promotion_id": 3}, {"promotion_id": 4}])");
    // Holding a reference keeps the object alive, so the pointer comparison below can't match a
    // new promotion that was given the same address.
    const Ref<PromotionDef> first = promotions->Promotions().front();
    // Promotion 3 now comes second in the list, yet its existing object is expected to stay in
    // front.
    read(R"([{"promotion_id": 5}, {"promotion_id": 3}])");
    ASSERT_EQ(promotions->Promotions().size(), 2u);
    EXPECT_EQ(promotions->Promotions().front(), first);
}

TEST(Offers, BundlesLeaveWithTheirLastDeal)
{
    OstvarsGameDataSet::Instance().ReadData(*Json::Parse(R"({"premium_item_defines": [{"id": 1}, {"id": 2},
        {"id": 3, "properties": {"contained_pack_ids": [1, 2]}}]})"),
        true);
    const auto deals = New<UserPackageDealsHandler>(UserData::Instance());
    deals->ReadData(*Json::Parse(R"({"items": [{"item_id": 1}], "package_deals": [{"item_id": 3}]})"));
    EXPECT_TRUE(deals->GetDealByPremiumItem(1) && deals->GetDealByPremiumItem(3));
    // The answer still lists bundle 3 but no longer item 1, the last of its contents on offer, so
    // the bundle has to go too.
    deals->ReadData(*Json::Parse(R"({"package_deals": [{"item_id": 3}]})"));
    EXPECT_TRUE(deals->PackageDealsByID().IsEmpty());
}

TEST(Offers, FriendsBringRewardsOneAfterTheOther)
{
    const auto handler = New<UserReferralHandler>(UserData::Instance());
    handler->ReadData(*Json::Parse(R"({"active_referrals": {"referral_data": [
        {"id": 7, "created_by_me": true, "sent_from": "x", "code_redeemed": 1, "current_reward_index": 1,
            "reward_status": [0, 0], "reward_progress": [[], [{"req": 5, "progress": 5, "display": "areas"}]]},
        {"id": 8, "created_by_me": false, "sent_from": "Greta", "current_reward_index": -1}]}})"));
    ASSERT_EQ(handler->Referrals().size(), 2u);
    Referral& sent = *handler->Referrals()[0];
    // The code was created by this account, so the sent_from of the record is not taken over as
    // the inviter.
    EXPECT_TRUE(!sent.IsMe && sent.WhoInvitedYou.empty() && !sent.IsComplete());
    // Reward index 2 lies beyond both arrays and yields a zero maximum.
    EXPECT_TRUE(sent.GetProgress(1) == 5 && sent.GetDisplayString(1) == "areas" && sent.GetMaxProgress(2) == 0);
    EXPECT_TRUE(sent.CanClaimCode(0) && !sent.CanClaimCode(1)); // the first isn't claimed
    // The local mark is enough to open the next reward, without new data from the server.
    sent.LocalRewardClaimed[0] = true;
    EXPECT_TRUE(sent.CanClaimCode(1) && !sent.CanClaimCode(2));
    const Referral& received = *handler->Referrals()[1];
    // A current_reward_index of -1 means that no reward is left to claim.
    EXPECT_TRUE(received.IsMe && received.WhoInvitedYou == "Greta" && received.IsComplete());
}

TEST(Offers, RedistributionTellsWhatRewardsAreMadeOf)
{
    const auto handler = New<UserRedistributeHandler>(UserData::Instance());
    handler->ReadData(*Json::Parse(R"({"redistribute_hero": {"12": {"redistribute_id": 3, "hero_id": 4,
        "time_remaining": 3600, "rewards": [{"gems": 50}], "reward_breakdown": {"gem": [{"gems": 20}, {"gems": 30}]}}}})"));
    const RedistributeDef* const offer = handler->GetHeroRedistribute(12);
    // Offers are found by the outer key, 12, and not by the hero_id inside the record.
    ASSERT_TRUE(offer && !handler->GetHeroRedistribute(4));
    EXPECT_TRUE(offer->Rewards.size() == 1 && offer->GetBreakdown("gem").size() == 2);
    // An unknown kind of reward gives an empty breakdown. The ten seconds of slack allow for the
    // real time that passes since reading.
    EXPECT_TRUE(offer->GetBreakdown("chest").empty() && offer->TimeLeft() > 3590);
}
