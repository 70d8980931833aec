#include "game/hud/ui_controller.h"

#include "game/hud/notification_manager.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT UIController::UIController(engine::Drawable&, OstvarsGameController*) { }
UNBUILT void UIController::Init(ActiveCampaignData&) { }
UNBUILT void UIController::Layout(std::int32_t, std::int32_t) { }
UNBUILT void UIController::Update(float) { }
UNBUILT void UIController::GameScreenShown() { }
UNBUILT void UIController::Clear() { }
UNBUILT void UIController::CallbackOnInited(Callback<void()>) { }
UNBUILT NotificationManager& UIController::GetNotificationManager()
{
    return UnbuiltAccount::Instance().Part<NotificationManager>("notifications"_sym);
}
UNBUILT bool NotificationManager::HasNotifications() const
{
    return false;
}

}
