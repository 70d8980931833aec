/*
 * Takes a typed code, sends it and passes on the loot it brings. Typing switches the button on or
 * off, the button or the Enter key leads to Submit, and the answer comes back to Answered, which
 * resets the box through Init before it reports a success. Init also supplies the controller that
 * Submit sends along.
 */
#include "game/dialogs/shop/redeem_code_box.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/dialogs/coderedemption/redeem_code.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

constexpr std::size_t shortest = 16, longest = 19; // without dashes and with them
constexpr Vector2 buttonSize{100, 34};
constexpr float edge = 10;

}

RedeemCodeBox::RedeemCodeBox()
    : frame(engine::AddPanel(*this, "ContainerBox2")),
      title(
          engine::AddLabel(*this, game::Text("shop_dialog_redeem_code_title"_sym, "Do you have a code?"), "Zhavarr18")),
      message(engine::AddLabel(*this,
          game::Text("shop_dialog_redeem_code_desc"_sym, "Type it here. Each opens a chest once."), "Verdana12")),
      code(New<engine::TextField>(std::int32_t(longest), "", 3)),
      button(engine::AddButton(*this, "Button_SimpleGreen", "Submit", buttonSize))
{
    IsGamepadTraversible = true;
    addChild(code);
    code->OnTextChanged = Bind<&RedeemCodeBox::CodeChanged>(this);
    // Enter goes through the button, so that both ways of sending share one path.
    code->OnEnterPressed = Bind(this, [this] { button->Clicked(); });
    button->OnClick = Bind<&RedeemCodeBox::Submit>(this);
}

void RedeemCodeBox::Init(OstvarsGameController* of)
{
    controller = of;
    code->Init();
    code->SetText("");
    // Called directly, so that the button's state fits the emptied field whether or not SetText
    // reports a change.
    CodeChanged();
}

void RedeemCodeBox::CodeChanged()
{
    // Just the length is tested: 15 units leave the button off, 16 turn it on.
    button->SetEnabled(base::CountUnits(code->Text()) >= shortest);
}

void RedeemCodeBox::Layout(float width)
{
    message->SetTextAreaWidth(width - 2 * edge);
    // Leaves room for the button, the gap before it and the margin on either side. At a width of
    // 400 the field gets 400 - 30 - 100 = 270.
    code->Layout(width - 3 * edge - buttonSize.x, buttonSize.y);
    engine::Framed(frame, edge, engine::Column(6, {title, message, engine::Row(edge, {code, button})})).PlaceAt({});
}

float RedeemCodeBox::Height() const
{
    return frame->Height();
}

void RedeemCodeBox::Submit()
{
    // Switched off before the code goes out, so that a second click on the same text doesn't send
    // it again while the answer is pending.
    button->SetEnabled(false);
    RedeemCode(code->Text(), controller, Bind<&RedeemCodeBox::Answered>(this));
}

void RedeemCodeBox::Answered(const std::optional<ChestLootList>& loot)
{
    // Runs for a refused code too, so the player starts over with an empty field either way. The
    // reset comes first, so OnCodeRedeemed finds the box ready for the next code.
    Init(controller);
    if (loot)
        OnCodeRedeemed(*loot);
}

}
