#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// A dialog in the frame of the large ones: the frame's cross, B and a click beside it close it.
// Some switch the click off with SetClickBackgroundToClose.
// On consoles a strip below it names the B, unless the dialog has set prompts of its own.
//
//     LampDialog::LampDialog(engine::Drawable* parentClip)
//         : FramedDialog(parentClip, game::Text("lamps"_sym, "Lamps"), {500, 400}),
//           lamps(New<engine::ScrollWindow<Lamp*, LampRow>>()),
//           timeLeft(engine::AddLabel(*this, "", "Verdana14")),
//           countdown(*timeLeft),                                       a CountdownText
//           tip(*timeLeft)                                              a HoverTip
//     {
//         lamps->LendFromPool(Bind<&LampDialog::FillRow>(this));
//         SetButtonAction(engine::GamepadButton::X, Bind<&LampDialog::AskToPutOut>(this));
//     }
//
// A PanelHolder shows its pages, if it has several; GameDialogs::Ask asks before something can't be undone.
class FramedDialog : public engine::Dialog
{
public:
    FramedDialog(engine::Drawable* parentClip, std::string_view title, Vector2 size);
    void ShowDialog(bool instant = false, bool underAllSameType = false) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

protected:
    GenericDialogBackground& Frame() const { return *frame; }
    void Resize(Vector2 size); // also its first size
    void FitOnConsole(Vector2 size); // scaled, with room for the prompts below; set those before
    void Close() { Hide(); } // for buttons

private:
    Ref<GenericDialogBackground> frame;
    bool namesClose = false;
};

}
