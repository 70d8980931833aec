#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The box over the battle screen that shows one notification at a time: an achievement, an upgrade, or what was won
// while the player was away. NotificationManager owns it and keeps the others waiting.
class GameNotification : public engine::Drawable
{
public:
    explicit GameNotification(engine::Drawable& layer); // stands there while it is shown
    void ShowNotification(NotificationDef&);
    void Dismiss(); // fades out; again: at once
    void Hide(); // when no other follows
    bool Active() const;
    Callback<void()> OnComplete; // the one shown is gone, the next may come

    void Layout(std::int32_t width, std::int32_t height);
    std::int32_t GetWidth() const; // of what is shown; a welcome back has the size of the screen
    std::int32_t GetHeight() const;

    bool WelcomeBackOpen() const;
    WelcomeBackNotification& GetWelcomeBackNotification() const;
};

}
