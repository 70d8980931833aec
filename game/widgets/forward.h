/*
 * Forward declarations, so that headers can name these widget types without including their
 * definitions.
 */
#pragma once

namespace game
{

class ChestCard;
class ChestCardBG;
class ChestChest;
class ChestItem;
class ColoredGameToolTip;
class ConsoleCountingText;
class ConsoleTabBar;
class CountingText;
class ToolTipData;
struct ToolTipLook;
enum class ToolTipAlignment;
enum class ToolTipPosition;

}
