#include "game/dialogs/info/newsletter_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "game/dialogs/info/newsletter_panel.h"

namespace game
{

NewsletterDialog::NewsletterDialog(engine::Drawable* parentClip) : Dialog(parentClip), panel(New<NewsletterPanel>())
{
    addChild(panel);
    panel->ParentLayout = Bind<&NewsletterDialog::Layout>(this);
    panel->OnClose = Bind<&NewsletterDialog::Close>(this);
}

void NewsletterDialog::Show()
{
    panel->Init();
    ShowDialog();
}

// The player can type at once: without a field in focus the letters would be hotkeys.
void NewsletterDialog::FinishSlide()
{
    Dialog::FinishSlide();
    EditAddress();
}

void NewsletterDialog::EditAddress()
{
    if (!engine::IsConsole())
        panel->EditAddress();
}

void NewsletterDialog::Layout()
{
    DialogWidth = std::int32_t(panel->Width());
    DialogHeight = std::int32_t(panel->Height());
    if (Active() && !IsTransitioning()) {
        SetPosition(Transitioner->GetTargetPosition()); // the next card has another size
        EditAddress();
    }
}

}
