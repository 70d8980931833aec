/*
 * Lets the player type a line and gives it to a callback on Enter or OK. Closing by the other
 * button drops the text without a call. The field takes input between the end of the slide and the
 * start of hiding.
 */
#include "game/dialogs/widgets/single_line_input_box.h"

#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t mostCharacters = 19;
constexpr Vector2 fieldSize{340, 34};

}

SingleLineInputBox::SingleLineInputBox(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(engine::AddPanel(*this, "BGStandard")),
      title(engine::AddLabel(*this, "", "Zhavarr16")),
      field(New<engine::TextField>(mostCharacters, "", 3)),
      okButton(engine::AddButton(*this, "Button_SimpleGreen", game::Text("OK_TEXT"_sym, "OK"), {100, 40})),
      closeButton(engine::AddButton(*this, "UI_CloseButton", "", {42, 42}))
{
    addChild(field);
    field->Layout(fieldSize.x, fieldSize.y);
    field->OnEnterPressed = Bind<&SingleLineInputBox::Confirm>(this);
    okButton->OnClick = Bind<&SingleLineInputBox::Confirm>(this);
    closeButton->OnClick = Bind<&SingleLineInputBox::Close>(this);
}

void SingleLineInputBox::Show(std::string_view titleText, Callback<void(std::string_view entered)> done)
{
    callback = std::move(done);
    engine::ChangeText(*title, titleText);
    // Drops what was entered at the last showing.
    field->SetText("");
    // Laid out at each showing, because the title's width may differ.
    const Vector2 size = engine::Framed(frame, 20,
        engine::Column(
            10, {engine::Row(0, {title, engine::Spring(), closeButton}), engine::Row(15, {field, okButton})}))
                             .PlaceAt({});
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    ShowDialog();
}

void SingleLineInputBox::Confirm()
{
    // Enter or OK can still come while the dialog hides. Without this check the callback would run
    // twice.
    if (IsHiding())
        return;
    callback(field->Text());
    Hide();
}

void SingleLineInputBox::FinishSlide()
{
    Dialog::FinishSlide();
    field->Activate();
}

void SingleLineInputBox::Hide(bool instant)
{
    // Also reached through Close and Confirm, so the field gives up input however the dialog goes.
    field->Deactivate();
    Dialog::Hide(instant);
}

}
