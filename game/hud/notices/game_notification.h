#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class AchievementNotification;

// The box over the battle screen that shows one notification at a time: an achievement, an upgrade, or what was won
// while the player was away. NotificationManager owns it and keeps the others waiting.
class GameNotification : public engine::Drawable
{
public:
    explicit GameNotification(engine::Drawable& layer); // a welcome back stands there, a card below the tooltips
    void ShowNotification(const NotificationDef&);
    void Dismiss(); // fades out; again: at once
    void Hide(); // call when no other follows
    void Cover(bool); // unseen, and its time stands still
    bool Active() const { return active; }
    Callback<void()> OnComplete; // the one shown is gone, the next may come

    void Layout(); // call when the screen has changed
    std::int32_t GetWidth() const; // of what is shown; a welcome back has the size of the screen
    std::int32_t GetHeight() const;

    bool WelcomeBackOpen() const;
    WelcomeBackNotification& GetWelcomeBackNotification() const { return *welcomeBack; }

private:
    void SetContents(const NotificationDef&);
    void FadeTo(float alpha, float seconds, Callback<void()> done = {});
    void Complete();
    void Detach();

    engine::Drawable& layer;
    Ref<engine::Drawable> contents; // upgrade, achievement or welcomeBack
    Ref<UpgradeNotification> upgrade;
    Ref<AchievementNotification> achievement;
    Ref<WelcomeBackNotification> welcomeBack;
    bool active = false;
    bool leaving = false;
    engine::SimpleTimer hideTimer;
    engine::SimpleTween fade;
};

}
