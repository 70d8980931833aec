/*
 * Casts votes, claims their rewards and spends votes in the shop, with one client and a clock that
 * is moved from day to day. Weeks and days go to the server as text, and day "1" is a Monday. Vote
 * and Claim send whatever the member week holds, so a test that passes into the next week has to
 * change it itself.
 */
#include "tests/playserver/client.h"

namespace playserver
{

class Votes : public PlayServerTest
{
protected:
    // The base class is constructed before the client, so port is known, and the server must
    // already be running for this first start.
    Votes() { game.Play(); }

    Json Data() { return game.Ask("getstreamweekvotedetails")["stream_vote_dialog_data"_sym]; }
    Json Vote(const char* day)
    {
        return game.Ask("caststreamvote", {{"week", week}, {"day", day}, {"vote_index", "1"}})["okay"_sym];
    }
    Json Claim(const char* day) { return game.Ask("claimstreamvotereward", {{"week", week}, {"day", day}}); }

    Client game{port};
    std::string week = "40"; // the clock starts on a Thursday in October
};

TEST_F(Votes, CountOnceADay)
{
    const Json days = Data()["weeks"_sym][week]["days"_sym];
    EXPECT_TRUE(days["3"]["ends_in"_sym] == Json(0) && days["5"]["starts_in"_sym].To(0) > 0);
    EXPECT_TRUE(days["4"]["starts_in"_sym] == Json(0) && days["4"]["ends_in"_sym].To(0) > 0);
    // There is nothing to claim before the vote.
    EXPECT_EQ(Claim("4")["okay"_sym], Json(false));
    EXPECT_EQ(Vote("5"), Json(false));
    EXPECT_EQ(Vote("4"), Json(true));
    EXPECT_EQ(Vote("4"), Json(false));
    EXPECT_EQ(Items(Claim("4")["loot_details"_sym]).size(), 1u);
    EXPECT_EQ(Claim("4")["okay"_sym], Json(false));
    // Paid once, in spite of the second claim.
    EXPECT_EQ(game.Play()["red_rubies"_sym], Json(10));
}

TEST_F(Votes, PayLastWeeksRewardsByThemselves)
{
    Vote("4"); // for 10 gems
    Pass(24 * 3600);
    Vote("5"); // for a chest
    Claim("5");
    Pass(24 * 3600);
    Vote("6"); // for something to drink
    // From Saturday to Monday, so week 40 is over while the member week still names it.
    Pass(2 * 24 * 3600);
    EXPECT_EQ(Claim("6")["okay"_sym], Json(true)); // from a dialog that was open at midnight
    EXPECT_EQ(Claim("6")["okay"_sym], Json(false));
    week = "41";
    EXPECT_EQ(Vote("1"), Json(true)); // the week has begun before the next start of the game
    // The unclaimed 10 gems of Thursday arrive by themselves, and the claimed chest isn't paid
    // again. The second start shows that neither is repeated.
    for (int start = 0; start < 2; ++start) {
        const Json details = game.Play();
        EXPECT_TRUE(details["red_rubies"_sym] == Json(10) && details["chests"_sym]["1"] == Json(1));
    }
}

TEST_F(Votes, WaitForTheEndOfAPlayersFirstEvening)
{
    settings.tutorial = true;
    Restart();
    Client newcomer(port, "newcomer");
    const auto hearsOfThem = [&] { return newcomer.Play().Has("stream_vote_dialog_data"_sym); };
    EXPECT_FALSE(hearsOfThem());
    Pass(4 * 3600);
    EXPECT_TRUE(hearsOfThem());
}

TEST_F(Votes, ComeWithClips)
{
    const Json page = Items(Data()["featured_clip_urls"_sym]).front();
    const auto video
        = [&](std::string_view of) { return game.Ask("getvideourl", {{"url", std::string(of)}})["video_url"_sym]; };
    EXPECT_EQ(video(page.AsText().value()), page);
    EXPECT_EQ(video("http://web/mobile_assets/Videos/stroll.avi"), Json());
}

TEST_F(Votes, BuyThingsThatAreBackNextWeek)
{
    const auto buy = [&] { return game.Ask("buystreamvotereward", {{"stream_shop_item_id", "1"}}); };
    Vote("4");
    EXPECT_EQ(buy()["okay"_sym], Json(false)); // 2 of 1
    Pass(24 * 3600);
    Vote("5");
    EXPECT_EQ(Items(buy()["actions"_sym]).at(0)["count"_sym], Json(1));
    // Being sold out is reported before the price is looked at.
    EXPECT_EQ(buy()["fail_message"_sym], Json("This is sold out"));
    Pass(3 * 24 * 3600);
    EXPECT_EQ(Data()["available_votes"_sym], Json(1));
    // The new week has the item back, so the refusal is now about the price.
    EXPECT_EQ(buy()["fail_message"_sym], Json("You can't afford this"));
}

}
