/*
 * Asks one question with an allow and a refusal button and hands the answer to the callback given
 * to Show. Show pauses a running tutorial, sets the text and lays the dialog out before it opens.
 * Both buttons and gamepad B end in Answer, which calls back and then hides, and Hide lets the
 * tutorial go on. A derived dialog changes the wording and the margin through Look.
 */
#include "game/dialogs/permissions_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_controller.h"

namespace game
{

namespace
{

constexpr float padding = 25;
constexpr Vector2 buttonSize{200, 60};
constexpr std::int32_t smallMargin = 50, smallScreen = 600; // lower ones are small

}

PermissionsDialog::PermissionsDialog(engine::Drawable* parentClip)
    : PermissionsDialog(parentClip,
          {.title = game::Text("permissions_title"_sym, "A Word Before You Are Asked"),
              .refusal = game::Text("CLOSE_TEXT"_sym, "Close"),
              .note = game::Text(
                  "permissions_settings_note"_sym, "You can change this in the settings of your device at any time."),
              .margin = 150})
{
}

// Derived dialogs come in here with their own Look; the question itself stays empty until Show.
PermissionsDialog::PermissionsDialog(engine::Drawable* parentClip, const Look& look)
    : Dialog(parentClip),
      margin(look.margin),
      frame(engine::AddPanel(*this, "BGStandard")),
      title(engine::AddLabel(*this, look.title, "Zhavarr36", {.outlined = true, .color = Color::FromHex(0xffe842)})),
      text(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center"})),
      note(engine::AddLabel(*this, look.note, "Verdana16", {.align = "center"})),
      allow(engine::AddButton(*this, "Button_SimpleGreen", game::Text("permissions_allow"_sym, "Allow"), buttonSize)),
      refuse(engine::AddButton(*this, "Button_SimpleRed", look.refusal, buttonSize))
{
    note->SetVisible(!look.note.empty());
    const auto refused = Bind(this, [this] { Answer(PermissionsDialogResult::Close); });
    allow->OnClick = Bind(this, [this] { Answer(PermissionsDialogResult::Allow); });
    refuse->OnClick = refused;
    SetButtonAction(engine::GamepadButton::B, refused);
    AllowClose = false; // whoever asks waits for the answer
}

void PermissionsDialog::Show(
    OstvarsGameController* controller, std::string_view textKey, Callback<void(PermissionsDialogResult)> answered)
{
    onAnswer = std::move(answered);
    // Without a controller, or with no tutorial running, paused stays as it is and Hide has
    // nothing to resume.
    if (controller && controller->TutorialActive()) {
        paused = controller->GetTutorialController();
        paused->PauseForDialog();
    }
    engine::ChangeText(*text, game::Text(Symbol(textKey)));
    Layout();
    ShowDialog();
}

void PermissionsDialog::Hide(bool instant)
{
    // The pointer is taken out first, so hiding twice resumes the tutorial only once.
    if (TutorialController* const tutorial = std::exchange(paused, nullptr))
        tutorial->ResumeAfterDialog();
    Dialog::Hide(instant);
}

void PermissionsDialog::Answer(PermissionsDialogResult result)
{
    // A press while the dialog is already closing is dropped, so it can't answer a second time.
    if (IsHiding())
        return;
    // The callback runs before Hide, so a paused tutorial is still paused during it.
    onAnswer(result);
    Hide();
}

void PermissionsDialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const bool isSmall = screen.ScreenHeight < smallScreen;
    // With a margin of 150, a screen of 1024 by 768 gives 874; one of 960 by 540 is small and
    // gives 910.
    const float width = float(screen.ScreenWidth - (isSmall ? smallMargin : margin));
    title->SetText(std::string(title->Text()), isSmall ? "Zhavarr26" : "Zhavarr36");
    for (const Ref<engine::Drawable>& lines : {text, note})
        lines->SetTextAreaWidth(width - 2 * padding);
    text->SetText(std::string(text->Text()), isSmall ? "Zhavarr18" : "Zhavarr20", "center");
    // The frame is sized from its contents, so fonts and text widths have to be set before this.
    const Vector2 size = engine::Framed(frame, padding,
        engine::Column(20, {title, text, engine::Row(20, {allow, refuse}), note}, engine::Across::Middle))
                             .PlaceAt({});
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
}

void PermissionsDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // The new height may cross the limit for small screens, so fonts and widths are chosen again.
    Layout();
    Dialog::ResolutionChanged(width, height);
}

}
