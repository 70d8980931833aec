/*
 * Checks how stacks that skip areas are used up when a party enters a level. One stack carries the
 * party over one level, and a boss stops it unless the adventure can be repeated. The fixture's
 * listener collects the levels that stacks were spent on and the bosses passed; Enter returns
 * these together with the place where the party ends.
 */
#include "game/battle/area_skip_handler.h"

#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class AreaSkips : public BattleParty
{
protected:
    void BeginAt(std::int32_t level, bool repeatable, bool watched = false)
    {
        Define(base::Concat(R"({"adventure_defines": [{"id": 9001, "repeatable": )", repeatable ? 1 : 0, "}]}"));
        Logs = false;
        Begin({.area = level, .watched = watched});
        GameSettings::Instance().UseNewAreaSkip = true;
        // Told before the callbacks of the stacks, which is why "boss 10" precedes the levels in
        // the expected strings.
        Party().Events().BossAreaSkipped.Add(Bind<&AreaSkips::Listener::BossSkipped>(listener.Get()));
    }
    AreaSkipHandler& Skips() const { return Party().Controller()->GetAreaSkipHandler(); }
    void Add(std::int32_t stacks)
    {
        // Called for each stack used, with its level. Stacks that are cleared give one call with
        // false and -1.
        Skips().AddSkipStacks(AreaSkipSourceFlag::Tarvu_UnnaturalHaste, stacks,
            Bind(listener.Get(), [heard = listener.Get()](bool real, std::int32_t area) {
                heard->heard += base::Concat(real ? "" : "thrown away ", area, " ");
            }));
    }
    // Enters a level, and returns what the party does with its stacks there.
    std::string Enter(std::int32_t level)
    {
        ActiveCampaignData& campaign = Party().GetActiveCampaignData();
        // Empty if the party stays; the stacks then wait for a later level.
        const auto skipped = Skips().ConsumeSkipStacks(*campaign.GetAdventureDef()->GetAreaByLevel(campaign, level));
        const std::string to = skipped
            ? base::Concat("to ", skipped->FinishArea->Level(), skipped->HasBossLoot ? " with loot" : "")
            : "stays";
        // Emptying the log keeps what one level brought out of the next expectation.
        return base::Concat(std::exchange(listener->heard, {}), to);
    }

    struct Listener : base::Object {
        void BossSkipped(ActiveCampaignData&, std::int32_t level) { heard += base::Concat("boss ", level, " "); }
        std::string heard;
    };
    const base::Ref<Listener> listener = base::New<Listener>();
};

}

TEST_F(AreaSkips, StopAtBosses)
{
    BeginAt(7, false);
    // Two stacks take the party over 7 and 8, so it stands on 9.
    Add(2);
    EXPECT_EQ(Enter(7), "7 8 to 9");
    EXPECT_EQ(Enter(9), "stays");
    // Three of the five bring it to the boss on 10, and two are left for when it enters 11.
    Add(5);
    EXPECT_EQ(Enter(7), "7 8 9 to 10");
    EXPECT_EQ(Enter(11), "10 11 to 12") << "the boss had to be fought and takes its stack";
    Add(1);
    EXPECT_EQ(Enter(10), "stays");
    Skips().ClearSkipStacks();
    EXPECT_EQ(Enter(11), "thrown away -1 stays");
}

TEST_F(AreaSkips, PassBossesOfAdventuresThatRepeat)
{
    BeginAt(7, true);
    // Three stacks end on 10 as before, but now its boss counts as passed and leaves loot.
    Add(3);
    EXPECT_EQ(Enter(7), "boss 10 7 8 9 to 10 with loot");
    Add(2);
    EXPECT_EQ(Enter(10), "boss 10 10 11 to 12 with loot");
}

// The report of an absence brings what all its bosses had.
TEST_F(AreaSkips, OweTheBossesChestOnlyInPlay)
{
    BeginAt(7, true, true);
    QuellaneGameInstance& party = Party();
    Add(4);
    EXPECT_TRUE(party.Controller()->SetActiveAreaByID(7, false));
    EXPECT_TRUE(party.WaitsForBossChest());
    // Plays the server's part: the fights that the party would save come back as settled.
    party.BossChestsCame((*party.GetSaveObject(false))["boss_fights"_sym]);
    BeginCatchUp(3600);
    // From 11 five stacks lead past the boss of 15. While the party catches up, that must not make
    // it wait for a chest.
    Add(5);
    EXPECT_TRUE(party.Controller()->SetActiveAreaByID(11, false));
    EXPECT_GT(party.GetActiveCampaignData().HighestAvailableAreaLevel(), 15);
    EXPECT_FALSE(party.WaitsForBossChest());
}

TEST_F(AreaSkips, MayHappenAtOnce)
{
    BeginAt(3, false);
    // Four levels are left out between the old one and the new: 3 + 1 + 4 = 8. The boss of level 5
    // doesn't stop this kind of skip, though the adventure doesn't repeat.
    Skips().DoImmediateSkip(AreaSkipSourceFlag::Tarvu_UnnaturalHaste, 4, {});
    EXPECT_EQ(Party().GetActiveCampaignData().CurrentAreaID(), 8);
    EXPECT_EQ(Party().GetActiveCampaignData().HighestAvailableAreaLevel(), 8);
    EXPECT_FALSE(Skips().HasPendingSkipsBySource(AreaSkipSourceFlag::None));
}
