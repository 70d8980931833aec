#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// Its calls do nothing.
class MobileNotificationsManager : public base::Object, public base::Singleton<MobileNotificationsManager>
{
public:
    void Init();
    void ScheduleGoldNotification(double seconds);
    void CleariOSNotificationCount();
};

}
