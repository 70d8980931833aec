/*
 * Shows one notification at a time in a box that fades in and out. ShowNotification puts the box
 * on a layer, fills it and, where the notification has a time, starts a timer that ends in
 * Dismiss. Dismiss fades out into Complete, which reports through OnComplete, so that the next one
 * can be shown or Hide can take the box off its layer. The flags active and leaving tell these
 * stages apart.
 */
#include "game/hud/notices/game_notification.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game_settings.h"
#include "game/defs/features/notification_def.h"
#include "game/hud/notices/achievement_notification.h"
#include "game/hud/notices/upgrade_notification.h"
#include "game/hud/notices/welcome_back_notification.h"

namespace game
{

namespace
{

constexpr float fadeTime = 0.3f, hideTime = 0.2f;
constexpr std::int32_t untilDismissed = -1;
constexpr float unclickedTime = 10; // seconds for an achievement on machines without a pointer

// Gives no value for one that waits to be dismissed. With HideAfterSeconds at -1 an upgrade stays,
// while an achievement on a console gets 10 seconds; a 5 means 5 seconds for either.
std::optional<float> SecondsShown(const NotificationDef& def)
{
    if (def.HideAfterSeconds != untilDismissed)
        return float(def.HideAfterSeconds);
    if (def.Type == NotificationType::Achievement && (engine::IsConsole() || GameSettings::Instance().IsTwitchPlays))
        return unclickedTime;
    return {};
}

}

GameNotification::GameNotification(engine::Drawable& layer)
    : layer(layer),
      contents(New<engine::Drawable>()),
      upgrade(New<UpgradeNotification>()),
      achievement(New<AchievementNotification>()),
      welcomeBack(New<WelcomeBackNotification>())
{
    addChild(contents);
    contents->SetAlpha(0);
    IsGamepadTraversible = true;
    contents->IsGamepadTraversible = true;
}

void GameNotification::ShowNotification(const NotificationDef& def)
{
    active = true;
    leaving = false;
    // A card may stay for long, so it lies below what the pointer asks for.
    engine::Drawable* const toolTips = engine::DialogManager::Instance().TooltipLayer();
    if (toolTips && def.Type != NotificationType::WelcomeBack && !engine::IsConsole())
        toolTips->addChildAt(this, 0);
    else
        layer.addChild(this);
    SetContents(def);
    FadeTo(1, fadeTime);
    hideTimer.Stop();
    if (const std::optional<float> seconds = SecondsShown(def))
        hideTimer.Start(*seconds, Bind<&GameNotification::Dismiss>(this));
    // A box that is covered now must not use up its time unseen; Cover(false) resumes the timer.
    if (!Visible())
        hideTimer.Pause();
}

void GameNotification::Cover(bool covered)
{
    if (covered != Visible())
        return;
    SetVisible(!covered);
    if (covered)
        hideTimer.Pause();
    else
        hideTimer.Resume();
}

void GameNotification::SetContents(const NotificationDef& def)
{
    // Only the part in use may keep a parent: WelcomeBackOpen, GetWidth and GetHeight look at the
    // parents to learn what is shown.
    contents->RemoveAllChildren();
    const auto dismiss = Bind<&GameNotification::Dismiss>(this);
    if (def.Type == NotificationType::WelcomeBack) {
        contents->addChild(welcomeBack);
        welcomeBack->Init(def, dismiss);
    } else if (def.Type == NotificationType::Achievement && def.Achievement) {
        contents->addChild(achievement);
        achievement->Init(*def.Achievement, dismiss);
    } else if (def.Type == NotificationType::Upgrade && def.Upgrade) {
        contents->addChild(upgrade);
        upgrade->Init(*def.Upgrade, dismiss);
    }
}

void GameNotification::Dismiss()
{
    if (!active)
        return;
    hideTimer.Stop();
    // The first call sets leaving and starts the fade. A second one during the fade finds it set,
    // stops the fade so that Complete doesn't run twice, and completes at once.
    if (std::exchange(leaving, true)) {
        fade.Stop();
        return Complete();
    }
    FadeTo(0, fadeTime, Bind<&GameNotification::Complete>(this));
}

void GameNotification::Complete()
{
    // Both flags are reset before the callback, because ShowNotification may be called from within
    // it and sets active again.
    leaving = false;
    active = false;
    OnComplete();
}

void GameNotification::Hide()
{
    // A notification shown during this fade replaces the Detach that waits at its end, so the box
    // stays.
    FadeTo(0, hideTime, Bind<&GameNotification::Detach>(this));
}

void GameNotification::Detach()
{
    RemoveFromParent();
    engine::GamepadManager::Instance().RefreshOwner();
}

void GameNotification::FadeTo(float alpha, float seconds, Callback<void()> done)
{
    // Starting from the present alpha lets a fade that is cut short turn round without a jump.
    fade.Init(Bind<&engine::Drawable::SetAlpha>(contents.Get()), engine::SimpleTween::EaseLinear, contents->Alpha(),
        alpha, seconds);
    fade.OnFinish = std::move(done);
}

// --- Size

void GameNotification::Layout()
{
    if (WelcomeBackOpen())
        welcomeBack->Layout();
}

bool GameNotification::WelcomeBackOpen() const
{
    // After Complete the welcome back keeps its parent until the next SetContents, so the parent
    // alone doesn't tell.
    return active && welcomeBack->HasParent();
}

std::int32_t GameNotification::GetWidth() const
{
    return WelcomeBackOpen() ? engine::EngineSettings::Instance().ScreenWidth
                             : std::int32_t((upgrade->HasParent() ? upgrade->Width() : achievement->Width()));
}

std::int32_t GameNotification::GetHeight() const
{
    return WelcomeBackOpen() ? engine::EngineSettings::Instance().ScreenHeight
                             : std::int32_t((upgrade->HasParent() ? upgrade->Height() : achievement->Height()));
}

}
