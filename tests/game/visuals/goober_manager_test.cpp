/*
 * Follows rewards from the moment they are dropped until they are credited to the party. In an
 * unwatched party a drop is credited when it comes out, unless it has a delay or lies where the
 * heroes haven't been; in a watched one it lies on the ground, is picked up and flies to its
 * counter first. The payload holds the amount and the run that it belongs to, and does the
 * crediting. Most tests compare the party's gold before and after, or count callbacks, while Run
 * lets the time pass that delays and flights need.
 */
#include "game/visuals/drops/goober_manager.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_data.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/tone.h"

using namespace game;

// Nothing is drawn here, so drops are credited as soon as they come out.
class Drops : public BattleParty
{
protected:
    void SetUp() override
    {
        Begin({.heroes = {{.id = 1001}}});
        Logs = false;
        // The manager belongs to the party's controller, so it can be asked for only after Begin.
        // A test that begins again has to fetch its own.
        goobers = &Party().Controller()->GetGooberManager();
        listener->goobers = goobers;
        goobers->OnGooberActivated.Add(Bind<&Listener::Activated>(listener.Get()));
    }

    // Writes down the amount of each drop as it comes out, with a space after it: "3 3 4 ".
    struct Listener : base::Object {
        GooberManager* goobers = nullptr;
        std::string amounts;
        void Activated(Goober& goober) { amounts += goober.Data().Payload->Amount.ToString() + " "; }
    };
    const Ref<Listener> listener = New<Listener>();
    GooberManager* goobers = nullptr;
};

TEST_F(Drops, GoldIsSplitAndNothingIsLost)
{
    const struct {
        double gold;
        std::int32_t drops;
        // Drops hold whole amounts, and the last takes the rest: 10 in three is 3, 3 and 4. 2 gold
        // make two drops and not five, as none holds less than 1. Half a coin, or no drops asked
        // for, gives nothing at all.
        std::string amounts;
    } cases[] = {{10, 3, "3 3 4 "}, {2, 5, "1 1 "}, {0.5, 5, ""}, {10, 0, ""}};
    for (const auto& [gold, drops, amounts] : cases) {
        listener->amounts.clear();
        const Quad before = Party().GetActiveCampaignData().Gold();
        goobers->AddGoldGoobers(Quad(gold), {500, 500}, drops);
        EXPECT_EQ(listener->amounts, amounts) << gold;
        EXPECT_EQ(Party().GetActiveCampaignData().Gold() - before, amounts.empty() ? Quad(0) : Quad(gold));
    }
    EXPECT_EQ(goobers->ActiveGooberCount(), 0);
}

TEST_F(Drops, GemsCountAsFoundInThisAdventure)
{
    // The payload is carried out by itself, without a drop. Its start count has to be that of the
    // present run, or it pays nothing.
    GooberPayload payload;
    payload.InitRuby(3);
    payload.InstanceStartCount = Party().InstanceStartCount;
    EXPECT_TRUE(payload.Execute(*Party().Controller()));
    EXPECT_EQ(Party().StatHandler().ThisResetGemsEarned, 3);
}

TEST_F(Drops, OfAnEarlierRunAreWorthNothing)
{
    GooberPayload payload;
    payload.InitGold(5);
    payload.InstanceStartCount = Party().InstanceStartCount - 1;
    const Quad before = Party().GetActiveCampaignData().Gold();
    EXPECT_FALSE(payload.Execute(*Party().Controller()));
    // A payload of another run is refused with one warning, which is taken here as expected.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1);
    EXPECT_EQ(Party().GetActiveCampaignData().Gold(), before);
}

TEST_F(Drops, ThoseThatWaitCanBeClearedWithoutCredit)
{
    const Quad before = Party().GetActiveCampaignData().Gold();
    // Two drops of 5 each: one is credited at once, and the other still waits when Clear removes
    // it.
    goobers->AddGoldGoobers(10, {1500, 500}, 2, 25, 70, 5);
    EXPECT_EQ(goobers->ActiveGooberCount(), 1) << "the first had no delay";
    goobers->Clear();
    EXPECT_EQ(goobers->ActiveGooberCount(), 0);
    EXPECT_EQ(Party().GetActiveCampaignData().Gold() - before, Quad(5));
}

// Only those that the heroes have reached are picked up at once.
TEST_F(Drops, LieWhereTheyFellUntilTheirTimeIsOver)
{
    GetHero(1001).BaseAttack()->SetCooldownTimer(100); // kills bring gold
    const Quad before = Party().GetActiveCampaignData().Gold();
    goobers->AddGoldGoobers(10, {0, 500}, 1); // a drop that is used again
    goobers->AddGoldGoobers(10, {1500, 500}, 2, 25, 70, 1);
    Run(3);
    // The whole of the first 10 and half of the second. The other 5 lie out at x = 1500 and come
    // in by themselves within the next 20 seconds.
    EXPECT_EQ(Party().GetActiveCampaignData().Gold() - before, Quad(15));
    Run(20);
    EXPECT_EQ(Party().GetActiveCampaignData().Gold() - before, Quad(20));
}

// The party is watched, so drops lie on the ground and fly to their counter.
TEST_F(Drops, WithoutAPictureAreCreditedAllTheSame)
{
    // Takes the place of the unwatched party that SetUp began.
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Logs = false;
    GooberManager& watched = Party().Controller()->GetGooberManager();
    std::int32_t credited = 0;
    // One has no graphic and the other a number that isn't defined; both must still reach the
    // callback.
    for (const std::int32_t graphic : {0, 999999})
        watched.AddGenericGoober(
            graphic, graphic, {1500, 500}, {}, Bind(root, [&credited](GooberPayload&) { ++credited; }));
    Run(1);
    watched.PickupAllActiveGoobers();
    Run(2);
    EXPECT_EQ(credited, 2);
    // Comes from beginning a second time in one test.
    base::Log::TakeWarnings({"is set up already"});
}

class WatchedDrops : public BattleParty
{
};

TEST_F(WatchedDrops, ThatArriveTogetherSoundAsOneCoin)
{
    const TemporaryFolder folder;
    // The sound files have to be there before the content is set up and the party begins.
    std::filesystem::create_directories(folder.Path() + "/Sounds");
    for (int i = 1; i <= 5; ++i)
        platform::WriteFile(base::Concat(folder.Path(), "/Sounds/gold_", i, ".wav"), Tone(0.1f));
    platform::Resources::SetRoot(folder.Path());
    UseDemoContent();
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Logs = false;
    GetHero(1001).BaseAttack()->SetCooldownTimer(100); // kills bring gold
    GooberManager& watched = Party().Controller()->GetGooberManager();
    watched.AddGoldGoobers(30, {1500, 500}, 5, 25);
    Run(2);
    watched.PickupAllGoldGoobers();
    std::string heard; // a sound doesn't begin again at once
    // PlaySound returns false for a sound that has only just begun, so the numbers written down
    // are those that the drops have played: one for all five.
    for (const std::int32_t sound : {119, 121, 123, 125, 126})
        if (!engine::SoundPlayer::Instance().PlaySound(sound))
            heard += base::Concat(sound, " ");
    EXPECT_EQ(heard, "119 ");
    // The folder lasts no longer than this test, so resources mustn't be looked for in it
    // afterwards.
    platform::Resources::SetRoot("");
}

TEST_F(WatchedDrops, ThatLieTogetherShareAText)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Logs = false;
    GooberManager& watched = Party().Controller()->GetGooberManager();
    watched.AddGoldGoobers(30, {1500, 500}, 3, 25);
    Run(2);
    watched.PickupAllActiveGoobers();
    std::vector<std::string> texts;
    // Text and coins fly in the same layer, so the texts are picked out by their name.
    for (const engine::Drawable* const flying : Party().Screen()->GooberFlyLayer().GetAllChildren())
        if (flying->Name() == "FloatText")
            texts.push_back(flying->Text());
    ASSERT_EQ(texts.size(), 1);
    // The three drops of 10 are added up in the one text.
    EXPECT_NE(texts.front().find("30"), std::string::npos) << texts.front();
    Run(3);
}

TEST_F(WatchedDrops, ThatFlyWhenThePartyIsClearedNeverArrive)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Logs = false;
    GooberManager& watched = Party().Controller()->GetGooberManager();
    std::int32_t credited = 0;
    watched.AddGenericGoober(0, 0, {1500, 500}, {}, Bind(root, [&credited](GooberPayload&) { ++credited; }));
    Run(1);
    watched.PickupAllActiveGoobers();
    // The drop has been picked up and is on its way. Clear takes it out of the air, and its
    // callback isn't called later either.
    watched.Clear();
    Run(2);
    EXPECT_EQ(credited, 0);
}
