/*
 * Gives the notification calls empty bodies, so callers need no platform check.
 */
#include "game/app/mobile_notifications_manager.h"

namespace game
{

void MobileNotificationsManager::Init() { }

void MobileNotificationsManager::ScheduleGoldNotification(double) { }

void MobileNotificationsManager::CleariOSNotificationCount() { }

}
