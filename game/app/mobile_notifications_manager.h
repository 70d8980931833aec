#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// Notices that a phone shows while the game is closed. This platform has none: the calls do nothing.
// Nothing in the game makes one yet.
class MobileNotificationsManager : public base::Object, public base::Singleton<MobileNotificationsManager>
{
public:
    void Init();
    void ScheduleGoldNotification(double seconds);
    void CleariOSNotificationCount();
};

}
