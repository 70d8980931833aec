/*
 * Shows an icon that fades in, stays for a while and fades out, and opens a message box with the
 * stored text when clicked. It joins its parent and sets active itself instead of calling
 * ShowDialog.
 */
#include "engine/ui/dialogs/error_box.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"

namespace engine
{

ErrorBox::ErrorBox(Drawable* parentClip) : Dialog(parentClip), icon(AddButton(*this, "FriendsList_CancelBtn", ""))
{
    PlayDialogSounds = locksControls = false;
    PlayGoesOn = true;
    BlockerInfo = {};
    icon->OnClick = Bind<&ErrorBox::Clicked>(this);
}

void ErrorBox::Show(std::string_view text, float seconds)
{
    message = std::string(text);
    active = true;
    ParentClip()->addChildAt(this, -1);
    // The extra quarter is the margin: an icon of 40 on a screen 1000 wide is placed at 1000 - 50
    // = 950.
    SetPosition(EngineSettings::Instance().ScreenSize() - icon->Background().Size() * 1.25f);
    FadeIcon(0, 1);
    // Runs from the start of the fade, so the seconds include the half second of fading in.
    showTimer.Start(seconds, Bind<&ErrorBox::FadeOut>(this));
}

void ErrorBox::FadeIcon(float from, float to)
{
    fadeTween.OnFinish = nullptr; // a finished tween keeps it
    fadeTween.Init(Bind<&Drawable::SetAlpha>(&icon->Background()), SimpleTween::EaseLinear, from, to, 0.5f);
    fadeTween.ForceUpdateCall();
}

void ErrorBox::FadeOut()
{
    FadeIcon(1, 0);
    // Has to follow FadeIcon, which clears the handler.
    fadeTween.OnFinish = Bind<&Dialog::FinishHide>(this);
}

void ErrorBox::Hide(bool)
{
    showTimer.Stop();
    fadeTween.Stop();
    Dialog::Hide(true);
}

void ErrorBox::Clicked()
{
    DialogManager::Instance().ShowMessageBox(message, "Aww", "Shucks");
}

}
