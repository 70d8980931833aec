/*
 * Declares the names of UI types, so that a header that merely holds pointers or references to
 * them needn't include their definitions. Code that creates such an object, calls its methods or
 * derives from it still needs the full header.
 */
#pragma once

namespace engine
{

class ButtonGlowEffect;
class ButtonPressCircle;
class CarouselDots2;
class CarouselDots;
class ConsoleButton;
class ConsoleGamepadButton;
class ConsoleProgressBar;
class ConsoleSplitProgressBar;
class CroppedConsolePortrait;
class Dialog;
class DialogBlocker;
class DialogLayer;
class DialogManager;
class DialogTransitioner;
class DialogTransitionerExpand;
class DialogTransitionerPopup;
class DialogTransitionerSlide;
class DownloadingBox;
class DownloadingBoxSubtle;
class DrawableButtonWithIcon;
class DrawableOutlinedBox;
class ErrorBox;
class FilterBox;
class FilterDisplayItem;
class FilterPanel;
class GamepadBottomContextMenu;
class GamepadInput;
class GamepadManager;
class GamepadSelectorWheelDetails;
class GamepadTextField;
class GraphicStackDisplay;
class IGamepadElement;
class IGamepadElementOwner;
class LeftRightButtons;
class LoadingScreenProgressBar;
class LoadingTextBox;
class MessageBox;
class MessageBoxLarge;
class Notification;
class NumericTextField;
class ProgressBar;
class SaveIndicator;
class SingleFilter;
class SingleSort;
class StarBoxIndicator;
class TabBar;
class TextArrowDisplayHorizontal;
class TextField;
class TitledFilterItem;
class TitledFilterSortItem;
struct ConsoleButtonData;
struct DialogBlockerInfo;
struct GamepadEventDispatcher;
struct GamepadSelectorWheelColors;
struct ScrollBarRect;
struct ScrollWindowLook;
/* The parameters have to agree with the definition in number and kind, and a default argument may
   be given in just one of the declarations. */
template <class TData, class TItem>
class Carousel;
template <class TData, class TClip>
class ConsoleScrollWindow;
template <class T>
class DropdownBox;
template <class TData, class TClip>
class ScrollWindow;
/* A scoped enum without a named underlying type is an int, so it can be stored and passed by value
   from here on, though its values are still unknown. */
enum class AxisDirection;
enum class GamepadAxis;
enum class GamepadAxisMode;
enum class GamepadDevice;
enum class GamepadPriority;
enum class NumericTextFieldType;
enum class TransitionLocation;
enum class TransitionType;
enum class UseLayer;

}
