#pragma once

#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class NotificationManager : public base::Object
{
public:
    void GoldGainedNotification(Ref<NotificationDef>);
    void EventTokensGainedNotification(SpecialEventHandler&, std::int32_t amount);
    void PushNotification(AchievementDef&);
    bool HasNotifications() const;
    void HideWelcomeBackNotification();
    WelcomeBackNotification* GetWelcomeBackNotification() const;
    bool CacheTutorialNotifications = false;
    Callbacks<void()> AllNotificationsCleared; // once, then emptied
};

}
