#pragma once

#include "game/names.h"

namespace game
{

enum class ActionBarMode { None, Abilities, Ultimates };

// The layout of the battle's interface and some dialogs for this kind of machine. Start-up calls one of the Set… before
// the first screen is made.
class UISettings
{
public:
    static inline bool LargeHeroBox = false;
    static inline bool CondensedDPSDisplay = false;
    static inline bool CondensedMapDisplay = false;
    static inline bool LargeBottomBarTabs = false;
    static inline bool MobileFormation = false;
    static inline bool UseLargeMessageBox = false;
    static inline bool MobileChangeLog = false;
    static inline bool LargeChangeLogFont = false;
    static inline bool LargeCreditsDialog = false;
    static inline bool UseGamepad = false;
    static inline ActionBarMode ActionBar = ActionBarMode::Ultimates;
    static constexpr std::int32_t BottomBarHeight = 200;

    static void SetForDesktop();
    static void SetForConsole();
    static void SetForWeb();
    static void SetForMobile();
    static float BottomBarTabHeight();
};

}
