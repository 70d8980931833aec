/*
 * Checks how campaign events reach their listeners: some at once with others that follow from
 * them, some collected until an update, and some held back while the dispatcher is inactive. A
 * listener appends each event it hears to one string, so a single comparison covers order, amounts
 * and repetitions. The tests fire events directly or cause them through the gold of a real
 * campaign.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "tests/game/battle/battle_world.h"

#include "base/text.h"

using namespace game;

namespace
{

class CampaignEvents : public BattleWorld
{
protected:
    // The members below are initialised before this body runs, so the game instance already exists
    // when the hero definitions are loaded.
    CampaignEvents() { LoadDefinitions({"hero_defines"_sym}); }

    // The order of these three matters: the campaign is a reference reached through the party, and
    // the dispatcher one reached through the campaign. The party must therefore come first, and it
    // stays for the whole test.
    const Ref<QuellaneGameInstance> party = New<QuellaneGameInstance>();
    ActiveCampaignData& campaign = party->GetActiveCampaignData();
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
};

struct Listener : base::Object {
    explicit Listener(ActiveCampaignData& campaign) : campaign(campaign) { }

    void Skipped(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count)
    {
        heard += base::Concat("skipped ", from, "-", to, " (", count, "); ");
    }
    void Highest(ActiveCampaignData&, std::int32_t from, std::int32_t to)
    {
        heard += base::Concat("highest ", from, "-", to, "; ");
    }
    void GoldChanged(ActiveCampaignData& from, Quad amount)
    {
        // The event must name the very campaign that the listener was made for, not an equal one.
        EXPECT_EQ(&from, &campaign);
        heard += base::Concat("changed ", amount, "; ");
    }
    void GoldGained(ActiveCampaignData&, Quad amount) { heard += base::Concat("gained ", amount, "; "); }
    void Happened() { heard += "boosted; "; }
    void Cleared() { heard += "calmed; "; }
    void Reset() { heard += "reset; "; }

    ActiveCampaignData& campaign;
    std::string heard;
};

}

TEST_F(CampaignEvents, TellWhatFollowsFromThem)
{
    const Ref<Listener> listener = New<Listener>(campaign);
    events.BonusHighestAreaLevels.Add(Bind<&Listener::Highest>(listener.Get()));
    events.AreasSkipped.Add(Bind<&Listener::Skipped>(listener.Get()));
    events.FireBonusHighestAreaLevels(10, 15, AreaSkipSourceFlag::None);
    // The step from 10 to 15 also tells of 5 skipped areas, after the new highest level. From 15
    // to 15 nothing is skipped, so only the highest level is heard.
    events.FireBonusHighestAreaLevels(15, 15, AreaSkipSourceFlag::None);
    EXPECT_EQ(listener->heard, "highest 10-15; skipped 10-15 (5); highest 15-15; ");
}

TEST_F(CampaignEvents, AreCollectedOverAPass)
{
    const Ref<Listener> listener = New<Listener>(campaign);
    events.GoldChanged.Add(Bind<&Listener::GoldChanged>(listener.Get()));
    events.GoldGained.Add(Bind<&Listener::GoldGained>(listener.Get()));
    events.PowerBoostHappened.Add(Bind<&Listener::Happened>(listener.Get()));
    events.PowerBoostCleared.Add(Bind<&Listener::Cleared>(listener.Get()));
    campaign.AddGold(10, true);
    campaign.AddGold(-4, false);
    campaign.DoGoldUpdates();
    // Nothing has changed since the first call, so this one must not report the same gold again.
    campaign.DoGoldUpdates();
    // The balance is 10 - 4 = 6, while the session's gain stays at 10 because the loss is not
    // taken off it. The two events carry the same two amounts.
    EXPECT_EQ(campaign.Gold(), 6);
    EXPECT_EQ(campaign.GoldGainedThisSession(), 10);
    // Three rounds are fired with the clearing first, yet each event is heard once and the boost
    // comes first: the dispatcher keeps what happened, not how often or in which order.
    for (int i = 0; i < 3; ++i) {
        events.FirePowerBoostCleared();
        events.FirePowerBoostHappened();
    }
    events.Update(0.1f);
    // The second update shows that the first one has used up what was collected.
    events.Update(0.1f);
    EXPECT_EQ(listener->heard, "changed 6; gained 10; boosted; calmed; ");
}

TEST_F(CampaignEvents, AreSilentWhileTheCampaignIsTornDown)
{
    const Ref<Listener> listener = New<Listener>(campaign);
    events.GoldChanged.Add(Bind<&Listener::GoldChanged>(listener.Get()));
    events.ResetScreenClosed.Add(Bind<&Listener::Reset>(listener.Get()));
    // This silences the gold event, but the closing of the reset screen still gets through.
    events.Active = false;
    events.FireGoldChanged(1);
    events.FireResetScreenClosed();
    EXPECT_EQ(listener->heard, "reset; ");
}
