/*
 * Tests the box that shows the current adventure, its objectives and the bar of area levels. Open
 * defines one adventure with the objectives a test passes, starts a party in area 3 and puts the
 * box on screen, after which tests change the campaign and call UpdateObjective to have the box
 * read it again. Results are read as visible texts and graphics, and for the area bar as the area
 * the party ends up in.
 */
#include "game/hud/topbar/objective_progress_box.h"

#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

namespace
{

class ObjectiveBox : public BattleParty
{
protected:
    // The objectives are a JSON array as text, put into the adventure's definition as they are.
    // The time of choosing is set to the present before the box is made, so a time limit starts in
    // full.
    void Open(std::string_view objectives = "[]")
    {
        Logs = false;
        Define(R"({"adventure_defines": [{"id": 9001, "name": "To the ford", "objectives": )" + std::string(objectives)
            + "}]}");
        Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 3, .watched = true});
        Party().StatHandler().LastChooseObjectiveTime = UserData::Instance().ServerReferenceTime();
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        box = New<ObjectiveProgressBox>(*Party().Controller());
        root->addChild(box);
        box->Layout(520, 190);
        box->Init(&Adventure());
        box->UpdateObjective(&Adventure());
    }
    AdventureDef& Adventure() const { return *Party().GetActiveCampaignData().CurrentObjective(); }
    std::string Texts() const { return ShownTexts(*box); }
    bool Shows(std::string_view graphic) const { return Shows(*box, graphic); }
    // Stops at a hidden node, so a graphic counts only if the nodes above it, up to where the
    // search began, are visible too.
    static bool Shows(const engine::Drawable& node, std::string_view graphic)
    {
        return node.Visible()
            && (node.GraphicName() == graphic
                || std::ranges::any_of(node.GetAllChildren(),
                    [graphic](const engine::Drawable* child) { return Shows(*child, graphic); }));
    }

    Ref<ObjectiveProgressBox> box;
};

}

TEST_F(ObjectiveBox, TellsTheTimeThatIsLeft)
{
    // 5000 seconds are 1 hour, 23 minutes and 20 seconds, and the seconds are left out.
    Open(R"([{"condition": "objective_time_limit", "time": 5000}, {"condition": "complete_area", "area": 50}])");
    EXPECT_NE(Texts().find("To the ford"), std::string::npos);
    EXPECT_NE(Texts().find("[1h 23m]"), std::string::npos) << Texts();
    EXPECT_FALSE(Shows("CheckIcon") || Shows("CrossIcon"));

    // Instead of waiting, the start is moved back by 6000 seconds, more than the 5000 allowed.
    Party().StatHandler().LastChooseObjectiveTime -= 6000;
    box->UpdateObjective(&Adventure());
    EXPECT_NE(Texts().find("[Failed]"), std::string::npos) << Texts();
    EXPECT_TRUE(!Shows("CheckIcon") && Shows("CrossIcon"));
}

TEST_F(ObjectiveBox, NeedsNoTimeLimit)
{
    Open();
    EXPECT_EQ(Texts().find("Passed"), std::string::npos) << Texts();
    // Without an adventure both calls must go through, and the old name must be gone.
    box->UpdateObjective(nullptr);
    box->Init(nullptr);
    EXPECT_EQ(Texts().find("To the ford"), std::string::npos);
}

TEST_F(ObjectiveBox, GoesOnAtOnceWhenTheAreaIsDone)
{
    Open();
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    UserOptions::Instance().SetAutoProgress(Party(), false);
    box->UpdateObjective(&Adventure());
    // Area 4 is open and area 3 is done, but with auto-progress off the party stays. Switching it
    // on at the bar has to send the party off, not just set the option for the next area.
    campaign.SetHighestAvailableAreaLevel(4);
    campaign.CurrentArea()->ForceCompleteQuest();
    box->GetAreaLevelBar().ToggleAutoProgress();
    Run(10);
    EXPECT_EQ(campaign.CurrentAreaID(), 4);
    EXPECT_TRUE(UserOptions::Instance().ShouldAutoProgress(&Party()));
    // The option changes without the bar being told, and the bar must still give the new state.
    UserOptions::Instance().SetAutoProgress(Party(), false); // as a click on an area does
    EXPECT_FALSE(box->GetAreaLevelBar().AutoProgress());
}
