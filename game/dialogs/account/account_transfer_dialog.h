#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class TextField;
}

namespace game
{

// Brings the account of the web edition here, by a code that was shown there. It takes the place of this one.
class AccountTransferDialog : public engine::Dialog
{
public:
    explicit AccountTransferDialog(engine::Drawable* parentClip);
    void Show();
    void FinishSlide() override;
    void Hide(bool instant = false) override;

private:
    void AskForConfirmation();
    void Transfer(bool ok);
    void Answered(const Json& answer);
    void Close() { Hide(); }

    Ref<GenericDialogBackground> background;
    Ref<engine::TextField> code;
};

}
