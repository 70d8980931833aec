#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace game
{

class CreditsPanel;

// The credits. The dialog fills the screens of phones.
class CreditsDialog : public FramedDialog
{
public:
    explicit CreditsDialog(engine::Drawable* parentClip);
    void Show();
    void Hide(bool instant = false) override;

private:
    const Ref<CreditsPanel> panel;
};

}
