#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

#include <deque>

namespace game
{

// Shows notifications above the bottom bar, one at a time: achievements, and what was won while the player was away. An
// achievement waits for the one before it, and for the tutorial's dialogs; others end the one that is shown, unless it
// is a welcome back; one that a window covers comes again later. UIController owns it.
class NotificationManager : public base::Object
{
public:
    explicit NotificationManager(UIController&);

    // All that was won since the player was last welcomed back, so it replaces a welcome back that is still open.
    void GoldGainedNotification(Ref<NotificationDef>);
    void PushNotification(AchievementDef&);
    bool HasNotifications() const; // one is shown
    void HideWelcomeBackNotification();
    WelcomeBackNotification* GetWelcomeBackNotification() const; // the one that is shown, or none
    bool WelcomesBack() const; // a welcome back is shown or waits
    Callbacks<void()> WelcomedBack; // once, then emptied; achievements may follow
    // While it is on, new notifications are kept until a tutorial has begun and its dialogs are closed for a while.
    bool CacheTutorialNotifications = false;

    // For the owner
    void Init();
    void Clear();
    void Layout(std::int32_t width, float bottom); // notifications stand above `bottom`
    void UpdateCover(); // hides the card while something lies below it; in each pass that is drawn
    void SetOverDark(bool to); // whether a notification would lie on the dark box between two areas

private:
    struct Waiting {
        Ref<NotificationDef> Notification;
        bool IsAchievement;
    };

    void DropWelcomeBack();
    bool TutorialBlocks() const;
    bool TutorialTalks() const;
    void Add(Waiting);
    void ShowNext(bool forAchievement);
    void NotificationCompleted();
    void AddKept(); // one at a time
    void TutorialDialogClosed();

    OstvarsGameController& controller;
    Ref<GameNotification> display;
    Ref<NotificationDef> shown; // the last one
    std::deque<Ref<NotificationDef>> notifications;
    std::deque<Waiting> kept; // while CacheTutorialNotifications was on
    engine::SimpleTimer achievementTimer; // tries again after a dialog of the tutorial
    engine::SimpleTimer tutorialTimer; // since its last dialog
    std::int32_t party = 0; // its id, at the last Init
    bool inBattle = false; // from Init to Clear
    bool overDark = false;
    bool tutorialStarted = false;
    float bottom = 0;
};

}
