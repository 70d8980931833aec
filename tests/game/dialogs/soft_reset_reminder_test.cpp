#include "engine/display/drawable_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/features/soft_reset_reminder_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/tutorial/tutorial_events.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class ResetReminder : public BattleParty
{
protected:
    ResetReminder()
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        controller = Party().Controller();
    }
    engine::Dialog& Open()
    {
        return GameDialogs::Instance().ShowSoftResetReminderDialog(
            controller, *controller->ActiveCampaign().GetAdventureDef(), Bind(controller, [this] { ++confirmed; }));
    }

    OstvarsGameController* controller = nullptr;
    std::int32_t confirmed = 0;
};

TEST_F(ResetReminder, CompletesOrGoesOn)
{
    controller->ActiveCampaign().SetHighestAvailableAreaLevel(2000);
    ASSERT_TRUE(Open().Active());
    FindButton(*root, "Continue")->Clicked();
    Run(2);
    EXPECT_EQ(confirmed, 0);
    EXPECT_TRUE(controller->GetTutorialEvents().WasResetReminderDismissed);
    Open();
    FindButton(*root, "Complete")->Clicked();
    EXPECT_EQ(confirmed, 1);
}

}
