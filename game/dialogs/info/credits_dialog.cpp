#include "game/dialogs/info/credits_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/info/credits_panel.h"
#include "game/game_text.h"
#include "game/hud/ui_settings.h"

namespace game
{

CreditsDialog::CreditsDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(New<GenericDialogBackground>(
          game::Text("button_text_credits"_sym, "Credits"), 0, 0, Bind<&CreditsDialog::Close>(this))),
      panel(New<CreditsPanel>())
{
    addChild(background);
    addChild(panel);
    SetClickBackgroundToClose(true);
}

void CreditsDialog::Show()
{
    if (Active())
        return;
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    DialogWidth = UISettings::LargeCreditsDialog ? screen.ScreenWidth : 660;
    DialogHeight = UISettings::LargeCreditsDialog ? screen.ScreenHeight : 450;
    background->Layout(DialogWidth, DialogHeight);
    const float edge = background->BorderSize() + 8, top = background->BottomOfTitleBar() + 8;
    panel->SetPosition({edge, top});
    panel->Layout(
        DialogWidth - std::int32_t(2 * edge), DialogHeight - std::int32_t(top + edge + background->BorderShadowSize()));
    ShowDialog();
    panel->Start();
}

void CreditsDialog::Hide(bool instant)
{
    panel->Stop();
    Dialog::Hide(instant);
}

}
