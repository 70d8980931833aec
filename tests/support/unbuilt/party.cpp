#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/effects/generic/ds1.h"
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "game/hud/ui_controller.h"
#include "tests/support/unbuilt/unbuilt.h"

// What a party calls when it begins to play, saves and ends. It never has anything to catch up.
namespace game
{

UNBUILT OfflineProgressHandlerV2::OfflineProgressHandlerV2(QuellaneGameInstance&) { }
UNBUILT OfflineProgressMode OfflineProgressHandlerV2::OfflineMode() const
{
    return OfflineProgressMode::None;
}
UNBUILT bool OfflineProgressHandlerV2::InOfflineProgress() const
{
    return false;
}
UNBUILT bool OfflineProgressHandlerV2::UserManuallySkippedThisOfflineProgress() const
{
    return false;
}
UNBUILT void OfflineProgressHandlerV2::Setup() { }
UNBUILT void OfflineProgressHandlerV2::ReadData(const Json&) { }
UNBUILT bool OfflineProgressHandlerV2::Stop(StopReason)
{
    return false;
}
UNBUILT void OfflineProgressHandlerV2::HideOfflineProgressUI() { }

UNBUILT void DS1::InitSpecialGuestValdrunsForGameInstance(QuellaneGameInstance&) { }
UNBUILT void DrusemaraInnerCircleHandler::InitInnerCircleValdrunsForGameInstance(QuellaneGameInstance&) { }

UNBUILT void UIController::ShowSaveIndicator() { }
UNBUILT void UIController::HideSaveIndicator() { }
UNBUILT void UIController::ShowConnectionFailedIndicator(QuellaneGameInstance*) { }
UNBUILT void UIController::HideConnectionFailedIndicator() { }

}
