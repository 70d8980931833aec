/*
 * Declares a page for a single shop item, which its owner fills with Init, places with Layout and
 * empties with Clear. What happens on it leaves through three callbacks that the owner sets;
 * gamepad input comes in through the element owner interface and goes on to the parts.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/shop3/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

// One item: its large card with what buys it, and beside it a view of what the player has chosen there.
class PurchasePanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    PurchasePanel();
    base::Object& AsObject() override { return *this; }

    void Init(ShopDisplayItemDef& shown);
    Callback<void(const ChestLootList&)> OnPurchased;
    // Handed to the view at each choice, so it has to be set before the player chooses.
    Callback<void(std::string_view itemKey)> OnViewItem;
    Callback<void()> OnBackClicked;
    // False where the item or its display definition forbids leaving; the gamepad's back press
    // obeys it too.
    bool IsBackAllowed() const;
    ItemDisplay& Card() const { return *card; }
    void Layout(float width, float height, float scale);
    void Clear();

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowLoot(ChestLootDetails& loot);
    void ShowPack(PremiumItemDef& pack);
    void PurchaseStarts(ChestTypeDef& chest, std::int32_t amount);
    void Purchased(const ChestLootList& loot);
    void LayoutCard();
    void LayoutView();

    Ref<ViewDisplay> view;
    Ref<ItemDisplay> card;
    Ref<engine::DrawableButton> backButton;
    // Not owned, and null until Init.
    ShopDisplayItemDef* shown = nullptr;
    ChestTypeDef* purchasedChest = nullptr; // announced by the last purchase
    std::int32_t purchasedAmount = 0;
    Vector2 size; // 0 before the first layout
    // The last one given to Layout, for the layouts that a choice starts.
    float scale = 1;
};

}
