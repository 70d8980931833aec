/*
 * Shows a piece beside its next rarity, with the price in component pieces, and asks whether to
 * upgrade. Show stores the callback, compares the price with what the player holds and lays
 * everything out anew. Confirm hides the dialog and runs the callback, while the cancel button
 * merely hides it. The spending itself is left to the callback.
 */
#include "game/dialogs/automation/tikkor_upgrade_confirm_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Vector2 size{420, 240}, buttonSize{110, 32};
constexpr float gap = 12;
constexpr Color affordable = Color::FromHex(0xffeb04), tooMuch = UIConstants::RedText;

}

TikkorUpgradeConfirmDialog::TikkorUpgradeConfirmDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      before(New<TikkorPieceGraphic>()),
      after(New<TikkorPieceGraphic>())
{
    engine::AddPanel(*this, "BGStandard", {0, 0, size.x, size.y});
    title = engine::AddLabel(
        *this, game::Text("upgrade_component_question"_sym, "Upgrade this component to the next rarity?"), "Zhavarr18");
    line = engine::AddBox(*this, {0, 0, 280, 1}, Color::FromHex(0x8a6a9c));
    addChild(before);
    arrow = engine::AddGraphic(*this, "BlessingsDialog_Convert_Arrow");
    addChild(after);
    costText = engine::AddLabel(*this, game::Text("cost_label"_sym, "Cost:"), "Zhavarr14");
    componentIcon = engine::AddIcon(*this, "Icon_TikkorAuto_Component", {32, 32});
    componentText = engine::AddLabel(*this, "", "Zhavarr14");
    goButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("UPGRADE_TEXT"_sym, "Upgrade"), buttonSize);
    goButton->OnClick = Bind<&TikkorUpgradeConfirmDialog::Confirm>(this);
    cancelButton = engine::AddButton(*this, "Button_SimpleRed", game::Text("CANCEL_TEXT"_sym, "Cancel"), buttonSize);
    cancelButton->OnClick = Bind<&TikkorUpgradeConfirmDialog::Cancel>(this);
    // On a console the B button is assigned to cancelling.
    if (engine::IsConsole())
        cancelButton->SetConsoleButton(engine::GamepadButton::B);
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
}

void TikkorUpgradeConfirmDialog::Show(
    TikkorPieceDef& piece, TikkorPieceDef& upgraded, std::int32_t cost, Callback<void(bool)> done)
{
    answer = std::move(done);
    before->Init(&piece);
    after->Init(&upgraded);
    // Having exactly the price is enough. The result sets both the colour of the price and whether
    // the button can be pressed, and it is worked out once for each Show.
    const bool canPay = UserData::Instance().TikkorHandler().TikkorComponentPieces >= cost;
    engine::ChangeText(
        *componentText, game::Text("num_component_pieces"_sym, "x$num Component Pieces", {{"$num", cost}}));
    componentText->SetTint(canPay ? affordable : tooMuch);
    goButton->SetEnabled(canPay);
    // Laid out after the texts and pieces are set, because the width of the price text depends on
    // the cost and each row is centred by its width.
    engine::Column(gap,
        {title, line, engine::Row(16, {before, arrow, after}),
            engine::Row(gap, {costText, componentIcon, componentText}), engine::Row(16, {goButton, cancelButton})},
        engine::Across::Middle)
        .PlaceInMiddleOf({0, 0, size.x, size.y});
    ShowDialog();
}

void TikkorUpgradeConfirmDialog::Confirm()
{
    Hide();
    // The member is emptied before the callback runs. If the callback opens this dialog again, the
    // new answer it stores is therefore kept, and the old one isn't held any longer than needed.
    std::exchange(answer, {})(true);
}

}
