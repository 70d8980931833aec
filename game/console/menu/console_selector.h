#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

struct ConsoleSelectorEntry;

// A row of such a list: a picture in its frame, a name, below it an amount. It shines and prompts A while it is
// selected, B while it is entered.
class ConsoleSelectorRow : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(const ConsoleSelectorEntry& entry);
    void Layout(std::int32_t width, std::int32_t height);
    engine::UniformScaledGraphic& Picture();
    void SetEntered(bool to);
    Ref<engine::Drawable> Extra; // what else stands on the picture; it goes with the row to its next entry
};

// The list on the left of a page. What it selects is shown beside it at once.
class ConsoleSelector : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    explicit ConsoleSelector(std::int32_t rowHeight = 100);
    // Selects the first, and tells so.
    void SetRows(std::int32_t count, Callback<void(ConsoleSelectorRow&, std::int32_t)> fill);
    void Refresh(); // fills those in view again
    void Select(std::int32_t row, bool instant); // in the middle of the list
    std::int32_t Selected() const; // −1 without rows
    ConsoleSelectorRow* SelectedRow() const; // none out of view
    Callback<void(std::int32_t)> OnSelected;
    void Layout(std::int32_t width, std::int32_t height);
};

struct ConsoleSelectorEntry {
    std::int32_t GraphicID = -1;
    std::string Name;
    std::string Amount;
};

}
