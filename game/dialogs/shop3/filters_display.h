#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/dialogs/shop3/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class DrawableButton;
}

namespace game
{

class FilterItem;

// A button that opens what a category can be filtered and sorted by. It closes when the pointer goes away.
class FiltersDisplay : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    FiltersDisplay();
    base::Object& AsObject() override { return *this; }

    // With the last choice of this category.
    void Init(Symbol category, std::span<const std::string> filters, Symbol sort, bool ascending);
    Callback<void()> OnFilterSortChanged;
    std::vector<std::string> Filters() const; // one of each group
    Symbol Sort() const; // none: as the category likes it
    bool SortAscend() const;
    void Layout(float width, float scale);
    void Clear();

    engine::GamepadElements GetAllGamepadElements() const override; // none while it is closed
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Toggle();
    void PointerMoved(Vector2 to);
    void SortClicked(TextArrowDisplayVertical& clicked);
    void ChooseHero(FilterItem& filter);
    void LayoutList();
    void TurnArrow();
    const TextArrowDisplayVertical* Sorted() const;

    Ref<engine::DrawableButton> toggle;
    Ref<engine::Drawable> arrow; // on the toggle: up while the list is open
    Ref<engine::ConsoleButton> prompt; // on consoles
    Ref<engine::Drawable> list;
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> tip; // points from the frame to the toggle
    Ref<engine::Drawable> filterTitle;
    Ref<engine::Drawable> sortTitle;
    Symbol category;
    std::vector<Ref<FilterItem>> filters;
    std::vector<Ref<TextArrowDisplayVertical>> sorts;
    float width = 0;
    float scale = 1;
};

}
