#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

// The interface of a battle screen: it makes all its parts, places them and tells them what happens in the battle. The
// screen of the active party owns it: screen->GetUIController(). Its parts are made with it and last as long.
//
// Its sources are split: ui_controller.cpp (making, runs, events), _layout, _popups and _quest_log.
class UIController : public base::Object
{
public:
    UIController(engine::Drawable& uiLayer, OstvarsGameController* controller);
    void Init(ActiveCampaignData&); // at the start of each run
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed);
    void GameScreenShown();
    void Clear();
    void CallbackOnInited(Callback<void()>); // at once when it is ready, else once it is; buff boxes need it
    Callbacks<void()> OnInitialLayoutComplete; // by the first layout of each run
    bool InitialLayoutComplete() const { return initialLayoutComplete; }

    // Parts
    engine::Drawable& UILayer() const { return *uiLayer; }
    OstvarsGameController* GameController() const { return controller; }
    TopBar& GetTopBar() const { return *topBar; }
    BottomBar& GetBottomBar() const { return *bottomBar; }
    UltimatesBar& GetUltimatesBar() const { return *ultimatesBar; }
    engine::Drawable* FindUltimate(const Hero&) const; // what shows the hero's ultimate attack, or none
    InventoryButton& GetInventoryButton() const { return *inventoryButton; }
    ChatBox& GetChatBox() const { return *chatBox; }
    NotificationManager& GetNotificationManager() const { return *notificationManager; }
    CinematicPopup& GetCinematicPopup() const { return *cinematicPopup; }
    NotificationStackDisplay& LeftNotificationStack() const { return *leftNotificationStack; }
    NotificationStackDisplay& RightNotificationStack() const { return *rightNotificationStack; }
    void ToggleUI();
    void UpdateActionBarPosition(); // of what stands above the bottom bar
    void ChatBoxTogglePressed();
    Vector2 QuestDisplayPosition() const; // on the screen

    // Quest log. None before the account may have one.
    QuestLog* GetQuestLog() const { return questLog; }
    engine::Drawable* QuestLogTab() const { return questLogTab; }
    engine::Drawable* QuestLogConsoleToggleButton() const { return questLogHint; }
    bool QuestLogVisible() const;
    void ToggleQuestLog(bool instant);
    void ShowQuestLogConsoleToggleButton();
    void HideQuestLogConsoleToggleButton();

    // Popups and marks
    bool HasWindow() const; // over the battle, for a while; dialogs have a layer of their own
    void ShowSaveIndicator();
    void HideSaveIndicator();
    void ShowConnectionFailedIndicator(QuellaneGameInstance*);
    void HideConnectionFailedIndicator();
    void ShowExternalLinkNotification(std::string_view message, std::string_view link, float timeout,
        std::int32_t notificationID, std::string_view thumbnailUrl, const Json& properties);
    void ShowHeroSummaryPopUp(Hero&, bool ofBar = false);
    void HideHeroSummaryPopUp();
    void ShowHeroFormationAbilityPopUp(Effect&, Hero&);
    void HideHeroFormationAbilityPopUp();
    void HidePopUpsOfFormation(); // both, but not a summary that the bar has opened
    void ShowCinematicPopup(CinematicDef&, Callback<void()>, CinematicSequenceType);
    void ShowQuestPopUp(QuestDef&, Callback<void()> onFinish);
    bool QuestBandOpen() const; // it tells an area's quest
    void ShowQuestDialogPopUp(QuestDef&);
    void HideQuestDialogPopUp();
    void ShowFamiliarPopup();
    void HideFamiliarPopup();
    bool FamiliarPopupOpen() const;
    bool HideCardPanel(); // of the bottom bar; whether it was open
    void ShowJukeboxPopup();
    void HideJukeboxPopup();
    bool JukeboxOpen() const;
    void ShowBossPowerupPopup(Monster&, double multiplier, bool forceReset);
    void HideBossPowerupPopup(Monster&);
    // When the player wants them.
    void ShowUpgradeNotification(
        UpgradeDef&, std::int32_t width, std::int32_t height, Vector2 nextSize, Vector2 origin);

    // Consoles only
    engine::Drawable* ConsoleDPSPrompt() const;
    void ShowConsoleHeroSummaryPopup(Hero&);
    void HideConsoleHeroSummaryPopup();
    bool ConsoleHeroSummaryShown() const;
    void ShowConsoleInventory();
    void HideConsoleInventory();
    void ShowConsoleFormationPrompt();
    void HideConsoleFormationPrompt();
    void ShowConsoleDPSPrompt();
    void HideConsoleDPSPrompt();

private:
    void Listen(bool);
    bool IsDrawn() const;
    bool Seen();
    void GoldChanged(ActiveCampaignData&);
    void DPSChanged(ActiveCampaignData&, bool countUp);
    void StaticDPSChanged(ActiveCampaignData&);
    void AveragedDPSChanged(ActiveCampaignData&);
    void FiguresChanged(ActiveCampaignData&);
    void AreaQuestUpdated();
    void AreaChanged();
    void AreaReached();
    void AreaCompleted();
    void ObjectiveChanged();
    void AdventureReset();
    void ShowLeftNotificationStack();

    void PlaceNotifications();
    void LayoutPopups(float scale);
    void EndUnreadSummary();
    void LayoutFamiliarPopup();
    void InitJukebox();
    void HideChat();
    void ToggleChatBox();
    void ChatBoxChanged();

    void InitQuestLog();
    void MakeQuestLog();
    void LayoutQuestLog(float scale);
    void QuestLogTabClicked();
    void QuestLogPoppedOut();
    void QuestLogPoppedIn();
    void QuestLogLaidOut();
    void MinimizeQuestLog(bool instant);
    void MaximizeQuestLog(bool instant);
    void SlideQuestLog(float to, bool instant, Callback<void()> done = {});
    void FadeQuestLogHint(float to);

    const Ref<engine::Drawable> uiLayer;
    OstvarsGameController* const controller;
    Ref<TopBar> topBar;
    Ref<BottomBar> bottomBar;
    Ref<UltimatesBar> ultimatesBar;
    Ref<InventoryButton> inventoryButton;
    Ref<ChatBox> chatBox;
    Ref<NotificationManager> notificationManager;
    Ref<NotificationStackDisplay> leftNotificationStack, rightNotificationStack;

    Ref<engine::SaveIndicator> saveIndicator;
    Ref<ConnectionFailedIndicator> connectionFailedIndicator;
    Ref<ExternalLinkNotification> externalLinkNotification;
    Ref<HeroSummaryPopup> heroSummaryPopup;
    Weak<TutorialController> tutorialBehindSummary; // paused while a hero's summary is read
    Ref<HeroFormationAbilityPopup> heroFormationAbilityPopup;
    Ref<QuestDialogPopup> questDialogPopup;
    Ref<CinematicQuestPopUp> cinematicQuestPopup;
    Ref<CinematicPopup> cinematicPopup;
    Ref<UpgradeNotificationManager> upgradeNotifications;
    Ref<FamiliarPopup2> familiarPopup;
    Ref<BossPowerupPopup> bossPowerupPopup;
    Ref<DraggableUIBox> jukebox; // for accounts that have one

    Ref<QuestLog> questLog;
    Ref<engine::Drawable> questLogTab, questLogIcon;
    Ref<engine::Drawable> questLogHint, questLogMask; // consoles only
    engine::SimpleTween questLogTween, questLogHintTween;
    bool questLogMinimized = true;

    // Consoles only
    Ref<game::ConsoleHeroSummaryPopup> consoleHeroSummaryPopup;
    Ref<game::ConsoleInventoryPopup> consoleInventoryPopup;
    Ref<game::ConsoleFormationPrompt> consoleFormationPrompt;
    Ref<game::ConsoleDPSPrompt> consoleDPSPrompt;

    Callbacks<void()> onInited;
    bool inited = false;
    bool initialLayoutComplete = false;
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::int32_t chatWidth = 0; // of the docked chat, right of the bottom bar
    bool hadPowerupBar = false; // in the last pass
    bool changedUnseen = false; // while nothing was drawn
    std::pair<Weak<engine::Drawable>, std::int32_t> hiddenFrom; // the layer's parent and place, before ToggleUI
};

}
