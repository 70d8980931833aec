#pragma once

#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// One for each battle screen, which owns it: screen->GetUIController(). Its parts are made with it and last as long.
class UIController : public base::Object
{
public:
    UIController(engine::Drawable& uiLayer, OstvarsGameController* controller);
    void Init(ActiveCampaignData&);
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed);
    void GameScreenShown();
    void Clear();
    void CallbackOnInited(Callback<void()>); // at once when it is ready, else once it is; buff boxes need it
    engine::Drawable& UILayer() const;
    OstvarsGameController* GameController() const;
    TopBar& GetTopBar();
    BottomBar& GetBottomBar();
    UltimatesBar& GetUltimatesBar();
    InventoryButton& GetInventoryButton();
    ChatBox& GetChatBox();
    NotificationManager& GetNotificationManager();
    CinematicPopup& GetCinematicPopup();
    NotificationStackDisplay& LeftNotificationStack();
    NotificationStackDisplay& RightNotificationStack();
    QuestLog* GetQuestLog() const;
    engine::Drawable* QuestLogTab() const;
    engine::Drawable* QuestLogConsoleToggleButton() const;
    engine::Drawable* ConsoleDPSPrompt() const;
    bool QuestLogVisible() const;
    Callbacks<void()> OnInitialLayoutComplete;
    bool InitialLayoutComplete() const;
    void ShowSaveIndicator();
    void HideSaveIndicator();
    void ShowConnectionFailedIndicator(QuellaneGameInstance*);
    void HideConnectionFailedIndicator();
    void ShowExternalLinkNotification(std::string_view message, std::string_view link, float timeout,
        std::int32_t notificationID, std::string_view thumbnailUrl, const Json& properties);
    void ShowHeroSummaryPopUp(Hero&);
    void HideHeroSummaryPopUp();
    void ShowConsoleHeroSummaryPopup(Hero&);
    void HideConsoleHeroSummaryPopup();
    void ShowHeroFormationAbilityPopUp(Effect&, Hero&);
    void HideHeroFormationAbilityPopUp();
    void ShowCinematicPopup(CinematicDef&, Callback<void()>, CinematicSequenceType);
    void ShowQuestPopUp(QuestDef&, Callback<void()> onFinish);
    void ShowQuestDialogPopUp(QuestDef&);
    void HideQuestDialogPopUp();
    void ShowFamiliarPopup();
    void HideFamiliarPopup();
    bool FamiliarPopupOpen() const;
    void ShowJukeboxPopup();
    void HideJukeboxPopup();
    bool JukeboxOpen() const;
    void ShowBossPowerupPopup(Monster&, double multiplier, bool forceReset);
    void HideBossPowerupPopup(Monster&);
    // When the player wants them.
    void ShowUpgradeNotification(
        UpgradeDef&, std::int32_t width, std::int32_t height, Vector2 nextSize, Vector2 origin);
    void ToggleQuestLog(bool instant);
    void ToggleUI();
    void UpdateActionBarPosition();
    void ChatBoxTogglePressed();
    Vector2 QuestDisplayPosition() const;
    void ShowConsoleInventory();
    void HideConsoleInventory();
    void ShowConsoleFormationPrompt();
    void HideConsoleFormationPrompt();
    void ShowConsoleDPSPrompt();
    void HideConsoleDPSPrompt();
    void ShowQuestLogConsoleToggleButton();
    void HideQuestLogConsoleToggleButton();
};

}
