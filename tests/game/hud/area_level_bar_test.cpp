/*
 * Checks the bar of area levels: turning its pages of five, leading the party by clicks and
 * switching auto progress. Show hands the bar the current area and the highest open level, and
 * Page writes its markers as text to compare. Clicks move the party, but the bar marks the new
 * area only after another Show.
 */
#include "game/hud/topbar/area_level_bar.h"

#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_options.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class AreaBar : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 12});
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        bar = New<AreaLevelBar>(*Party().Controller());
        bar->Layout(520, 50);
    }
    void Show(std::int32_t highest) { bar->Init(Party().GetActiveCampaignData().CurrentArea(), highest); }
    // The levels of the page, the party's own in brackets.
    std::string Page() const
    {
        std::string page;
        for (const AreaLevelBarMarker* const marker : bar->AreaLevelIcons())
            page += marker->CurrentlySelected() ? "[" + std::to_string(marker->Level()) + "] "
                                                : std::to_string(marker->Level()) + " ";
        return page;
    }

    Ref<AreaLevelBar> bar;
};

}

TEST_F(AreaBar, TurnsItsPagesAsFarAsAreasAreOpen)
{
    Show(14);
    // Level 12 lies on the page from 11 to 15. With 14 as the highest open level there is no next
    // page; with 16 there is.
    EXPECT_EQ(Page(), "11 [12] 13 14 15 ");
    bar->RightClicked();
    EXPECT_EQ(Page(), "11 [12] 13 14 15 ");
    bar->LeftClicked();
    EXPECT_EQ(Page(), "6 7 8 9 10 ");
    Show(16);
    bar->RightClicked();
    EXPECT_EQ(Page(), "16 17 18 19 20 ");
    // Without an area the bar marks level 1.
    bar->Init(nullptr, 5);
    EXPECT_EQ(Page(), "[1] 2 3 4 5 ");
}

TEST_F(AreaBar, LeadsThePartyToAnArea)
{
    UserOptions::Instance().SetAutoProgress(Party(), true);
    Party().GetActiveCampaignData().SetHighestAvailableAreaLevel(14);
    Show(14);
    const auto click = [this](std::size_t place) {
        AreaLevelBarMarker& marker = *bar->AreaLevelIcons()[place];
        marker.OnClick(marker);
        // Gives the party time to arrive before its area is read.
        Run(10);
    };
    // Place 4 holds level 15, above the open 14. The party stays, yet the click still ends auto
    // progress.
    click(4); // closed
    EXPECT_EQ(Party().GetActiveCampaignData().CurrentAreaID(), 12);
    EXPECT_FALSE(UserOptions::Instance().ShouldAutoProgress(&Party()));
    click(2);
    EXPECT_EQ(Party().GetActiveCampaignData().CurrentAreaID(), 13);
    Show(14);
    bar->LeftClicked(1); // held
    Run(10);
    EXPECT_EQ(Party().GetActiveCampaignData().CurrentAreaID(), 1);
    // No level is in brackets, as the bar still takes 13 for the current area.
    EXPECT_EQ(Page(), "1 2 3 4 5 ") << "until the next refresh";
}

TEST_F(AreaBar, SwitchesAutoProgress)
{
    std::string told;
    bar->AutoProgressChanged = Bind(bar, [&told](bool on) { told += on ? "on " : "off "; });
    // Setting the state tells nobody, and a familiar has nothing to turn on afterwards.
    bar->SetAutoProgress(true);
    EXPECT_FALSE(bar->FamiliarTurnOnAutoProgress());
    EXPECT_EQ(told, "");
    bar->ToggleAutoProgress();
    EXPECT_TRUE(bar->FamiliarTurnOnAutoProgress());
    EXPECT_EQ(told, "off on ");
    // The party already stands in area 12, so no further area is allowed and Init itself switches
    // auto progress off.
    Party().Controller()->CurrentRules()->MaxAreaAllowed = 12;
    Show(14);
    EXPECT_FALSE(bar->AutoProgressButton().Enabled());
    EXPECT_EQ(told, "off on off ");
}
