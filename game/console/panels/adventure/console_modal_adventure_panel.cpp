/*
 * Runs the menu page of the current adventure, with its details on the left and the map and the
 * completion panel on the right. Show takes the adventure from the party and fills the parts,
 * Layout places them, and Update watches for the objective being met while the menu is open.
 * Buttons pass through a fixed order: a reset in progress, the lesson, the completion panel, then
 * the map. Hide ends the hold and the lesson that the page may have begun.
 */
#include "game/console/panels/adventure/console_modal_adventure_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/panels/adventure/console_adventure_complete_panel.h"
#include "game/console/panels/adventure/console_adventure_map_panel.h"
#include "game/console/panels/adventure/console_details_panel.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/campaign_map/map_tutorial.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

namespace
{

constexpr float gap = 30, detailsShare = 0.35f, mapShare = 0.4f;
const Symbol& holdButtons = "hold_buttons"_sym;

}

ConsoleModalAdventurePanel::ConsoleModalAdventurePanel(ConsoleModalMenuDialog& menu)
    : ConsoleModalPanel(menu),
      details(New<ConsoleDetailsPanel>(ConsoleDetailsPanel::About::Played)),
      map(New<ConsoleAdventureMapPanel>()),
      complete(New<ConsoleAdventureCompletePanel>())
{
    addChild(details);
    addChild(map);
    addChild(complete);
}

void ConsoleModalAdventurePanel::SetForceComplete(bool forced)
{
    complete->SetForced(forced);
}

void ConsoleModalAdventurePanel::Show()
{
    QuellaneGameInstance& party = Controller().GameInstance();
    adventure = party.ObjectiveHandler().CurrentAdventure();
    // This is the state that the details are filled with; Update compares against it to notice a
    // later win.
    isWon = party.ObjectiveHandler().ObjectiveCompletedLocal();
    details->SetVisible(adventure);
    if (adventure)
        details->Init(party, *adventure);
    map->SetVisible(adventure && adventure->LocationID > 0);
    // The completion panel is set up even if there is no adventure, unlike the details and the
    // map.
    complete->Init(Controller());
    if (map->Visible()) { // the small map shows them; nobody who opens the menu waits for it
        constexpr std::int32_t all = -1;
        constexpr bool ignorePatrons = false, ignoreCores = false, byPlayer = false;
        party.ObjectiveHandler().GetCampaignDetails(
            Bind<&ConsoleModalAdventurePanel::CampaignsLoaded>(this), all, ignorePatrons, ignoreCores, byPlayer);
    }
}

void ConsoleModalAdventurePanel::CampaignsLoaded(const std::vector<Ref<CampaignDef>>& campaigns)
{
    // The campaigns arrive through a callback, so the adventure is tested here again before it is
    // dereferenced.
    if (adventure)
        map->Init(Controller().GameInstance(), *adventure, campaigns);
}

// New players meet their first button that has to be held here.
void ConsoleModalAdventurePanel::MenuShown()
{
    // The lesson is for parties without a reset that haven't had it yet; otherwise lesson stays
    // null, which the other methods allow for.
    if (!Controller().HasNoResets() || !MapTutorial::IsNew(holdButtons))
        return;
    lesson = New<MapTutorial>(Controller());
    lesson->Show(holdButtons, Menu());
}

void ConsoleModalAdventurePanel::Hide()
{
    complete->Stop();
    // A lesson that can be closed counts as finished when the menu is left, one that can't is
    // dropped. Either way the page lets go of it, so Update no longer runs it.
    if (lesson && lesson->CanBeClosed())
        lesson->Finish();
    else if (lesson)
        lesson->Drop();
    lesson = nullptr;
}

void ConsoleModalAdventurePanel::Update(float)
{
    complete->Update();
    QuellaneGameInstance& party = Controller().GameInstance();
    // Setting isWon makes this happen once for a win, not at each update. The new texts may have
    // other heights, so the details are laid out again, with the width kept from the last Layout.
    if (adventure && !isWon && party.ObjectiveHandler().ObjectiveCompletedLocal()) { // the battle goes on
        isWon = true;
        details->Init(party, *adventure);
        details->Layout(detailsWidth);
    }
    if (lesson)
        lesson->Update();
}

void ConsoleModalAdventurePanel::Layout(std::int32_t width, std::int32_t height)
{
    // At a width of 1400 the half is 700 and the column 490, so the details start at (700 - 490) /
    // 2 = 105, in the middle of the left half.
    const float half = std::floor(float(width) / 2), column = std::floor(float(width) * detailsShare);
    detailsWidth = column;
    details->Layout(column);
    details->SetPosition({std::floor((half - column) / 2), 0});
    float top = 0;
    if (map->Visible()) {
        // At a height of 830 the map gets (830 - 30) * 0.4 = 320, and the completion panel starts
        // at 350 with 480 left. Without a map it has the full height.
        const float mapHeight = std::floor((float(height) - gap) * mapShare);
        map->SetPosition({half, 0});
        map->Layout(std::int32_t(half), std::int32_t(mapHeight));
        top = mapHeight + gap;
    }
    complete->SetPosition({half, top});
    complete->Layout(half, float(height) - top);
}

// --- Gamepad

bool ConsoleModalAdventurePanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Until the server has answered. The map, opened now, would be in the way of the results.
    if (adventure && Controller().GameInstance().ResetHandler().Resetting())
        return true;
    // The lesson comes first, so that a B which closes it doesn't also act on the page below.
    if (button == engine::GamepadButton::B && mode == engine::GamepadButtonMode::Down && lesson
        && lesson->CloseByButton())
        return true;
    // The completion panel may use up a button, Y included, before the map can be opened with it.
    if (complete->OnGamepadButton(button, mode))
        return true;
    if (button != engine::GamepadButton::Y || mode != engine::GamepadButtonMode::Down
        || engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return false;
    GameDialogs::Instance().ShowCampaignMapDialog(&Controller(), &Controller().GameInstance().ObjectiveHandler());
    return true;
}

bool ConsoleModalAdventurePanel::OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2)
{
    // The stick isn't used on this page; the answer just tells whether the movement is withheld
    // from others.
    return complete->RefusesAll();
}

}
