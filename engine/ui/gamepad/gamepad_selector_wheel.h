#pragma once

#include "engine/display/forward.h"
#include "engine/names.h"
#include "engine/ui/gamepad/gamepad_utils.h"

namespace engine
{

class DialogBlocker;
enum class GamepadButton : std::int32_t;

// An item of a wheel. Its owner keeps the nodes.
class GamepadSelectorWheelDetails
{
public:
    GamepadSelectorWheelDetails(Ref<Drawable> centerItem, Ref<Drawable> wheelItem, std::int32_t id, bool enabled,
        bool isDefaultItem = false, std::optional<Color> highlight = {});
    void SetCallbacks(Callback<void(std::int32_t id, GamepadButton)> onActivate,
        Callback<void(bool)> onSelectionChange = {},
        Callback<void(Vector2 direction, float thickness)> onLayoutComplete = {});

    Ref<Drawable> CenterItem; // in the middle of the wheel while the item is selected
    Ref<Drawable> WheelItem;
    std::int32_t ID;
    bool Enabled; // otherwise greyed, and it can't be activated
    bool IsDefaultItem;
    Color HighlightColor; // of its edge
    Callback<void(std::int32_t id, GamepadButton)> OnActivate;
    Callback<void(bool)> OnSelectionChange;
    Callback<void(Vector2 direction, float thickness)> OnLayoutComplete; // from the middle of the wheel to the item
};

// A ring of items over the darkened screen; the stick points at one of them. The first begins at nine o'clock, the
// others follow clockwise.
class GamepadSelectorWheel : public base::Object
{
public:
    GamepadSelectorWheel();

    // Shown again with as many items it keeps the selected place.
    void Init(Vector2 position, std::int32_t outerRadius, std::int32_t thickness,
        std::span<const GamepadSelectorWheelDetails> items);
    void Refresh(std::span<const GamepadSelectorWheelDetails> items);
    void Clear();
    bool Active = false;
    Color WedgeColor = GamepadSelectorWheelColors::WedgeBase; // from the next new ring on

    void AnalogStickMoved(Vector2 stick);
    void SelectItem(std::int32_t index);
    void ActivateItem(GamepadButton button);
    const GamepadSelectorWheelDetails* GetSelectedWedgeDetails() const; // null without items

private:
    struct Wedge {
        Ref<Drawable> edge;
        Ref<Drawable> ground;
        Ref<Drawable> mask; // the item is seen only inside
        Ref<Drawable> item;
        Vector2 middle; // from that of the wheel
    };

    void DrawWedges(std::int32_t count);
    void RemoveWedges();
    void RemoveItems();
    void ShowSelected(bool isSelected);

    Ref<Drawable> holder;
    Ref<DialogBlocker> screenBlocker;
    Ref<Drawable> disc;
    Ref<Drawable> arc; // along the selected wedge
    std::vector<Wedge> wedges;
    std::vector<GamepadSelectorWheelDetails> details;
    std::int32_t radius = 0;
    std::int32_t thickness = 0;
    std::int32_t selected = -1;
};

}
