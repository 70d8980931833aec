/*
 * Tests the console versions of the top bar boxes against a party in area 12. The fixture begins
 * the battle and then switches the engine to console mode; each test builds its own box on the
 * party's controller and reads back the shown texts, the font or the position. Texts depend on
 * what Init and the update calls were given, and the slide moves on through Run.
 */
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/console_campaign_progress_box.h"
#include "game/hud/topbar/console_dps_menu_box.h"
#include "game/hud/topbar/console_objective_progress_box.h"
#include "game/hud/topbar/dps_display.h"
#include "game/hud/topbar/quest_objective_display.h"
#include "game/widgets/counting_text.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

namespace
{

class ConsoleBoxes : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 12, .watched = true});
        engine::EngineSettings::Instance().IsConsole = true;
    }
    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }
};

}

TEST_F(ConsoleBoxes, TellOfThePartyItsQuestAndItsAreas)
{
    const auto figures = New<ConsoleDPSMenuBox>(*Party().Controller());
    figures->Init(Campaign());
    figures->UpdateDisplay(&Campaign());
    figures->Layout(600, 154);
    EXPECT_EQ(ShownTexts(*figures), "[GOLD][DPS][0][50][Average]");

    const auto quest = New<ConsoleObjectiveProgressBox>(*Party().Controller());
    quest->Layout(600, 154);
    quest->QuestDisplay().Init(Campaign().CurrentArea());
    quest->Init(Campaign().CurrentObjective());
    quest->UpdateObjective(Campaign().CurrentObjective());
    EXPECT_EQ(ShownTexts(*quest), "[0/5][Defeat 5 crabs][Crabs]");

    const auto areas = New<ConsoleCampaignProgressBox>(*Party().Controller());
    areas->Layout(562, 124);
    areas->GetAreaLevelBar().Init(Campaign().CurrentArea(), 13);
    EXPECT_EQ(ShownTexts(*areas), "[11][12]") << "the other areas have a lock or a skull";
}

TEST_F(ConsoleBoxes, ShowWideDamageAsLargeAsTheWindowAllows)
{
    engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // A double ends near 1.8e308, so 6.061e408 needs Quad. The number is set in the small layout,
    // and the second Layout alone has to choose the font anew, since SetDPS is not called again.
    // The damage reference stays on the same text object throughout.
    const auto figures = New<ConsoleDPSMenuBox>(*Party().Controller());
    const engine::Drawable& damage = *figures->DPSDisplay().GetDPSText();
    screen.ScreenHeight = 720;
    figures->Layout(400, 103);
    figures->DPSDisplay().SetDPS(Quad::Pow(10, 408) * 6.061, false);
    screen.ScreenHeight = 1080;
    figures->Layout(600, 154);
    EXPECT_EQ(damage.Font(), "Zhavarr26");
    EXPECT_EQ(damage.NumTextLines(), 1);
}

TEST_F(ConsoleBoxes, SlideBackFromWhereTheyAre)
{
    const auto areas = New<ConsoleCampaignProgressBox>(*Party().Controller());
    // Minimized means Y at -200, and the whole way takes 2 seconds, so 1 second gets to about
    // -100. The tolerance of 10 leaves room for frame steps.
    areas->SetMinimized(true, false, 2);
    Run(1);
    EXPECT_NEAR(areas->Y(), -100, 10);
    areas->SetMinimized(false, false, 2);
    // Half the way is left, which takes 1 second of the 2. A slide that always took its full time
    // would still be moving after 1.1.
    Run(1.1);
    EXPECT_EQ(areas->Y(), 0);
    // With true as second argument the box jumps, so no Run is needed before the check.
    areas->SetMinimized(true, true);
    EXPECT_EQ(areas->Y(), -200);
}
