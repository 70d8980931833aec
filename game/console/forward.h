#pragma once

namespace game
{

class ConsoleCardPanel;
class ConsoleHeroCard;
class ConsoleMenuDisplay;
class ConsoleMenuItem;
class ConsoleModalMenuDialog;
class ConsoleSwapHeroDialog;
enum class ConsoleMenuType;
enum class ScreenMode;

}
