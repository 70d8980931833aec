#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/hover_keys.h"

namespace engine
{

class DropdownRow;
class UniformScaledGraphic;

// The visible part of a DropdownBox: the box, and under it the open list, which lies over everything else. It knows its
// choices by number.
//
// Up and down choose the next one while the pointer is over the box. On a gamepad A opens the list and chooses, B
// closes it.
class DropdownFace : public Drawable, public IGamepadElement
{
public:
    DropdownFace();

    void SetChoices(std::int32_t count, Callback<std::string(std::int32_t)> textOf);
    void ShowChoice(std::int32_t index, std::string_view text); // -1 for one that isn't in the list
    Callback<void(std::int32_t)> OnChosen;
    bool IsMenu = false; // the list is as high as its choices, and a click elsewhere closes it
    // With a gamepad: up chooses the next one, down the one before, and no button opens the list.
    enum class Ends { Stop, Join };
    void TurnByStick(Ends to);
    void Layout(float width, float height);
    void Clear();
    void Close();
    bool IsOpen() const { return list->HasParent(); }
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;
    bool OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;
    const Drawable* RingedPart() const override { return box; }

private:
    void Open();
    void Toggle();
    void DialogMoves(Dialog&, TransitionType type);
    void ClickedAnywhere(Vector2 position);
    void PlaceText();
    void Choose(std::int32_t index);
    void Mark(std::int32_t index);
    void LayoutList();
    void PlaceList();
    Ref<DropdownRow> LendRow(const std::int32_t& index);
    void ReturnRow(DropdownRow* row);
    void Entered() { SetHovered(true); }
    void Exited() { SetHovered(false); }
    void SetHovered(bool to);
    void ShowState();
    bool KeyPressed(platform::KeyCode key);
    bool Turn(GamepadAxisMode mode, Vector2 stick);

    Ref<Drawable> box;
    Ref<UniformScaledGraphic> arrow;
    Ref<Drawable> text;
    std::optional<Ends> turns; // by the stick
    std::vector<Ref<UniformScaledGraphic>> turnArrows; // above and below, while it is selected
    Ref<Drawable> list; // a child of the topmost node while it is open
    Ref<Drawable> listBackground;
    Ref<ScrollWindow<std::int32_t, DropdownRow>> rows;
    std::vector<Ref<DropdownRow>> spareRows;
    Callback<std::string(std::int32_t)> textOf;
    std::int32_t count = 0;
    std::int32_t chosen = -1;
    std::string choice; // its text, of which the box may show less
    std::int32_t marked = -1; // by pointer or stick
    Vector2 size{1, 1};
    bool hovered = false;
    HoverKeys keys;
};

}
