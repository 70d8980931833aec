/*
 * Queues notifications and feeds them one at a time to a single display. Each new one goes through
 * Add, which either sets it aside in `kept` or puts it into the queue and calls ShowNext. ShowNext
 * moves the front of the queue to the display, and the display's completion callback brings up the
 * next. Init and Clear bracket a battle: between them achievements are listened to, and outside
 * them the card stays covered. The tutorial can delay achievements, and its own timer releases
 * what was set aside.
 */
#include "game/hud/notification_manager.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/features/notification_def.h"
#include "game/hud/notices/game_notification.h"
#include "game/hud/notices/welcome_back_notification.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr float achievementDelay = 60; // seconds of real time
constexpr float tutorialDelay = 10;
constexpr std::int32_t untilDismissed = -1;

bool IsWelcomeBack(const NotificationDef* notification)
{
    return notification->Type == NotificationType::WelcomeBack;
}

}

NotificationManager::NotificationManager(UIController& ui) : controller(*ui.GameController())
{
    TutorialEvents& events = controller.GetTutorialEvents();
    events.TutorialDialogClosed.Add(Bind<&NotificationManager::TutorialDialogClosed>(this));
    // Activation counts like a closed dialog: it sets tutorialStarted, without which AddKept holds
    // back everything in `kept`.
    events.OnTutorialActivated.Add(Bind<&NotificationManager::TutorialDialogClosed>(this));
}

void NotificationManager::Init()
{
    tutorialStarted = false;
    tutorialTimer.Stop();
    // The display is made once and reused by later calls, so its completion callback is bound only
    // here.
    if (!display) {
        display = New<GameNotification>(*engine::DialogManager::Instance().DialogOverLayer());
        display->OnComplete = Bind<&NotificationManager::NotificationCompleted>(this);
    }
    const std::int32_t id = controller.GameInstance().GameInstanceId();
    // The new id is stored and the old one compared in one step: with ids 5, 5 and 7 in three
    // calls, the third one drops the welcome back earned by party 5.
    if (std::exchange(party, id) != id)
        DropWelcomeBack();
    inBattle = true;
    UpdateCover();
    engine::DialogManager::Instance().ActiveDialogsChanged.Add(Bind<&NotificationManager::UpdateCover>(this));
    UserData::Instance().EventDispatcher().AchievementUnlocked.Add(Bind<&NotificationManager::PushNotification>(this));
}

// Shown notifications wait for the next battle.
void NotificationManager::Clear()
{
    inBattle = false;
    UpdateCover();
    engine::DialogManager::Instance().ActiveDialogsChanged.Remove(Bind<&NotificationManager::UpdateCover>(this));
    UserData::Instance().EventDispatcher().AchievementUnlocked.Remove(
        Bind<&NotificationManager::PushNotification>(this));
}

// Another party earned it. Nobody has closed it, so the server tells it again when that party comes back.
void NotificationManager::DropWelcomeBack()
{
    // The order matters. With the callbacks emptied first, a dropped welcome back isn't reported
    // as received, and with the queue purged before the open card is closed, a completion can't
    // bring up another one.
    WelcomedBack = {};
    std::erase_if(notifications, IsWelcomeBack);
    HideWelcomeBackNotification();
}

void NotificationManager::Layout(std::int32_t width, float toBottom)
{
    // Stored even without a display, because ShowNext hands it back to this method later.
    bottom = toBottom;
    if (!display)
        return;
    display->Layout();
    // A display as wide as the screen starts at the origin. A narrower one is centred with its
    // lower edge at `bottom`: 400 by 100 in a width of 1280 with bottom 700 goes to 440, 600.
    if (display->GetWidth() == width)
        display->SetPosition({});
    else
        display->SetPosition({static_cast<float>((width - display->GetWidth()) / 2),
            std::trunc(bottom - static_cast<float>(display->GetHeight()))});
}

bool NotificationManager::HasNotifications() const
{
    return display && display->Active();
}

bool NotificationManager::WelcomesBack() const
{
    return GetWelcomeBackNotification() || std::ranges::any_of(notifications, IsWelcomeBack);
}

// --- New ones

void NotificationManager::PushNotification(AchievementDef& achievement)
{
    // An achievement that arrives now is dropped for good; it goes neither into the queue nor into
    // `kept`.
    if (TutorialBlocks() || controller.GameInstance().InOfflineMode())
        return;
    const auto notification = New<NotificationDef>();
    notification->Type = NotificationType::Achievement;
    notification->Achievement = &achievement;
    notification->HideAfterSeconds = untilDismissed;
    Add({notification, true});
}

void NotificationManager::GoldGainedNotification(Ref<NotificationDef> won)
{
    if (GameSettings::Instance().IsTwitchPlays || TutorialBlocks())
        return;
    won->Type = NotificationType::WelcomeBack;
    won->HideAfterSeconds = untilDismissed;
    const AdventureDef* const adventure = controller.ActiveCampaign().CurrentObjective();
    const CampaignDef* const campaign = adventure ? adventure->GetCampaignDef() : nullptr;
    won->CurrentResetCurrency = campaign ? campaign->GetResetCurrency() : nullptr;
    won->TikkorPower = 1;
    // A queued welcome back is replaced through Add. An open one is refilled in place instead, so
    // the card stays up and nothing is queued.
    std::erase_if(notifications, IsWelcomeBack);
    if (!GetWelcomeBackNotification())
        return Add({won, false});
    shown = won;
    display->ShowNotification(*won);
}

bool NotificationManager::TutorialBlocks() const
{
    return controller.TutorialActive() && controller.GetTutorialController()->Option("block_notifications"_sym);
}

bool NotificationManager::TutorialTalks() const
{
    const TutorialController* const tutorial = controller.GetTutorialController();
    return tutorial && tutorial->HasDialogOpen();
}

void NotificationManager::Add(Waiting added)
{
    // Entries keep their IsAchievement flag, so that a later Add can still sort them. AddKept
    // calls this method too and therefore checks the flag first; otherwise an entry would only
    // move from the front of `kept` to its back.
    if (CacheTutorialNotifications)
        return kept.push_back(std::move(added));
    // Achievements wait until each of them is clicked; a welcome back doesn't wait for that.
    notifications.insert(added.IsAchievement ? notifications.end() : notifications.begin(), added.Notification);
    ShowNext(added.IsAchievement);
}

// --- One after the other

void NotificationManager::ShowNext(bool forAchievement)
{
    // An idle display gets the front of the queue. With a busy one a new achievement just stays
    // queued, while other calls end the card that is shown, unless it is a welcome back.
    if (!display)
        return;
    if (forAchievement && TutorialTalks()) {
        // The achievement is already in the queue, so one pending retry serves however many arrive
        // during the dialog.
        if (!achievementTimer.Active())
            achievementTimer.Start(achievementDelay, Bind(this, [this] { ShowNext(true); }), engine::Repeat::Once,
                engine::FrameTime::Real);
        return;
    }
    if (display->Active()) {
        if (display->WelcomeBackOpen() || forAchievement)
            return;
        // This has to come before Dismiss: if that completes the card at once, the following
        // ShowNext must already find the unseen one at the back of the queue.
        if (!display->Visible() && shown) // nobody has seen it yet
            notifications.push_back(std::exchange(shown, {}));
        display->Dismiss();
        return;
    }
    if (notifications.empty()) {
        display->Hide();
    } else {
        shown = notifications.front();
        notifications.pop_front();
        display->ShowNotification(*shown);
        // Whether the card may be covered depends on what is open now, and its place on the size
        // of the new contents, so both are worked out again after showing.
        UpdateCover();
        Layout(engine::EngineSettings::Instance().ScreenWidth, bottom);
    }
    // The callbacks are taken out before they run, so one added by a callback is kept for the next
    // welcome back.
    if (!WelcomesBack())
        std::exchange(WelcomedBack, {})();
}

// The topmost layer would show it over a dialog's buttons, over a boss's sack, over the results and the map.
void NotificationManager::UpdateCover()
{
    if (!display)
        return;
    const UIController* const ui = controller.GameScreen().GetUIController();
    const bool hasWindow = ui && ui->HasWindow();
    const bool hasSack = controller.GetArea().BossChestState() == BossChestStates::Awarding;
    // An open welcome back is exempt from these four conditions, but outside a battle it is
    // covered as well.
    const bool covered = !display->WelcomeBackOpen()
        && (overDark || hasWindow || hasSack || engine::DialogManager::Instance().ActiveDialogCount() > 0);
    display->Cover(!inBattle || covered);
}

void NotificationManager::SetOverDark(bool to)
{
    if (std::exchange(overDark, to) != to)
        UpdateCover();
}

void NotificationManager::NotificationCompleted()
{
    // AddKept may already have put up a card. ShowNext(false) would then dismiss it, hence the
    // check in between.
    AddKept();
    if (!display->Active())
        ShowNext(false);
}

WelcomeBackNotification* NotificationManager::GetWelcomeBackNotification() const
{
    return display && display->WelcomeBackOpen() ? &display->GetWelcomeBackNotification() : nullptr;
}

void NotificationManager::HideWelcomeBackNotification()
{
    if (WelcomeBackNotification* const open = GetWelcomeBackNotification())
        open->Clicked();
}

// --- Those that wait for the tutorial

void NotificationManager::AddKept()
{
    // Moves one entry per call; the others follow on later calls, from the timer or from
    // NotificationCompleted.
    if (!tutorialStarted || kept.empty() || CacheTutorialNotifications || tutorialTimer.Active() || TutorialTalks())
        return;
    Waiting next = std::move(kept.front());
    // Taken out before Add, so that the same entry can't be added twice if showing it leads back
    // here.
    kept.pop_front();
    Add(std::move(next));
}

void NotificationManager::TutorialDialogClosed()
{
    tutorialStarted = true;
    tutorialTimer.Start(tutorialDelay, Bind<&NotificationManager::AddKept>(this));
}

}
