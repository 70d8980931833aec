#pragma once

#include "engine/foundation/object_pool.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/names.h"

namespace game
{

class ColoredGameToolTip;

// The player's possessions, in rows of tiles, and below them what the selected one is.
class ConsoleModalInventoryPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalInventoryPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    using List = engine::ScrollWindow<InventoryItemData, InventoryItem>;

    void Fill();
    void AskForCode();
    Ref<InventoryItem> Lend(const InventoryItemData& item);
    void TakeBack(InventoryItem* tile);
    bool OffersCodes();
    void TutorialOptionAdded(Symbol option);
    void Describe(const InventoryItem& tile, ToolTipData& data);

    const Ref<engine::Drawable> title;
    const Ref<engine::ConsoleButton> potions;
    const Ref<List> list;
    const Ref<engine::Drawable> box;
    const Ref<ColoredGameToolTip> description;
    engine::ObjectPool<InventoryItem> tiles;
    const InventoryItemData codes; // opens the dialog for codes
    bool mayOfferCodes = true; // once a tutorial forbids it, not until the page is shown again
    std::size_t selected = 0; // place in the list
};

}
