/*
 * Declares a bar that shows shop categories as buttons and reports the chosen one through a
 * callback. The owner sets the callback, then calls Init and Layout, and repeats these two when
 * the categories change.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/dialogs/shop3/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class CategoryBarItem;

// A round button for each category.
class CategoryBar : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    // Owner calls OnCategorySelected and counts the view in the analytics; Nobody just moves the
    // highlight.
    enum class Tell : bool { Nobody, Owner };

    CategoryBar();
    base::Object& AsObject() override { return *this; }
    void Init(); // again when the shop was read
    void Clear();
    void SelectCategory(std::string_view name, Tell tell);
    Callback<void(ShopCategoryDef&)> OnCategorySelected;
    std::int32_t CategoryCount() const { return std::int32_t(items.size()); }
    void Layout(float spacing, float height, float scale);
    float Width() const override { return width; }

    // The triggers lead to the neighbours.
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Select(CategoryBarItem* item, Tell tell);
    bool Step(std::int32_t by);

    Ref<engine::Drawable> strip;
    std::vector<Ref<CategoryBarItem>> items;
    // One of items, or null; Clear resets it together with them.
    CategoryBarItem* selected = nullptr;
    Ref<engine::ConsoleButton> left; // only on consoles
    Ref<engine::ConsoleButton> right; // only on consoles
    float width = 0;
};

}
