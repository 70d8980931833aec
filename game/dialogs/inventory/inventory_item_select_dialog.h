/*
 * Puts a question about one inventory item to the player, with a slider for the amount, and
 * answers through one of the two callbacks given to Show. The item, the slider's limit and the
 * current amount are members, because they have to last from Show until the player decides.
 */
#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/dialogs/message_dialog.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Asks whether to use a thing, and how many.
class InventoryItemSelectDialog : public MessageDialog
{
public:
    explicit InventoryItemSelectDialog(engine::Drawable* parentClip);
    // The dialog grows out of the start point. Chests have limits of their own.
    void Show(OstvarsGameController* controller, InventoryItemData data, std::optional<std::int32_t> startX,
        std::optional<std::int32_t> startY, Callback<void(std::int32_t count)> confirm, Callback<void()> cancel,
        std::int32_t sliderMaxForBuffs, std::int32_t sliderInitial);
    void Hide(bool instant = false) override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    // The defaults describe the smallest case: one item at most and no chunks.
    struct Range {
        std::int32_t max = 1;
        std::int32_t chunkedFrom = 0; // 0: never
        Json chunks;
    };
    Range ChestRange(std::int32_t held) const;
    Range BuffRange() const;
    void InitSlider(std::int32_t initial);
    void AmountChanged(std::int32_t to);
    std::string Question() const;
    void Arrange();
    void MoreToggled();
    void Confirm();
    void Cancel();

    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> warning;
    Ref<Slider> slider;
    Ref<TitledCheckbox> showMore;
    Ref<ResponseButtonsHolder> buttons;
    // Empty at first, as the dialog is constructed without an item and gets one through Show.
    std::optional<InventoryItemData> item;
    std::int32_t sliderMax = 1;
    std::int32_t amount = 1;
    // Takes the chosen count, while the cancel callback takes nothing.
    Callback<void(std::int32_t)> onAccept;
    Callback<void()> onCancel;
};

}
