#pragma once

namespace game
{

class ConsoleCardPanel;
class ConsoleHeroCard;
class ConsoleModalMenuDialog;
class ConsoleSwapHeroDialog;
enum class ScreenMode;

}
