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
    // For a gamepad; below another dialog as soon as that closes. Turns to the item's page. If the item has left the
    // list, the one that took its place is selected, or the last one.
    void SelectItem(std::string_view key);
    std::string SelectedKey() const; // by a gamepad or for it, or empty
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
    std::size_t PlaceOf(std::string_view key) const; // among the cards; their number if it isn't there

    Ref<engine::ScalingText> noItems;
    Ref<Carousel> scroll;
    std::string pageKey; // of the list
    std::string startKey; // of the item that a gamepad begins with, or empty
    std::string leftKey; // of the item that was selected when the last list was cleared
    std::size_t leftPlace = 0; // of the same item
    float scale = 1;
};

}
