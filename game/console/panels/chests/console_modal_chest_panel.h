#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/console/panels/chests/console_chest_selector_item.h"

namespace game
{

// The account's chests, which A opens. Nothing in the game makes one yet.
class ConsoleModalChestPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalChestPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;

private:
    void Fill();
    void FillTile(ConsoleChestSelectorItem& tile, const ChestItemDetails& chests);
    void Ask(const ChestItemDetails& chests);
    void Open(const ChestItemDetails& chests);

    using List = engine::ScrollWindow<ChestItemDetails, ConsoleChestSelectorItem>;
    const Ref<List> list;
    const Ref<engine::Drawable> nothing;
    std::size_t asked = 0; // place of the tile that was last pressed: the selection returns there
};

}
