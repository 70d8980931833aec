/*
 * Writes the static switches that describe the interface's layout for one kind of machine. Every
 * preset goes through the small-screen helper and then sets the hero box. Desktop and console set
 * the gamepad as well, while web and mobile leave it as it was.
 */
#include "game/hud/ui_settings.h"

namespace game
{

namespace
{

void SetForSmallScreen(bool small)
{
    UISettings::CondensedDPSDisplay = small;
    UISettings::CondensedMapDisplay = small;
    UISettings::MobileFormation = small;
    UISettings::UseLargeMessageBox = small;
    UISettings::MobileChangeLog = small;
    UISettings::LargeChangeLogFont = small;
    UISettings::LargeCreditsDialog = small;
    UISettings::LargeBottomBarTabs = false;
    UISettings::ActionBar = small ? ActionBarMode::None : ActionBarMode::Ultimates;
}

}

void UISettings::SetForDesktop()
{
    SetForSmallScreen(false);
    LargeHeroBox = true;
    UseGamepad = false;
}

void UISettings::SetForConsole()
{
    // Comes first because it clears UseGamepad, which the next line turns on.
    SetForDesktop();
    UseGamepad = true;
}

void UISettings::SetForWeb()
{
    SetForSmallScreen(false);
    LargeHeroBox = false;
}

void UISettings::SetForMobile()
{
    SetForSmallScreen(true);
    LargeHeroBox = false;
}

float UISettings::BottomBarTabHeight()
{
    return LargeBottomBarTabs ? 70 : 30;
}

}
