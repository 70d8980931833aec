#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The name by which other players know somebody in the trials. The server proposes one after the other.
class TrialsPickUsernameDialog : public FramedDialog
{
public:
    explicit TrialsPickUsernameDialog(engine::Drawable* parentClip);
    void Show(UserTrialsHandler& trials);
    Callback<void()> OnNamed; // the player has a name now; forgotten when it hides
    void Hide(bool instant = false) override;

private:
    void Layout();
    void Accept();
    void AskForAnother();
    void Wait(bool waits);

    Ref<engine::Drawable> description;
    Ref<engine::Drawable> name;
    Ref<engine::DrawableButton> acceptButton;
    Ref<engine::DrawableButton> otherButton;
    UserTrialsHandler* handler = nullptr;
};

}
