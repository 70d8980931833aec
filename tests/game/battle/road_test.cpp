/*
 * Walks a party of ten heroes through the demo content with a simulated player and checks how far
 * it gets. SetOut begins the battle and only then makes the player that PlayUntilArea steps second
 * by second, so it has to be called first. A test can play on in stages, and each stage starts
 * from what the one before left.
 */
#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/sensible_player.h"

#include <gmock/gmock.h>

namespace game
{

using testing::HasSubstr;

// The demo's first adventure, played by somebody who buys sensibly, but never clicks.
class Road : public BattleParty
{
protected:
    static constexpr std::int32_t first = 1001, last = 1010;

    void SetOut(bool watched = false)
    {
        UseDemoContent();
        Start start{.watched = watched};
        std::vector<std::int32_t> heroes;
        // Hero 1001 starts at level 1 and 1002 to 1010 at level 0, yet the player is given all ten
        // ids.
        for (std::int32_t id = first; id <= last; ++id) {
            heroes.push_back(id);
            start.heroes.push_back({.id = id, .level = id == first ? 1 : 0});
        }
        Begin(start);
        player = New<SensiblePlayer>(static_cast<BattleRunner&>(*this), heroes);
    }
    void PlayUntilArea(std::int32_t area)
    {
        // The limit of 4800 seconds is compared with Now() and not with the time since this call,
        // so the stages of a test share it.
        const ActiveCampaignData& campaign = Party().GetActiveCampaignData();
        while (campaign.CurrentAreaID() < area && Now() < 80 * 60)
            player->PlaySecond(0);
        ASSERT_GE(campaign.CurrentAreaID(), area) << "after " << Now() << " seconds";
    }

    Ref<SensiblePlayer> player;
};

TEST_F(Road, LeadsPastABossWhileSomebodyWatches)
{
    Logs = false;
    SetOut(true);
    PlayUntilArea(7);
    base::Log::TakeWarnings({"Graphic Failed to Load"});
}

TEST_F(Road, LeadsThroughFiftyAreas)
{
    SetOut();
    const std::vector<FormationSlot*>& slots = Party().Controller()->GetFormation().Slots();
    PlayUntilArea(12);
    const std::string log = TakeLog();
    EXPECT_THAT(log, HasSubstr("Old Knurr"));
    EXPECT_THAT(log, HasSubstr("Auntie Sleet"));
    EXPECT_THAT(log, HasSubstr("upgrade "));

    Hero& hedda = GetHero(first);
    FormationSlot& before = *hedda.Slot();
    slots[5]->SwapIn(before);
    EXPECT_EQ(hedda.Slot(), slots[5]);
    PlayUntilArea(15);

    // Empties the log, so that the failure looked for below comes from the heroes' deaths here.
    TakeLog();
    for (const FormationSlot* slot : slots)
        if (slot->HasHero())
            slot->GetHero()->KillHero(false);
    Run(20, 0.2);
    EXPECT_THAT(TakeLog(), HasSubstr("area 15 failed"));
    PlayUntilArea(51);
    for (const std::string& warning : base::Log::TakeWarnings())
        EXPECT_TRUE(warning.starts_with("Graphic Failed to Load")) << warning; // there are no pictures
}

}
