/*
 * Answers the battle's calls to its interface while showing next to nothing. The constructor
 * attaches the familiar display, the one thing put on the layer here. The top bar, inventory
 * button, notification manager and progress box are fetched from the shared account, each under
 * its own key, so no widget is owned by the UIController methods themselves. Popup requests are
 * ignored, except that a quest popup reports itself finished.
 */
#include "game/hud/ui_controller.h"

#include "engine/display/drawable_button.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/visuals/familiars/familiar_display.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

// The familiars stand on its layer.
UNBUILT UIController::UIController(engine::Drawable& uiLayer, OstvarsGameController* controller)
{
    // Without a controller there is no familiar display, so the layer is left as it is.
    if (controller)
        uiLayer.addChild(&controller->GetFamiliarDisplay());
}
// Setup, layout and update have no work here, because the parts are fetched only when asked for.
UNBUILT void UIController::Init(ActiveCampaignData&) { }
UNBUILT void UIController::Layout(std::int32_t, std::int32_t) { }
UNBUILT void UIController::Update(float) { }
UNBUILT void UIController::GameScreenShown() { }
UNBUILT void UIController::Clear() { }
UNBUILT void UIController::CallbackOnInited(Callback<void()>) { }
UNBUILT void UIController::ShowBossPowerupPopup(Monster&, double, bool) { }
UNBUILT void UIController::HideBossPowerupPopup(Monster&) { }
UNBUILT void UIController::ShowQuestPopUp(QuestDef&, Callback<void()> onFinish)
{
    // Nobody will close a popup that is not shown, so the end is reported at once; otherwise a
    // caller waiting for it would never go on. The callback runs inside this call, so callers must
    // have their state ready before it.
    onFinish();
}
UNBUILT void UIController::ShowHeroSummaryPopUp(Hero&) { }
UNBUILT void UIController::HideHeroSummaryPopUp() { }
UNBUILT void UIController::ShowHeroFormationAbilityPopUp(Effect&, Hero&) { }
UNBUILT void UIController::HideHeroFormationAbilityPopUp() { }
UNBUILT NotificationManager& UIController::GetNotificationManager()
{
    return UnbuiltAccount::Instance().Part<NotificationManager>("notifications"_sym);
}
// With this and JukeboxOpen always false, code that waits for either to close is never held up.
UNBUILT bool UIController::FamiliarPopupOpen() const
{
    return false;
}
UNBUILT bool UIController::JukeboxOpen() const
{
    return false;
}
UNBUILT InventoryButton& UIController::GetInventoryButton()
{
    return UnbuiltAccount::Instance().Part<InventoryButton>("inventory"_sym);
}
UNBUILT void InventoryButton::RefreshSeasonButtonGraphic() { }
UNBUILT void InventoryButton::HideSeasonButton() { }
UNBUILT void InventoryButton::ShowSeasonButton() { }
UNBUILT void InventoryButton::ShowInfoNotification(std::string_view, engine::DrawableButton&) { }
UNBUILT engine::DrawableButton& InventoryButton::SeasonsButton()
{
    // Showing and hiding the button do nothing, yet a real one is needed, since the method returns
    // a reference.
    return UnbuiltAccount::Instance().Part<engine::DrawableButton>("seasons button"_sym);
}
UNBUILT TopBar& UIController::GetTopBar()
{
    return UnbuiltAccount::Instance().Part<TopBar>("top bar"_sym);
}
// Where its coin will be.
UNBUILT Vector2 TopBar::GoldIconPosition() const
{
    return {66, 38};
}
UNBUILT Vector2 TopBar::ChestButtonPosition() const
{
    // The same point as GoldIconPosition, so what flies to the chest and to the gold ends at one
    // place. Change both if they are to stay together.
    return {66, 38};
}
UNBUILT void TopBar::ShowAreaCompleteText() { }
UNBUILT void TopBar::ShowNextAreaArrow() { }
UNBUILT void TopBar::HideNextAreaArrow() { }
UNBUILT ObjectiveProgressBox& TopBar::GetObjectiveProgressBox()
{
    // The box is built with a controller, so a party must be active when it is asked for.
    return UnbuiltAccount::Instance().Part<ObjectiveProgressBox>(
        "progress"_sym, *Game::Instance().ActiveValdrunsInstance()->Controller());
}
// The area bar is made here and not in Init, which does nothing, so it exists as soon as the box
// does.
UNBUILT ObjectiveProgressBox::ObjectiveProgressBox(OstvarsGameController& controller)
    : controller(controller),
      areaBar(New<AreaLevelBar>(controller))
{
}
UNBUILT void ObjectiveProgressBox::Init(AdventureDef*) { }
UNBUILT void ObjectiveProgressBox::Layout(std::int32_t, std::int32_t) { }
UNBUILT void ObjectiveProgressBox::UpdateObjective(AdventureDef*) { }
UNBUILT void ObjectiveProgressBox::AllowBaking() { }
// False even while a welcome-back box is open, as that box is not counted.
UNBUILT bool NotificationManager::HasNotifications() const
{
    return false;
}

}
