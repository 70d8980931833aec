/*
 * Frames the credits panel and ties its animation to the dialog's visibility. Show sizes the
 * dialog, fits the panel inside the border and title bar, opens and then starts the round; Hide
 * stops it.
 */
#include "game/dialogs/info/credits_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/info/credits_panel.h"
#include "game/game_text.h"
#include "game/hud/ui_settings.h"

namespace game
{

CreditsDialog::CreditsDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("button_text_credits"_sym, "Credits"), {0, 0}),
      panel(New<CreditsPanel>())
{
    Transitioner = New<engine::DialogTransitionerExpand>(*this);
    addChild(panel);
}

void CreditsDialog::Show()
{
    // A second call while the dialog is open would restart the credits from the title.
    if (Active())
        return;
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // Has to come before the panel's layout, which reads DialogWidth and DialogHeight.
    Resize(UISettings::LargeCreditsDialog ? screen.ScreenSize() : Vector2{660, 450});
    const float edge = Frame().BorderSize() + 8, top = Frame().BottomOfTitleBar() + 8;
    panel->SetPosition({edge, top});
    panel->Layout(
        DialogWidth - std::int32_t(2 * edge), DialogHeight - std::int32_t(top + edge + Frame().BorderShadowSize()));
    ShowDialog();
    panel->Start();
}

void CreditsDialog::Hide(bool instant)
{
    // Otherwise the timer or tween would go on behind a closed dialog.
    panel->Stop();
    FramedDialog::Hide(instant);
}

}
