/*
 * Declares these types by name, so that headers which only hold pointers or references to them can
 * do without the full definitions.
 */
#pragma once

namespace game
{

class Game;
class GameSettings;
class HotKeyManager;
class IdleVideoPlayer;
class IncentivizedAdsManager;
class LoadingScreen;
class MobileNotificationsManager;
class PermissionsManager;
class QuellaneGameInstance;
class ScrollingBackground;
class Scrubber;
class TimeScale;
struct PermissionRequest;
enum class GameInstanceMode;
enum class GameLanguage;
enum class GamePlatform;
enum class HeadlessMode;
enum class InstanceState;
enum class ListType;

}
