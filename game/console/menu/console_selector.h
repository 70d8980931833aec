#pragma once

#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/console/menu/console_selector_row.h"
#include "game/names.h"

namespace game
{

// The list on the left of a page. The selected entry is shown beside it at once.
class ConsoleSelector : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    // A list in front of another needs its own mask layer: all masks of a layer add up.
    explicit ConsoleSelector(std::int32_t rowHeight = 105, std::int32_t maskLayer = 2);
    base::Object& AsObject() override { return *this; }
    // Selects the first, and tells so. `fill` calls the row's Init.
    void SetRows(std::int32_t count, Callback<void(ConsoleSelectorRow&, std::int32_t)> fill);
    void Refresh(); // fills those in view again
    void Select(std::int32_t row, bool instant); // in the middle of the list
    std::int32_t Selected() const { return selected; } // −1 without rows
    ConsoleSelectorRow* SelectedRow() const; // none out of view
    void SetEntered(bool to); // what the selected row stands for
    void ShowStates(); // asks MayEnter anew
    Callback<void(std::int32_t)> OnSelected;
    Callback<bool()> MayEnter; // the selected row, after OnSelected; else its prompt is grey. Unset: always
    void Layout(std::int32_t width, std::int32_t height);

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return SelectedRow(); }

private:
    using List = engine::ScrollWindow<std::int32_t, ConsoleSelectorRow>;

    void FillRow(ConsoleSelectorRow& row, const std::int32_t& index);
    void FillList();
    void Focused(std::int32_t row);
    void ShowState(ConsoleSelectorRow& row, std::int32_t index) const;

    const std::int32_t rowHeight;
    const Ref<List> list;
    Callback<void(ConsoleSelectorRow&, std::int32_t)> fill;
    std::int32_t count = 0;
    std::int32_t selected = -1;
    bool isEntered = false;
    bool mayEnter = true;
    std::int32_t width = 0;
};

}
