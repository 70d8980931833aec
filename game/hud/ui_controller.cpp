/*
 * Creates the parts of the battle interface, readies them for each run and passes the campaign's
 * events on to them. Init subscribes the handlers through Listen, and Clear takes them off again.
 * All handlers but AdventureReset ask Seen first: while nothing is drawn they only leave a mark in
 * changedUnseen, and the next drawn Update answers it with a single Layout. Changes of the chat
 * end in a Layout too, with the stored width and height.
 */
#include "game/hud/ui_controller.h"

#include "engine/core/sound_player.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/widgets/save_indicator.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_dps_prompt.h"
#include "game/console/console_formation_prompt.h"
#include "game/console/console_inventory_popup.h"
#include "game/console/console_ultimate_display.h"
#include "game/console/console_ultimate_item.h"
#include "game/defs/features/social_link_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/boss_powerup_popup.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/bottombar/ultimates_bar_item.h"
#include "game/hud/bottombar/upgrade_notification_manager.h"
#include "game/hud/boxes/chat_box.h"
#include "game/hud/notices/cinematic_popup.h"
#include "game/hud/notices/cinematic_quest_pop_up.h"
#include "game/hud/notices/connection_failed_indicator.h"
#include "game/hud/notices/console_hero_summary_popup.h"
#include "game/hud/notices/external_link_notification.h"
#include "game/hud/notices/familiar_popup2.h"
#include "game/hud/notices/hero_formation_ability_popup.h"
#include "game/hud/notices/hero_summary_popup.h"
#include "game/hud/notices/notification_stack_display.h"
#include "game/hud/notices/quest_dialog_popup.h"
#include "game/hud/notices/quest_log.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/dps_display.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/quest_objective_display.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_settings.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

namespace
{

constexpr std::int32_t areaCompleteSound = 19;
// The room that the layout leaves for an open chat inside the window; a closed or popped-out chat
// takes 0.
constexpr std::int32_t dockedChatWidth = 260;

}

UIController::UIController(engine::Drawable& uiLayer, OstvarsGameController* controller)
    : uiLayer(&uiLayer),
      controller(controller),
      saveIndicator(New<engine::SaveIndicator>()),
      connectionFailedIndicator(New<ConnectionFailedIndicator>()),
      externalLinkNotification(New<ExternalLinkNotification>()),
      upgradeNotifications(New<UpgradeNotificationManager>())
{
    // This and several parts below receive a controller that is still being built: members created
    // after them are null, so their constructors cannot count on them.
    familiarPopup = New<FamiliarPopup2>(*this);
    // The controller comes as a pointer but is dereferenced from here on, so it must not be null.
    topBar = New<TopBar>(*controller);
    bottomBar = New<BottomBar>(controller, *this);
    ultimatesBar = New<UltimatesBar>(*this);
    inventoryButton = New<InventoryButton>(controller);
    heroSummaryPopup = New<HeroSummaryPopup>(*this);
    heroFormationAbilityPopup = New<HeroFormationAbilityPopup>();
    questDialogPopup = New<QuestDialogPopup>(*this);
    cinematicPopup = New<CinematicPopup>(*this);
    cinematicQuestPopup = New<CinematicQuestPopUp>();
    chatBox = New<ChatBox>(*controller);
    bossPowerupPopup = New<BossPowerupPopup>();
    notificationManager = New<NotificationManager>(*this);
    leftNotificationStack = New<NotificationStackDisplay>(*controller);
    rightNotificationStack = New<NotificationStackDisplay>(*controller);

    const bool isConsole = engine::IsConsole();
    uiLayer.addChild(bottomBar);
    // Both exist on consoles as well, just not on the layer, so Init and Update can call them
    // without asking for the platform.
    if (!isConsole) {
        uiLayer.addChild(inventoryButton);
        if (UISettings::ActionBar == ActionBarMode::Ultimates)
            uiLayer.addChild(ultimatesBar);
    }
    uiLayer.addChild(leftNotificationStack);
    uiLayer.addChild(topBar);
    uiLayer.addChild(&controller->GetFamiliarDisplay()); // with the popup of the familiars
    uiLayer.addChild(chatBox);
    chatBox->PoppedOut.Add(Bind<&UIController::ToggleChatBox>(this));
    // These four stay null elsewhere. Init takes a present consoleDPSPrompt as the sign of a
    // console.
    if (isConsole) {
        consoleHeroSummaryPopup = New<game::ConsoleHeroSummaryPopup>();
        consoleInventoryPopup = New<ConsoleInventoryPopup>();
        consoleFormationPrompt = New<ConsoleFormationPrompt>();
        consoleDPSPrompt = New<game::ConsoleDPSPrompt>();
    }
}

engine::Drawable* UIController::FindUltimate(const Hero& hero) const
{
    if (!engine::IsConsole())
        return ultimatesBar->GetHeroUltimate(hero.Def().ID);
    // On consoles the answer is null when there is no card panel or when the panel holds no
    // ultimate for this hero, so callers must check it.
    const ConsoleCardPanel* const cards = bottomBar->CardPanel();
    const ConsoleUltimateItem* const item
        = cards ? cards->TopPanel().UltimateDisplay().GetHeroUltimate(hero.Def().ID) : nullptr;
    return item ? &item->AttackIcon() : nullptr;
}

// --- Runs

void UIController::Init(ActiveCampaignData& campaign)
{
    // A second Init without this would subscribe the handlers twice and answer each event twice.
    if (inited)
        Clear();
    if (controller->GameInstance().FullUI())
        InitJukebox();
    Listen(true);
    upgradeNotifications->Init(*controller);
    topBar->Init(campaign);
    bottomBar->Init(campaign);
    ultimatesBar->Init();
    notificationManager->Init();
    inventoryButton->Init();
    InitQuestLog();
    // The stack stays off the layer until the tutorial is done, when the callback adds it again.
    leftNotificationStack->RemoveFromParent();
    controller->RunOnTutorialDone(Bind<&UIController::ShowLeftNotificationStack>(this));
    if (consoleDPSPrompt)
        consoleDPSPrompt->Init(controller->GetFormation());
    else
        HideChat();
    // Set before the waiting callbacks run, so that one of them calling CallbackOnInited is
    // answered at once and not queued for a later run.
    inited = true;
    // The list is emptied before it is called: each callback runs once, and not again with the
    // next run.
    std::exchange(onInited, {})();
}

void UIController::Clear()
{
    if (!inited)
        return;
    // Dropping changedUnseen as well keeps changes of the ended run from causing a Layout in the
    // next one.
    inited = initialLayoutComplete = changedUnseen = false;
    Listen(false);
    leftNotificationStack->ClearItems(true);
    rightNotificationStack->ClearItems(true);
    topBar->Clear();
    bottomBar->Clear();
    notificationManager->Clear();
    // The quest log may not exist.
    if (questLog)
        questLog->Clear();
    // If the run ends during the tutorial, the waiting callback must go, or it could add the stack
    // in the middle of a later run. It has to be bound exactly as in Init to be found.
    controller->CancelOnTutorialDone(Bind<&UIController::ShowLeftNotificationStack>(this));
}

void UIController::CallbackOnInited(Callback<void()> callback)
{
    // Runs at once or waits for the end of Init, so callers need not know which came first.
    if (inited)
        callback();
    else
        onInited.Add(std::move(callback));
}

void UIController::ShowLeftNotificationStack()
{
    uiLayer->addChild(leftNotificationStack);
}

void UIController::GameScreenShown()
{
    topBar->GameScreenShown();
    bottomBar->GameScreenShown();
}

void UIController::Update(float elapsed)
{
    ultimatesBar->Update(elapsed); // its familiars also act while nothing is drawn
    // A pending changedUnseen survives this return and is dealt with in the first update that is
    // drawn.
    if (!IsDrawn())
        return;
    EndUnreadSummary();
    const bool hasWindow = HasWindow();
    notificationManager->UpdateCover();
    // The exchange stores the new state and returns the old one, so the notifications are placed
    // again only in the update where the popup has come or gone.
    if (std::exchange(hadPowerupBar, bossPowerupPopup->HasParent()) != bossPowerupPopup->HasParent())
        PlaceNotifications();
    const bool hasBox = cinematicQuestPopup->HasParent() || externalLinkNotification->HasParent()
        || (QuestLogVisible() && !questLogMinimized); // covers no notification
    // Windows and the smaller boxes both send the drops below the interface.
    controller->GameScreen().SetDropsBelowUI(hasWindow || hasBox);
    // However many changes went unseen, one Layout covers them: 500 changes of gold while catching
    // up cost no more than one. The mark is cleared first, so a change noted during the Layout is
    // kept for the next update.
    if (std::exchange(changedUnseen, false))
        Layout(width, height);
    bottomBar->Update(elapsed);
    leftNotificationStack->Update(elapsed);
    rightNotificationStack->Update(elapsed);
    topBar->Update(elapsed);
}

// --- Events of the battle

void UIController::Listen(bool on)
{
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    // One list serves both directions, so a handler added below is also removed again. Removal
    // needs a Bind equal to the one that was added.
    const auto listen = [&](auto& event, auto method) {
        if (on)
            event.Add(method);
        else
            event.Remove(method);
    };
    // Switching off goes through both sets of damage events whatever the setting says now. It may
    // have changed since the run began, and the handlers of the other set would then stay
    // subscribed.
    if (!on || GameSettings::Instance().NewDPS) {
        listen(events.StaticDPSChanged, Bind<&UIController::StaticDPSChanged>(this));
        listen(events.AveragedDPSChanged, Bind<&UIController::AveragedDPSChanged>(this));
    }
    if (!on || !GameSettings::Instance().NewDPS)
        listen(events.DisplayModifiedDPSChanged, Bind<&UIController::DPSChanged>(this));
    listen(events.GoldChanged, Bind<&UIController::GoldChanged>(this));
    listen(events.AreaQuestUpdated, Bind<&UIController::AreaQuestUpdated>(this));
    listen(events.AreaChanged, Bind<&UIController::AreaChanged>(this));
    listen(events.AreaChangedTransitionComplete, Bind<&UIController::AreaReached>(this));
    listen(events.CritChanceChanged, Bind<&UIController::FiguresChanged>(this));
    listen(events.CritMultiplierChanged, Bind<&UIController::FiguresChanged>(this));
    listen(events.GoldMultiplierChanged, Bind<&UIController::FiguresChanged>(this));
    listen(events.AreaCompleted, Bind<&UIController::AreaCompleted>(this));
    listen(events.AdventureStatusChanged, Bind<&UIController::ObjectiveChanged>(this));
    listen(events.AdventureReset, Bind<&UIController::AdventureReset>(this));
}

bool UIController::IsDrawn() const
{
    // Both a game without a display and a party catching up on time away count as not drawn.
    return !controller->GameInstance().IsHeadless() && !controller->GameInstance().InOfflineMode();
}

// A party that catches up changes faster than anybody could see: all is shown at its end.
bool UIController::Seen()
{
    // Asking has an effect: a false answer also books a Layout, so a handler should ask only when
    // it has something to show. Once set, the mark holds back every later change too, even if
    // drawing has begun again, until Update has cleared it.
    changedUnseen = changedUnseen || !IsDrawn();
    return !changedUnseen;
}

void UIController::GoldChanged(ActiveCampaignData& campaign)
{
    if (Seen())
        topBar->DPSMenuDisplay().DPSDisplay().SetGold(campaign.Gold());
}

void UIController::DPSChanged(ActiveCampaignData& campaign, bool countUp)
{
    // Reached only with the old damage figures; with NewDPS set, the two handlers below take over.
    if (Seen())
        topBar->DPSMenuDisplay().DPSDisplay().SetDPS(campaign.DisplayModifiedAttackBasedDPS(), countUp);
}

void UIController::StaticDPSChanged(ActiveCampaignData& campaign)
{
    if (Seen())
        topBar->DPSMenuDisplay().DPSDisplay().SetDPS(campaign.StaticAttackBasedDPS(), true);
}

void UIController::AveragedDPSChanged(ActiveCampaignData& campaign)
{
    if (Seen())
        topBar->DPSMenuDisplay().DPSDisplay().SetAverageDPS(campaign.AveragedDPS());
}

void UIController::FiguresChanged(ActiveCampaignData& campaign)
{
    // Critical chance, critical multiplier and gold multiplier all end here, since the whole box
    // is refreshed at once.
    if (Seen())
        topBar->DPSMenuDisplay().UpdateDisplay(&campaign);
}

void UIController::AreaQuestUpdated()
{
    if (Seen())
        topBar->GetObjectiveProgressBox().QuestDisplay().UpdateDisplay();
}

void UIController::AreaChanged()
{
    // Takes the current size of the screen, not the stored one that the other layouts use.
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    if (Seen())
        Layout(settings.ScreenWidth, settings.ScreenHeight);
}

// Auto-progress hides the arrow. Whoever switches it off again on the way needs the arrow on arrival.
void UIController::AreaReached()
{
    // Seen is asked first, so an arrival while nothing is drawn is noted even if a transition is
    // still running.
    if (Seen() && !controller->Transitioning())
        topBar->UpdateNextAreaArrow();
}

void UIController::AreaCompleted()
{
    // Returns before the sound as well, so a party that catches up through many areas does not
    // play it for each of them.
    if (!Seen())
        return;
    topBar->ShowAreaCompleteText();
    // A completed area can raise the highest one available, which the area bar shows.
    topBar->UpdateMap();
    engine::SoundPlayer::Instance().PlaySound(areaCompleteSound, 0.2f);
}

void UIController::ObjectiveChanged()
{
    if (Seen())
        topBar->UpdateObjective();
}

void UIController::AdventureReset()
{
    // Does not ask Seen, because the ultimates bar keeps acting while nothing is drawn and so must
    // be reset then too.
    ultimatesBar->AdventureReset();
}

// --- The chat

void UIController::ChatBoxTogglePressed()
{
    // Runs when the player answers. Cancelling, or a data set without this link, leaves the link
    // null, and nothing opens.
    const auto answered = [](bool ok) {
        const SocialLinkDef* const link
            = ok ? OstvarsGameDataSet::Instance().GetSocialLinkDefByName("discord") : nullptr;
        if (link)
            Game::Instance().OpenURL(link->Link);
    };
    GameDialogs::Instance().ShowPrettyMessageBox(
        Text("chat_button_open_link"_sym,
            "In-game chat has been discontinued. This will open a new tab in your browser to direct you to the "
            "Quellane Discord."),
        Text("OK_TEXT"_sym, "OK"), Text("CANCEL_TEXT"_sym, "Cancel"), answered, {.overLayer = true});
}

void UIController::HideChat()
{
    if (chatBox->IsPoppedOut())
        chatBox->PopIn();
    // Without a docked chat there is nothing to give back, so the Layout and the saving of the
    // settings are skipped.
    if (std::exchange(chatWidth, 0) != 0)
        ChatBoxChanged();
}

void UIController::ToggleChatBox()
{
    // Popping out frees the room of the docked chat, and coming back takes it again.
    chatWidth = chatBox->IsPoppedOut() ? 0 : dockedChatWidth;
    ChatBoxChanged();
}

void UIController::ChatBoxChanged()
{
    Layout(width, height);
    // A popped-out chat has a width of 0 but is still in use, so its connection is left alone.
    if (!chatBox->IsPoppedOut()) {
        if (chatWidth > 0)
            chatBox->Connect();
        else
            chatBox->Disconnect();
    }
    GameSettings& settings = GameSettings::Instance();
    // Popped out counts as open for the same reason; the width alone would save it as closed.
    settings.ChatOpen = chatBox->IsPoppedOut() || chatWidth > 0;
    settings.SaveLocalSettings();
}

// --- Others

void UIController::ToggleUI()
{
    if (engine::Drawable* const parent = uiLayer->Parent()) {
        // The index is kept with the parent, so the layer returns to its old place among its
        // siblings and not on the end.
        hiddenFrom = {parent, parent->getChildIndex(uiLayer)};
        // A layer that has no parent and was never hidden here has no place to return to, and the
        // toggle then does nothing.
        uiLayer->RemoveFromParent();
    } else if (hiddenFrom.first)
        hiddenFrom.first->addChildAt(uiLayer, hiddenFrom.second);
}

Vector2 UIController::QuestDisplayPosition() const
{
    return topBar->QuestDisplayPosition();
}

engine::Drawable* UIController::ConsoleDPSPrompt() const
{
    // Null off consoles.
    return consoleDPSPrompt;
}

}
