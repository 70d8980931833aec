/*
 * Turns key presses into dialogs, panels and developers' actions. CheckForCloseDialog deals with
 * Escape and copes without a battle; the other checks use the controller untested and need one.
 * CheckForDialog and CheckForEventDialogs form one long chain in which the first matching key
 * wins, and their result tells whether a key was matched, not whether something opened. Most
 * dialogs go through Toggle, which decides between opening, closing and doing nothing.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_input.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/effect_breakdown.h"
#include "game/defs/effects/effect_def.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/collections/summaries/achievement_summary_handler.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/offline_progress_dialog.h"
#include "game/dialogs/shop3/shop3_panel.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "platform/app/system.h"

// Letters open and close the dialogs.
namespace game
{

using engine::DialogManager;
using platform::Input;
using platform::KeyCode;

namespace
{

// Relies on KeyCode numbering these keys by their characters, with 'j' as 106, so letters have to
// be given in lower case.
bool Pressed(char key)
{
    return Input::GetKeyDown(static_cast<KeyCode>(key));
}

// The notification lies over all dialogs.
void HideWelcomeBack()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (UIController* const ui = party && party->Screen() ? party->Screen()->GetUIController() : nullptr)
        ui->GetNotificationManager().HideWelcomeBackNotification();
}

// The class of the dialog that the event opens.
Symbol DialogOf(const SpecialEventHandler& event)
{
    // The order matters: an emergence event that is also a mini event or an offer counts as a
    // promotion. The name has to be that of the dialog which OpenDialog brings up, or Toggle
    // couldn't close it again.
    if (event.IsMiniEvent || event.IsUserOffer)
        return "PromoDialog"_sym;
    return event.IsEmergenceEvent ? "EmergenceDialog"_sym : "SpecialEventDialog"_sym;
}

template <class F>
void Toggle(Symbol dialog, const F& open)
{
    DialogManager& dialogs = DialogManager::Instance();
    engine::Dialog* const top = dialogs.GetTopDialog();
    // The second test prevents another copy when the dialog is open without being the top one.
    if (!top && !dialogs.IsOpen(dialog)) {
        HideWelcomeBack();
        open();
    } else if (top && !top->IsTransitioning() && top->DialogName() == dialog && top->AllowClose)
        top->Hide();
}

}

// One press deals with the first thing that applies, from the familiar display through the panels
// and popups to the main menu and the top dialog. The result doesn't say whether something
// happened: it is also false after the main menu was shown or an ordinary dialog was left.
bool HotKeyManager::CheckForCloseDialog() const
{
    // Without a battle there is the map, or the boxes of the loading screen, which wait for their buttons.
    if (!Input::GetKeyDown(KeyCode::Escape)
        || (!controller && !DialogManager::Instance().IsOpen("CampaignMapDialog"_sym)))
        return false;
    if (controller && controller->GetFamiliarDisplay().KeepShowing())
        return controller->GetFamiliarDisplay().Close(), true;
    engine::Dialog* const top = DialogManager::Instance().GetTopDialog();
    // Without a battle there is no interface to tidy up, and Escape goes straight on to the main
    // menu and the map.
    if (UIController* const ui = controller ? controller->GameScreen().GetUIController() : nullptr) {
        // When HideCardPanel returns true, the sub-menu isn't touched, so it takes a press of its
        // own.
        if (!top && (ui->HideCardPanel() || ui->GetTopBar().DPSMenuDisplay().HideSubMenu()))
            return true;
        if (!top && ui->FamiliarPopupOpen()) // dialogs lie over the popups, like the one of a familiar's skins
            return ui->HideFamiliarPopup(), true;
        if (!top && ui->JukeboxOpen())
            return ui->HideJukeboxPopup(), true;
        // Unlike the steps above, this one doesn't ask for an empty top. With a dialog open, the
        // first Escape removes the notification and the next one reaches the dialog.
        if (ui->GetNotificationManager().GetWelcomeBackNotification())
            return ui->GetNotificationManager().HideWelcomeBackNotification(), true;
    }
    // top was read before the menu opens and remains null, so the test further down returns false
    // instead of closing the new menu with the same press.
    if (!top && !DialogManager::Instance().IsOpen("MainMenuDialog"_sym))
        GameDialogs::Instance().ShowMainMenuDialog(controller);
    // The cast gives null for a missing top as well as for another dialog, so map can be tested
    // alone from here on.
    const auto* const map = dynamic_cast<CampaignMapDialog*>(top);
    if (map && !map->AllowClose)
        return map->ShowMainMenu(), true;
    if (!top || top->IsTransitioning())
        return false;
    // Escape is used up while the map loads a time gate, and the map stays open.
    if (map && map->LoadingTimeGate())
        return true;
    if (top->AllowClose)
        top->Leave();
    // A dialog that can't be closed gives true, and so does the shop. Another closable dialog,
    // such as the inventory, gives false although it was just told to leave.
    return !top->AllowClose || top->DialogName() == "Shop3Dialog"_sym;
}

// A key counts as taken even if its feature is off: the slash returns true without MultiInstance.
// That is why such settings are tested inside the branch; in the condition they would let the key
// fall through to CheckForEventDialogs.
bool HotKeyManager::CheckForDialog() const
{
    GameDialogs& dialogs = GameDialogs::Instance();
    const GameSettings& settings = GameSettings::Instance();
    QuellaneGameInstance& party = controller->GameInstance();
    const bool control = engine::Utils::ControlKeyPressed();
    // GetKey is true for as long as Space is held, so the skip is repeated at each check, and the
    // other keys of this chain are ignored meanwhile.
    if (Input::GetKey(KeyCode::Space)) {
        if (auto* const dialog
            = DialogManager::Instance().GetActiveDialog<OfflineProgressDialog>(engine::UseLayer::DialogsOver))
            dialog->SkipKeypress();
    } else if (Pressed('j')) {
        Toggle("JournalDialog"_sym, [&] {
            if (engine::IsConsole())
                dialogs.ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Journal);
            else
                dialogs.ShowJournalDialog(controller);
        });
        // Stands outside Toggle, so a press of J claims the rewards whether the journal opens,
        // closes or stays as it is.
        ServerRequests::Instance().ClaimAllCollectionQuestRewards({});
    } else if (Pressed('i'))
        Toggle("InventoryDialog"_sym, [&] { dialogs.ShowInventoryDialog(controller); });
    else if (Pressed('m'))
        Toggle("CampaignMapDialog"_sym, [&] { dialogs.ShowCampaignMapDialog(controller, &party.ObjectiveHandler()); });
    else if (Pressed('b'))
        Toggle("BlessingsStoreDialog"_sym, [&] { dialogs.ShowBlessingsDialog(controller); });
    else if (Pressed('s'))
        Toggle("Shop3Dialog"_sym, [&] {
            dialogs.ShowShopDialog("hot_key", controller, {.category = "recommend"_sym});
            // Sits in the callback so that opening the shop is counted and closing it with the
            // same key isn't.
            UserData::Instance().AnalyticsHandler().SendShopOpenEventContext("hotkey");
        });
    else if (Pressed('a') && !settings.CollectionsEnabled)
        Toggle("AchievementsDialog"_sym, [&] { dialogs.ShowAchievementsDialog(controller); });
    else if (Pressed('c') && !settings.CollectionsEnabled)
        Toggle("EquipmentCollectionDialog"_sym, [&] { dialogs.ShowHeroEquipment(controller); });
    else if (Pressed('a') || Pressed('c') || Pressed(';')) {
        // With collections off, A and C were caught by the two branches above, but the semicolon
        // still gets here, hence the test of the setting below. C leaves page null and so names no
        // page.
        const UserCompletionHandler& collections = UserData::Instance().CompletionHandler();
        DataSummaryHandler* page = nullptr;
        if (Pressed('a'))
            page = collections.GetHandler<AchievementSummaryHandler>();
        else if (Pressed(';'))
            page = collections.GetHandler<GuideQuestHandler>();
        if (settings.CollectionsEnabled)
            Toggle("UserCollectionDialog"_sym, [&] { dialogs.ShowCollectionDialog(controller, page); });
    } else if (Pressed('o'))
        Toggle("OpenChestDialog"_sym, [&] { dialogs.ShowOpenChestDialog(controller); });
    else if (Pressed('p'))
        Toggle("PatronDialog"_sym, [&] { dialogs.ShowPatronDialog(controller); });
    else if (Input::GetKeyDown(KeyCode::Tab) && !control && !engine::Utils::AltKeyPressed() && !engine::IsConsole())
        Toggle("PotionManagerDialog"_sym, [&] { dialogs.ShowPotionManagerDialog(); });
    else if (Pressed('/')) {
        if (settings.MultiInstance)
            Toggle("InstancesPreviewDialog"_sym, [&] { dialogs.ShowInstancesPreviewDialog(); });
    } else if (Pressed('v') && !control) {
        // A campaign that has begun has a dialog of its own.
        const Symbol campaign = "TrialsCampaignDialog"_sym;
        // Toggle closes a dialog only under the name it is given. While the campaign's dialog is
        // open its name must be passed, or V would find a stranger on top and do nothing.
        if (settings.TrialsSystemEnabled && settings.TrialsSystemUnlocked)
            Toggle(DialogManager::Instance().IsOpen(campaign) ? campaign : "TrialsDialog"_sym,
                [&] { dialogs.ShowTrialsDialog(); });
    } else if (Pressed('n')) {
        const TikkorCoreData* const core
            = UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(party.GameInstanceId());
        // A party may have no core, or one whose CoreID isn't positive; N then does nothing but
        // still counts as taken.
        if (core && core->CoreID > 0)
            Toggle("TikkorDialog"_sym, [&] { dialogs.ShowTikkorDialog(controller, core->CoreID); });
    } else
        return CheckForEventDialogs();
    return true;
}

// Dialogs that aren't always available.
bool HotKeyManager::CheckForEventDialogs() const
{
    GameDialogs& dialogs = GameDialogs::Instance();
    const GameSettings& settings = GameSettings::Instance();
    QuellaneGameInstance& party = controller->GameInstance();
    UserData& user = UserData::Instance();
    UIController* const ui = controller->GameScreen().GetUIController();
    const GameRules* const rules = controller->CurrentRules();
    // Part of the conditions for R and H, not a test inside their branches. When a reset is ruled
    // out, or there are no rules, these keys run on to the false at the end, whereas L returns
    // true even with its feature off.
    const bool mayReset = rules && !rules->ForceResetArea;
    if (Pressed('r') && mayReset)
        Toggle("SoftResetWarningDialog"_sym, [&] { party.ResetHandler().ShowSoftResetWarningDialog(false); });
    else if (SpecialEventHandler* const event
        = Pressed('h') && mayReset ? user.SpecialEvents().GetActiveEvent() : nullptr)
        Toggle(DialogOf(*event), [&] { event->OpenDialog(); });
    else if (Pressed('l') && !engine::Utils::ControlKeyPressed()) {
        if (settings.LegendarySystemEnabled && settings.TrialsSystemUnlocked)
            Toggle("LegendaryDialog"_sym, [&] { dialogs.ShowLegendaryDialog(nullptr); });
    } else if (Pressed('z')) {
        if (settings.SeasonsEnabled && user.SeasonsHandler().IsSeasonsDialogAccessible()) {
            const auto open = [&] { dialogs.ShowSeasonsDialog(!party.ObjectiveHandler().CurrentAdventure()); };
            const engine::Dialog* const top = DialogManager::Instance().GetTopDialog();
            const bool onMap = top && top->DialogName() == "CampaignMapDialog"_sym && !top->IsTransitioning();
            // On the map Toggle would refuse, because another dialog is on top, so the seasons are
            // opened directly over it. While the map is still moving, Toggle is called and does
            // nothing.
            onMap ? open() : Toggle("SeasonsDialog"_sym, open);
        }
    } else if (Pressed('x')) {
        // Only the console's jukebox is a dialog that Toggle can handle. Elsewhere it is a popup
        // of the interface, which is switched by its own state and needs ui.
        if (settings.ShowJukebox && engine::IsConsole())
            Toggle("ConsoleJukeboxDialog"_sym, [&] { dialogs.ShowConsoleJukeboxDialog(); });
        else if (settings.ShowJukebox && ui)
            ui->JukeboxOpen() ? ui->HideJukeboxPopup() : ui->ShowJukeboxPopup();
    } else if (Pressed('t') && ui && !DialogManager::Instance().GetTopDialog()) // only T brings the bar back
        ui->GetTopBar().SetMinimized(!ui->GetTopBar().Minimized());
    else if (Pressed('k') && ui)
        ui->ToggleQuestLog(false);
    else
        return false;
    return true;
}

// --- Developers

namespace
{

// Damage grows for five seconds.
void TryEffect(OstvarsGameController& controller)
{
    Json data;
    data.Set("for_time"_sym, 5);
    const auto effect = New<Effect>(&controller, New<SimpleEffectSource>("TEST"),
        EffectDef::GetEffectDefFromString("global_dps_multiplier_mult,100", data), &controller.ActiveCampaign(), true);
    // Set before the effect is applied, so that it is already marked for removal when its time
    // runs out.
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
}

void ReportGold(ActiveCampaignData& campaign)
{
    const auto rate = [](Quad aMinute) { return engine::Utils::FormatBigNumber(aMinute); };
    // The expected rate is multiplied by 60 to match the gained one, which is by the minute
    // already: a calculated rate of 2 is logged as 120.
    base::Log::Info(base::Concat("gold a minute: ", rate(campaign.CalculateIdleGoldRateModified(true) * 60),
        " expected, ", rate(campaign.AdminGoldRatePerMinute()), " gained"));
}

}

// The order of the branches carries meaning. Those before the test of the screen, such as copying
// the save with V, also work while the battle's screen is inactive; those after it need an active
// screen.
void HotKeyManager::CheckForAdmin() const
{
    QuellaneGameInstance& party = controller->GameInstance();
    UserData& user = UserData::Instance();
    GameDialogs& dialogs = GameDialogs::Instance();
    UIController* const ui = controller->GameScreen().GetUIController();
    // Both keys have to go down in the same check. The pair comes first because the branches for C
    // and A alone would otherwise take the press.
    if (Pressed('a') && Pressed('c')) {
        if (ui)
            ui->GetTopBar().ShowAreaCompleteText();
    } else if (Pressed('v'))
        platform::System::SetClipboard(user.SaveHandler().GetJsonLog(true));
    else if (Pressed('c') && party.OfflineHandler()->InOfflineProgress())
        controller->ActiveCampaign().CurrentArea()->AddQuestProgress(999);
    else if (!controller->GameScreen().Active())
        return;
    else if (Pressed('u'))
        GameManager::DrawableUpdatePaused = !GameManager::DrawableUpdatePaused;
    else if (Pressed('d'))
        dialogs.ShowShopDialog("admin_hot_key", controller, {.category = "recommend"_sym});
    else if (Pressed('e'))
        TryEffect(*controller);
    else if (Pressed('o'))
        Game::Instance().ClearAndReloadOnNextUpdate = true;
    else if (Pressed('p'))
        controller->Paused() ? controller->Resume() : controller->Pause();
    else if (Pressed('a')) {
        // The save is requested before the dialog opens, so it is made from the state before
        // anything is changed there.
        user.SaveAccountAndParties({.Source = "admin_key"});
        dialogs.ShowAdminDialog();
    } else if (Pressed('r'))
        controller->ActiveCampaign().DisplayValuesUpdated(AnimateDPSMode::Default, true);
    else if (Pressed('b'))
        EffectBreakdown::Show(*controller);
    else if (Pressed('q'))
        dialogs.ShowAdventureDetailsDialog(controller);
    else if (Pressed('w'))
        controller->ShowEngagementScreen();
    else if (Pressed('m'))
        GameSettings::Instance().HideDamageText = !GameSettings::Instance().HideDamageText;
    else if (Pressed('i'))
        ReportGold(controller->ActiveCampaign());
}

}
