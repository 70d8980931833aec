/*
 * Shows the details of the party's current adventure in one panel, with a way on to the campaign
 * map. The constructor builds the panel once; Show fills it again from the objective handler, fits
 * the dialog to it and opens it. The panel's button and the gamepad's Y both lead to
 * SeeAllClicked, which uses the controller that Show stored, so Show has to come first.
 */
#include "game/dialogs/adventure/adventure_details_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

AdventureDetailsDialog::AdventureDetailsDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      details(New<CampaignObjectiveDetailsPanel>())
{
    addChild(details);
    SetClickBackgroundToClose(true);
    SetButtonAction(engine::GamepadButton::Y, Bind<&AdventureDetailsDialog::SeeAllClicked>(this));
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleDialogBanner", false, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void AdventureDetailsDialog::Show(OstvarsGameController* of)
{
    // A plain pointer that is dereferenced here and again on a click: it must not be null and must
    // outlive the open dialog.
    controller = of;
    QuellaneGameInstance& party = controller->GameInstance();
    AdventureDef* const adventure = party.ObjectiveHandler().CurrentAdventure();
    if (!adventure)
        return;
    constexpr std::int32_t width = 390, height = 450;
    details->Init(party, *adventure, true, width, height);
    details->SetupButton(game::Text("see_all_objectives"_sym, "See All Objectives"), "Zhavarr14",
        Bind<&AdventureDetailsDialog::SeeAllClicked>(this));
    // Read after the content and the button are set, because the dialog takes the panel's
    // resulting size, not the 390 by 450 passed in.
    DialogWidth = details->CurrentWidth();
    DialogHeight = details->CurrentHeight();
    if (BottomContextMenu())
        LayoutBottomContextMenu();
    ShowDialog();
}

void AdventureDetailsDialog::SeeAllClicked()
{
    Hide();
    GameDialogs::Instance().ShowCampaignMapDialog(controller, &controller->GameInstance().ObjectiveHandler());
}

}
