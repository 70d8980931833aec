#pragma once

#include "base/singleton.h"
#include "engine/display/forward.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/gamepad_cadence.h"
#include "engine/ui/gamepad/gamepad_event_dispatcher.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

namespace engine
{

enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
class GamepadFocusRing;
class GamepadSelectorWheel;

// Brings the gamepad to the interface. Owners (dialogs, panels, screens) wait in a queue; the one in front is active,
// and one of its elements is selected. Each remembers its selection until it is removed.
//
// A button or stick goes to the selected element, then to the active owner, no further. Owners and elements are held
// weakly.
//
// The sources are split by subject: gamepad_manager.cpp (owners, selection), _navigation, _input.
class GamepadManager : public base::Object, public base::Singleton<GamepadManager>
{
public:
    GamepadManager();

    // --- Device

    // Looks for a gamepad. When there is one, the queue is emptied: every owner has to push itself again.
    void Initialize();
    void Clear(); // dialogs no longer become owners
    bool Initialized() const { return initialized; }
    bool GamepadConnected() const;
    GamepadDevice GetGamepadDevice() const { return device; }
    GamepadInput& Input() { return *input; }

    // --- Owners. Dialogs are pushed and removed by themselves.

    // In front of those with the same priority. One that waits already moves there.
    void PushOwner(IGamepadElementOwner& owner);
    void RemoveOwner(IGamepadElementOwner& owner);
    IGamepadElementOwner* ActiveOwner() const;
    IGamepadElementOwner* UsedOwner() const; // the same, but below a tutorial what that explains
    void RefreshOwner(); // asks the active owner for its elements again, selects its remembered or default one

    // Nobody gets input in between. Not counted: the end of any dialog's transition removes the lock.
    void AddControlsLock();
    void RemoveControlsLock();
    bool IsLocked() const;

    // --- Elements of the active owner; without one nothing happens

    IGamepadElement* SelectedElement() const;
    bool SelectElement(IGamepadElement* element); // false for one that isn't in the active owner's list
    void DeselectElement() { SelectElement(nullptr); }
    IGamepadElementOwner* OwnerThatSelects(const IGamepadElement& element) const; // also one that waits
    // The element that a waiting owner selects when it is active again, or at once below a tutorial.
    void SetOwnerSelectedElement(IGamepadElementOwner& owner, IGamepadElement* element);
    void AddElement(IGamepadElement* element);
    void AddElements(std::span<IGamepadElement* const> added);
    void RemoveElement(IGamepadElement* element); // a removed selection passes to the closest
    void RemoveElements(std::span<IGamepadElement* const> removed);

    // --- Navigation. Only to elements that are shown.

    // Row by row; looks only into elements, owners and nodes with IsGamepadTraversible, never into hidden ones.
    GamepadElements GetAllChildrenElements(Drawable& root) const;
    // Selects the next element that way; false when nothing changed. With bounding boxes it has to be in the same row
    // or column.
    bool Moved(Vector2 stick, bool useBoundingBoxes);
    bool SelectInNextRow(std::span<IGamepadElement* const> among, bool down); // however far to the side it is
    void ShiftElement(std::int32_t shift, bool canLoop); // by places in the list

    // --- Input

    void Update(float elapsed);
    // While rules block input: only these axes and not these buttons.
    void Update(float elapsed, std::span<const GamepadAxis> openAxes, std::span<const GamepadButton> blockedButtons);
    void FollowSelection(); // moves the ring around what has moved since the update, such as a sliding dialog
    bool DetectInput = true;
    bool RunGamepadInHeadlessMode = false;
    Callback<void()> StartButtonDefaultBehaviour;

    // Routes an event as if it came from the gamepad.
    void ButtonPressed(GamepadButton button, GamepadButtonMode mode);
    void AxisEngaged(GamepadAxis axis, GamepadAxisMode mode, Vector2 vector);
    // To the owner below, with its own selection.
    void PassButtonToNextOwner(GamepadButton button, GamepadButtonMode mode);
    void PassAxisToNextOwner(GamepadAxis axis, GamepadAxisMode mode, Vector2 vector);
    bool IsCadenceEvent(GamepadButton button) const; // the button has been held since an earlier event
    bool IsCadenceEvent(GamepadAxis axis) const;
    // Call it while handling a Down: the Down then repeats while the button is held. Others don't repeat, since most
    // buttons open or switch something.
    void RepeatWhileHeld() { mayRepeat = true; }
    bool IsRepeatedButtonHold() const { return repeatsButton; } // the Down being handled repeats a held button's

    // --- Selector wheel

    void AddSelectorWheel(Vector2 position, std::span<const GamepadSelectorWheelDetails> items,
        std::int32_t outerRadius, std::int32_t thickness);
    void RemoveSelectorWheel();
    void RefreshSelectorWheel(std::span<const GamepadSelectorWheelDetails> items);
    void WheelSelectionChanged(Vector2 stick);
    void WheelSelectionConfirmed(GamepadButton button);
    bool IsSelectorWheelActive() const;

    GamepadEventDispatcher EventDispatcher;
    Weak<Drawable> DebugLayer; // shows how the next element is found, while the log's topic gamepad_search is on

private:
    struct LockOwner;
    struct Waiting {
        Weak<IGamepadElementOwner> owner;
        GamepadPriority priority;
        Weak<IGamepadElement> selected;
        bool hasSelection = false; // though it may be gone
        bool awaitsElements = false; // had none to begin with
    };
    struct Candidate {
        IGamepadElement* element;
        Rect area;
        float distance;
        float angle;
        float weight = 0; // 0 … 1
    };

    void DialogOpenOrClosed(Dialog& dialog, TransitionType type);

    static GamepadPriority PriorityOf(const IGamepadElementOwner& owner);
    Waiting* FindWaiting(const IGamepadElementOwner* owner);
    const Waiting* FindWaiting(const IGamepadElementOwner* owner) const;
    IGamepadElementOwner* OwnerAt(std::int32_t place) const; // 0: in front
    void FollowFocus();
    void ChangeOwner();

    void CollectElements();
    void SelectStartingElement();
    static void ShowSelection(IGamepadElement* element, bool selected);
    bool IsListed(const IGamepadElement* element) const;
    void SelectClosestElement();
    void KeepSelectionShown();

    static bool IsShown(IGamepadElement& element);
    static void ScrollTo(const IGamepadElement& element);
    bool RevealRowsBeside(const IGamepadElement& selected, const IGamepadElement* next, bool horizontal);
    void FindNewElements();
    IGamepadElement* FindByPlace(std::int32_t shift, bool canLoop) const; // counted from the selected one
    // Never the selected element. With a `list` only its rows count.
    IGamepadElement* GetNearestElement(Vector2 place, const IGamepadElement* list = nullptr) const;
    IGamepadElement* FindNextAlongDirection(Vector2 onScreen, bool useBoundingBoxes);
    void DrawSearch(const Rect& from);

    bool StartsPoll();
    void Poll(std::span<const GamepadAxis> axes, std::span<const GamepadButton> blockedButtons);
    void PollAxis(GamepadAxis axis);
    void PollButton(GamepadButton button);
    void StopCadences();
    template <class Route>
    void PassToNextOwner(Route route);
    void KeepSelectionBelowTutorial();
    void ShowFocus();

    GamepadDevice device{};
    Ref<GamepadInput> input;
    bool initialized = false;

    Ref<LockOwner> lock;
    std::vector<Waiting> owners; // the active one in front
    Weak<IGamepadElementOwner> focused; // the owner that was last given the focus
    Weak<IGamepadElementOwner> standIn; // the owner that an event is passed to
    Weak<IGamepadElementOwner> usedBelow; // the one below a tutorial that shows its selection
    std::uint32_t focusChanges = 0;

    std::vector<Weak<IGamepadElement>> elements;
    std::vector<Candidate> candidates;
    Ref<Drawable> searchDrawing;
    Vector2 selectedPlace; // on the screen
    bool scrollsToSelection = true;
    Ref<GamepadFocusRing> ring;

    std::array<GamepadCadence, 17> buttonCadences; // by GamepadButton
    std::array<GamepadCadence, 4> axisCadences; // by GamepadAxis
    bool repeatsButton = false;
    bool mayRepeat = false; // the Down being handled asked for it

    Ref<GamepadSelectorWheel> wheel;
};

}
