#pragma once

#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/lent.h"

namespace game
{

class ItemDisplay;

// Packs side by side, to choose one.
class AvailablePacksDialog : public FramedDialog
{
public:
    explicit AvailablePacksDialog(engine::Drawable* parentClip);
    void Show(std::span<const std::int32_t> packIDs, Callback<void(std::int32_t packID)> chosen);
    void FinishHide() override;

private:
    void Layout();

    Ref<MultiItemDisplay<ItemDisplay>> row;
    LentList<ItemDisplay> cards;
};

}
