#pragma once

#include "engine/display/drawable_button.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// Buys an offer of a patron's shop, and tells its price. A sale shows the usual price and the discount above it.
class PatronPriceButton : public engine::DrawableButton
{
public:
    explicit PatronPriceButton(Vector2 size);
    void Init(PatronShopItemDef& item, const PatronDef& patron);
    void ShowPrice(); // after the amount has changed
    HoverTip Reason{*this}; // why the offer isn't available, where nothing else tells it
    Weak<Slider> Amount; // of the same offer: while the button is selected, the right stick changes it
    bool OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;
    bool OnGamepadSelectionChanged(bool selected) override;
    const engine::Drawable* RingedPart() const override { return &Background(); } // without the stick beside it

private:
    void ShowSale(const PremiumItemDef& deal);

    PatronShopItemDef* item = nullptr;
    Vector2 size;
    Ref<engine::Drawable> usualPrice;
    Ref<engine::Drawable> strike;
    Ref<engine::Drawable> discount;
    Ref<engine::ConsoleButton> amountHint; // names the stick; none before it was needed
};

}
