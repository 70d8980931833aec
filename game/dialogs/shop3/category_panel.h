#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/lists/carousel_scroll.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/shop3/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// Items of the shop as cards, on pages. A list that is shown again opens at its last page.
class CategoryPanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    // In a dialog that may open over the shop it needs another mask than the shop's pages, or they show its pictures.
    explicit CategoryPanel(std::int32_t maskLayer = 2);
    base::Object& AsObject() override { return *this; }

    void Init(std::string_view category, std::span<ShopItemDef* const> items); // null: a place that stays empty
    Callback<void(ShopItemDef&)> OnItemClick;
    Callback<void()> OnClaimed;
    void ClickFirstItem(); // if its page is shown
    void SelectItem(std::string_view key); // for a gamepad; turns to its page
    std::string SelectedKey() const; // by a gamepad, or empty
    void Layout(float width, float height, float scale);
    void Clear();
    static void ForgetPages();

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    using Carousel = engine::CarouselScroll<ShopDisplayItemDef*, ItemDisplay>;

    Ref<ItemDisplay> MakeCard(ShopDisplayItemDef* shown);
    void ReturnCard(ItemDisplay* card);
    void PageChanged(std::int32_t page);

    Ref<engine::ScalingText> noItems;
    Ref<Carousel> scroll;
    std::string pageKey; // of the list
    float scale = 1;
};

}
