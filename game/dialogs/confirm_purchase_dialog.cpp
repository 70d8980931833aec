/*
 * Asks for a yes or no to a purchase, with a slider for the count when more than one may be
 * bought. Show passes its arguments to Fill, which sets up the content and ends in SetAmount; the
 * slider calls SetAmount again on each change. That method alone updates the price text, the state
 * of the buy button and the layout. Both buttons and Leave end in Answer, which reports the choice
 * with the current amount and hides the dialog.
 */
#include "game/dialogs/confirm_purchase_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/cost.h"
#include "game/dialogs/widgets/response_buttons_holder.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"

namespace game
{

namespace
{

constexpr float width = 380, height = 230;
constexpr float iconSize = 80, currencySize = 20, gap = 4;
constexpr std::int32_t sliderWidth = 200, sliderHeight = 24;
const Color affordable = Color::FromHex(0xffeb04), tooExpensive = Color::FromHex(0xff5a4a);

}

ConfirmPurchaseDialog::ConfirmPurchaseDialog(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {width, height}, .font = "Zhavarr16", .align = "center"}),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      priceText(engine::AddLabel(*this, "", "Zhavarr14")),
      currency(engine::AddIcon(*this, "", {currencySize, currencySize})),
      buttons(New<ResponseButtonsHolder>(
          game::Text("buy_word"_sym, "Buy"), game::Text("CANCEL_TEXT"_sym, "Cancel"), "Zhavarr18"))
{
    buttons->AcceptButton().OnClick = Bind(this, [this] { Answer(true); });
    buttons->RefuseButton().OnClick = Bind(this, [this] { Answer(false); });
    buttons->Layout(width);
    addChild(buttons);
}

engine::DrawableButton& ConfirmPurchaseDialog::ConfirmButton() const
{
    return buttons->AcceptButton();
}

void ConfirmPurchaseDialog::Show(std::int32_t iconID, std::string_view name, Cost* price,
    Callback<void(bool yes, std::int32_t count)> answered, std::int32_t chosen, std::int32_t maxItems)
{
    Fill(iconID, name, price, std::move(answered), chosen, maxItems);
    ShowDialog();
}

void ConfirmPurchaseDialog::Fill(std::int32_t iconID, std::string_view name, Cost* price,
    Callback<void(bool yes, std::int32_t count)> answered, std::int32_t chosen, std::int32_t maxItems)
{
    onChoice = std::move(answered);
    unitPrice = price;
    icon->Clear();
    icon->SetGraphicByID(iconID);
    const bool asksHowMany = maxItems > 1;
    // A fixed count above one is written behind the name, such as " x5". With a slider it is left
    // out, because the player can still change the count.
    SetMessage(base::Concat(game::Text("CONFIRMPURCHASEDIALOG_PURCHASE_TEXT"_sym, "Purchase"), " ", name,
        chosen > 1 && !asksHowMany ? base::Concat(" x", chosen) : ""));
    priceText->SetVisible(price);
    currency->SetVisible(price);
    if (price) {
        currency->Clear();
        currency->SetGraphicByID(price->GraphicID());
    }
    // The slider is made the first time it is needed and then kept, so later purchases without a
    // choice of count must hide it.
    if (asksHowMany && !slider) {
        slider = New<Slider>();
        slider->ValueAreaWidth = 40;
        slider->OnChange = Bind<&ConfirmPurchaseDialog::SetAmount>(this);
        addChild(slider);
    }
    if (slider)
        slider->SetVisible(asksHowMany);
    if (asksHowMany) {
        const bool isLimited = price && price->Amount > 0;
        // With 250 owned, a price of 100 and a maximum of 10, the ratio is 2.5 and the slider
        // stops at 2. The test for an amount above 0 prevents a division by zero. The minimum is
        // taken before the conversion, so that a huge balance is cut to maxItems while it is still
        // a Quad.
        slider->StopAtValue = isLimited ? std::int32_t(Quad::Min(price->UserAmount() / price->Amount, maxItems)) : -1;
        slider->Init(1, 1, maxItems);
        slider->Layout(sliderWidth, sliderHeight);
    }
    // With a slider the count starts at 1 and chosen is ignored. The call is needed in either
    // case, as it sets the button, the price and the layout for the new content.
    SetAmount(asksHowMany ? 1 : chosen);
}

void ConfirmPurchaseDialog::SetAmount(std::int32_t to)
{
    amount = to;
    // No price, or one of type Fiat, passes without a look at the balance. Otherwise the whole
    // count must be covered: 3 at 100 each need 300. The product is computed as a Quad, beyond the
    // range of a 32-bit integer.
    const bool canAfford = !unitPrice || unitPrice->Type == CostType::Fiat
        || unitPrice->UserAmount() >= unitPrice->Amount * Quad(amount);
    buttons->AcceptButton().SetEnabled(canAfford);
    if (unitPrice)
        engine::ChangeText(*priceText,
            base::Concat(game::Text("CONFIRMPURCHASEDIALOG_COST_TEXT"_sym, "Cost"), " ",
                unitPrice->GetAmountString(float(amount))));
    priceText->SetTint(canAfford ? affordable : tooExpensive);
    // The layout is redone for each amount because the price text changes its width.
    Layout(icon,
        engine::Column(2 * gap, {engine::Row(gap, {priceText, currency}), slider, buttons}, engine::Across::Middle));
}

void ConfirmPurchaseDialog::Answer(bool yes)
{
    // A second click or a Leave while the dialog is hiding must not answer again.
    if (IsHiding())
        return;
    onChoice(yes, amount);
    Hide();
}

void ConfirmPurchaseDialog::FinishSlide()
{
    MessageDialog::FinishSlide();
    // There may be no active instance or no controller, so both are checked first. The event waits
    // for the end of the slide, when the button has reached its place.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (party && party->Controller() && party->Controller()->TutorialActive())
        party->Controller()->GetTutorialEvents().FireTutorialClipAvailable(
            {}); // a step of the tutorial may point at the button
}

bool ConfirmPurchaseDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // A counts as handled even when the buttons turn it down.
    return buttons->OnGamepadButton(button, mode) || button == engine::GamepadButton::A;
}

bool ConfirmPurchaseDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // A slider left from an earlier purchase may be hidden and must not take the stick.
    return slider && slider->Visible() && slider->OnGamepadAxis(axis, mode, stick);
}

}
