/*
 * Names the console's types, so that headers can point or refer to them without their definitions.
 */
#pragma once

namespace game
{

class ConsoleCard;
class ConsoleCardPanel;
class ConsoleDPSPrompt;
class ConsoleFormationPrompt;
class ConsoleHeroCard;
class ConsoleInventoryPopup;
class ConsoleMenuDisplay;
class ConsoleMenuItem;
class ConsoleModalMenuDialog;
class ConsoleSwapHeroDialog;
enum class ConsoleMenuType;
enum class ScreenMode;

}
