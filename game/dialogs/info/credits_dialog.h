#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class CreditsPanel;

// It fills the screens of phones.
class CreditsDialog : public engine::Dialog
{
public:
    explicit CreditsDialog(engine::Drawable* parentClip);
    void Show();
    void Hide(bool instant = false) override;

private:
    void Close() { Hide(); }

    const Ref<GenericDialogBackground> background;
    const Ref<CreditsPanel> panel;
};

}
