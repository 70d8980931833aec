#pragma once

#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/shop3/forward.h"
#include "game/user/forward.h"

namespace game
{

// Packs side by side, to choose one. More than fit on the screen stand on pages.
class AvailablePacksDialog : public FramedDialog
{
public:
    explicit AvailablePacksDialog(engine::Drawable* parentClip);
    void Show(std::span<const std::int32_t> packIDs, Callback<void(std::int32_t packID)> chosen);
    void Hide(bool = false) override { FramedDialog::Hide(true); } // it comes and goes at once
    void FinishHide() override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Layout(std::span<ShopItemDef* const> items);

    Ref<CategoryPanel> cards;
};

}
