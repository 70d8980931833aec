/*
 * Lets the player choose with a slider how many pieces of one kind to take apart and shows what
 * that yields. Show stores the piece, its yield and the callback, then resets the amount to 0.
 * Each move of the slider goes through AmountChosen, which keeps the amount, both counts and the
 * button in step. Ask hides the dialog and opens a message box, and a yes there runs OnSend and
 * then sends the request to the server.
 */
#include "game/dialogs/automation/tikkor_trash_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

constexpr Vector2 size{280, 210}, buttonSize{130, 30};
constexpr float gap = 12, countOverlap = 12;
constexpr std::int32_t sliderWidth = 210, sliderHeight = 24;

// None for rarities that can't be taken apart.
std::int32_t YieldOf(const TikkorPieceDef& piece)
{
    // Rarity 1 uses the first entry. Rarity 0 gives -1, which turns into a huge unsigned index, so
    // the one comparison below turns away values at both ends.
    const auto index = std::size_t(std::int32_t(piece.RarityValue) - 1);
    return index < UserTikkorHandler::ComponentYields.size() ? UserTikkorHandler::ComponentYields[index] : 0;
}

}

TikkorTrashDialog::TikkorTrashDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      pieceGraphic(New<TikkorPieceGraphic>()),
      slider(New<Slider>())
{
    constexpr float side = TikkorPieceGraphic::FixedSize;
    engine::AddPanel(*this, "BGStandard", {0, 0, size.x, size.y});
    title = engine::AddLabel(*this, game::Text("dismantle_components"_sym, "Dismantle Components"), "Zhavarr16",
        {.at = {0, gap}, .width = size.x, .align = "center"});
    addChild(pieceGraphic);
    arrow = engine::AddGraphic(*this, "BlessingsDialog_Convert_Arrow");
    componentIcon = engine::AddIcon(*this, "Icon_TikkorAuto_Component", {side, side});
    amountText = engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true});
    yieldText = engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true});
    addChild(slider);
    slider->OnChange = Bind<&TikkorTrashDialog::AmountChosen>(this);
    goButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("dismantle"_sym, "Dismantle"), buttonSize);
    goButton->OnClick = Bind<&TikkorTrashDialog::Ask>(this);
    // The A button acts as a click on goButton, so both ways lead to Ask.
    SetButtonAction(engine::GamepadButton::A, Bind<&engine::DrawableButton::Clicked>(goButton.Get()));
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    SetClickBackgroundToClose(true);
    if (!engine::IsConsole())
        return;
    SetBottomContextMenu(
        std::array{engine::ConsoleButtonData(engine::GamepadButton::A, "$" + game::Text("dismantle"_sym, "Dismantle"))},
        true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
}

void TikkorTrashDialog::Show(TikkorPieceDef& shown, std::int32_t available, Callback<void(const Json&)> done)
{
    piece = &shown;
    consumed = std::move(done);
    // Drops the callback of the last opening. A caller that wants OnSend has to set it after this
    // call, or it is lost here.
    OnSend = {};
    // Needed before AmountChosen below, which multiplies by it.
    yield = YieldOf(shown);
    pieceGraphic->Init(piece);
    // With no pieces, or a rarity that yields nothing, the slider stays hidden and the button
    // disabled.
    const bool canTakeApart = available > 0 && yield > 0;
    slider->SetVisible(canTakeApart);
    if (canTakeApart)
        slider->Init(0, 0, available);
    slider->SetShowValue(false);
    slider->SetShowButtons(true);
    slider->Layout(sliderWidth, sliderHeight);
    // Sets the amount back to 0 directly. With the slider hidden, nothing else would clear the
    // number left from the last opening.
    AmountChosen(0);
    Layout();
    ShowDialog();
}

// Piece and component icon stand equally far from the sides with the arrow midway between them.
// Each count starts 12 inside the lower right corner of its icon, so it overlaps the picture.
void TikkorTrashDialog::Layout()
{
    constexpr float side = TikkorPieceGraphic::FixedSize, inset = 36;
    const float top = title->Y() + title->TextHeight() + gap;
    pieceGraphic->SetPosition({inset, top});
    componentIcon->SetPosition({size.x - inset - side, top});
    arrow->SetPosition({(size.x - arrow->Width()) / 2, top + (side - arrow->Height()) / 2});
    amountText->SetPosition(pieceGraphic->Position() + Vector2{side - countOverlap, side - countOverlap});
    yieldText->SetPosition(componentIcon->Position() + Vector2{side - countOverlap, side - countOverlap});
    slider->SetPosition({(size.x - sliderWidth) / 2, top + side + gap});
    goButton->SetPosition({(size.x - buttonSize.x) / 2, size.y - gap - buttonSize.y});
}

void TikkorTrashDialog::AmountChosen(std::int32_t amount)
{
    selectedAmount = amount;
    engine::ChangeText(*amountText, "x" + engine::Utils::FormatNumber(std::int64_t(amount)));
    // With a yield of 5, choosing 3 pieces shows x3 and x15.
    engine::ChangeText(*yieldText, "x" + engine::Utils::FormatNumber(std::int64_t(amount) * yield));
    goButton->SetEnabled(amount > 0);
}

void TikkorTrashDialog::Ask()
{
    // Copied to locals, as are both callbacks in the capture below, because the dialog is hidden
    // before the answer comes and may by then have been opened for another piece. The question and
    // the request thus use the same numbers.
    const std::int32_t id = piece->ID, amount = selectedAmount, components = amount * yield;
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("really_convert_components"_sym,
            "Really convert $amount component(s)? Converted components will be permanently removed from your inventory "
            "and you will gain $componentYield component pieces in exchange.",
            {{"$amount", amount}, {"$componentYield", components}}),
        game::Text("CONVERT_TEXT"_sym, "Convert"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        Bind(this, [id, amount, components, done = consumed, sends = OnSend](bool yes) {
            if (!yes)
                return;
            // Runs before the request goes out, so the caller can prepare for the answer that done
            // will receive.
            sends(amount);
            ServerRequests::Instance().ConsumeTikkorPiece(id, components, amount, done);
        }));
    // Doesn't wait for the answer. After a no the dialog stays closed, and nothing has been sent.
    Hide();
}

}
