#pragma once

#include "base/singleton.h"
#include "engine/display/forward.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/gamepad_event_dispatcher.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

namespace engine
{

enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;

// Owners and elements are held weakly. A button or stick goes to the selected element, then to the active owner, no
// further.
class GamepadManager : public base::Object, public base::Singleton<GamepadManager>
{
public:
    void Initialize();
    void Clear();
    bool Initialized() const;
    bool GamepadConnected() const;
    GamepadDevice GetGamepadDevice() const;
    GamepadInput& Input();
    void Update(float elapsed, std::span<const GamepadAxis> blockedAxes = {},
        std::span<const GamepadButton> blockedButtons = {});
    bool DetectInput = true;
    bool RunGamepadInHeadlessMode = false;
    Weak<Drawable> DebugLayer;
    Callback<void()> StartButtonDefaultBehaviour;
    void PushOwner(IGamepadElementOwner&);
    void RemoveOwner(IGamepadElementOwner&); // dialogs are pushed and removed by themselves
    IGamepadElementOwner* ActiveOwner() const;
    void RefreshOwner(); // asks the active owner for its elements again, selects its remembered or default one
    IGamepadElement* SelectedElement() const;
    bool SelectElement(IGamepadElement*); // false for one that isn't in the active owner's list
    void DeselectElement();
    // What a waiting owner selects when it is active again.
    void SetOwnerSelectedElement(IGamepadElementOwner&, IGamepadElement*);
    void AddElement(IGamepadElement*);
    void RemoveElement(IGamepadElement*);
    void AddElements(std::span<IGamepadElement* const>);
    // Of the active owner; without one nothing. A removed selection passes to the closest.
    void RemoveElements(std::span<IGamepadElement* const>);
    // Row by row; looks only into elements, owners and nodes with IsGamepadTraversible.
    GamepadElements GetAllChildrenElements(Drawable& root) const;
    // Selects the next element that way; false when nothing changed.
    bool Moved(Vector2 stick, bool useBoundingBoxes);
    void ShiftElement(std::int32_t shift, bool canLoop);
    void ButtonPressed(GamepadButton button, GamepadButtonMode mode);
    // Routes an event as if it came from the pad.
    void AxisEngaged(GamepadAxis axis, GamepadAxisMode mode, Vector2 vector);
    void PassButtonToNextOwner(GamepadButton button, GamepadButtonMode mode);
    void PassAxisToNextOwner(GamepadAxis axis, GamepadAxisMode mode, Vector2 vector); // to the owner below
    bool IsCadenceEvent(GamepadButton) const;
    bool IsCadenceEvent(GamepadAxis) const; // the press repeats a held one
    bool IsRepeatedButtonHold() const; // such a Down is being told right now
    void AddControlsLock();
    // Nobody gets input in between. Not counted: a lock that is active isn't pushed again, and the end of any dialog's
    // transition removes it.
    void RemoveControlsLock();
    bool IsLocked() const;
    void AddSelectorWheel(Vector2 position, std::span<const GamepadSelectorWheelDetails>, std::int32_t outerRadius,
        std::int32_t thickness);
    void RemoveSelectorWheel();
    bool IsSelectorWheelActive() const;
    GamepadEventDispatcher EventDispatcher;
};

}
