#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class DropShadowText;
}

namespace game
{

class ChestInfo;

// The list of the user's chests and packs, in the chest dialog's sidebar.
class ChestScroll : public engine::Drawable
{
public:
    static constexpr std::int32_t WindowItemHeight = 80;
    static constexpr std::int32_t WindowItemScrollSpacing = 88;

    explicit ChestScroll(OpenChestDialog& dialog);
    void Init(UserChestHandler&, OstvarsGameController* controller); // whenever counts may have changed
    void Layout(std::int32_t width, std::int32_t height);
    void UpdateChests(); // the counts of the rows on display
    Callback<void(ChestTypeDef&, ChestPack*)> ChestClicked;

private:
    void ListChests();
    void AddRow(ChestTypeDef& type, ChestPack* pack, bool isLastPack);
    void AddPacks(const std::vector<ChestPack*>& of); // of one type
    void AddNonPackChests(std::int32_t typeID, std::int32_t count);
    std::int32_t RowWidth() const;
    std::int32_t CountOf(const ChestItemDetails&) const;
    void ChestInfoClicked(const ChestItemDetails&);
    void FillRow(ChestInfo& row, const ChestItemDetails&);
    void ScrollUp();
    void ScrollDown();
    void ShowArrows(engine::ScrollPaneBase& pane);

    OpenChestDialog& dialog;
    Ref<engine::DropShadowText> noChests;
    Ref<engine::ScrollWindow<ChestItemDetails, ChestInfo>> window;
    Ref<engine::DrawableButton> scrollUpButton;
    Ref<engine::DrawableButton> scrollDownButton;
    Ref<engine::Drawable> topBlocker; // rows behind them take no clicks
    Ref<engine::Drawable> bottomBlocker;
    UserChestHandler* chests = nullptr;
    OstvarsGameController* controller = nullptr;
    bool hasChests = false;
    std::int32_t windowWidth = 0;
};

}
