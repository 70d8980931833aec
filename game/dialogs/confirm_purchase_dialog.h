#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/message_dialog.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Asks whether to buy something. It neither pays nor calls the server: the opener does so after a "yes".
class ConfirmPurchaseDialog : public MessageDialog
{
public:
    explicit ConfirmPurchaseDialog(engine::Drawable* parentClip);
    // The price is that of one; none: it costs nothing. With more than one at most the player chooses how many.
    void Show(std::int32_t iconID, std::string_view name, Cost* price, Callback<void(bool yes, std::int32_t count)>,
        std::int32_t amount, std::int32_t maxItems);
    engine::DrawableButton& ConfirmButton() const; // for the tutorial
    void Leave() override { Answer(false); }
    void FinishSlide() override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

protected:
    void Fill(std::int32_t iconID, std::string_view name, Cost* price, Callback<void(bool yes, std::int32_t count)>,
        std::int32_t amount, std::int32_t maxItems);

private:
    void SetAmount(std::int32_t to);
    void Answer(bool yes);

    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> priceText;
    Ref<engine::UniformScaledGraphic> currency;
    Ref<Slider> slider; // only where the player has the choice
    Ref<ResponseButtonsHolder> buttons;
    Ref<Cost> unitPrice;
    std::int32_t amount = 1;
    Callback<void(bool yes, std::int32_t count)> onChoice;
};

}
