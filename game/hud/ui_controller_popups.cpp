/*
 * Shows and hides the windows and notices that lie over the battle. The usual path is to fill a
 * popup that already exists, start its fade and add it to the interface layer; on hiding, FadeAway
 * takes it off the layer when the fade has ended. Having a parent therefore stands for being open,
 * and stays true during the fade out. Several popups rely on the place that LayoutPopups gave
 * them, while the familiars, the jukebox and the console popups are placed when they are shown. A
 * hero's summary also pauses the tutorial until it is hidden.
 */
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/widgets/save_indicator.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_dps_prompt.h"
#include "game/console/console_formation_prompt.h"
#include "game/console/console_inventory_popup.h"
#include "game/dialogs/card_panel.h"
#include "game/game_text.h"
#include "game/hud/boss_powerup_popup.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/upgrade_notification_manager.h"
#include "game/hud/boxes/juke_box.h"
#include "game/hud/notices/cinematic_popup.h"
#include "game/hud/notices/cinematic_quest_pop_up.h"
#include "game/hud/notices/connection_failed_indicator.h"
#include "game/hud/notices/console_hero_summary_popup.h"
#include "game/hud/notices/draggable_ui_box.h"
#include "game/hud/notices/external_link_notification.h"
#include "game/hud/notices/familiar_popup2.h"
#include "game/hud/notices/hero_formation_ability_popup.h"
#include "game/hud/notices/hero_summary_popup.h"
#include "game/hud/notices/quest_dialog_popup.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/console_campaign_progress_box.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_options.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

namespace
{

// Does nothing for a popup that is null or not on a layer, so the Hide methods that use it can be
// called at any time. The popup keeps its parent until the fade has ended.
template <class Popup>
void FadeAway(const Ref<Popup>& popup)
{
    if (popup && popup->HasParent())
        popup->FadeOut(Bind<&engine::Drawable::RemoveFromParent>(popup.Get()));
}

// The controller keeps no pointer to the panel, so it is searched for among the children of the
// tooltip layer; the cast passes over everything else there. Null if there is no layer or no panel
// on it.
CardPanel* OpenCardPanel()
{
    const engine::Drawable* const layer = engine::DialogManager::Instance().TooltipLayer();
    for (std::int32_t i = 0; layer && i < layer->NumChildren(); ++i)
        if (auto* const panel = dynamic_cast<CardPanel*>(layer->getChildAt(i)))
            return panel;
    return nullptr;
}

}

// --- Saving

void UIController::ShowSaveIndicator()
{
    uiLayer->addChild(saveIndicator);
}

void UIController::HideSaveIndicator()
{
    saveIndicator->RemoveFromParent();
}

void UIController::ShowConnectionFailedIndicator(QuellaneGameInstance* party)
{
    connectionFailedIndicator->Show(party);
    uiLayer->addChild(connectionFailedIndicator);
}

void UIController::HideConnectionFailedIndicator()
{
    connectionFailedIndicator->RemoveFromParent();
    connectionFailedIndicator->Hide();
}

// --- Popups of heroes

void UIController::ShowHeroSummaryPopUp(Hero& hero, bool ofBar)
{
    // The pointer is also the mark that the tutorial is already paused. When the summary goes
    // straight from one hero to the next, without a Hide between, the tutorial is paused once,
    // which matches the single resume in HideHeroSummaryPopUp.
    if (!tutorialBehindSummary && controller->TutorialActive()) { // its box lies above this layer
        tutorialBehindSummary = controller->GetTutorialController();
        tutorialBehindSummary->PauseForDialog();
    }
    // This popup exists on consoles only, so the pointer serves as the test for the platform. The
    // pause above applies to both kinds of summary.
    if (consoleHeroSummaryPopup)
        return ShowConsoleHeroSummaryPopup(hero);
    // Set anew on each showing, since HidePopUpsOfFormation spares a summary by this flag.
    heroSummaryPopup->IsOfBar = ofBar;
    heroSummaryPopup->Init(&hero);
    heroSummaryPopup->FadeIn();
    uiLayer->addChild(heroSummaryPopup);
}

void UIController::HideHeroSummaryPopUp()
{
    // Comes before the branch for consoles, so that the tutorial goes on whichever summary was
    // open. Clearing the pointer lets the next summary pause it again.
    if (tutorialBehindSummary)
        tutorialBehindSummary->ResumeAfterDialog();
    tutorialBehindSummary = nullptr;
    if (consoleHeroSummaryPopup)
        return HideConsoleHeroSummaryPopup();
    FadeAway(heroSummaryPopup);
}

// The pointer may rest on a hero for minutes, for example where the player has dropped him. Then a lesson behind the
// summary takes its place, until the pointer moves.
void UIController::EndUnreadSummary()
{
    // Seventy words in 15 seconds make between four and five words a second.
    constexpr float readingTime = 15; // a summary may have 70 words
    engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    // Without an open tutorial dialog behind it, the summary may stay as long as the pointer
    // rests. The popup isn't hidden here directly: only the pointer is laid aside.
    if (tutorialBehindSummary && tutorialBehindSummary->HasDialogOpen() && mouse.RestTime() >= readingTime)
        mouse.LayAside();
}

// Its place comes from LayoutPopups, to the left of the hero's summary, so only the contents and
// their layout are renewed here.
void UIController::ShowHeroFormationAbilityPopUp(Effect& effect, Hero& target)
{
    heroFormationAbilityPopup->Init(effect, target);
    heroFormationAbilityPopup->Layout();
    heroFormationAbilityPopup->FadeIn();
    uiLayer->addChild(heroFormationAbilityPopup);
}

void UIController::HideHeroFormationAbilityPopUp()
{
    FadeAway(heroFormationAbilityPopup);
}

void UIController::HidePopUpsOfFormation()
{
    if (!heroSummaryPopup->IsOfBar)
        HideHeroSummaryPopUp();
    HideHeroFormationAbilityPopUp();
}

// --- Story and news

void UIController::ShowCinematicPopup(CinematicDef& cinematic, Callback<void()> done, CinematicSequenceType type)
{
    cinematicPopup->Show(*uiLayer, cinematic, std::move(done), type);
}

void UIController::ShowQuestPopUp(QuestDef& quest, Callback<void()> onFinish)
{
    // Inserting the band at the summary's index moves the summary one place up, so the band lies
    // beneath it. Without an open summary, or if the band is already on a layer, it goes on top.
    if (heroSummaryPopup->HasParent() && !cinematicQuestPopup->HasParent()) // the player reads it
        uiLayer->addChildAt(cinematicQuestPopup, uiLayer->getChildIndex(heroSummaryPopup));
    else
        uiLayer->addChild(cinematicQuestPopup);
    cinematicQuestPopup->Show(quest, std::move(onFinish));
}

bool UIController::QuestBandOpen() const
{
    return cinematicQuestPopup->HasParent();
}

void UIController::ShowQuestDialogPopUp(QuestDef& quest)
{
    questDialogPopup->Init(quest);
    questDialogPopup->FadeIn();
    uiLayer->addChild(questDialogPopup);
}

void UIController::HideQuestDialogPopUp()
{
    FadeAway(questDialogPopup);
}

void UIController::ShowExternalLinkNotification(std::string_view message, std::string_view link, float timeout,
    std::int32_t notificationID, std::string_view thumbnailUrl, const Json& properties)
{
    // Recorded on each call, so the same notice shown twice gives two events with the same id.
    Json event = Json::Dictionary();
    event.Set("action"_sym, "notification_shown");
    event.Set("notification_id"_sym, notificationID);
    ServerRequests::Instance().RecordEvent(event);
    externalLinkNotification->Init(message, link, timeout, notificationID, thumbnailUrl, properties);
    externalLinkNotification->Layout();
    uiLayer->addChild(externalLinkNotification);
}

void UIController::ShowUpgradeNotification(
    UpgradeDef& upgrade, std::int32_t toWidth, std::int32_t toHeight, Vector2 nextSize, Vector2 origin)
{
    // A notice that fails either test is dropped, not kept for later.
    if (UserOptions::Instance().UpgradeNotifications && !controller->HasNoResets())
        upgradeNotifications->ShowUpgradeNotification(upgrade, toWidth, toHeight, nextSize, origin);
}

void UIController::ShowBossPowerupPopup(Monster& monster, double multiplier, bool forceReset)
{
    // Returns before Init, so a call that comes while nothing is drawn leaves the popup as it was.
    if (!IsDrawn())
        return;
    bossPowerupPopup->Init(monster, multiplier, forceReset);
    bossPowerupPopup->FadeIn();
    // Further calls while it is on the layer only renew its contents and keep its depth. It is
    // inserted at the index of the familiars' display, which must be a child of the layer, and so
    // lies just below it.
    if (!bossPowerupPopup->HasParent()) // below all windows
        uiLayer->addChildAt(bossPowerupPopup, uiLayer->getChildIndex(&controller->GetFamiliarDisplay()));
}

void UIController::HideBossPowerupPopup(Monster& monster)
{
    // Deinit has to run first, as Empty is asked about what remains. With two monsters in the
    // popup, hiding the first leaves it up for the second.
    if (bossPowerupPopup->Deinit(monster) && bossPowerupPopup->Empty())
        FadeAway(bossPowerupPopup);
}

// --- Boxes that the player opens

void UIController::ShowFamiliarPopup()
{
    // LayoutPopups passes over this popup while it is closed, so its size and place may still
    // belong to an earlier window size.
    LayoutFamiliarPopup();
    controller->GetTutorialEvents().FireOpenFamiliars();
    familiarPopup->FadeIn();
    controller->GetFamiliarDisplay().addChild(familiarPopup);
}

void UIController::LayoutFamiliarPopup()
{
    // Four fifths of the screen's width: 1536 of 1920. Init comes before SetPosition, which reads
    // the resulting size to centre the box and rest its lower edge on the bottom bar's top.
    familiarPopup->Init(static_cast<std::int32_t>(static_cast<float>(width) * 0.8f), 413);
    familiarPopup->SetPosition({static_cast<float>(width - familiarPopup->DialogWidth()) / 2,
        bottomBar->Y() - static_cast<float>(familiarPopup->DialogHeight())});
}

bool UIController::FamiliarPopupOpen() const
{
    return familiarPopup->HasParent();
}

void UIController::HideFamiliarPopup()
{
    FadeAway(familiarPopup);
}

bool UIController::HasWindow() const
{
    // Entries may be null, such as the jukebox before it is made or the console popups elsewhere,
    // and the test below skips them. A popup that is fading out still counts, and so does the
    // familiars' drag layer while it is attached.
    const std::initializer_list<const engine::Drawable*> windows{familiarPopup, jukebox, heroSummaryPopup,
        heroFormationAbilityPopup, questDialogPopup, cinematicPopup, consoleHeroSummaryPopup, consoleInventoryPopup,
        &controller->GetFamiliarDisplay().DragLayer()};
    return topBar->GetObjectiveProgressBox().ToolTipOpen() || topBar->DPSMenuDisplay().SubMenuOpen()
        || std::ranges::any_of(windows, [](const auto* window) { return window && window->HasParent(); })
        || OpenCardPanel();
}

bool UIController::HideCardPanel()
{
    CardPanel* const panel = OpenCardPanel();
    if (panel)
        panel->Close();
    // Only tells whether the pointer was null. The panel itself isn't touched again after Close.
    return panel;
}

void UIController::InitJukebox()
{
    // Made at the first request and kept from then on. With the setting off the pointer stays
    // null, which is why ShowJukeboxPopup tests it again after this call.
    if (jukebox || !GameSettings::Instance().ShowJukebox)
        return;
    jukebox = New<DraggableUIBox>(New<JukeBox>(), Text("JUKEBOX_TEXT"_sym, "Jukebox"),
        Text("song_info"_sym, "Song Info"), "White_Info_Icon", &JukeBox::ShowSongInfoDialog);
}

void UIController::ShowJukeboxPopup()
{
    InitJukebox();
    // An open box is left alone; going on would move it back to the centre from where the player
    // dragged it.
    if (!jukebox || jukebox->HasParent())
        return;
    constexpr std::int32_t boxWidth = GameSettings::JukeboxWidth, boxHeight = GameSettings::JukeboxHeight;
    jukebox->Init();
    jukebox->OnCloseClicked = Bind<&UIController::HideJukeboxPopup>(this);
    jukebox->SetPosition({static_cast<float>((width - boxWidth) / 2), static_cast<float>((height - boxHeight) / 2)});
    jukebox->Layout(boxWidth, boxHeight);
    jukebox->FadeIn();
    uiLayer->addChild(jukebox);
}

bool UIController::JukeboxOpen() const
{
    return jukebox && jukebox->HasParent();
}

void UIController::HideJukeboxPopup()
{
    FadeAway(jukebox);
}

// --- Consoles

void UIController::ShowConsoleHeroSummaryPopup(Hero& hero)
{
    const float side = static_cast<float>(GameSettings::Instance().UnsafeSpaceSide());
    // The height alone would give 1 on a screen 1080 high. The second term limits this to what
    // fits between the unsafe strips on both sides.
    const float scale = std::min(static_cast<float>(height) / 1080, // narrower in upright windows
        (static_cast<float>(width) - 2 * side) / game::ConsoleHeroSummaryPopup::BaseWidth);
    const auto whole
        = [scale](std::int32_t size) { return static_cast<std::int32_t>(scale * static_cast<float>(size)); };
    consoleHeroSummaryPopup->Init(*controller, &hero);
    consoleHeroSummaryPopup->Layout(
        whole(game::ConsoleHeroSummaryPopup::BaseWidth), whole(game::ConsoleHeroSummaryPopup::BaseHeight()));
    uiLayer->addChild(consoleHeroSummaryPopup);
    // Needs the width from Layout above: the right edge stands at the unsafe strip, the top edge
    // directly below the top bar.
    consoleHeroSummaryPopup->SetPosition(
        {static_cast<float>(width) - side - consoleHeroSummaryPopup->Width(), topBar->Y() + topBar->BarHeight()});
}

void UIController::HideConsoleHeroSummaryPopup()
{
    // Goes at once, without a fade. The popup must exist; HideHeroSummaryPopUp checks that before
    // it calls this.
    consoleHeroSummaryPopup->RemoveFromParent();
}

bool UIController::ConsoleHeroSummaryShown() const
{
    return consoleHeroSummaryPopup && consoleHeroSummaryPopup->HasParent();
}

void UIController::ShowConsoleInventory()
{
    consoleInventoryPopup->Init(*controller);
    consoleInventoryPopup->Layout();
    consoleInventoryPopup->Show();
    uiLayer->addChild(consoleInventoryPopup);
    // A 108th of the height is the gap below the progress box: 10 pixels on a screen 1080 high, 20
    // on one of 2160. The width is read for centring, so the popup is laid out first.
    consoleInventoryPopup->SetPosition({(static_cast<float>(width) - consoleInventoryPopup->Width()) / 2,
        topBar->Y() + topBar->GetConsoleCampaignProgressBox()->Height() + static_cast<float>(height) / 108});
}

void UIController::HideConsoleInventory()
{
    consoleInventoryPopup->Hide();
}

void UIController::ShowConsoleFormationPrompt()
{
    consoleFormationPrompt->Layout();
    consoleFormationPrompt->Show();
    uiLayer->addChild(consoleFormationPrompt);
    // The lower edge ends the same 108th of the height above the bottom bar. ShowConsoleDPSPrompt
    // builds on the Y set here.
    consoleFormationPrompt->SetPosition({(static_cast<float>(width) - consoleFormationPrompt->Width()) / 2,
        bottomBar->Y() - static_cast<float>(height) / 108 - consoleFormationPrompt->Height()});
}

void UIController::HideConsoleFormationPrompt()
{
    consoleFormationPrompt->Hide();
}

// Above the formation prompt: below the formation, the heroes' damage would cover it.
void UIController::ShowConsoleDPSPrompt()
{
    if (GameSettings::Instance().NewDPS)
        uiLayer->addChild(consoleDPSPrompt);
    consoleDPSPrompt->Layout(width, 80);
    // Reads the formation prompt's Y, so that prompt has to be placed first. With it at 700 on a
    // screen 1080 high and a height of 80 here, this one stands at 700 - 10 - 80 = 610.
    consoleDPSPrompt->SetPosition(
        {0, consoleFormationPrompt->Y() - static_cast<float>(height) / 108 - consoleDPSPrompt->Height()});
    consoleDPSPrompt->Show();
}

void UIController::HideConsoleDPSPrompt()
{
    consoleDPSPrompt->Hide();
}

}
