/*
 * Shows gold gained in a welcome-back box and ignores event tokens and achievements.
 */
#include "game/hud/notification_manager.h"

#include "game/debug/welcome_back_box.h"
#include "game/defs/features/notification_def.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void NotificationManager::GoldGainedNotification(Ref<NotificationDef> won)
{
    // The exchange empties AllNotificationsCleared before calling it, so each handler runs once
    // and may set a new one while it runs.
    ShowWelcomeBackBox(*won, Bind(this, [this] { std::exchange(AllNotificationsCleared, {})(); }));
}
UNBUILT void NotificationManager::EventTokensGainedNotification(SpecialEventHandler&, std::int32_t) { }
UNBUILT void NotificationManager::PushNotification(AchievementDef&) { }
UNBUILT WelcomeBackNotification* NotificationManager::GetWelcomeBackNotification() const
{
    return nullptr;
}

}
